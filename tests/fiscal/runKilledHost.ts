import { spawn } from "node:child_process";
import { once } from "node:events";
import { fileURLToPath } from "node:url";
import { expect } from "vitest";
import { seededRandom } from "../../page/production/solver/seededRandom";

/**
 * Starts a host script again and again and kills it at a random moment after its first output. A last
 * run finishes what is pending and issues one more invoice. The script gets its job as JSON.
 */
export async function runKilledHost(
  script: URL,
  job: object,
  { kills, beforeStart }: { kills: number; beforeStart?: (round: number) => void },
): Promise<void> {
  const start = (newInvoices: number) =>
    spawn(
      process.execPath,
      ["--import", "tsx", fileURLToPath(script), JSON.stringify({ ...job, newInvoices })],
      { stdio: ["ignore", "pipe", "inherit"] },
    );
  const random = seededRandom(kills);
  for (let round = 0; round < kills; round++) {
    beforeStart?.(round);
    const child = start(1000);
    const ended = once(child, "exit");
    await Promise.race([once(child.stdout, "data"), ended]);
    setTimeout(() => child.kill("SIGKILL"), random() * 700);
    expect(await ended).toEqual([null, "SIGKILL"]);
  }
  expect(await once(start(1), "exit")).toEqual([0, null]);
}

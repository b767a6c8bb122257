import { spawn } from "node:child_process";
import { once } from "node:events";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as pause } from "node:timers/promises";
import { expect, onTestFinished, test } from "vitest";
import { startTaxAuthority } from "../../../tests/fiscal/startTaxAuthority";
import { mishaps } from "../../../tests/fiscal/taxService";
import { createFakeShell } from "../../platform/fakeShell";
import { draftFolders, ledgerDirectory, readEntry } from "../ledger/ledgerFiles";
import { invoicesFolder } from "../ledger/savedInvoices";

const hostScript = join(import.meta.dirname, "../../../tests/fiscal/issuingHost.ts");
const kills = 12;

test("a host that is killed at random moments loses no number and uses none twice", async () => {
  const tax = await startTaxAuthority();
  const { folders, close } = createFakeShell();
  onTestFinished(tax.close);
  onTestFinished(close);
  const { service, p12File } = tax.production;
  tax.configuration.fiscal.idleSeconds = 1;

  function startHost(newInvoices: number) {
    const job = JSON.stringify({ configuration: tax.configuration, folders, p12File, newInvoices });
    const child = spawn(process.execPath, ["--import", "tsx", hostScript, job], {
      stdio: ["ignore", "pipe", "inherit"],
    });
    return { child, ready: once(child.stdout, "data"), ended: once(child, "exit") };
  }

  for (let round = 0; round < kills; round++) {
    service.next.push(mishaps[round % mishaps.length]);
    const { child, ready, ended } = startHost(1000);
    await Promise.race([ready, ended]);
    await pause(Math.random() * 700);
    child.kill("SIGKILL");
    expect(await ended).toEqual([null, "SIGKILL"]);
  }
  expect(await startHost(1).ended).toEqual([0, null]);

  const entries = draftFolders(ledgerDirectory(folders)).flatMap((at) => readEntry(at) ?? []);
  const sequences = entries.map(({ sequence }) => sequence).sort((a, b) => a - b);
  expect(sequences).toEqual(entries.map((_entry, place) => place + 1));
  expect(new Set(service.accepted.map(({ number }) => number)).size).toBe(entries.length);
  for (const { number, sequence, documentId } of entries) {
    const file = join(invoicesFolder(folders), `${sequence}-POS1-1.json`);
    const { id, status, fiscalization } = JSON.parse(readFileSync(file, "utf8"));
    expect({ id, status }).toEqual({ id: documentId, status: "issued" });
    const attempts = service.accepted.filter((accepted) => accepted.number === number);
    expect(new Set(attempts.map(({ zki }) => zki))).toEqual(new Set([fiscalization.zki]));
    expect(attempts.map(({ jir }) => jir)).toContain(fiscalization.jir);
    expect(attempts.slice(1).every(({ isRepeat }) => isRepeat)).toBe(true);
  }
}, 600_000);

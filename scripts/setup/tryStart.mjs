import { spawn } from "node:child_process";
import { existsSync } from "node:fs";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";

/**
 * Starts the program as its user does, on folders of its own. The page is up when it has sent its
 * settings through the bridge; a second start must find the first. Then the program must end well.
 */
export async function tryStart(root, home) {
  const env = { ...process.env, HOME: home, USERPROFILE: home, APPDATA: join(home, "AppData") };
  delete env.XDG_CONFIG_HOME;
  const start = () => {
    const child = spawn(process.execPath, ["scripts/start.mjs"], { cwd: root, env });
    const program = { child, output: "", code: null };
    for (const stream of [child.stdout, child.stderr]) {
      stream.on("data", (text) => {
        program.output += text;
      });
    }
    child.once("close", (code) => {
      program.code = code ?? -1;
    });
    return program;
  };
  const until = async (program, condition, sentence) => {
    // Five minutes, for a busy computer.
    for (let tries = 0; tries < 3000; tries++) {
      if (condition()) return;
      if (program.code !== null && !sentence.startsWith("end")) break;
      await wait(100);
    }
    throw new Error(`The program did not ${sentence}:\n${program.output}`);
  };

  const first = start();
  try {
    const settings = join(home, "Documents", "Veltrano", ".veltrano-settings.json");
    await until(first, () => existsSync(settings), "open its page");
    const began = performance.now();
    const second = start();
    await until(second, () => second.code !== null, "end after finding the first");
    if (!second.output.includes("već pokrenut")) {
      throw new Error(`The second start did not find the first:\n${second.output}`);
    }
    console.log(`A second start takes ${Math.round(performance.now() - began)} ms.`);
    first.child.kill("SIGTERM");
    await until(first, () => first.code !== null, "end when asked to");
    return first.code === 0;
  } finally {
    first.child.kill("SIGKILL");
  }
}

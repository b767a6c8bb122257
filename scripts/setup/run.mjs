import { spawnSync } from "node:child_process";

/** Runs a program with its output in view. Returns whether it succeeded. */
export function run(program, args, options = {}) {
  const windows = process.platform === "win32" && program === "npm";
  // On Windows npm is a command file, which only a shell can start; its arguments here are fixed.
  const result = spawnSync(program, args, { stdio: "inherit", shell: windows, ...options });
  return result.status === 0;
}

/** Ends the script with one sentence for the user. */
export function stop(sentence) {
  console.error(sentence);
  process.exit(1);
}

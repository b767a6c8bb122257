import { spawnSync } from "node:child_process";

/** Runs a program with its output in view. Returns whether it succeeded. */
export function run(program, args, options = {}) {
  // On Windows npm and npx are command files, which only a shell starts; their arguments are fixed.
  const shell = process.platform === "win32" && ["npm", "npx"].includes(program);
  const result = spawnSync(program, args, { stdio: "inherit", shell, ...options });
  return result.status === 0;
}

/** Ends the script with one sentence for the user. */
export function stop(sentence) {
  console.error(sentence);
  process.exit(1);
}

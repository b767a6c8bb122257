import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import { run } from "./run.mjs";

/** The first of these programs that lies on the PATH. */
export function findProgram(wanted) {
  const folders = (process.env.PATH ?? "").split(delimiter).filter(Boolean);
  return wanted
    .flatMap((name) => folders.map((folder) => join(folder, name)))
    .find((file) => {
      try {
        accessSync(file, constants.X_OK);
        return true;
      } catch {
        return false;
      }
    });
}

/** Undefined where it can't be done: elsewhere than on Debian, or without the rights. */
export function installOnDebian(...packages) {
  if (process.getuid?.() !== 0 || !findProgram(["apt-get"])) return undefined;
  console.log(`Instaliram ${packages.join(", ")}…`);
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  const quiet = { env, stdio: ["ignore", "ignore", "inherit"] };
  run("apt-get", ["update", "-qq"], quiet);
  return (
    run("apt-get", ["install", "-y", "-qq", "--no-install-recommends", ...packages], quiet) ||
    undefined
  );
}

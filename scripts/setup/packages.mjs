import { existsSync, statSync, utimesSync } from "node:fs";
import { join } from "node:path";
import { run, stop } from "./run.mjs";

/** Installs the packages when the lock file is newer than what is installed. */
export function installPackages(root) {
  const lock = join(root, "package-lock.json");
  const installed = join(root, "node_modules", ".package-lock.json");
  // npm writes both files within one install, the lock file last.
  const margin = 10_000;
  if (existsSync(installed) && statSync(lock).mtimeMs < statSync(installed).mtimeMs + margin)
    return;

  console.log("Instaliram pakete…");
  const args = ["install", "--include=dev", "--no-audit", "--no-fund", "--loglevel=error"];
  if (!run("npm", args, { cwd: root })) stop("Paketi se nisu instalirali. Provjeri vezu s mrežom.");
  utimesSync(installed, new Date(), new Date());
}

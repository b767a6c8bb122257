import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { run } from "./run.mjs";

const sources = [
  "page",
  "desktop",
  "data",
  "package.json",
  "package-lock.json",
  "vite.config.ts",
  "vite.desktop.config.ts",
  "vite.fiscal.config.ts",
  "vite.solver.config.ts",
];

/** Builds the page and its host when a source is newer than the last build. False: it can't. */
export function buildProgram(root) {
  const stamp = join(root, "dist", "built");
  const built = existsSync(stamp) ? Number(readFileSync(stamp, "utf8")) : 0;
  if (sources.every((source) => newest(join(root, source)) < built)) return true;

  console.log("Gradim program…");
  const began = Date.now();
  rmSync(stamp, { force: true });
  // The page's build empties its folder, into which the small windows' and the solver's then go.
  for (const step of ["build:page", "build:desktop", "build:fiscal", "build:solver"]) {
    if (!run("npm", ["run", "--silent", step, "--", "--logLevel=error"], { cwd: root }))
      return false;
  }
  mkdirSync(join(root, "dist"), { recursive: true });
  writeFileSync(stamp, String(began));
  return true;
}

/** The latest change in a file or folder. A folder's own time reveals removed files. */
function newest(path) {
  const status = statSync(path, { throwIfNoEntry: false });
  if (!status) return 0;
  if (!status.isDirectory()) return status.mtimeMs;
  return Math.max(
    status.mtimeMs,
    ...readdirSync(path, { withFileTypes: true })
      .filter((entry) => !entry.name.endsWith(".test.ts"))
      .map((entry) => newest(join(path, entry.name))),
  );
}

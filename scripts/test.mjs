// `npm test`: sets up what is missing, then checks types, lint and format, builds the program, runs
// all tests and starts the program once for real. Needs nothing but Node.
import { existsSync, mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { findOrInstallBrowser, installDialogs } from "./setup/browser.mjs";
import { buildProgram } from "./setup/build.mjs";
import { startDisplay } from "./setup/display.mjs";
import { installPackages } from "./setup/packages.mjs";
import { root } from "./setup/root.mjs";
import { run } from "./setup/run.mjs";
import { installTestTools } from "./setup/testTools.mjs";
import { tryStart } from "./setup/tryStart.mjs";

const scratch = mkdtempSync(join(tmpdir(), "veltrano-test-"));

installPackages(root);
findOrInstallBrowser(root);
installDialogs();
installTestTools();
const display = await startDisplay();

let passed = 0;
let failed = 0;
async function check(title, work) {
  console.log(`\n== ${title}`);
  try {
    if ((await work()) === false) throw new Error(`${title}: failed`);
    passed += 1;
  } catch (error) {
    console.error(error);
    failed += 1;
  }
}
const tool = (name, ...args) => run("npx", ["--no-install", name, ...args], { cwd: root });

await check("Types", () => tool("tsc", "--noEmit"));
await check("Lint and format", () => tool("biome", "check", "."));
await check("Build", () => buildProgram(root));

console.log("\n== Tests");
const report = join(scratch, "tests.json");
const reporters = ["default", "json", "./scripts/setup/SkippedTestsReporter.mjs"];
const options = [...reporters.map((name) => `--reporter=${name}`), `--outputFile.json=${report}`];
const succeeded = tool("vitest", "run", ...options);
const counts = existsSync(report) ? JSON.parse(readFileSync(report, "utf8")) : {};
passed += counts.numPassedTests ?? 0;
// A test file that can't even be loaded has no failed test.
failed += counts.numFailedTests || (succeeded ? 0 : 1);

await check("Start", () => tryStart(root, scratch));

display.stop();
rmSync(scratch, { recursive: true, force: true, maxRetries: 5 });
console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed > 0 ? 1 : 0);

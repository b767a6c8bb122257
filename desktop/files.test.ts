/*
 * Tests that saving, backing up and retiring a file never lose its content, by making real file
 * operations fail midway. One test kills a separate process during its saves, one sends the
 * temporary file to a full device, and one makes a rename fail as it does between disks. Each
 * works in its own temporary folder and then looks at what is left there.
 */
import { spawn } from "node:child_process";
import fs, {
  existsSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
} from "node:fs";
import { syncBuiltinESMExports } from "node:module";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { keepBackup, retireFile, writeWhole } from "./files";

const size = 5e6;

/** Saves one file over and over, is killed after a while, and returns what lies there then. */
async function killWhileSaving(path: string, delay: number): Promise<string> {
  // The target is whole before the other process starts, so a kill ahead of its first save still
  // leaves a valid file.
  writeWhole(path, "a".repeat(size));
  const saver = `
    import { writeWhole } from ${JSON.stringify(join(import.meta.dirname, "files.ts"))};
    const texts = ["a", "b"].map((letter) => letter.repeat(${size}));
    console.log("ready");
    for (let turn = 0; ; turn++) writeWhole(${JSON.stringify(path)}, texts[turn % 2]);`;
  const child = spawn(process.execPath, ["--import", "tsx", "--input-type=module", "-e", saver]);
  // The delay counts from here, after the process has started and loaded its imports.
  await new Promise((ready) => child.stdout.once("data", ready));
  await new Promise((passed) => setTimeout(passed, delay));
  child.kill("SIGKILL");
  await new Promise((ended) => child.once("close", ended));
  return readFileSync(path, "utf8");
}

test("a program killed while it saves leaves the old or the new file whole", async () => {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-save-"));
  const texts = await Promise.all(
    [3, 11, 17, 29].map((delay) => killWhileSaving(join(folder, `${delay}.vt`), delay)),
  );
  // The first letter tells which save survived, and all 5,000,000 must match it. A mixed,
  // shortened or empty file fails.
  for (const text of texts) expect(text === text[0]?.repeat(size)).toBe(true);
  rmSync(folder, { recursive: true });
});

test.skipIf(!existsSync("/dev/full")).each([
  ["save", "Na disku nema dovoljno mjesta.", (path: string) => writeWhole(path, "new")],
  ["copy", "copyfile", (path: string) => keepBackup(path, new Date())],
])("a %s that breaks off keeps the old file, leaves no other and says why", (_name, why, write) => {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-save-"));
  const path = join(folder, "plan.saw");
  // Must come before the link, because this save goes through the same `.tmp` name.
  writeWhole(path, "old");
  symlinkSync("/dev/full", `${path}.tmp`); // every write to this device fails for want of space
  expect(() => write(path)).toThrow(why);
  expect([readdirSync(folder), readFileSync(path, "utf8")]).toEqual([["plan.saw"], "old"]);
  rmSync(folder, { recursive: true });
});

test.each([0, 1])("a retired file keeps its content, after %i refused renames", (refusals) => {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-retire-"));
  const path = join(folder, "R-1.json");
  writeWhole(path, "old");
  const rename = vi.spyOn(fs, "renameSync");
  // Each refusal is used up by one call. With one, the first rename in `retireFile` fails, and the
  // rename that ends `copyWhole` is real again.
  for (let count = 0; count < refusals; count++) {
    rename.mockImplementationOnce(() => {
      throw Object.assign(new Error("EXDEV"), { code: "EXDEV" });
    });
  }
  // The spy replaces a property of the default export. This call carries it over to the named
  // `renameSync` that files.ts imports, and the cleanup needs it again to bring the real one back.
  syncBuiltinESMExports();
  onTestFinished(() => {
    rename.mockRestore();
    syncBuiltinESMExports();
    rmSync(folder, { recursive: true });
  });
  retireFile(path);
  const [retired, ...others] = readdirSync(folder);
  expect(others).toEqual([]);
  expect(retired).toMatch(/^R-1-sigurnosna-.+\.json$/);
  expect(readFileSync(join(folder, retired), "utf8")).toBe("old");
});

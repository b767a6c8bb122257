/*
 * Checks that `createWhole` leaves neither a target nor a temporary file when the disk is full,
 * with simulated failures of `node:fs`.
 */
import fs, { mkdtempSync, readdirSync, rmSync } from "node:fs";
import { syncBuiltinESMExports } from "node:module";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { createWhole } from "./durableFiles";

function failingWith(name: "writeFileSync" | "linkSync", code: string, passes = 0) {
  const real = fs[name] as (...args: unknown[]) => void;
  const spy = vi.spyOn(fs, name).mockImplementation((...args: unknown[]) => {
    // With `passes` 1 the first call is real and the second throws; with 0 the first one throws.
    if (passes-- > 0) return real(...args);
    throw Object.assign(new Error(code), { code });
  });
  // Carries the replaced function over to the named imports that `durableFiles` uses.
  syncBuiltinESMExports();
  onTestFinished(() => {
    spy.mockRestore();
    syncBuiltinESMExports();
  });
}

test.each([
  ["while the text is prepared", 0],
  ["in the file itself, where the file system has no links", 1],
])("a disk that is full %s gets no file", (_name, writes) => {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-full-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  // Without links `createWhole` writes the file directly, which is the second write that the
  // second row lets fail.
  failingWith("linkSync", "ENOTSUP");
  failingWith("writeFileSync", "ENOSPC", writes);
  expect(() => createWhole(join(folder, "numbering.lock"), "{}")).toThrow(
    "Na disku nema dovoljno mjesta.",
  );
  expect(readdirSync(folder)).toEqual([]);
});

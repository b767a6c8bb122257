import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { join } from "node:path";
import type { TestContext } from "vitest";

/** The tax authority's own files, which are not part of this repository. */
export function officialFile({ skip }: TestContext, name: string): string {
  const path = join(import.meta.dirname, "../../../shared/fiscal", name);
  skip(!existsSync(path), `../shared/fiscal/${name} is absent`);
  return path;
}

/** Runs an outside program and returns its output. Skips the test where it is not installed. */
export function runTool(
  { skip }: TestContext,
  [program, ...args]: readonly string[],
  input?: string | Buffer,
): Buffer {
  const { error, status, stdout, stderr } = spawnSync(program, args, { input });
  skip(error !== undefined && status === null, `${program} is not installed`);
  if (status !== 0) throw new Error(`${program} failed: ${stderr}`);
  return stdout;
}

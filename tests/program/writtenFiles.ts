import { execFileSync } from "node:child_process";
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { read } from "@e965/xlsx";
import { expect } from "vitest";

/** Waits for a download and returns its path. A file has its name once it is complete. */
export async function downloaded(folder: string, ending: string): Promise<string> {
  const find = () =>
    existsSync(folder) && readdirSync(folder).find((name) => name.endsWith(ending));
  await expect.poll(find, { timeout: 120_000 }).toBeTruthy();
  return join(folder, String(find()));
}

/** The text of each page of a sound PDF. Ask `hasPaperTools` first. */
export function pdfPages(file: string): string[] {
  execFileSync("qpdf", ["--check", file]);
  return execFileSync("pdftotext", ["-layout", file, "-"], { encoding: "utf8" })
    .split("\f")
    .slice(0, -1);
}

/** In euro. The total is the sheet's last cell. */
export function costSheetTotal(file: string): number {
  const sheet = read(readFileSync(file)).Sheets.Troškovnik;
  return sheet[sheet["!ref"]!.split(":")[1]].v;
}

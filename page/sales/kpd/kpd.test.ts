/*
 * Checks the KPD search, the points and caret of a typed code, and the reading of the table. The
 * reader gets a workbook built in memory, damaged and oversized variants of it, and the whole
 * table when that file is present.
 */
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { utils, write } from "@e965/xlsx";
import { strFromU8, strToU8, unzipSync, zipSync } from "fflate";
import { expect, test } from "vitest";
import { joineryKpdCodes } from "../../../data/joineryKpdCodes";
import { caretAfterFormatting, formatKpdCode, makeKpdSearch } from "./kpdSearch";
import { readKpdTable } from "./readKpdTable";

// Digits and points match the start of a code, so "31.00.1" is sought as 31001. Otherwise each
// word must occur in the name or the code, and a blank query finds nothing.
test.each([
  ["31.00.1", ["31.00.12", "31.00.13"]],
  ["4", ["43.32.01", "49.41.19"]],
  ["NAMJESTAJ kuhinj", ["31.00.20"]],
  ["drveni 00.43", ["31.00.43"]],
  ["đrvne", ["43.32.01"]],
  [" ", []],
])("%j finds %j", (query, codes) => {
  expect(makeKpdSearch(joineryKpdCodes)(query).map(({ code }) => code)).toEqual(codes);
});

test("a code gets its points while it is typed, and the caret stays behind its digit", () => {
  const typed = ["12", "123", "12 34", "12345", "1234567", "stol 12"];
  expect(typed.map(formatKpdCode)).toEqual([
    "12",
    "12.3",
    "12.34",
    "12.34.5",
    "1234567",
    "stol 12",
  ]);
  // In "123" a point goes in before the third digit, so the caret moves from 3 to 4. In "192.34"
  // only two digits precede it, and it stays at 2.
  expect([caretAfterFormatting("123", 3), caretAfterFormatting("192.34", 2)]).toEqual([4, 2]);
});

test("the statistics office's spreadsheet gives its classes and nothing else", () => {
  const sheet = utils.aoa_to_sheet([
    ["KPD 2025"],
    [],
    ["Razina", "Potpuna šifra", "Hrv5", "Hrv6"],
    [6, "C31.00.20", "Kuhinje", " Kuhinjski  namještaj "],
    [5, "C31.00.2", "Kuhinje", "Kuhinje"],
    [6, "A01.11.11", "Pšenica", "Tvrda pšenica"],
  ]);
  const parts = unzipSync(write(utils.book_new(sheet), { type: "buffer", bookType: "xlsx" }));
  // Some programs claim the whole sheet; looking at each of its cells would take hours.
  const sheetXml = strFromU8(parts["xl/worksheets/sheet1.xml"]).replace("A1:D6", "A1:XFD1048576");
  parts["xl/worksheets/sheet1.xml"] = strToU8(sheetXml);
  const bytes = zipSync(parts);
  expect(sheetXml).toContain("XFD1048576");
  // "C31.00.2" is a level above the classes and drops out, as do the titles and headings. The rest
  // is sorted by code.
  expect(readKpdTable(bytes)).toEqual([
    ["01.11.11", "Tvrda pšenica"],
    ["31.00.20", "Kuhinjski namještaj"],
  ]);
  for (const text of ["[1,", "[]", "naziv;cijena"]) {
    expect(() => readKpdTable(Buffer.from(text))).toThrow("nema KPD šifri");
  }

  // The zeros pack into very little, so it is the unpacked size, over 30,000,000 bytes, that is
  // refused.
  const tooLarge = zipSync({ ...parts, "xl/media/slika.png": new Uint8Array(31e6) });
  expect(() => readKpdTable(tooLarge)).toThrow("Radna knjiga je prevelika ili oštećena.");
  // Flips one bit in place, so this has to come after the successful read of the same bytes.
  bytes[bytes.length >> 1] ^= 1;
  expect(() => readKpdTable(bytes)).toThrow("Radna knjiga je oštećena.");
});

const wholeTable = join(import.meta.dirname, "../../../../shared/fiscal/kpd-2025.json");

test("the whole table is read, and has the built-in classes", ({ skip }) => {
  skip(!existsSync(wholeTable), "../shared/fiscal is absent");
  const table = readKpdTable(readFileSync(wholeTable));
  expect(table).toHaveLength(3359);
  expect(table).toEqual(expect.arrayContaining([...joineryKpdCodes]));
  expect(makeKpdSearch(table)("2")).toHaveLength(40);
});

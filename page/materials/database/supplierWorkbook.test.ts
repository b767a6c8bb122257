/*
 * Sends supplier tables out to workbook bytes and back. writeSupplierWorkbook gives the bytes,
 * readSupplierWorkbook turns them into column names and lines of text, and importSupplierRows
 * merges the lines into the rows it is given. Some tests make the whole trip, others start from
 * bytes built here or hand a sheet straight to the import. `rows` is shared, so an import that
 * wrote into its arguments would upset later tests.
 */
import { utils, write } from "@e965/xlsx";
import { unzipSync, zipSync } from "fflate";
import { expect, test } from "vitest";
import { importSupplierRows } from "./importSupplierRows";
import { type SupplierRow, supplierColumns } from "./supplierRow";
import { readSupplierWorkbook, writeSupplierWorkbook } from "./supplierWorkbook";

const columns = supplierColumns.iverali;
const rows: SupplierRow[] = [
  { Šifra: "0077 <b>&", Naziv: "=1+1", "Cijena EUR": "5,43", Napomena: "dva\nretka" },
  { Šifra: "Č 2", "Dužina mm": "2800" },
];

test("an exported table comes back with the same values", () => {
  const sheet = readSupplierWorkbook(writeSupplierWorkbook(rows, columns));
  const back = importSupplierRows([], sheet, columns);
  // A new row gets every column, with "" where the workbook has no value, so the expected rows are
  // filled up the same way.
  const full = rows.map((row) => ({ ...Object.fromEntries(columns.map((c) => [c, ""])), ...row }));
  expect(back).toEqual({ rows: full, added: 2, updated: 0 });
});

test("an empty table is a form: its header line alone", () => {
  const sheet = readSupplierWorkbook(writeSupplierWorkbook([], columns));
  expect(sheet).toEqual({ columns: [...columns], lines: [] });
  expect(importSupplierRows(rows, sheet, columns)).toMatchObject({ added: 0, updated: 0 });
});

// A code keeps its shown digits only if they give the cell's number: 77 shown as "0077" does, but
// 3025 shown as "3025.00" would give 302500. A side loses a point or comma only between a single
// first digit and exactly three more, so "23,5" stays; the thickness "1,234" is no side. Day 46154
// is 12 May 2026, hence "12.5"; 36495 is 1 December 1999 in a format without a day, hence "12.99".
test.each([
  ["Šifra", { v: 77, z: "0000" }, "0077"],
  ["Šifra", { v: 3850123456789 }, "3850123456789"], // shown as 3.85012E+12
  ["Šifra", { v: 10006623250, z: "#,##0" }, "10006623250"],
  ["Šifra", { t: "s", v: "0077" }, "0077"],
  ["Dekor", { v: 3025, z: "0.00" }, "3025"],
  ["Cijena EUR", { v: 5.43, z: "0" }, "5.43"], // shown as 5
  ["Dužina mm", { v: 1234.5, z: "#,##0.0" }, "1234.5"], // shown as 1,234.5
  ["Dužina mm", { t: "s", v: "2.800" }, "2800"],
  ["Dužina mm", { t: "s", v: "2,800" }, "2800"],
  ["Širina mm", { t: "s", v: "2,070.00" }, "2070.00"],
  ["Širina mm", { t: "s", v: "22/43" }, "22/43"],
  ["Širina mm", { t: "s", v: "23,5" }, "23,5"],
  ["Debljina mm", { t: "s", v: "1,234" }, "1,234"],
  // a typed "12.5" or "12.99", taken for a date
  ["Cijena EUR", { v: 46154, z: "d-mmm" }, "12.5"],
  ["Cijena EUR", { v: 46154, z: "[$-41A]dd.mm.yyyy" }, "12.5"],
  ["Cijena EUR", { v: 36495, z: "mmm-yy" }, "12.99"],
  ["Debljina mm", { v: 46072, z: "d-mmm" }, "19.2"],
])("prices, sizes and codes count as they were typed: %s %j", (column, cell, text) => {
  const sheet = utils.aoa_to_sheet([[column]]);
  // The range must reach A2, or the writer leaves the cell out. A case's own `t` replaces the "n".
  Object.assign(sheet, { A2: { t: "n", ...cell }, "!ref": "A1:A2" });
  const workbook = utils.book_new();
  utils.book_append_sheet(workbook, sheet, "Cjenik");
  // This older format is no zip archive, so verifiedArchive returns the bytes as they are.
  const bytes = new Uint8Array(write(workbook, { type: "array", bookType: "biff8" }));
  expect(readSupplierWorkbook(bytes).lines).toEqual([[text]]);
});

const priceList = [
  ["Šifra", "Debljina mm", "Cijena EUR"],
  ["0077", "19,2", "12,50"],
  ["1E5", "18", "0,05"],
];
const tableRow = (cells: string[]) => `<tr><td>${cells.join("</td><td>")}</td></tr>`;
test.each([
  ["text", priceList.map((cells) => cells.join(";")).join("\r\n")],
  ["a web page", `<html><table>${priceList.map(tableRow).join("")}</table></html>`],
])("a price list that is %s is read as it is written", (_, text) => {
  const [columns, ...lines] = priceList;
  const sheet = readSupplierWorkbook(new TextEncoder().encode(`\uFEFF${text}`));
  expect(sheet).toEqual({ columns, lines });
});

// " č 2 " meets the stored "Č 2", "nova" is added, "NOVA" updates the row just added and keeps its
// name, and the line with a blank code is skipped: one added, two updated. Columns are found by
// name, so the price may come first.
test("equal codes update a row, empty cells leave it alone", () => {
  const sheet = {
    columns: ["Cijena EUR", "Više", ...columns.filter((column) => column !== "Cijena EUR")],
    lines: [
      ["7", "x", " č 2 "],
      ["", "", "nova", "Naziv"],
      ["8", "", "NOVA"],
      ["9", "", " "],
    ],
  };
  const { rows: merged, added, updated } = importSupplierRows(rows, sheet, columns);
  expect([added, updated]).toEqual([1, 2]);
  expect(merged[1]).toMatchObject({ Šifra: " č 2 ", "Cijena EUR": "7", "Dužina mm": "2800" });
  expect(merged[2]).toMatchObject({ Šifra: "NOVA", "Cijena EUR": "8", Naziv: "Naziv" });
  expect(rows[1]).not.toHaveProperty("Cijena EUR");
});

// A readable cell is stored as typed, with its "€" or "mm". `unread` is absent, not an empty list,
// when nothing was refused.
test.each([
  ["Cijena EUR", "19,90 €", true],
  ["Cijena EUR", "1 234,50", true],
  ["Cijena EUR", "na upit", false],
  ["Cijena EUR", "-", false],
  ["Cijena EUR", "#N/A", false],
  ["Jedinica", "#REF!", false],
  ["Debljina mm", "-", false],
  ["Debljina mm", "18 mm", true],
  ["Dužina mm", "2800 x 2070", false],
  ["Širina mm", "22/23", true],
])("%s: an unreadable cell replaces nothing and its row is named: %s", (column, text, isRead) => {
  const row: SupplierRow = { ...rows[0], [column]: "18" };
  const sheet = {
    columns: [...columns],
    lines: [columns.map((name) => (name === column ? text : ""))],
  };
  sheet.lines[0][0] = row.Šifra;
  const imported = importSupplierRows([row], sheet, columns);
  expect(imported.rows[0][column]).toBe(isRead ? text : "18");
  expect(imported.unread).toEqual(isRead ? undefined : [row.Šifra]);
});

// The empty name of the second row must not be filled with "prvi". That row also stays as it is
// when its line comes alone, without the line of the first.
test("a table that has a code twice is unchanged by its own export", () => {
  const twice = [
    { Šifra: "A", Naziv: "prvi", "Cijena EUR": "1" },
    { Šifra: "A", Naziv: "", "Cijena EUR": "2" },
  ];
  const sheet = readSupplierWorkbook(writeSupplierWorkbook(twice, columns));
  expect(importSupplierRows(twice, sheet, columns).rows).toEqual(twice);
  const [, last] = importSupplierRows(
    twice,
    { ...sheet, lines: sheet.lines.slice(1) },
    columns,
  ).rows;
  expect(last).toEqual(twice[1]);
});

const boardOf = (mm: string, price: string): SupplierRow => ({
  Šifra: "W960",
  "Debljina mm": mm,
  "Cijena EUR": price,
});
const lineOf = (mm: string, price: string) => columns.map((name) => boardOf(mm, price)[name] ?? "");

// "18,0" counts as 18, so the price 21 replaces 20 and the 8 mm board keeps its 12.
test("boards of several thicknesses under one code keep a price each", () => {
  const lines = [lineOf("18", "20"), lineOf("8", "12")];
  const first = importSupplierRows([], { columns: [...columns], lines }, columns);
  const next = { columns: [...columns], lines: [lineOf("18,0", "21")] };
  const { rows: merged, updated } = importSupplierRows(first.rows, next, columns);
  expect(merged.map((row) => row["Cijena EUR"])).toEqual(["21", "12"]);
  expect(updated).toBe(1);
});

// A line without a thickness updates the stored 18 mm board and leaves its thickness there. In the
// last case it must not touch the 25 mm board that the line before it added.
test.each([
  ["another thickness", [lineOf("25", "30")], { 18: "20", 25: "30" }],
  ["no thickness", [lineOf("", "21")], { 18: "21" }],
  ["both", [lineOf("25", "30"), lineOf("", "21")], { 18: "21", 25: "30" }],
])("a board of 18 mm meets lines of its code with %s", (_, lines, prices) => {
  const sheet = { columns: [...columns], lines };
  const { rows: merged } = importSupplierRows([boardOf("18", "20")], sheet, columns);
  const found = merged.map((row) => [row["Debljina mm"], row["Cijena EUR"]]);
  expect(found).toEqual(Object.entries(prices));
});

// Blum's key drops the point and ignores capitals, so both codes are 095785001B. Eurolam's only
// trims, so the line becomes a second row.
test.each([
  ["okovi::Blum", "0957.85001b", 1],
  ["okovi::Eurolam", "095785001b", 2], // codes may differ in capitals only
])("%s: a line updates the row of its article", (group, code, count) => {
  const sheet = { columns: [...columns], lines: [[code]] };
  expect(importSupplierRows([{ Šifra: "095785001B" }], sheet, columns, group).rows).toHaveLength(
    count,
  );
});

test("a workbook of another kind of table is refused", () => {
  const hardware = readSupplierWorkbook(writeSupplierWorkbook(rows, supplierColumns.okovi));
  expect(() => importSupplierRows(rows, hardware, columns)).toThrow("Stupci ne odgovaraju");
});

// Either call may throw. The reader refuses the last two itself; the first two pass it, and the
// import then finds no matching columns.
test.each([
  ["an empty file", new Uint8Array(), "Stupci ne odgovaraju"],
  ["junk", Uint8Array.from({ length: 900 }, (_, place) => (place * 37) % 251), "Stupci ne"],
  ["a picture", new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]), "nije Excel"],
  ["a web page", new TextEncoder().encode("<!DOCTYPE html><p>Prijava</p>"), "nije Excel"],
])("%s is refused in Croatian", (_, bytes, refusal) => {
  expect(() => importSupplierRows(rows, readSupplierWorkbook(bytes), columns)).toThrow(refusal);
});

test("a workbook with a changed digit is refused", () => {
  const parts = unzipSync(writeSupplierWorkbook([{ Šifra: "1", "Cijena EUR": "18.75" }], columns));
  // Packed without compression, the price stands in the bytes as plain text. The new one is
  // equally long, so the archive's structure stays whole and only the stored CRC-32 no longer
  // fits.
  const bytes = Buffer.from(zipSync(parts, { level: 0 }));
  expect(readSupplierWorkbook(bytes).lines[0]).toContain("18.75");
  bytes.write("31.25", bytes.indexOf("18.75"));
  expect(() => readSupplierWorkbook(bytes)).toThrow("Radna knjiga je oštećena.");
});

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
  const full = rows.map((row) => ({ ...Object.fromEntries(columns.map((c) => [c, ""])), ...row }));
  expect(back).toEqual({ rows: full, added: 2, updated: 0 });
});

test("an empty table is a form: its header line alone", () => {
  const sheet = readSupplierWorkbook(writeSupplierWorkbook([], columns));
  expect(sheet).toEqual({ columns: [...columns], lines: [] });
  expect(importSupplierRows(rows, sheet, columns)).toMatchObject({ added: 0, updated: 0 });
});

test("prices and sizes count as they are, codes as they are shown", () => {
  const sheet = utils.aoa_to_sheet([["Šifra", "Cijena EUR", "Dužina mm"]]);
  Object.assign(sheet, {
    A2: { t: "n", v: 77, z: "0000" },
    B2: { t: "n", v: 5.43, z: "0" }, // shown as 5
    C2: { t: "n", v: 1234.5, z: "#,##0.0" }, // shown as 1,234.5
    "!ref": "A1:C2",
  });
  const workbook = utils.book_new();
  utils.book_append_sheet(workbook, sheet, "Cjenik");
  const bytes = new Uint8Array(write(workbook, { type: "array", bookType: "biff8" }));
  expect(readSupplierWorkbook(bytes).lines).toEqual([["0077", "5.43", "1234.5"]]);
});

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

test("a workbook of another kind of table is refused", () => {
  const hardware = readSupplierWorkbook(writeSupplierWorkbook(rows, supplierColumns.okovi));
  expect(() => importSupplierRows(rows, hardware, columns)).toThrow("Stupci ne odgovaraju");
});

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
  const bytes = Buffer.from(zipSync(parts, { level: 0 }));
  expect(readSupplierWorkbook(bytes).lines[0]).toContain("18.75");
  bytes.write("31.25", bytes.indexOf("18.75"));
  expect(() => readSupplierWorkbook(bytes)).toThrow("Radna knjiga je oštećena.");
});

/*
 * Writes the workbook to bytes and reads it back, so the expectations see what the saved file
 * holds and not the objects in memory. Covered are formulas with their stored values, the repeated
 * heading row and a report without lines.
 */
import { read, write } from "@e965/xlsx";
import { expect, test } from "vitest";
import type { CostLine } from "../../partlists/costs/costReport";
import { buildCostSheetWorkbook } from "./buildCostSheetWorkbook";

/**
 * The quotation mark in the unit must vanish, or it would end the quoted text in the number
 * format.
 */
const hinge: CostLine = {
  ...{ key: "", label: "Šarka", qty: 10, unit: 'ko"m', unitPrice: 2.5, rabat: 20 },
  ...{ supplier: "Blum", supplierCode: "71B3550" },
};

/**
 * `cellNF` makes the reader keep the number formats, which `z` is compared with.
 */
const writtenSheet = (lines: CostLine[], gaps: string[] = []) =>
  read(write(buildCostSheetWorkbook({ lines, gaps }, "Kuhinja"), { type: "array" }), {
    cellNF: true,
  }).Sheets.Troškovnik;

test("amounts and sums are formulas that also store their values", () => {
  const board = { ...hinge, label: "Iveral", supplier: "Elgrad", qty: 3, unitPrice: 11, rabat: 0 };
  // Blum fills rows 5 to 8: 10 × 2.5 less 20% is 20, and the unpriced line adds nothing. With
  // Elgrad's 33 the total is 53.
  const sheet = writtenSheet(
    [board, hinge, { ...hinge, unitPrice: null }],
    ["Stavki bez cijene: 1."],
  );
  expect(sheet).toMatchObject({
    A2: { v: "Kuhinja" },
    A5: { v: "Blum" },
    E6: { v: 10, z: '0.00" kom"' },
    G6: { v: 0.2, w: "20.00%" },
    H6: { v: 20, f: 'IF(ISNUMBER(F6),E6*F6*(1-G6),"")' },
    H7: { v: "", f: 'IF(ISNUMBER(F7),E7*F7*(1-G7),"")' },
    A8: { v: "MEĐUZBROJ POZNATIH STAVKI" },
    H8: { v: 20, f: "SUM(H6:H7)" },
    A11: { v: 3 },
    A12: { v: "MEĐUZBROJ" },
    H12: { v: 33, f: "SUM(H11:H11)" },
    A14: { v: "UKUPNO POZNATE STAVKE" },
    H14: { v: 53, f: "SUM(H8,H12)" },
    A15: { v: "Stavki bez cijene: 1." },
  });
  expect(sheet.F7).toBeUndefined();
});

test("the columns' headings are printed on every page", () => {
  const { Workbook } = read(
    write(buildCostSheetWorkbook({ lines: [], gaps: [] }), { type: "array" }),
  );
  expect(Workbook?.Names).toMatchObject([{ Name: "_xlnm.Print_Titles", Ref: "Troškovnik!$4:$4" }]);
});

test("without lines the total is 0", () => {
  expect(writtenSheet([])).toMatchObject({ A5: { v: "UKUPNO" }, H5: { v: 0, f: "0" } });
});

/*
 * Follows parts from an element's list to the groups that are laid out on sheets, and on to the
 * fingerprint of the pieces. The helpers supply one ordinary part and one list, so each test
 * states only what differs. Checked are grouping, piece ids, grain direction, rounding, parts that
 * take no sheet, and errors.
 */
import { expect, test } from "vitest";
import type { ElementPartList, PartLine } from "../../elements/partListRecords";
import { noTapes } from "../../elements/parts/splitEdgeTapes";
import { worktopFactoryFormat } from "../../materials/stockSheet";
import { buildOptimizerGroups, materialsNotFromSheets } from "./buildOptimizerGroups";
import { expandOptimizerPieces } from "./exclusions";
import { piecesFingerprint } from "./piecesFingerprint";

const line = (change: Partial<PartLine> = {}): PartLine => ({
  group: "Korpus",
  name: "Pod",
  qty: 1,
  w: 564,
  h: 560,
  material: "W960 ST7 18 mm",
  edges: "—",
  ...change,
});
const list = (...parts: PartLine[]): ElementPartList => ({
  code: "D60 V",
  parts,
  hardware: [],
  itemId: "a",
  optimizerSupplier: "Elgrad",
});
/**
 * `locked` names the materials whose grain fixes the direction of their pieces.
 */
const gather = (lists: ElementPartList[], locked: string[] = []) =>
  buildOptimizerGroups(lists, (material) => locked.includes(material));

test("parts become pieces of their material, along and across the grain", () => {
  // Entered as 560 × 720, the side is expected with 720 first, so the order of the sizes can
  // change on the way to a piece.
  const side = line({ name: "Bočna stranica", qty: 2, w: 560, h: 720 });
  const [board, back] = gather(
    [list(line(), side), list(line({ material: "Bijeli lesonit 3 mm" }))],
    ["Bijeli lesonit 3 mm"],
  );
  expect(board).toMatchObject({ sheetWidth: 2800, sheetHeight: 2070, thickness: 18 });
  expect(board!.parts).toMatchObject([
    { id: "0-0", name: "D60 V · Pod", first: 564, second: 560, allowRotation: true },
    { id: "0-1", first: 720, second: 560, qty: 2, grain: "slobodno okretanje" },
  ]);
  // The id joins the index of the list and of the line: the second list's first part is "1-0",
  // although it opens its own group.
  expect(back!.parts).toMatchObject([{ id: "1-0", allowRotation: false, grain: "smjer goda" }]);
});

test.each([
  [600, 470],
  [450, 600],
])("a worktop of %i × %i keeps its front on the finished edge of its board", (w, h) => {
  const slab = line({ group: "Radna ploča", w, h, grain: "Vodoravno" });
  // No material is locked here, so the fixed direction comes from the worktop's sheet format. At
  // 450 × 600 the shorter size still stays first.
  const [group] = gather([{ ...list(slab), optimizerSheet: worktopFactoryFormat() }]);
  expect(group!.parts).toMatchObject([{ first: w, second: h, allowRotation: false }]);
});

test("shared-out fronts are cut in whole millimetres, rounded down", () => {
  // 298.5 becomes 298, not 299.
  const [group] = gather([list(line({ group: "Fronte", name: "Vrata", w: 298.5, h: 716 }))]);
  expect(group!.parts).toMatchObject([{ first: 716, second: 298 }]);
});

test("glass takes no sheet but keeps its number, lines without a size have none", () => {
  // The line with quantity 0 drops out before counting. Glass then takes "0-0" without becoming a
  // piece, which leaves "0-1" for the next part.
  const lists = [
    list(
      line({ qty: 0 }),
      line({ name: "Staklena polica", material: "Staklo 6 mm", notFromSheet: true }),
      line({ name: "Strop" }),
    ),
  ];
  expect(gather(lists).flatMap(({ parts }) => parts)).toMatchObject([
    { id: "0-1", partName: "Strop" },
  ]);
  expect(materialsNotFromSheets(lists)).toEqual(["Staklo 6 mm"]);
});

test("a board without a known format stays, so that the run can name it", () => {
  // Unknown sizes are null, and the group is still returned.
  const [group] = gather([list(line({ material: "Nepoznat 18 mm" }))]);
  expect(group).toMatchObject({ sheetWidth: null, sheetHeight: null });
});

test("a doubly curved part stops everything", () => {
  const part = line({ name: "Zakrivljeni bok", requiresBlankValidation: true });
  // `toThrow` with a text looks for a part of the message, so the sentence that follows in the
  // default reason is not checked.
  expect(() => gather([list(part)])).toThrow("Dio „Zakrivljeni bok” savijen je po dvije osi.");
});

test("the fingerprint changes with every change of what is cut", () => {
  const fingerprint = (lists: ElementPartList[], excludedPieces: string[] = []) =>
    piecesFingerprint(expandOptimizerPieces(gather(lists), { disabledGroups: [], excludedPieces }));
  // Equal lists built anew must give the same fingerprint, so it depends on content and not on
  // object identity.
  const before = fingerprint([list(line())]);
  expect(fingerprint([list(line())])).toBe(before);
  // Each list changes one thing from the single default part: quantity, size, material, edge tape,
  // or a second identical list.
  for (const lists of [
    [list(line({ qty: 2 }))],
    [list(line({ w: 565 }))],
    [list(line({ material: "W960 ST7 16 mm" }))],
    [list(line({ edgeTapes: { ...noTapes, "Prva mjera 1": "ABS 1" } }))],
    [list(line()), list(line())],
  ]) {
    expect(fingerprint(lists)).not.toBe(before);
  }
  const two = [list(line({ qty: 2 }))];
  // The key ends in the piece's number within its line. Excluding the second of two leaves one
  // piece, and the fingerprint equals that of a line with quantity 1.
  const left = fingerprint(two, ["a::Pod::W960 ST7 18 mm::564x560::2"]);
  expect(left).toBe(before);
});

import { expect, test } from "vitest";
import { noTapes } from "../../elements/parts/splitEdgeTapes";
import type { ProjectRecord } from "../../shell/project/projectRecord";
import type { CuttingPiece, MaterialGroup } from "./cuttingRecords";
import {
  ensureOptimizerPrefs,
  excludePiece,
  expandOptimizerPieces,
  includePiece,
  optimizerGroupKey,
  setGroupExcluded,
} from "./exclusions";

const piece = (change: Partial<CuttingPiece> = {}): CuttingPiece => ({
  id: "0-1",
  name: "D60 V · Polica",
  qty: 3,
  first: 564,
  second: 520,
  allowRotation: true,
  grain: "slobodno okretanje",
  edgeTape: noTapes,
  itemId: "unit",
  partName: "Polica",
  ...change,
});
const board = (...parts: CuttingPiece[]): MaterialGroup => ({
  material: "W960 ST7 18 mm",
  sheetWidth: 2800,
  sheetHeight: 2070,
  supplier: "Elgrad",
  thickness: 18,
  parts,
});
const newPrefs = () =>
  ensureOptimizerPrefs({ name: "", selected: null, items: [] } as ProjectRecord);
const copies = (groups: MaterialGroup[]) =>
  groups.flatMap(({ parts }) => parts.map(({ copy }) => copy));

test("exactly the chosen copy is left out, and comes back", () => {
  const prefs = newPrefs();
  const [{ parts }] = expandOptimizerPieces([board(piece())], prefs) as [MaterialGroup];
  excludePiece(prefs, parts[1]!);
  expect(prefs.disabledPieces).toEqual(["W960 ST7 18 mm::2800x2070::0-1::2"]);
  expect(copies(expandOptimizerPieces([board(piece())], prefs))).toEqual([1, 3]);
  includePiece(prefs, parts[1]!.optimizerKey!);
  expect(copies(expandOptimizerPieces([board(piece())], prefs))).toEqual([1, 2, 3]);
});

for (const [what, change, left] of [
  ["resized", { first: 600 }, [1, 3]],
  ["now another element's", { itemId: "neighbour" }, [1, 2, 3]],
  ["renamed", { partName: "Lijeva", partKeyName: "Polica" }, [1, 3]],
  ["now another part", { partName: "Pod", name: "D60 V · Pod" }, [1, 2, 3]],
  ["a row of a list with other sizes", { itemId: undefined, first: 600 }, [1, 2, 3]],
] as const) {
  test(`a piece left out, ${what}`, () => {
    const prefs = newPrefs();
    const before = piece("itemId" in change && !change.itemId ? { itemId: undefined } : {});
    excludePiece(prefs, expandOptimizerPieces([board(before)], prefs)[0]!.parts[1]!);
    expect(copies(expandOptimizerPieces([board(piece(change))], prefs))).toEqual(left);
  });
}

test("keys of older projects count as they stand", () => {
  const prefs = { disabledGroups: [], disabledPieces: ["W960 ST7 18 mm::2800x2070::0-1::1"] };
  expect(copies(expandOptimizerPieces([board(piece())], prefs))).toEqual([2, 3]);
});

test("a material is left out by its sheet; white backs also by their seller", () => {
  const prefs = newPrefs();
  const back = { ...board(piece()), whiteBack: true as const, supplier: "Conty" };
  expect(optimizerGroupKey(back)).toBe("W960 ST7 18 mm::2800x2070::Conty");
  expect(optimizerGroupKey({ ...back, supplier: "Elgrad" })).toBe("W960 ST7 18 mm::2800x2070");
  setGroupExcluded(prefs, optimizerGroupKey(back), true);
  expect(expandOptimizerPieces([board(piece()), back], prefs)).toHaveLength(1);
  setGroupExcluded(prefs, optimizerGroupKey(back), false);
  expect(expandOptimizerPieces([board(piece()), back], prefs)).toHaveLength(2);
});

/*
 * Checks which single copies are left out of cutting, and whether that choice outlasts changes to
 * the project. The tests expand groups into numbered copies, exclude or include some by their
 * keys, and expand again to see what remains. Two of them give convertExclusions stored places of
 * pieces and compare the keys that replace them.
 */
import { expect, test } from "vitest";
import { noTapes } from "../../elements/parts/splitEdgeTapes";
import type { ProjectItem, ProjectRecord } from "../../shell/project/projectRecord";
import type { CuttingPiece, MaterialGroup } from "./cuttingRecords";
import {
  convertExclusions,
  ensureOptimizerPrefs,
  excludePiece,
  expandOptimizerPieces,
  includePiece,
  optimizerGroupKey,
  setGroupExcluded,
} from "./exclusions";
import type { OptimizerPrefs } from "./optimizerRecords";

/**
 * Three equal shelves of one element. A change can also set a field to undefined: without `itemId`
 * the piece is like an imported row, and its key begins with `id`.
 */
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
const projectOf = (...items: ProjectItem[]): ProjectRecord => ({ name: "", selected: null, items });
const newPrefs = () => ensureOptimizerPrefs(projectOf());
/**
 * Copy numbers count from 1 within one piece line, so they show which copies are still cut.
 */
const copies = (groups: MaterialGroup[]) =>
  groups.flatMap(({ parts }) => parts.map(({ copy }) => copy));

test("exactly the chosen copy is left out, and comes back", () => {
  const prefs = newPrefs();
  const [{ parts }] = expandOptimizerPieces([board(piece())], prefs) as [MaterialGroup];
  excludePiece(prefs, parts[1]!);
  // The last field is the number of the copy among all of its kind.
  expect(prefs.excludedPieces).toEqual(["unit::Polica::W960 ST7 18 mm::564x520::2"]);
  expect(copies(expandOptimizerPieces([board(piece())], prefs))).toEqual([1, 3]);
  includePiece(prefs, parts[1]!.optimizerKey!);
  expect(copies(expandOptimizerPieces([board(piece())], prefs))).toEqual([1, 2, 3]);

  // One is needed now: it counts as the one that was left out, and comes back as well.
  excludePiece(prefs, parts[1]!);
  // The stored key ends in 2 while the only copy's key ends in 1. That copy counts for the missing
  // one, and the group, left without parts, is dropped.
  expect(expandOptimizerPieces([board(piece({ qty: 1 }))], prefs)).toEqual([]);
  // This key ends in 1 and isn't stored, so includePiece removes the stored one of the same kind,
  // which ends in 2.
  includePiece(prefs, parts[0]!.optimizerKey!);
  expect(copies(expandOptimizerPieces([board(piece({ qty: 1 }))], prefs))).toEqual([1]);
});

// Each row gives the change and the copies still cut after it. A key holds element, part name,
// material and size, so a change to one of them brings the piece back. The renamed part keeps its
// old name in `partKeyName`, and with it its key.
for (const [what, change, left] of [
  ["resized", { first: 864 }, [1, 2, 3]],
  ["now another element's", { itemId: "neighbour" }, [1, 2, 3]],
  ["renamed", { partName: "Lijeva", partKeyName: "Polica" }, [1, 3]],
  ["now another part", { partName: "Pod", name: "D60 V · Pod" }, [1, 2, 3]],
  ["a row of a list with other sizes", { itemId: undefined, first: 600 }, [1, 2, 3]],
] as const) {
  test(`a piece left out, ${what}`, () => {
    const prefs = newPrefs();
    // For the imported row the piece must lack `itemId` beforehand too; otherwise the keys would
    // differ by more than the size.
    const before = piece("itemId" in change && !change.itemId ? { itemId: undefined } : {});
    excludePiece(prefs, expandOptimizerPieces([board(before)], prefs)[0]!.parts[1]!);
    expect(copies(expandOptimizerPieces([board(piece(change))], prefs))).toEqual(left);
  });
}

/** Equal units of 8 pieces: two equal sides in two lines, and six shelves. */
const units = (...ids: string[]) => {
  // The two sides are lines of the same kind: each has copy 1, but their keys count on and end in
  // 1 and 2.
  const lines = ids.flatMap((itemId, list) => [
    piece({ id: `${list}-0`, itemId, partName: "Bočna stranica", qty: 1 }),
    piece({ id: `${list}-1`, itemId, partName: "Bočna stranica", qty: 1 }),
    piece({ id: `${list}-2`, itemId, qty: 6 }),
  ]);
  return [board(...lines)];
};
const owners = (groups: MaterialGroup[], prefs: OptimizerPrefs) =>
  expandOptimizerPieces(groups, prefs).flatMap(({ parts }) => parts.map(({ itemId }) => itemId));

test("a unit's pieces stay left out when an equal unit before it is deleted", () => {
  const prefs = newPrefs();
  const all = expandOptimizerPieces(units("A", "B", "C"), prefs)[0]!.parts;
  for (const copy of all.filter(({ itemId }) => itemId === "B")) excludePiece(prefs, copy);
  // Without A, B's list number falls from 1 to 0. The keys hold the element's id instead of that
  // number, so B's pieces stay out and C's eight remain.
  expect(owners(units("B", "C"), prefs)).toEqual(Array(8).fill("C"));
  // B's keys now match no kind of piece here, so A and C keep all 16.
  expect(owners(units("A", "C"), prefs)).toHaveLength(16);
  // The material is part of the key, so in another decor B's eight pieces are cut again.
  const otherDecor = units("B").map((group) => ({ ...group, material: "H1145 ST10 18 mm" }));
  expect(owners(otherDecor, prefs)).toHaveLength(8);
});

test("earlier versions' places become pieces; a unit deleted since doesn't matter", () => {
  // A stored place is the group's key, then list and line number, then the copy.
  const place = (list: number, rest: string) => `W960 ST7 18 mm::2800x2070::${list}-${rest}`;
  const row = "Uvezena krojna lista · 18 mm::4100x1300::uvoz-5::1";
  const prefs: OptimizerPrefs = {
    ...newPrefs(),
    // Without a meaning the place counts as it stands.
    disabledPieces: [place(0, "2::1"), place(1, "1::1"), place(1, "2::6"), place(1, "0::1"), row],
    pieceMeanings: {
      [place(1, "1::1")]: { itemId: "B", name: "Bočna stranica" },
      [place(1, "2::6")]: { itemId: "B", name: "Polica" },
      [place(1, "0::1")]: { itemId: "gone", name: "Bočna stranica" },
      [row]: { name: "Polica", first: 600, second: 300 },
    },
  };
  convertExclusions({ ...projectOf(), optimizerPrefs: prefs }, units("B", "C"));
  expect(prefs).toEqual({
    disabledGroups: [],
    excludedPieces: [
      "B::Polica::W960 ST7 18 mm::564x520::1",
      "B::Bočna stranica::W960 ST7 18 mm::564x520::2",
      "B::Polica::W960 ST7 18 mm::564x520::6",
      "uvoz-5::Polica::Uvezena krojna lista · 18 mm::600x300::1",
    ],
  });
});

test("an earlier version's plinth that is divided anew is cut where its pieces have other lengths", () => {
  const segments = [1782, 1182].map((length) => ({ length, x: 0, z: 0, rotation: 0 }));
  const project = projectOf({ id: "run", type: "plinth", segments });
  const places = [0, 1].map((line) => `W960 ST7 18 mm::2800x2070::0-${line}::1`);
  // Object.assign writes into the object that the project already holds, so convertExclusions
  // finds these places there.
  const prefs = Object.assign(ensureOptimizerPrefs(project), { disabledPieces: places });
  const pieces = [1782, 582].map((second, line) =>
    piece({ id: `0-${line}`, itemId: "run", qty: 1, first: 95, second }),
  );
  convertExclusions(project, [board(...pieces)]);
  // The first piece still has the length of a segment, 1782. Neither 95 nor 582 is within 1 mm of
  // 1782 or 1182, so the second place is dropped and its piece is cut.
  expect(prefs.excludedPieces).toEqual(["run::Polica::W960 ST7 18 mm::95x1782::1"]);
});

test("a material is left out by its sheet; white backs also by their seller", () => {
  const prefs = newPrefs();
  const back = { ...board(piece()), whiteBack: true as const, supplier: "Conty" };
  expect(optimizerGroupKey(back)).toBe("W960 ST7 18 mm::2800x2070::Conty");
  // Elgrad as the seller adds nothing to the key, even for a white back.
  expect(optimizerGroupKey({ ...back, supplier: "Elgrad" })).toBe("W960 ST7 18 mm::2800x2070");
  setGroupExcluded(prefs, optimizerGroupKey(back), true);
  // Both groups have the same material and sheet; the seller in the key is what keeps the plain
  // board in.
  expect(expandOptimizerPieces([board(piece()), back], prefs)).toHaveLength(1);
  setGroupExcluded(prefs, optimizerGroupKey(back), false);
  expect(expandOptimizerPieces([board(piece()), back], prefs)).toHaveLength(2);
});

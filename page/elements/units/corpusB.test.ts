/*
 * Runs small part lists through the two rewrites of a carcass, construction B and the LAMA hanger,
 * and compares names and sizes as text. Both find parts by their Croatian names and groups, so the
 * spellings here are part of what is tested.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import type { PartLine } from "../partListRecords";
import {
  applyCorpusBToPartList,
  applyLamaHangerToCutList,
  corpusBDimensions,
  lamaHangerOffset,
} from "./corpusB";

const line = (group: string, name: string, w: number, h: number): PartLine => ({
  group,
  name,
  qty: 1,
  w,
  h,
  material: "",
  edges: "",
});
const list = (...parts: PartLine[]) => ({ code: "", parts, hardware: [] });
const texts = ({ parts }: { parts: PartLine[] }) =>
  parts.map(({ name, w, h }) => `${name} ${w}×${h}`);

/**
 * Shared by the construction B cases, which is possible because the rewrite returns new lines and
 * leaves these as they are. The door belongs to no rewritten group and must come out unchanged.
 */
const carcass = list(
  line("Korpus", "Bočna stranica", 560, 720),
  line("Korpus", "Pod", 564, 540),
  line("Korpus", "Prednji veznik", 564, 100),
  line("Korpus", "Zadnji veznik", 564, 100),
  line("Leđa", "Leđa elementa", 585, 715),
  line("Fronte", "Vrata", 596, 716),
);

// Sides become 720 - 36 = 684 and the back 5 less, 679. With GOLA the bottom keeps its own 540,
// while the top gets 560 - 17 = 543. Without the tie to the top both rails stay as they were.
for (const [tieToTop, gola, parts] of [
  [true, false, ["Pod 600×560", "Strop 600×560"]],
  [true, true, ["Pod 600×540", "Strop 600×543"]],
  [false, false, ["Pod 600×560", "Prednji veznik 564×100", "Zadnji veznik 564×100"]],
] as const) {
  test(`construction B, rail to top ${tieToTop}, GOLA ${gola}`, () => {
    const sizes = corpusBDimensions(600, 720, 560);
    assert.deepEqual(texts(applyCorpusBToPartList(carcass, sizes, tieToTop, gola)), [
      "Bočna stranica 560×684",
      ...parts,
      "Leđa elementa 585×679",
      "Vrata 596×716",
    ]);
  });
}

// The first three rows sit exactly on a limit, which is itself refused: 36 is two boards of 18, 41
// is those two plus 5, and 20 is the least depth. NaN would otherwise slip through as a size.
test("construction B refuses a carcass that is too small", () => {
  for (const [width, height, depth] of [
    [36, 720, 560],
    [600, 41, 560],
    [600, 720, 20],
    [600, Number.NaN, 560],
  ]) {
    assert.throws(() => corpusBDimensions(width, height, depth), /nema dovoljno prostora/);
  }
});

test("LAMA hangers lengthen only what has room behind it", () => {
  const parts = list(
    line("Korpus", "Pod", 564, 540),
    line("Korpus", "Pomična polica", 563, 520),
    line("Korpus", "Staklena polica", 563, 520),
    line("Ladice", "Dno ladice", 489, 476),
    line("Ladice", "Leđa FDS Classic A", 467, 84),
    line("Leđa", "Leđa elementa", 585, 715),
  );
  // The hanger setting alone does not decide: the model settles whether caps, shelves or neither
  // grow by 17.
  const hung = (model: string) =>
    applyLamaHangerToCutList(parts, { type: "cabinet", model, cncSettings: { hanger: "lama" } });
  assert.deepEqual(texts(hung("DOOR")).slice(0, 4), [
    "Pod 564×557",
    "Pomična polica 563×537",
    "Staklena polica 563×520",
    "Dno ladice 489×476",
  ]);
  // Both names contain "Leđa", but the group "Ladice" keeps the drawer's back free of the note.
  const [drawerBack, back] = hung("DOOR").parts.slice(4);
  assert.equal(drawerBack.note, undefined);
  assert.match(back.note ?? "", /^LAMA: leđa poravnata/);
  // Their bottoms already end at the rear.
  for (const model of ["WARDROBE_LOWER", "KOMODA_LADICE", "KUPAONSKA_BAZA"]) {
    assert.deepEqual(texts(hung(model)).slice(0, 2), ["Pod 564×540", "Pomična polica 563×537"]);
  }
  // Strict equality on objects compares identity: with no reach the very same list comes back, not
  // a copy.
  assert.equal(hung("LOWER_CORNER_90"), parts);
  const geberit = { type: "cabinet", model: "ORMARIC_GEBERITA" };
  assert.equal(lamaHangerOffset({ ...geberit, cncSettings: { hanger: "lama" } }), 0);
});

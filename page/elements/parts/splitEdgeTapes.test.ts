/*
 * Checks how the wording of a part's edges is turned into a tape for each of its four edges. Each
 * table row pairs a text and a board with the expected tapes, joined by bars in the order of
 * `edgeSlots`. The last test covers tapes set on the part itself, which take precedence over the
 * text.
 */
import { expect, test } from "vitest";
import { edgeSlots, type PartLine } from "../partListRecords";
import { splitEdgeTapes } from "./splitEdgeTapes";

/**
 * Its grain runs along `h`, so with `w` raised to 900 the one long edge lies across the grain and
 * takes the third slot.
 */
const side = { name: "Bočna stranica", w: 560, h: 720, material: "W960 ST7 18 mm", edges: "" };
/**
 * Here the grain runs along `w`, even when that is the shorter size: at 189 × 476 the long edge
 * falls in the third slot.
 */
const bottom = { ...side, name: "Pod", w: 564, h: 540 };
/**
 * A decor is named in the result only where it differs from the board's own: U702 tape reads "ABS
 * 1" here but "ABS 1 U702" on the W960 side.
 */
const front: Partial<PartLine> = {
  ...side,
  name: "Fronta",
  w: 596,
  h: 176,
  grain: "Okomito",
  material: "U702 PM 18 mm",
};
/**
 * The cut ends are the 600 mm edges across the grain, so one end fills the third slot and two fill
 * the third and fourth.
 */
const worktop: Partial<PartLine> = {
  ...side,
  name: "Radna ploča 38 mm",
  w: 2400,
  h: 600,
  grain: "Vodoravno",
  material: "F206 ST9 38 mm",
};
/** Its first size is its height. */
const tableLeg = { ...side, name: "Noga", w: 712, h: 600 };

/** Tapes along the grain, along the grain, across, across. */
for (const [edges, line, tapes] of [
  ["Prednja U702 1 mm; ostale W960 0,4 mm", side, "ABS 1 U702|MEL 0,4|MEL 0,4|MEL 0,4"],
  ["Prednja U702 1 mm; stražnja W960 0,4 mm", bottom, "ABS 1 U702|MEL 0,4||"],
  // A unit 300 wide is deeper than wide; its front is in front all the same.
  ["Prednja U702 1 mm", { ...bottom, w: 264 }, "ABS 1 U702|||"],
  ["Prednja duža W960 0,4 mm", { ...bottom, name: "Pomična polica", w: 413 }, "MEL 0,4|||"],
  // The side of a low top unit.
  [
    "Prednja duža ABS 1 mm; ostale W960 0,4 mm",
    { ...side, h: 400 },
    "ABS 1|MEL 0,4|MEL 0,4|MEL 0,4",
  ],
  ["Prednji rub U702 1 mm; ostala tri W960 0,4 mm", side, "ABS 1 U702|MEL 0,4|MEL 0,4|MEL 0,4"],
  ["Prednji rubovi U702 1 mm; ostali W960 0,4 mm", side, "ABS 1 U702|MEL 0,4|MEL 0,4|MEL 0,4"],
  [
    "Prednji duži rub U702 ABS 1 mm; preostala tri ruba W960 ABS 0,4 mm",
    { ...side, w: 100 },
    "ABS 1 U702|MEL 0,4|MEL 0,4|MEL 0,4",
  ],
  ["Jedna duža i dvije kraće W960 0,4 mm", bottom, "MEL 0,4||MEL 0,4|MEL 0,4"],
  ["Jedna duža W960 0,4 mm", { ...bottom, w: 189, h: 476 }, "||MEL 0,4|"],
  ["Obje duže W960 0,4 mm", { ...bottom, name: "Veznik", h: 100 }, "MEL 0,4|MEL 0,4||"],
  ["Prednja i stražnja duža MEL u boji korpusa", bottom, "|||"],
  ["Sve strane U702 1 mm", front, "ABS 1|ABS 1|ABS 1|ABS 1"],
  ["Sve 4 strane ABS u dekoru", front, "ABS|ABS|ABS|ABS"],
  ["Sve 4 strane ABS", front, "ABS|ABS|ABS|ABS"],
  ["ABS 2 mm W960 ST7: sve četiri strane", tableLeg, "ABS 2|ABS 2|ABS 2|ABS 2"],
  // Both edges along its height, which lie across the grain of a leg listed so, and the lower one.
  ["ABS 2 mm W960 ST7: dvije visine i donja širina", tableLeg, "ABS 2||ABS 2|ABS 2"],
  ["Jedan duži rub ABS 2 mm", { ...side, w: 900 }, "||ABS 2|"],
  ["Tri ruba ABS 2 mm", side, "ABS 2|ABS 2|ABS 2|"],
  ["2 rezani kraj F206 ST9 ABS 1 mm", worktop, "||ABS 1|ABS 1"],
  ["1 rezani kraj F206 ST9 ABS 1 mm", worktop, "||ABS 1|"],
  ["Rezani krajevi su uz zid · bez ABS-a", worktop, "|||"],
  ["ABS 2 mm", side, "ABS 2|||"],
  ["Prednji rub ABS", side, "|||"],
  ["—", side, "|||"],
] as const) {
  test(`${edges} (${line.w} × ${line.h})`, () => {
    // `edges` comes after the spread so that the row's text replaces the empty one taken over from
    // `side`.
    const slots = splitEdgeTapes({ ...(line as PartLine), edges });
    // An edge without tape leaves nothing between its bars, so "|||" means four bare edges.
    expect(edgeSlots.map((slot) => slots[slot]).join("|")).toBe(tapes);
  });
}

test("the tapes of a changed part stand, whatever the text says", () => {
  // Starting from a split result fills in the other slots, so the comparison covers the whole
  // record and not just the changed edge.
  const edgeTapes = { ...splitEdgeTapes(side), "Druga mjera 2": "ABS 2" };
  expect(splitEdgeTapes({ ...side, edges: "Sve strane U702 1 mm", edgeTapes })).toEqual(edgeTapes);
});

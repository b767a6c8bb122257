/*
 * Pins down when a cut fits a panel and what face it leaves, mostly on a 600 by 400 blank that is
 * 18 thick along z. The tables pair values that just reach a limit with values slightly past it,
 * because mere contact already counts as a refusal.
 */
import { expect, test } from "vitest";
import { point } from "../geometry";
import { type PanelCut, readPanelCuts } from "./panelCutRecords";
import { cutFace, cutFitsPanel, thinPanelFrame } from "./panelCuts";
import { polygonArea } from "./splitOutline";

const blankOf = (x: number, y: number, z: number) => ({ min: point(0, 0, 0), max: point(x, y, z) });
const blank = blankOf(600, 400, 18);
const frame = { thin: "z", u: "x", v: "y" } as const;

const circle = (x: number, y: number): PanelCut => ({ x, y, r: 10, thin: "z" });
const rectangle = (x: number, y: number): PanelCut => ({
  ...{ kind: "rectangle", thin: "z" },
  ...{ x, y, w: 40, h: 20 },
});
/** Through (100, 0) and (0, 100). */
const slant = (remove: "smaller" | "larger"): PanelCut => ({
  kind: "line",
  thin: "z",
  remove,
  start: { x: 100, z: 0, thin: "z" },
  end: { x: 0, z: 100, thin: "z" },
});

// The smaller face size must exceed twice the thickness: 40 > 36 passes, while 36 > 36 gives null.
test.each([
  [[600, 40, 18], frame],
  [[564, 18, 540], { thin: "y", u: "z", v: "x" }],
  [[18, 720, 560], { thin: "x", u: "y", v: "z" }],
  [[600, 36, 18], null],
])("a box of %j has the frame %j", ([x, y, z], expected) => {
  expect(thinPanelFrame(blankOf(x, y, z))).toEqual(expected);
});

// The rectangle at (65, 65) has its corner at (45, 55), and 45 + 55 = 100 lies on the slant; one
// unit further along x clears it. In the last row the earlier circle is ignored because its thin
// axis differs from the frame's.
test.each([
  [circle(10, 200), [], false],
  [circle(10.01, 200), [], true],
  [circle(120, 200), [circle(100, 200)], false],
  [circle(120.01, 200), [circle(100, 200)], true],
  [rectangle(140, 200), [rectangle(100, 200)], false],
  [rectangle(100, 220.01), [rectangle(100, 200)], true],
  [circle(126, 218), [rectangle(100, 200)], false], // 6 and 8 from the corner
  [rectangle(100, 200), [circle(127, 218)], true],
  [rectangle(65, 65), [slant("smaller")], false], // its corner touches the slant
  [rectangle(66, 65), [slant("smaller")], true],
  [circle(100, 200), [{ ...circle(100, 200), thin: "x" as const }], true],
])("%j after %j fits: %s", (cut, earlier, fits) => {
  expect(cutFitsPanel(cut, blank, frame, earlier)).toBe(fits);
});

// The slant cuts a triangle of 100 × 100 / 2 = 5000 off a face of 240,000.
test.each([
  ["smaller", 235_000],
  ["larger", 5000],
] as const)("removing the %s side leaves %d mm²", (remove, area) => {
  expect(polygonArea(cutFace(blank, frame, [slant(remove)])!.outline)).toBe(area);
});

test("a straight cut may not take a hole away", () => {
  // Removing the larger side would take the circle with it. Unlike cutFace, cutFitsPanel lets the
  // new cut's error reach the caller.
  expect(() => cutFitsPanel(slant("larger"), blank, frame, [circle(300, 200)])).toThrow(
    "Odabrani rez mora ostaviti postojeće otvore cijelima.",
  );
});

test("cuts that no longer fit a shrunken panel are left out, and later ones apply", () => {
  // On the 60 by 39 face the first circle touches the edge (50 + 10 = 60) and the slant misses the
  // far corner (60 + 39 < 100).
  const cuts = [circle(50, 20), slant("smaller"), circle(20, 20)];
  expect(cutFace(blankOf(60, 39, 18), frame, cuts)?.holes).toEqual([circle(20, 20)]);
  expect(cutFace(blankOf(60, 39, 18), frame, cuts.slice(0, 2))).toBeNull();
});

test("unreadable stored cuts are skipped", () => {
  // Strings are not coerced to numbers, so "1" makes the last entry unreadable.
  const broken = [null, 7, { kind: "line", thin: "z" }, { x: "1", y: 2, r: 3 }];
  expect(readPanelCuts([...broken, circle(50, 50)])).toEqual([circle(50, 50)]);
  expect(readPanelCuts({ length: 1 })).toEqual([]);
});

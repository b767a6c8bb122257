/*
 * Checks panel outlines by their area, which shows a missing or extra corner without fixing the
 * order of the points. Both tests build a panel, take its outline and compare the area with the
 * full rectangle less what is cut away.
 */
import { expect, test } from "vitest";
import { panelOutline } from "./panelOutline";

/** Area by the shoelace rule. */
function area(outline: readonly (readonly [number, number])[]): number {
  // The sum's sign depends on the direction of the outline, so it is dropped.
  return Math.abs(
    outline.reduce((sum, [x, y], index) => {
      // The modulo joins the last point to the first.
      const [nextX, nextY] = outline[(index + 1) % outline.length];
      return sum + (x * nextY - nextX * y) / 2;
    }, 0),
  );
}

const side = (notches: { lo: number; hi: number }[]) =>
  panelOutline({
    type: "notchedSide",
    x: 0,
    baseY: 0,
    height: 720,
    depth: 560,
    notches,
    material: { base: "back" },
  }).outline;

test("GOLA sides lose exactly their notches", () => {
  const full = 720 * 560;
  expect(area(side([]))).toBeCloseTo(full);
  // This notch reaches the top edge, so the front top corner goes too.
  expect(area(side([{ lo: 671.3, hi: 720 }]))).toBeCloseTo(full - 48.7 * 17);
  expect(
    area(
      side([
        { lo: 300, hi: 366.4 },
        { lo: 671.3, hi: 720 },
      ]),
    ),
  ).toBeCloseTo(full - (48.7 + 66.4) * 17);
  // The lower of two overlapping ones is left out; one beyond the panel is cut at its edge.
  expect(
    area(
      side([
        { lo: 600, hi: 700 },
        { lo: 650, hi: 720 },
      ]),
    ),
  ).toBeCloseTo(full - 70 * 17);
  // Clamping to 0 and 720 leaves 20 of each notch, hence 40.
  expect(
    area(
      side([
        { lo: 700, hi: 900 },
        { lo: -50, hi: 20 },
      ]),
    ),
  ).toBeCloseTo(full - 40 * 17);
});

test("corner panels: two arms, or a cut corner", () => {
  const corner = (outline: "L" | "diagonal") =>
    area(
      panelOutline({
        type: "corner",
        outline,
        width: 842,
        depth: 842,
        legDepth: 540,
        legWidth: 540,
        thickness: 18,
        baseY: 0,
        material: { base: "back" },
      }).outline,
    );
  // The missing square measures 842 - 540 = 302 each way.
  expect(corner("L")).toBeCloseTo(842 * 842 - 302 * 302);
  expect(corner("diagonal")).toBeCloseTo(842 * 842 - (302 * 302) / 2);
});

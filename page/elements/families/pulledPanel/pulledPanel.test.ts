/*
 * Checks the geometry of pulled panels on a 600 by 400 rectangle and a circle of diameter 600,
 * both centred on the origin. The cases cover where a hole may lie, what area remains after a cut,
 * which arcs are offered, and how unreadable contours are drawn. Expected values follow from plain
 * arithmetic on these sizes.
 */
import { expect, test } from "vitest";
import { polygonArea, splitOutlineByPath } from "../../cuts/splitOutline";
import type { PlanPoint } from "../../geometry";
import { arcsInside } from "./arcsInside";
import { pulledPanel } from "./pulledPanel";
import type { PulledPanelItem } from "./pulledPanelRecord";
import { isHoleInside, pulledPanelOutline, pulledShape } from "./pulledShape";

const at = (x: number, z: number) => ({ x, z });
const panel: PulledPanelItem = {
  id: "p",
  type: "pulledPanel",
  profile: "rectangle",
  width: 600,
  depth: 400,
  height: 18,
};
const round: PulledPanelItem = { ...panel, profile: "circle", depth: 600 };
const blank = pulledPanelOutline(panel);

// On the round panel (120, 160) is 200 from the centre, so a radius of 99 reaches 299 and fits,
// while 100 reaches the edge at 300. The corner (180, 240) is also exactly 300 away.
test.each([
  [panel, { a: at(0, 0), radius: 100 }, true],
  [panel, { a: at(200, 0), radius: 100 }, false], // it touches the edge
  [panel, { a: at(-299, -199), b: at(299, 199) }, true],
  [round, { a: at(120, 160), radius: 99 }, true],
  [round, { a: at(120, 160), radius: 100 }, false],
  [round, { a: at(0, 0), b: at(180, 240) }, false],
])("a hole must lie strictly inside (%#)", (item, hole, fits) => {
  expect(isHoleInside(item, hole)).toBe(fits);
});

/**
 * The blank has 240,000 mm². The hole takes 100 × 50 and the slant cuts off a corner triangle of
 * 100 × 100 / 2, so each removes 5,000.
 */
const hole = { a: at(0, 0), b: at(100, 50) };
const slant = splitOutlineByPath(blank, [at(200, -200), at(300, -100)]);
test.each([
  ["inside", hole, 235_000],
  ["outside", hole, 5000],
  ["inside", slant, 235_000],
  ["outside", slant, 5000],
] as const)("removing the %s leaves the right area (%#)", (remove, contour, area) => {
  const { outline, holes } = pulledShape({ ...panel, cncCut: { remove, contour } });
  expect(holes.reduce((rest, cut) => rest - polygonArea(cut), polygonArea(outline))).toBe(area);
});

test("only arcs that stay inside the panel are offered", () => {
  const sidesOf = (start: PlanPoint, end: PlanPoint, radius: number) =>
    Object.entries(arcsInside(blank, start, end, radius)).flatMap(([side, cut]) =>
      cut ? side : [],
    );
  // The first chord's half circles reach x = ±200, inside ±300. The second lies on the edge, so
  // only the arc bulging inwards fits. The third would need z = ±300 where the panel ends at ±200.
  expect(sidesOf(at(0, -200), at(0, 200), 200)).toEqual(["left", "right"]);
  expect(sidesOf(at(-100, -200), at(100, -200), 100)).toEqual(["right"]);
  expect(() => sidesOf(at(-300, 0), at(300, 0), 300)).toThrow(
    "Luk zadanog radijusa izlazi iz ploče.",
  );
});

test("a panel with an unreadable cut or mark is drawn without it", () => {
  // The two damaged values fail in different branches of isContour: one has no valid point a, the
  // other has a path that is too short and regions that are no array.
  const contour = { path: [at(0, 0)], regions: "abc" };
  const damaged = { ...panel, cncContour: { a: null }, cncCut: { remove: "inside", contour } };
  expect(pulledPanel.panels(damaged as unknown as PulledPanelItem)).toEqual(
    pulledPanel.panels(panel),
  );
});

/*
 * Checks by area how a 600 by 400 panel is cut into two regions, the smaller one listed first.
 * Straight cuts go through lineCutEnds, which extends two points to the outline, before
 * splitOutlineByPath; the notch goes to the latter directly.
 */
import { expect, test } from "vitest";
import { lineCutEnds, polygonArea, splitOutlineByPath } from "./splitOutline";

const at = (x: number, z: number) => ({ x, z });
/** 600 × 400 about the origin. */
const panel = [at(-300, -200), at(300, -200), at(300, 200), at(-300, 200)];
const areas = (outline: typeof panel, path: typeof panel) =>
  splitOutlineByPath(outline, path).regions.map(polygonArea);

// The corner case runs from (-300, -200) to (0, 200) and leaves a triangle of 300 × 400 / 2 =
// 60,000.
test.each([
  ["across", [at(100, 50), at(100, 60)], [80_000, 160_000]],
  ["through a corner", [at(-300, -200), at(-150, 0)], [60_000, 180_000]],
  ["through two corners", [at(0, 0), at(3, 2)], [120_000, 120_000]],
])("a line %s splits the panel", (_, [first, second], expected) => {
  expect(areas(panel, lineCutEnds(panel, first, second))).toEqual(expected);
});

test("a notch with both ends on one edge is the same in either direction", () => {
  const notch = [at(-50, -200), at(0, -100), at(50, -200)];
  expect(areas(panel, notch)).toEqual([5000, 235_000]);
  expect(areas(panel, notch.toReversed())).toEqual([5000, 235_000]);
});

test("a region with a doubled corner can be cut again", () => {
  // The diagonal doubles both of its end corners, so this half has five points and two edges of
  // zero length, which the second cut has to skip.
  const [half] = splitOutlineByPath(panel, [at(-300, -200), at(300, 200)]).regions;
  expect(half.length).toBeGreaterThan(3);
  expect(areas(half, lineCutEnds(half, at(0, 0), at(0, 1)))).toEqual([30_000, 90_000]);
});

// The last line runs along an edge and still has two crossings; the zero area of one region is
// what refuses it.
test.each([
  [[at(1, 1), at(1, 1)], "Odaberi dvije različite točke."],
  [[at(300, 200), at(400, 100)], "Crta mora presjeći ploču na dva mjesta."],
  [[at(0, 200), at(10, 200)], "Rez mora razdvojiti ploču na dvije površine."],
])("the line %j is refused", ([first, second], message) => {
  expect(() => areas(panel, lineCutEnds(panel, first, second))).toThrow(message);
});

// Both ends of the first path snap to (0, 200).
test.each([
  [[at(0, 190), at(0, 250)], "Krajevi reza moraju biti različiti."],
  [[at(0, 200), at(400, 0), at(0, -200)], "Luk između rubnih točaka mora ostati unutar ploče."],
])("the path %j is refused", (path, message) => {
  expect(() => splitOutlineByPath(panel, path)).toThrow(message);
});

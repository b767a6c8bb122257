/*
 * Checks both ways of making an arc on figures that can be worked out by hand: a chord of 100 mm,
 * and a circle of radius 100 around the origin.
 */
import { expect, test } from "vitest";
import { arcsByRadius, arcThroughPoints } from "./arcs";

const at = (x: number, z: number) => ({ x, z });
/**
 * For calculated points, which carry rounding errors; the ends must match exactly.
 */
const near = (x: number, z: number) => ({ x: expect.closeTo(x), z: expect.closeTo(z) });

test.each([
  [50, 50], // half circles
  [130, 10], // the centre lies 120 from the chord
])("arcs of radius %d bulge %d mm to either side of a 100 mm chord", (radius, bulge) => {
  const arcs = arcsByRadius(at(0, 0), at(100, 0), radius);
  // The middle sample may lie half a step off the top: radius 130 gives 10 points, and the sixth
  // bulges about 9.9, hence the coarse comparison.
  const farthest = arcs.map((arc) => arc[Math.floor(arc.length / 2)].z);
  expect(farthest).toEqual([expect.closeTo(bulge, 0), expect.closeTo(-bulge, 0)]);
  for (const arc of arcs) expect([arc[0], arc.at(-1)]).toEqual([at(0, 0), at(100, 0)]);
});

test("a radius below half the chord is refused", () => {
  expect(() => arcsByRadius(at(0, 0), at(100, 0), 49.9)).toThrow("Radijus mora biti najmanje");
});

test.each([1, -1])("an arc through three points may take the long way round (side %d)", (side) => {
  const arc = arcThroughPoints(at(100, 0), at(0, side * 100), at(0, -side * 100));
  expect(arc).toContainEqual(near(-100, 0));
  // The quarter between the last point and the first must stay empty.
  expect(arc.filter(({ x, z }) => x > 1 && side * z < -1)).toEqual([]);
  for (const { x, z } of arc) expect(Math.hypot(x, z)).toBeCloseTo(100);
});

test("three points on a line make no arc", () => {
  expect(() => arcThroughPoints(at(0, 0), at(1, 1), at(5, 5))).toThrow("Tri točke luka");
});

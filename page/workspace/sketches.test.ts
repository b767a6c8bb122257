/*
 * Tests the sketch helpers from typed text and pointer positions to panels and walls, and with
 * them the reading of guides and the limit on one drag step. Shapes are plain records made here,
 * and the tests share the rectangle and circle without changing them.
 */
import { expect, test } from "vitest";
import type { ProjectRecord } from "../shell/project/projectRecord";
import { readGuides } from "./guides";
import { limitDragStep } from "./limitDragStep";
import {
  closedSketchAt,
  oppositeCorner,
  pullPanel,
  readLengths,
  readSketches,
  type SketchShape,
  wallBetween,
} from "./sketches";

const at = (x: number, z: number) => ({ x, z });
const projectWith = (fields: object) =>
  ({ name: "", selected: null, items: [], ...fields }) as ProjectRecord;
/**
 * The first corner has the larger x and the smaller z, so code that takes `a` as the minimum on
 * both axes fails.
 */
const rectangle: SketchShape = { kind: "drawRectangle", a: at(1000, -500), b: at(400, -100) };
/**
 * Both points are the same, so only the stored radius gives the circle a size.
 */
const circle: SketchShape = { kind: "drawCircle", a: at(400, -100), b: at(400, -100), radius: 300 };

// A piece that isn't plain digits with an optional fraction counts as 0 and spoils the whole text.
// That rules out "1e3" and ",5", though Number could read "1e3".
test.each([
  ["600:400", 2, [600, 400]],
  [" 600,5 : 0.5 ", 2, [600.5, 0.5]],
  ["0,5", 1, [0.5]],
  ["600", 2, null],
  ["0:400", 2, null],
  ["-600:400", 2, null],
  ["600:400:10", 2, null],
  [",5", 1, null],
  ["5,", 1, null],
  ["1e3", 1, null],
])("the prompt reads %j", (text, count, lengths) => {
  expect(readLengths(text, count)).toEqual(lengths);
});

test("the pointer gives a rectangle its direction, the typed lengths its size", () => {
  // Only the signs of the pointer's offsets (-10, 480) count: 1000 - 600 = 400 and -500 + 400 =
  // -100.
  expect(oppositeCorner(at(1000, -500), at(990, -20), [600, 400])).toEqual(at(400, -100));
});

test("PULL takes the closed shape drawn last, with its size and middle", () => {
  const line: SketchShape = { ...rectangle, kind: "drawLine" };
  const shapes = [rectangle, circle, line];
  expect(closedSketchAt(shapes, at(500, -200))).toBe(circle);
  // A point on the edge still counts as inside; 1 mm further out it doesn't.
  expect(closedSketchAt(shapes, at(1000, -500))).toBe(rectangle);
  expect(closedSketchAt(shapes, at(1001, -500))).toBeUndefined();
  expect(pullPanel(rectangle, 18, "p")).toMatchObject({
    width: 600,
    depth: 400,
    height: 18,
    x: 700,
    z: -300,
  });
  expect(pullPanel(circle, 25, "p")).toMatchObject({
    profile: "circle",
    width: 600,
    depth: 600,
    x: 400,
  });
});

test("a wall runs from the first point to the second", () => {
  // The angle is atan2(3000, 0), since a wall towards -z has a positive rotation.
  expect(wallBetween(at(0, 0), at(0, -3000))).toEqual({
    width: 3000,
    x: 0,
    z: -1500,
    rotation: 90,
  });
});

test("unreadable sketches and guides are skipped, and so is a list that is none", () => {
  const broken = [null, 7, { kind: "drawLine", a: at(0, 0) }, { a: at(0, 0), b: { x: "1", z: 0 } }];
  const sketchShapes = [...broken, { ...circle, radius: -1 }, rectangle];
  expect(readSketches(projectWith({ sketchShapes }))).toEqual([rectangle]);
  const guides = [...broken, { id: 5, a: at(0, 0), b: at(9, 0) }];
  expect(readGuides(projectWith({ guides }))).toEqual([
    { id: "5", a: { x: 0, y: 4, z: 0 }, b: { x: 9, y: 4, z: 0 }, surfaceNormal: null },
  ]);
  const damaged = projectWith({ guides: "abc", sketchShapes: {} });
  expect([...readGuides(damaged), ...readSketches(damaged)]).toEqual([]);
});

// The cut moves end 900, 2000 and 3000 from the start, still in the direction of the target.
test.each([
  [600, 800, 5000, at(600, 800)],
  [3000, 4000, 100, at(540, 720)],
  [3000, 4000, 2500, at(1200, 1600)],
  [30_000, 40_000, 90_000, at(1800, 2400)],
  [Number.NaN, 0, 5000, at(0, 0)],
])("one move of a drag towards (%d, %d), seen from %d mm", (x, z, cameraDistance, end) => {
  expect(limitDragStep({}, x, z, cameraDistance)).toEqual(end);
});

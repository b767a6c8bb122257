/*
 * Builds small elements from three.js boxes and cylinders, runs them through the real part
 * collection and checks which dimensions come out. Most cases compare short texts of kind, length
 * and view, so the order of the candidates counts as well.
 */
import {
  BoxGeometry,
  CylinderGeometry,
  Group,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
} from "three";
import { expect, test } from "vitest";
import { sampleCabinet } from "../../../scripts/gallery/sampleItems";
import type { Axis } from "../../elements/geometry";
import { oneDecimal } from "../../shell/arithmetic";
import { collectConstructionParts } from "../models/view/collectConstructionParts";
import { dimensionCandidates, dimensionViewOf, inPlaneEdgeLengths } from "./dimensionCandidates";

type Range = [from: number, to: number];

/**
 * The box is built around its own centre and then moved to the middle of its ranges: x from 582 to
 * 600 becomes 18 wide at 591.
 */
function board(...ranges: [x: Range, y: Range, z: Range]): Mesh {
  const mesh = new Mesh(new BoxGeometry(...ranges.map(([from, to]) => to - from)));
  mesh.position.fromArray(ranges.map(([from, to]) => (from + to) / 2));
  mesh.userData.partBase = {};
  return mesh;
}

/**
 * A side panel 18 thick, 720 high and 560 deep, with its left face at `x`.
 */
const upright = (x: number) => board([x, x + 18], [0, 720], [0, 560]);

/** One element for each list of objects. */
function partsOf(...elements: Object3D[][]) {
  // Item and model of the same index share an id, so each list stands for its own element.
  const items = elements.map((_, index) => sampleCabinet("DOOR", { id: `K${index}` }));
  const models = elements.map((children, index) => {
    const model = new Group().add(...children);
    model.userData = {
      itemId: `K${index}`,
      drawerGroups: children.filter((c) => c instanceof Group),
    };
    return model;
  });
  return collectConstructionParts(models, items);
}

const dimensions = (axis: Axis, ...elements: Object3D[][]) =>
  dimensionCandidates(partsOf(...elements), axis).map(
    (found) => `${found.kind} ${oneDecimal(found.length)} ${dimensionViewOf(found, axis)}`,
  );

// Both sides of the first element are 720 high, and the second of them is dropped as a repeat. The
// neighbour has another id and keeps its own.
test("an element gives each length once, its neighbour gives it again", () => {
  expect(dimensions("y", [upright(0), upright(582)], [upright(600)])).toEqual([
    "part 720 front",
    "part 720 front",
  ]);
});

test("a divider splits the clear width", () => {
  // A function, because a three.js object has only one parent and would leave the first model when
  // added to another.
  const sides = () => [upright(0), upright(582)];
  expect(dimensions("x", sides())).toEqual(["part 18 front", "gap 564 front"]);
  // The divider spans 218 to 236, leaving 218 - 18 = 200 and 582 - 236 = 346; it also blocks the
  // gap of 564 between the sides.
  expect(dimensions("x", [...sides(), upright(218)])).toEqual([
    "part 18 front",
    "gap 200 front",
    "gap 346 front",
  ]);
});

test("a gap to the neighbour that a board already spans is not repeated", () => {
  // The rail lies below the line through the middle of both sides, so it doesn't block the gap. It
  // is its own edge from 18 to 582 that makes the gap superfluous.
  const rail = board([18, 582], [0, 18], [0, 100]);
  expect(dimensions("x", [upright(582)], [upright(0), rail])).not.toContain("gap 564 front");
});

test("the set-backs of a shelf and of a back in its groove go to the side view", () => {
  const shelf = board([18, 582], [300, 318], [25, 500]);
  const back = board([8, 592], [0, 720], [540, 543]);
  // The shelf stands back 25 in front and 560 - 500 = 60 behind, the back 560 - 543 = 17. The
  // back's 540 from the front is too long for a set-back.
  expect(dimensions("z", [upright(0), shelf, back])).toEqual([
    ...["part 560 plan", "part 475 plan", "part 3 plan"],
    ...["offset 25 side", "offset 60 side", "offset 17 side"],
  ]);
});

test("of identical drawers only the first keeps its inside; metal runners get no dimensions", () => {
  const drawer = (y: number, depth: number) => {
    const runner = board([20, 30], [y, y + 40], [0, 400]);
    runner.material = new MeshStandardMaterial({ metalness: 0.5 });
    const front = board([0, 600], [y, y + 170], [-18, 0]);
    return new Group().add(front, board([50, 550], [y, y + 16], [0, depth]), runner);
  };
  const drawers = () => [drawer(0, 450), drawer(180, 450), drawer(360, 300)];
  // Each front stays, the second drawer loses its bottom as a copy of the first, and the third
  // keeps its own because it is less deep.
  expect(partsOf(drawers()).map(({ drawerInternal }) => drawerInternal)).toEqual([
    ...[false, true, false, false, true],
  ]);
  expect(dimensions("x", drawers())).toEqual(["part 600 front", "part 500 plan"]);
});

test("a lying rod is measured along its own axis only", () => {
  // A three.js cylinder stands along y, so a quarter turn about z lays it along x.
  const rod = new Mesh(new CylinderGeometry(12, 12, 560, 40).rotateZ(Math.PI / 2));
  rod.userData = { technicalRole: "rod", roundAxis: "x" };
  expect(dimensions("x", [rod])).toEqual(["part 560 front"]);
  expect(dimensions("y", [rod])).toEqual([]);
});

test("a slanted door gives its true width in the plan only", () => {
  const door = board([0, 450], [0, 720], [0, 18]).rotateY(Math.PI / 4);
  const lengths = (vertical: Axis) =>
    inPlaneEdgeLengths(partsOf([door]), "x", vertical).map(({ length }) => oneDecimal(length));
  // The slanted edges of 450 and 18 keep their height, so they show in the plan; seen from the
  // front they also run in depth and are left out.
  expect(lengths("z").sort((a, b) => a - b)).toEqual([18, 450]);
  expect(lengths("y")).toEqual([]);
});

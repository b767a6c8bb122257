import assert from "node:assert/strict";
import { test } from "vitest";
import { baseUnit, contextOf } from "../../../tests/samples/sampleUnits";
import type { CabinetItem } from "../../shell/project/projectRecord";
import type { DrawingGroup, DrawingNode } from "../elementDrawing";
import { familyOf } from "../families";
import { type Point3, point } from "../geometry";

const room = { width: 880, depth: 880 };

function draw(change: Partial<CabinetItem>): DrawingNode[] {
  const item = { ...baseUnit, ...change };
  const family = familyOf(item);
  assert.ok(family);
  return family.panels(item, contextOf(item)).nodes;
}

/** Boxes and profiles in the element's frame: two opposite corners of each, by name of their line. */
function corners(nodes: readonly DrawingNode[], open = false): Map<string, Point3[]> {
  const found = new Map<string, Point3[]>();
  const walk = (inner: readonly DrawingNode[], place: (at: Point3) => Point3) => {
    for (const node of inner) {
      if (node.type === "group") {
        const angle = turnOf(node, open);
        walk(node.children, (at) => place(shift(turn(at, angle), node.at)));
      } else if (node.type === "box") {
        const half = point(node.size.x / 2, node.size.y / 2, node.size.z / 2);
        const ends = [-1, 1].map((s) =>
          shift(node.centre, point(s * half.x, s * half.y, s * half.z)),
        );
        found.set(node.line ?? "", ends.map(place));
      } else if (node.type === "golaProfile") {
        const ends = [-1, 1].map((s) =>
          point((s * node.length) / 2, node.y, node.z + (s + 1) * 8.5),
        );
        found.set(`GOLA ${found.size}`, ends.map(place));
      }
    }
  };
  walk(nodes, (at) => at);
  return found;
}

function turnOf({ turn: still = 0, movement }: DrawingGroup, open: boolean): number {
  const opened = open && movement?.kind === "door" ? movement.openAngleRad : 0;
  return (still * Math.PI) / 180 + opened;
}

const turn = ({ x, y, z }: Point3, angle: number) =>
  point(x * Math.cos(angle) + z * Math.sin(angle), y, z * Math.cos(angle) - x * Math.sin(angle));
const shift = (a: Point3, b: Point3) => point(a.x + b.x, a.y + b.y, a.z + b.z);

test("drawer fronts leave 2 mm below, 3 mm between and 3 mm above", () => {
  const fronts = draw({ model: "D3L" }).flatMap((node) =>
    node.type === "group" && node.children[0].type === "box" ? node.children[0] : [],
  );
  const edges = fronts.map(({ size, centre }) => [centre.y - size.y / 2, centre.y + size.y / 2]);
  assert.deepEqual(edges, [
    [102, 458],
    [461, 637],
    [640, 816],
  ]);
});

test("the C profile stands between the first two GOLA fronts", () => {
  const profiles = draw({ model: "GOLA_D3L", height: 777 }).flatMap((node) =>
    node.type === "golaProfile" ? `${node.profile} ${node.y}` : [],
  );
  assert.deepEqual(profiles, ["L 852.65", "C 473"]);
});

for (const change of [
  { drawerSystem: "fds" },
  { drawerLength: 600, depth: 650 },
  { shallowDrawerType: "K", deepDrawerType: "K" },
]) {
  test(`no front slides out alone: ${JSON.stringify(change)}`, () => {
    for (const node of draw({ model: "D3L", ...change })) {
      if (node.type === "group") assert.equal(node.children[1].type, "model");
    }
  });
}

test("a cabinet without a model has three drawers", () => {
  for (const model of [undefined, ""]) {
    assert.equal(draw({ model }).filter(({ type }) => type === "group").length, 3);
  }
});

test("a blind corner unit hangs its door on the fixed front", () => {
  for (const [cornerSide, hingeX, doorEndX] of [
    ["left", 122, 398],
    ["right", -122, -398],
  ] as const) {
    const nodes = draw({ model: "LOWER_CORNER", width: 800, cornerSide });
    const door = nodes.find((node) => node.type === "group");
    assert.equal(door?.at.x, hingeX);
    const xs = corners(nodes)
      .get("Pomična fronta")!
      .map(({ x }) => x);
    assert.ok(xs.includes(doorEndX));
  }
});

test("doors of all base units open into the room", () => {
  const straight = ["DOOR", "SINK", "GOLA_DOOR", "LOWER_CORNER"].map((model) => ({
    model,
    width: 800,
  }));
  for (const change of [...straight, { model: "DOOR", opening: "right" as const }]) {
    for (const [line, ends] of corners(draw(change), true)) {
      if (/^(Vrata|Pomična fronta)/.test(line)) {
        assert.ok(Math.min(...ends.map(({ z }) => z)) < -500, change.model);
      }
    }
  }
  // Room-corner units face +z and -x.
  for (const model of ["LOWER_CORNER_90", "GOLA_LOWER_CORNER_90"]) {
    const open = corners(draw({ model, ...room }), true);
    const left = open.get("Vrata kutna 90° lijeva")!;
    const right = open.get("Vrata kutna 90° desna")!;
    const { x, z } = { x: 421 - 540, z: 540 - 421 };
    assert.ok(
      left.every((end) => end.z > z),
      `${model} left`,
    );
    assert.ok(
      right.every((end) => end.x < x),
      `${model} right`,
    );
  }
});

test("GOLA profiles of a room corner lie in the notches, behind the doors", () => {
  const drawn = corners(draw({ model: "GOLA_LOWER_CORNER_90", ...room, height: 777 }));
  const [left, right] = [...drawn]
    .filter(([name]) => name.startsWith("GOLA"))
    .map(([, ends]) => ends);
  const frontOfLeft = Math.min(...drawn.get("Vrata kutna 90° lijeva")!.map(({ z }) => z));
  const frontOfRight = Math.max(...drawn.get("Vrata kutna 90° desna")!.map(({ x }) => x));
  for (const { z } of left) assert.ok(z <= frontOfLeft + 0.01);
  for (const { x } of right) assert.ok(x >= frontOfRight - 0.01);
});

test("the diagonal door stands in the middle of its opening, whichever side it hangs on", () => {
  const ends = (opening: "left" | "right") => {
    const door = corners(draw({ model: "LOWER_CORNER_DIAGONAL", ...room, opening }));
    return door.get("Dijagonalna vrata")!;
  };
  for (const opening of ["left", "right"] as const) {
    const [a, b] = ends(opening);
    // The opening runs from (-439, 119) to (-119, 439).
    assert.ok(Math.abs((a.x + b.x) / 2 - -279) < 0.01);
    assert.ok(Math.abs((a.z + b.z) / 2 - 279) < 0.01);
  }
});

test("LAMA hangers deepen shelves and bottom to the rear, but no corner unit", () => {
  const lama = { cncSettings: { hanger: "lama" as const } };
  const rear = (change: Partial<CabinetItem>, line: string) =>
    Math.max(
      ...corners(draw({ ...change, ...lama }))
        .get(line)!
        .map(({ z }) => z),
    );
  assert.equal(rear({ model: "DOOR" }, "Pod"), 277);
  assert.equal(rear({ model: "DOOR" }, "Pomična polica"), 277);
  assert.equal(rear({ model: "DOOR" }, "Leđa elementa"), 278.5);
  assert.equal(rear({ model: "LOWER_CORNER", width: 800 }, "Pod"), 260);
});

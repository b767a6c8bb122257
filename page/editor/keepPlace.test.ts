/*
 * Checks where furniture ends up after new sizes are entered in its form. A table of cases gives a
 * changed unit, what stands around it, the entries and the expected shift in the unit's own frame,
 * and each case runs at five rotations. The entries change the unit in place, so the tests read
 * the result from the same objects that they put into the context. The later tests cover stacked
 * wardrobes and appliances that must move along with their unit.
 */
import { expect, test } from "vitest";
import { sampleElement } from "../../tests/samples/sampleElement";
import { contextOf, placedUnit } from "../../tests/samples/sampleUnits";
import { enter, fromPalette } from "../../tests/samples/sampleWardrobes";
import { customAssemblyFromFile } from "../elements/families/custom/customAssemblyFromFile";
import { planAdvance, planAxes } from "../elements/geometry";
import type { ProjectItem } from "../shell/project/projectRecord";

/** Places are given in the frame of the changed unit, which is 600 × 560 unless it says otherwise. */
const wall = (x: number, z: number, rotation: number, more: object = {}) =>
  ({
    id: `${x}|${z}`,
    type: "wall",
    x,
    z,
    rotation,
    width: 4000,
    height: 2600,
    depth: 100,
    ...more,
  }) as const;
/**
 * The left side is at +x and the back at +z. With centres 600 apart, two units 600 wide meet at x
 * = 300.
 */
const left = placedUnit(600, 0, 0);
const right = placedUnit(-600, 0, 0);
const cornerOnLeft = fromPalette("lowerCorner", { x: 702, z: -200, rotation: 90 });
/** Their fronts are part of their depth: 500 and 350. */
const wardrobeOnLeft = fromPalette("wardrobeLower", { x: 580, z: -100, rotation: 90 });
/**
 * 475 - 350 / 2 = 300, so the chest touches the unit's left side, while the wardrobe's front at
 * 580 - 500 / 2 = 330 leaves a gap of 30.
 */
const chestOnLeft = fromPalette("doorChest", { x: 475, z: -100, rotation: 90 });
const wallOnLeft = wall(350, 0, 90);
const wallOnRight = wall(-350, 0, 90);
/**
 * Its face is at 350 - 100 / 2 = 300 and the unit's back at 280. The gap of 20 still counts as
 * standing before the wall.
 */
const wallBehind = wall(0, 350, 0);

/** 800 wide and half as deep. */
const element = sampleElement();
const carcass = element.parts.slice(0, 3);

/**
 * Palette entries that need other settings for a case. A kind that isn't listed here is taken as
 * the palette's own name.
 */
const changedUnits: Record<string, [kind: string, more: object]> = {
  doorcabWithDbs: ["doorcab", { dbsSide: "left" }],
  lowerCornerRight: ["lowerCorner", { cornerSide: "right" }],
  lyingBoard: ["singlePanel", { panelOrientation: "horizontal" }],
  shelf: ["singlePanel", { panelOrientation: "horizontal", panelLength: 560, y: 400 }],
  customElement: ["singlePanel", customAssemblyFromFile({ ...element, parts: carcass })],
};

/**
 * From 600 to 800 each side moves out by 100, so a unit that keeps its left side shifts by -100.
 */
const wider = { eWidth: "800" };
const deeper = { eDepth: "600" };

// Each expected shift is half the change in size, away from the side that keeps its place, or zero
// where no side is held. With 630 the sides move by 15, so the search reaches 25 and misses the
// wardrobe at 30; the right side stays and the shift is +15.
for (const [name, kind, others, entries, shift] of [
  ["free", "doorcab", [], { ...wider, ...deeper }, [0, 0]],
  ["a neighbour on the left", "doorcab", [left], wider, [-100, 0]],
  ["a neighbour on the right", "doorcab", [right], wider, [100, 0]],
  ["neighbours on both sides", "doorcab", [right, left], wider, [-100, 0]],
  ["a neighbour on the left, narrower", "doorcab", [left], { eWidth: "500" }, [50, 0]],
  [
    "a neighbour on the right, its left side in another, narrower",
    "doorcab",
    [{ ...left, x: 450 }, right],
    { eWidth: "450" },
    [-75, 0],
  ],
  ["a wall on the left", "doorcab", [wallOnLeft], wider, [-100, 0]],
  [
    "a neighbour on the left, a wall on the right",
    "doorcab",
    [wallOnRight, left],
    wider,
    [-100, 0],
  ],
  ["a wall behind", "doorcab", [wallBehind], { ...wider, ...deeper }, [0, -20]],
  [
    "a corner of the room",
    "doorcab",
    [wallBehind, wallOnRight],
    { ...wider, ...deeper },
    [100, -20],
  ],
  ["a wall unit above a neighbour", "upper1", [left], wider, [0, 0]],
  ["a neighbour 50 to the right", "doorcab", [{ ...right, x: -650 }], wider, [100, 0]],
  ["the filler of a blind corner on the left", "doorcab", [cornerOnLeft], wider, [-100, 0]],
  // Its panel touches the neighbour.
  ["a DBS on the left", "doorcabWithDbs", [{ ...left, x: 618 }], wider, [-100, 0]],
  // In a corner, where it is nearer to its neighbour on the right.
  [
    "the front of a wardrobe 30 to the left",
    "doorcab",
    [right, wardrobeOnLeft],
    { eWidth: "630" },
    [15, 0],
  ],
  [
    "the front of a chest that it touches, narrower",
    "drawerChest",
    [chestOnLeft],
    { eWidth: "500" },
    [50, 0],
  ],
  // The wall meets the unit's front corner only.
  ["a slanting wall on the left", "doorcab", [wall(480, 0, 60)], wider, [-100, 0]],
  ["a corner unit", "lowerCorner", [placedUnit(700, 0, 0)], { eWidth: "900" }, [50, 0]],
  ["a corner unit on the right", "lowerCornerRight", [], { eWidth: "900" }, [-50, 0]],
  [
    "a unit that fills the corner",
    "lowerCorner90",
    [],
    { eWidth: "980", eDepth: "980" },
    [-50, 50],
  ],
  ["a desk, 1400 wide", "tableWithPedestal", [wall(750, 0, 90)], { eWidth: "1600" }, [-100, 0]],
  [
    "a bed, 2036 long, with its head to the wall",
    "bedFrame",
    [wall(0, 1088, 0)],
    { "bed-mattressLength": "2100" },
    [0, -50],
  ],
  [
    "a customer's element in a corner",
    "customElement",
    [wall(450, 0, 90), wall(0, 250, 0)],
    { "qzParameter-W": "1100" },
    [-150, -75],
  ],
  [
    "a board, 560 wide, before a wall",
    "singlePanel",
    [wallBehind],
    { ePanelWidth: "660" },
    [0, -50],
  ],
  [
    "a lying board, 720 long",
    "lyingBoard",
    [wall(410, 0, 90)],
    { ePanelLength: "1020" },
    [-150, 0],
  ],
  ["a shelf in its unit", "shelf", [placedUnit(0, 0, 0), left], { ePanelLength: "564" }, [0, 0]],
  ["a dishwasher", "dishwasher", [right], { eWidth: "450" }, [-75, 0]],
] as const satisfies readonly (readonly [
  string,
  string,
  readonly ProjectItem[],
  Record<string, string>,
  readonly [number, number],
])[]) {
  // At 37 degrees the unit's axes match neither room axis, so a shift along the room's axes
  // instead of the unit's would fail.
  for (const turn of [0, 90, 180, 270, 37]) {
    test(`${name}, turned by ${turn}`, () => {
      const axes = planAxes(turn);
      // Converts a place in the unit's frame to the room. The missing coordinates of an empty
      // object count as 0, which gives the unit's own place.
      const inRoom = ({ x = 0, z = 0 }) =>
        planAdvance(planAdvance({ x: 2000, z: -900 }, axes.x, x), axes.z, z);
      // The neighbours are shared between cases, so each test turns copies. The room place must
      // follow the spread of the neighbour to replace its x and z.
      const turned = others.map((other) => ({
        ...other,
        ...inRoom(other),
        rotation: other.rotation! + turn,
      }));
      const [made, more] = changedUnits[kind] ?? [kind, {}];
      const unit = fromPalette(made, { ...more, ...inRoom({}), rotation: turn });
      enter(unit, entries, contextOf(...turned, unit));
      const [x, z] = shift;
      const place = inRoom({ x, z });
      // Turned coordinates are rarely whole numbers, hence the comparison to three decimals.
      expect([unit.x, unit.z]).toEqual([expect.closeTo(place.x, 3), expect.closeTo(place.z, 3)]);
    });
  }
}

/** 600 × 500, 1880 high, with a top unit on it and a base unit on its left. */
function stackedWardrobe() {
  const lower = fromPalette("wardrobeLower");
  const top = fromPalette("wardrobeTop", { y: 1880 });
  // 2380 is the top of a first top unit 500 high that stands at 1880.
  const second = fromPalette("wardrobeTop", { id: "second", y: 2380 });
  return { lower, top, second, context: contextOf(placedUnit(600, 0, 0), lower, top, second) };
}

// Changed first, the lower unit is held by the base unit beside it and the top one then lines up
// with it. Changed first, the top unit has no neighbour at its own level, but is held by the one
// beside the equally wide lower unit.
for (const order of [
  ["lower", "top"],
  ["top", "lower"],
] as const) {
  test(`a wardrobe and its top unit stay on each other, the ${order[0]} one changed first`, () => {
    const { context, ...units } = stackedWardrobe();
    for (const unit of order) enter(units[unit], { eWidth: "800", eDepth: "600" }, context);
    expect([units.lower, units.top].map(({ x, z }) => [x, z])).toEqual([
      [-100, 0],
      [-100, 0],
    ]);
  });
}

test("top units move along when their wardrobe's height changes", () => {
  const { context, lower, top, second } = stackedWardrobe();
  // The whole stack must rise by 120, also the second top unit, which doesn't stand on the
  // wardrobe itself.
  enter(lower, { eHeight: "2000" }, context);
  expect([top.y, second.y]).toEqual([2000, 2500]);
  enter(top, { eHeight: "400" }, context);
  expect([top.y, second.y]).toEqual([2000, 2400]);
});

test("an oven and a hob stay in the middle of their unit, a hood over it stays in its place", () => {
  const unit = fromPalette("doorcab");
  // Only the level of an appliance's underside decides whether it belongs to the unit. The hob may
  // lie slightly above the unit's top, in the worktop; the hood at 1500 is too high.
  const [oven, hob, hood] = [150, 858, 1500].map(
    (y, index): ProjectItem => ({ id: `${index}`, type: "appliance", x: 0, y, z: 0 }),
  );
  // The neighbour is needed here: without it the unit would grow to both sides and nothing would
  // have to move.
  enter(unit, wider, contextOf(left, unit, oven, hob, hood));
  expect([unit, oven, hob, hood].map(({ x }) => x)).toEqual([-100, -100, -100, 0]);
});

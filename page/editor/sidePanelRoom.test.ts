/*
 * Checks that side panels, upright profiles and sliding doors are added only where walls and
 * neighbours leave room, and that a refusal tells how many millimetres are missing and from what.
 * The scenes are laid out along x, and a position is the middle of an element. A gap is thus the
 * distance between two middles less half of each width. The same limits are tried through the
 * palette, the form's fields and the warning for existing doors.
 */
import { expect, test } from "vitest";
import { contextOf, placedUnit } from "../../tests/samples/sampleUnits";
import { enter, fromPalette } from "../../tests/samples/sampleWardrobes";
import { syncSlidingDoors } from "../elements/families/sliding/syncSlidingDoors";
import type { ProjectItem } from "../shell/project/projectRecord";
import { projectKind } from "./projectKind";
import { doorRoomWarning } from "./sidePanelRoom";

/**
 * For a side panel, left lies towards larger x. A neighbour at 600 spans 300 to 900 and touches
 * the unit, which ends at 300; at 618 it leaves exactly the 18 that a panel needs.
 */
const beside = (x: number): ProjectItem => placedUnit(x, 0, 0, { name: "D60" });
/**
 * Turned by 90°, the wall's depth of 100 lies along x, from −400 to −300, so its face touches the
 * right side of a unit at 0.
 */
const wall: ProjectItem = {
  ...{ id: "wall", type: "wall", x: -350, z: 0, rotation: 90 },
  ...{ width: 4000, height: 2600, depth: 100 },
};
/** In the corner on the unit's left, 500 deep. */
const wardrobeFront = (more: object) =>
  fromPalette("wardrobeLower", { x: 568, z: 200, rotation: 90, ...more });
const noRoom = (missing: number, from: string) =>
  `Uz element nema mjesta za DBS. Odmakni ga ${missing} mm od ${from}.`;

// The unit is 600 wide, its panel 18 thick.
for (const [name, others, expected] of [
  ["free", [], "left"],
  ["a neighbour on the left", [beside(600)], "right"],
  ["a neighbour behind a gap that is wide enough", [beside(618)], "left"],
  ["a wardrobe's front 18 to the left", [wardrobeFront({})], "left"],
  // The wardrobe's own panel stands 23 before it.
  ["a wardrobe's panel there", [wardrobeFront({ dbsSide: "left" })], "right"],
  [
    "a neighbour's upright profile on the left",
    [placedUnit(630, 0, 0, { model: "HIGH_PANTRY", golaLeft: "L", golaRight: "none" })],
    "right",
  ],
  [
    "a wall on the right, a neighbour on the left",
    [wall, beside(600)],
    noRoom(18, "elementa „D60”"),
  ],
  [
    "a wall on the right, a neighbour 10 to the left",
    [wall, beside(610)],
    noRoom(8, "elementa „D60”"),
  ],
  [
    "a neighbour 2 to the left, a wall 5 to the right",
    [{ ...wall, x: -355 }, beside(602)],
    noRoom(13, "zida"),
  ],
] as const) {
  // When both sides lack room, the message names the side that lacks less. With a wall 5 away and
  // a neighbour 2 away, 13 and 16 are missing, so the wall is named. On a tie the left side is
  // named.
  test(`a new side panel: ${name}`, () => {
    const unit = fromPalette("doorcab");
    const { project } = contextOf(...others, unit);
    const add = () =>
      projectKind("accessoryDbs")!.apply({ ...project, selected: unit.id }, () => "");
    if (expected === "left" || expected === "right") add();
    else expect(add).toThrow(expected);
    // "left" and "right" have at most five letters and a message has more, so the length tells
    // them apart. After a refusal the unit must have no side set.
    const dbsSide = expected.length > 5 ? undefined : expected;
    // The unit stays at 0 whether the panel is added or refused.
    expect([unit.x, unit.dbsSide]).toEqual([0, dbsSide]);
  });
}

test("a side panel doesn't grow into the neighbour", () => {
  const unit = fromPalette("doorcab", { dbsSide: "left" });
  const context = contextOf(beside(618), unit);
  // The gap of 18 is already filled by the present panel, so a thickness of 25 lacks 7.
  expect(() => enter(unit, { eDbsThickness: "25" }, context)).toThrow(noRoom(7, "elementa „D60”"));
  // Only the right panel is new and nothing stands there. The left one doesn't grow, so the tight
  // neighbour is no reason to refuse.
  enter(unit, { eDbsSide: "both" }, context);
  expect(unit.dbsSide).toBe("both");
});

// For upright profiles, right lies towards larger x, the other way round than for side panels. The
// missing width is the profile's less the gap: 47 − 10 = 37 beside the neighbour, and 47 − 30 = 17
// beside the wall, whose face is at −330.
for (const [name, others, entries, expected] of [
  ["30 wide", [beside(600)], { eGolaRight: "L" }, [30, "elementa „D60”"]],
  ["47 wide, with 10 of room", [beside(610)], { eGolaRight: "C" }, [37, "elementa „D60”"]],
  ["that gets wider", [{ ...wall, x: -380 }], { eGolaLeft: "C" }, [17, "zida"]],
  // The unit was moved, so that its present profile stands in the neighbour.
  ["that changes sides", [beside(630), beside(-600)], { eGolaRight: "L", eGolaLeft: "none" }, null],
] as const) {
  test(`an upright profile ${name}`, () => {
    const unit = fromPalette("golaHighFridge", { golaRight: "none" });
    const change = () => enter(unit, entries, contextOf(...others, unit));
    if (expected) {
      const [missing, from] = expected;
      expect(change).toThrow(
        `Uz element nema mjesta za GOLA profil. Odmakni ga ${missing} mm od ${from}.`,
      );
    } else expect([change().golaLeft, unit.golaRight]).toEqual(["none", "L"]);
  });
}

test("sliding doors need room for their side panels", () => {
  // The two wardrobes span −300 to 900, so the run begins right at the wall's face and all 18 of
  // its side panel are missing.
  const wardrobes = [0, 600].map((x) => fromPalette("wardrobeLower", { id: `${x}`, x }));
  const { project } = contextOf(wall, ...wardrobes);
  project.selected = "0";
  expect(() => projectKind("slidingDoors")!.apply(project, () => "doors")).toThrow(
    "Bočna ploča kliznih vrata nema mjesta. Odmakni ormare 18 mm od zida.",
  );
  // The refusal must come before the doors are added: the wall and the two wardrobes are all there
  // is.
  expect(project.items).toHaveLength(3);
});

// The run begins 600 from the wall and ends at 1500.
for (const [name, added, shift, missing] of [
  ["gets another wardrobe", [fromPalette("wardrobeLower", { id: "added" })], 0, "18 mm od zida"],
  ["is moved to 10 from the wall", [], -590, "8 mm od zida"],
  ["is moved to 18 from the wall", [], -582, ""],
  ["gets a neighbour at 5", [beside(1805)], 0, "13 mm od elementa „D60”"],
  // It reaches x = 310 at the doors' front, and past them.
  ["gets a slanting wall", [{ ...wall, x: 197.5, rotation: 80 }], 0, "28 mm od zida"],
  ["gets a mirror on a leaf", [fromPalette("mirrorRectangle", { x: 900, z: -345 })], 0, ""],
  ["breaks", [fromPalette("wardrobeLower", { id: "added", height: 1700 })], 0, ""],
] as const) {
  // The doors are added while there is room, and the scene changes afterwards. Moving the run by
  // −590 leaves 10 of its 600 to the wall, so 8 are missing; a neighbour at 1805 begins at 1505,
  // so 13 are missing.
  test(`a run with sliding doors ${name}`, () => {
    const wardrobes = [600, 1200].map((x) => fromPalette("wardrobeLower", { id: `${x}`, x }));
    const { project } = contextOf(wall, ...wardrobes);
    project.selected = "600";
    const doors = projectKind("slidingDoors")!.apply(project, () => "doors");
    expect(doorRoomWarning(doors, project)).toBe("");

    project.items.push(...added);
    for (const item of wardrobes) item.x += shift;
    // The wardrobes were changed directly, so the doors must be brought up to date before the
    // warning is asked for.
    syncSlidingDoors(project);
    // An empty string for the missing part stays empty, which means that no warning is expected.
    expect(doorRoomWarning(doors, project)).toBe(
      missing && `Bočna ploča kliznih vrata nema mjesta. Odmakni ormare ${missing}.`,
    );
  });
}

test("a mirrored unit, which is drawn within the limits of its record, keeps its body's place", () => {
  const unit = fromPalette("doorcab", { flipX: true });
  // The oven stands where the unit's body stands, so it must still be at 0 once the panel has come
  // and gone.
  const oven: ProjectItem = { id: "oven", type: "appliance", x: 0, y: 150, z: 0 };
  const context = contextOf(beside(600), unit, oven);
  context.project.selected = unit.id;
  // The neighbour touches the unit at 300, which leaves the side at −300 for the panel. The
  // record's x moves by the panel's 18 so that the body stays in place.
  projectKind("accessoryDbs")!.apply(context.project, () => "");
  // Its panel is called left and stands at -318 to -300.
  expect([unit.dbsSide, unit.x]).toEqual(["left", -18]);
  enter(unit, { removeDbs: "" }, context);
  expect([unit.x, oven.x]).toEqual([0, 0]);
});

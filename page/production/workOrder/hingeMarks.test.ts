/*
 * Checks which models get hinge marks and where the cups of their hinges are. The first test only
 * passes fields to `hasHingeMarks`. The others go through `built`, which makes a project of one
 * item and rebuilds the scene before `hungDoors` is asked. Each call replaces the project in the
 * shared workspace, so no case sees the item of another.
 */
import { expect, test, vi } from "vitest";
import { sampleCabinet } from "../../../scripts/gallery/sampleItems";
import { rebuildScene } from "../../elements/view/rebuildScene";
import type { CabinetItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { hungDoors } from "../models/view/hungDoors";
import { hasHingeMarks } from "./hingeMarks";

// Just enough of a page for the scene code to run: no element is found by its id, and created ones
// only take listeners.
vi.stubGlobal("document", {
  getElementById: () => null,
  createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
});
vi.stubGlobal("Request", class {});
// Never settles, so no loaded data and no failure can reach a test.
vi.stubGlobal("fetch", () => new Promise(() => {}));

/**
 * The project must be set before the rebuild. The returned item is the very object in the project,
 * so `hungDoors` gets the one that the scene was built from.
 */
function built(model: string, change: Partial<CabinetItem> = {}): CabinetItem {
  const item = sampleCabinet(model, change);
  workspace.currentProject = { name: "Test", selected: null, items: [item] };
  rebuildScene();
  return item;
}

test.each([
  [{ model: "WARDROBE_LOWER", doorCount: 2 }, true],
  [{ model: "DOOR", doorCount: 1 }, true],
  [{ model: "HIGH_PANTRY" }, true],
  [{ model: "UPPER_FLAP", liftSystem: "XS" }, true],
  [{ model: "UPPER_FLAP" }, false],
  [{ model: "DOOR", frontStyle: "none" }, false],
  [{ model: "WARDROBE_LOWER_DRAWERS", doorCount: 2 }, false],
  [{ model: "D3L" }, false],
] as const)("%j has hinge marks: %s", (fields, expected) => {
  // The sample's own `doorCount` is cleared, so that a case without one is decided by its model's
  // name. "HIGH_PANTRY" passes that way, while "D3L" matches no pattern.
  expect(hasHingeMarks({ ...sampleCabinet("D3L"), doorCount: undefined, ...fields })).toBe(
    expected,
  );
});

// x from the middle of the element: the left edge of a unit of 600 is at +300, 23.5 mm from a cup.
test.each([
  ["WARDROBE_LOWER", {}, [-276.5, 276.5]],
  ["DOOR", { opening: "right" }, [276.5]],
  ["DOOR", { opening: "right", rotation: 180 }, [276.5]],
  ["DOOR", { opening: "right", flipX: true }, [-276.5]],
  ["HIGH_PANTRY", {}, [-276.5, -276.5]],
  // A blind corner's door hangs on the fixed front.
  ["LOWER_CORNER", {}, [143.5]],
  ["LOWER_CORNER", { cornerSide: "right" }, [-143.5]],
  ["LOWER_CORNER_DIAGONAL", {}, [143.9]],
] as const)("the hinges of %s %j are at x = %j", (model, change, places) => {
  // Takes the first cup of each door, rounded to tenths, so the length of the list also checks the
  // number of doors.
  const doors = hungDoors(built(model, change));
  expect(doors.map(({ cups }) => Math.round(10 * cups[0].x) / 10)).toEqual(places);
});

test("under a slope, all hinges are on the door's shorter edge", () => {
  const slope = { wardrobeSlope: true, wardrobeSlopeDrop: 400, doorCount: 1 };
  const [{ cups }] = hungDoors(built("WARDROBE_LOWER", slope));
  // Listed from the top down, about 420 mm apart.
  expect(cups.map(({ y }) => Math.round(y))).toEqual([1200, 781, 361]);
});

test("a flap hangs from its upper edge", () => {
  const [{ middle, cups }] = hungDoors(built("UPPER_FLAP"));
  // Both cups are at the same height above the door's middle, so they form a row along the upper
  // edge and not a column down a side.
  expect(cups.map(({ y }) => Math.round(y - middle.y))).toEqual([227, 227]);
});

/*
 * Checks where decorative side panels stand and how deep they are, first by model, typed depth and
 * upright profile, then against a wall behind the unit. Each case overlays a few fields on one
 * shared unit, builds a project context around it and compares the drawn boxes as text. Positions
 * are in the unit's own frame, so its place and rotation matter only once a wall is present.
 */
import { expect, test } from "vitest";
import { baseUnit, contextOf } from "../../../tests/samples/sampleUnits";
import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import { decorativeSidePanelNodes } from "./decorativeSidePanels";

/**
 * Turned by 90, the unit has its depth along the room's x: the middle at 1000 plus half of 560
 * puts its back at 1280.
 */
const unit: CabinetItem = {
  ...baseUnit,
  model: "DOOR",
  x: 1000,
  z: 2000,
  rotation: 90,
  dbsSide: "both",
};
const upper = { model: "UPPER_1", height: 700, depth: 350, legHeight: 0 };
const tall = { model: "HIGH_PANTRY", height: 2100, verticalGola: "L" } as const;

// For the base unit the front edge is at -280 - 18 - 5 = -303 and the depth 560 + 40 = 600, so the
// middle is -303 + 300 = -3. A typed 580 keeps that front edge and moves the middle to -13. The L
// profile pushes its panel out by 30, from -309 to -339.
for (const [what, change, expected] of [
  // It reaches from 5 before the doors to the floor.
  ["beside a base unit", {}, ["18×820×600 at 309,410,-3", "18×820×600 at -309,410,-3"]],
  ["of a shallower unit", { depth: 400, dbsSide: "left" }, ["18×820×440 at 309,410,-3"]],
  // Every stored project holds 600, which nobody typed.
  [
    "of a deeper unit",
    { depth: 650, dbsSide: "left", dbsWidth: 600 },
    ["18×820×690 at 309,410,-3"],
  ],
  ["as deep as the user typed", { dbsSide: "left", dbsWidth: 580 }, ["18×820×580 at 309,410,-13"]],
  [
    "flush with a Geberit cabinet",
    { model: "ORMARIC_GEBERITA", height: 800, depth: 200, legHeight: 0, dbsSide: "left" },
    ["18×800×200 at 309,400,0"],
  ],
  ["thicker", { dbsSide: "left", dbsThickness: 25 }, ["25×820×600 at 312.5,410,-3"]],
  ["beside a wall unit", { ...upper, dbsSide: "left" }, ["18×700×350 at 309,332,-10"]],
  ["that an older project has in a corner", { ...upper, model: "UPPER_DIAGONAL" }, []],
  [
    "outside an upright profile, which stands at -x when it is called left",
    { ...tall, golaSide: "left" },
    ["18×2200×600 at 309,1100,-3", "18×2200×600 at -339,1100,-3"],
  ],
  [
    "outside a wider upright profile",
    { ...tall, verticalGola: "C", golaSide: "left", dbsSide: "right" },
    ["18×2200×600 at -356,1100,-3"],
  ],
] satisfies [string, Partial<CabinetItem>, string[]][]) {
  // The double bottom is in every case's project, yet it lowers only the wall unit's panel: 700 /
  // 2 - 18 = 332. The panels of the other units keep their middle at half their height.
  test(`side panels ${what}`, () => {
    const doubleBottom: ProjectItem = { id: "2", type: "doubleBottom", thickness: 18 };
    expect(panelsOf({ ...unit, ...change }, doubleBottom)).toEqual(expected);
  });
}

/**
 * Gives width×height×depth, then the middle as x,y,z. The text depends on the key order of both
 * objects, and a node that is no box becomes an empty string, so it fails the comparison instead
 * of vanishing.
 */
function panelsOf(item: CabinetItem, ...others: ProjectItem[]): string[] {
  const nodes = decorativeSidePanelNodes(item, contextOf(item, ...others));
  return nodes.map((node) =>
    node.type === "box"
      ? `${Object.values(node.size).join("×")} at ${Object.values(node.centre).join()}`
      : "",
  );
}

/** The unit's back lies at x 1280, its panels reach from z 1682 to 2318. */
for (const [what, behind, change, expected] of [
  ["at a flush unit", 0, {}, ["18×820×583 at 309,410,-11.5", "18×820×583 at -309,410,-11.5"]],
  ["10 behind the unit", 10, { dbsSide: "left" }, ["18×820×593 at 309,410,-6.5"]],
  ["20 behind the unit", 20, { dbsSide: "left" }, ["18×820×600 at 309,410,-3"]],
  [
    "although a deeper one was typed",
    20,
    { dbsSide: "left", dbsWidth: 650 },
    ["18×820×603 at 309,410,-1.5"],
  ],
  [
    "that ends behind the unit",
    0,
    { z: 4100 },
    ["18×820×583 at 309,410,-11.5", "18×820×600 at -309,410,-3"],
  ],
  ["but not at one above it", 0, { y: -900, dbsSide: "left" }, ["18×820×600 at 309,410,-3"]],
] satisfies [string, number, Partial<CabinetItem>, string[]][]) {
  // The wall is 100 thick, so a middle at 1330 puts its face at 1280, flush with the unit's back.
  // A panel from -303 to 280 is then 583 deep; with a gap of 20 there is room for 603, which
  // leaves the usual 600 whole and cuts a typed 650. At z 4100 the wall, ending at 4000, is behind
  // one panel only, so the two get different depths.
  test(`a side panel ends at the wall ${what}`, () => {
    const wall = { id: "wall", type: "wall", rotation: 90, z: 2000 } as const;
    const size = { width: 4000, height: 2600, depth: 100 };
    const item = { ...unit, ...change };
    expect(panelsOf(item, { ...wall, ...size, x: 1330 + behind })).toEqual(expected);
  });
}

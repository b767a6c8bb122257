/*
 * Turns an element's boxes into the markers of its CNC preview. `previewMarkers` looks for the
 * carcass, gathers what the rules need in one run object and passes it through a fixed list of
 * rules, which append to the run's marker list; that list is the result. Tables take another path:
 * `tableMarkers` converts the holes of their joinery one by one and runs no rules.
 */
import type { ChipboardTableItem } from "../../elements/families/table/chipboardTable";
import { point } from "../../elements/geometry";
import type { CncItem } from "../cncItem";
import { normaliseCncSettings } from "../cncSettings";
import { findCarcass } from "../joints/joiningPanels";
import { tableJoinery } from "../joints/tableJoinery";
import { leastBy } from "../measures";
import { type CarcassSide, innerFace, isFlatIn, isNamed, type PartBox, sideName } from "../partBox";
import { addCarcassJoints, addSinkRailJoints } from "./carcassJoints";
import type { CncMarker } from "./cncMarker";
import { addBlindCornerJoints } from "./corner/blindCornerJoints";
import { addCornerHinges } from "./corner/cornerHinges";
import { addNotchOutlines } from "./corner/notchOutlines";
import { addRoomCornerJoints } from "./corner/roomCornerJoints";
import { addRoomCornerShelfSupports } from "./corner/roomCornerShelves";
import { addGrooves } from "./grooves";
import { addHangerHoles } from "./hangers";
import { addDoorHinges } from "./hinges";
import { addLiftFittings } from "./liftFittings";
import type { PreviewRun } from "./previewRun";
import { addRunnerHoles } from "./runners";
import { addShelfSupports } from "./shelfSupports";

/** Each rule decides for itself whether it applies. Their order is the order of the operations. */
const rules: readonly ((run: PreviewRun) => void)[] = [
  addNotchOutlines,
  addCarcassJoints,
  addSinkRailJoints,
  addShelfSupports,
  addRoomCornerShelfSupports,
  addDoorHinges,
  addCornerHinges,
  addBlindCornerJoints,
  addRoomCornerJoints,
  addRunnerHoles,
  addLiftFittings,
  addHangerHoles,
  addGrooves,
];

/**
 * All markers of an element; none when its boxes form no carcass. `topUnitBoxes` are those of a
 * wardrobe's top unit that shares its doors, in this element's frame.
 */
export function previewMarkers(
  item: CncItem,
  boxes: readonly PartBox[],
  topUnitBoxes: readonly PartBox[] = [],
): CncMarker[] {
  const { panels, selected } = findCarcass(item, boxes);
  // One side is enough to go on, but there must also be a panel that joins the sides.
  if (!selected || panels.length === 0) return [];
  const { left, right } = selected;
  const ownSides: CarcassSide[] = [];
  // The sign is the direction in which the inner face looks along x: the left side's towards +x,
  // the right side's towards -x.
  if (left) ownSides.push({ part: left, normalSign: 1 });
  if (right) ownSides.push({ part: right, normalSign: -1 });
  // Own sides come before those of the top unit, and a side with no counterpart above adds
  // nothing. The marker list is new for each call, so elements never mix.
  const run: PreviewRun = {
    item,
    settings: normaliseCncSettings(item),
    boxes,
    joiningPanels: panels,
    left,
    right,
    carcassSides: [...ownSides, ...ownSides.flatMap((side) => sideAbove(side, topUnitBoxes) ?? [])],
    markers: [],
  };
  for (const rule of rules) rule(run);
  return run.markers;
}

function sideAbove(side: CarcassSide, boxes: readonly PartBox[]): CarcassSide | undefined {
  // A side above counts as the same side when the inner faces are within 3 mm. If several are in
  // line, the one that starts nearest to this side's upper edge wins: for a side ending at 2000,
  // one from 2000 beats one from 2400.
  const inLine = boxes
    .filter((box) => isNamed(box, sideName) && isFlatIn(box, "x"))
    .map((part) => ({ part, normalSign: side.normalSign }))
    .filter((upper) => Math.abs(innerFace(upper) - innerFace(side)) <= 3);
  return leastBy(inLine, ({ part }) => Math.abs(part.min.y - side.part.max.y));
}

/** A table's markers carry no sizes, so they are shown but never exported. */
export function tableMarkers(table: ChipboardTableItem): CncMarker[] {
  // A table for which no joinery comes back gives an empty list.
  const holes = tableJoinery(table)?.holes ?? [];
  return holes.map(({ part, kind, x, y, z, normal }) => ({
    position: point(x, y, z),
    look: { figure: "tableHole", normal, kind },
    operation: { type: kind, partName: part, previewOnly: true, readyForMachine: false },
  }));
}

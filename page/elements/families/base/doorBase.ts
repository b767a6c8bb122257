/*
 * Draws base units whose front swings or slides, and bundles that drawing with their part list,
 * kinds and form fields. One DoorUnit per drawing decides everything behind the front: with a
 * pull-out the front and its model go into one sliding group, otherwise each hinge gives one
 * swinging group. Both paths get their front from frontNodes, in coordinates of the group that
 * will hold it.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { board, drawBoard, reachBack } from "../../boards";
import type { DrawingGroup, DrawingNode, ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { baseCarcass, drawBaseCarcass } from "../../units/baseCarcass";
import { baseSize, corpusDecor, frontDecor, golaTopProfile, isGola } from "../../units/baseUnit";
import { lamaReach } from "../../units/corpusB";
import { decorativeSidePanelNodes } from "../../units/decorativeSidePanels";
import { glassDoorFrame } from "../../units/glassDoorFrame";
import { ledNodes } from "../../units/ledNodes";
import { doorBaseFields } from "./baseFields";
import { doorBaseKinds } from "./baseKinds";
import { buildDoorBase } from "./buildDoorBase";
import { type DoorUnit, doorUnit } from "./doorUnit";

/** Base units with doors or one pull-out, also under a sink. */
export const doorBase = {
  type: "cabinet",
  models: ["DOOR", "SINK", "GOLA_DOOR", "GOLA_SINK"],
  ...cabinetTraits,
  carriesWorktop: true,
  standsOnPlinth: true,
  panels: doorBasePanels,
  parts: buildDoorBase,
  kinds: doorBaseKinds,
  fields: doorBaseFields,
} satisfies ElementFamily<CabinetItem>;

function doorBasePanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const { width, height, depth, legHeight } = baseSize(item);
  const unit = doorUnit(item);
  // Shelves from doorUnit don't include this reach yet, but their sink clearance already counts on
  // it, so it has to be added exactly once.
  const { shelves: reach } = lamaReach(item);
  return {
    nodes: [
      ...drawBaseCarcass(item, baseCarcass(item)),
      ...unit.shelves.map((shelf) =>
        drawBoard(reachBack(shelf, reach), corpusDecor(item), {
          line: "Pomična polica",
          technicalRole: "movableShelf",
        }),
      ),
      ...(unit.pullOut ? [pullOut(item, unit)] : doors(item, unit)),
      ...(isGola(item) ? [golaTopProfile(item)] : []),
      ...decorativeSidePanelNodes(item, context),
      ...ledNodes(item, width, height, depth, legHeight),
    ],
  };
}

/**
 * Each group's origin is the hinge edge at the door's foot, because the door turns about it. At
 * 800 mm two 396 mm doors hang at x = -398 and 398 and end at -2 and 2, which leaves 4 mm between
 * them.
 */
function doors(item: CabinetItem, unit: DoorUnit): DrawingGroup[] {
  if (unit.frontStyle === "none") return [];
  const { size, centre } = unit.front;
  const hingeX = baseSize(item).width / 2 - 2;
  return unit.hinges.map((side) => ({
    type: "group",
    at: point(side * hingeX, centre.y - size.y / 2, centre.z),
    movement: { kind: "door", openAngleRad: -side * 1.4 },
    children: frontNodes(item, unit, (-side * size.x) / 2, size.y / 2, 0),
  }));
}

function pullOut(item: CabinetItem, unit: DoorUnit): DrawingGroup {
  const { width, height, depth, legHeight } = baseSize(item);
  const { x, y, z } = unit.front.centre;
  const basket = unit.pullOut === "basket";
  // A basket stays low in tall units: at 720 mm it is 420 high, centred 240 above the corpus foot,
  // while a column is 650 high, centred at 360.
  const inside: DrawingNode = {
    type: "model",
    url: `/models/pullout-${unit.pullOut}.glb`,
    size: point(width - 90, basket ? Math.min(height - 80, 420) : height - 70, depth - 100),
    centre: point(0, legHeight + (basket ? Math.min(height / 2, 240) : height / 2), 5),
  };
  // The group stands at the origin, so the front keeps its place in the unit; without a front the
  // inside still slides.
  const front = unit.frontStyle === "none" ? [] : frontNodes(item, unit, x, y, z);
  return {
    type: "group",
    at: point(0, 0, 0),
    movement: { kind: "drawer" },
    children: [...front, inside],
  };
}

function frontNodes(
  item: CabinetItem,
  { front: { size }, frontStyle }: DoorUnit,
  x: number,
  y: number,
  z: number,
): DrawingNode[] {
  if (frontStyle === "alu") return glassDoorFrame(size.x, size.y, x, y, z);
  const door = board(size.x, size.y, size.z, x, y, z);
  return [drawBoard(door, frontDecor(item), { line: "Vrata", role: "front" })];
}

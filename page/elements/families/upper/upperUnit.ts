/*
 * Joins the wall unit family: its models, form, part list, starting values and drawing. For a
 * drawing, the carcass and the fronts are worked out from the same item and double-bottom
 * thickness, turned into nodes in a fixed order, and handed to upperDrawing, which adds side
 * panels, lights and the hanging height.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawBoard, reachBack } from "../../boards";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { corpusDecor, frontDecor } from "../../units/baseUnit";
import { lamaReach } from "../../units/corpusB";
import { glassDoorFrame } from "../../units/glassDoorFrame";
import { drawHungFront, type HungFront } from "../../units/hungFronts";
import { extraFloorOf } from "../../units/upperUnits";
import { buildUpperUnit } from "./buildUpperUnit";
import { drawUpperCarcass, upperCarcass, upperDrawing } from "./upperCarcass";
import { upperUnitFields } from "./upperFields";
import { flapLayout, upperFronts } from "./upperFronts";
import { upperUnitKinds } from "./upperKinds";

/** Wall units with doors or with flaps. */
export const upperUnit = {
  type: "cabinet",
  models: ["UPPER_1", "UPPER_2", "UPPER_FLAP", "GOLA_UPPER_1", "GOLA_UPPER_2", "GOLA_UPPER_FLAP"],
  ...cabinetTraits,
  // Half of the depth less 20 mm, towards the negative side: 350 mm gives -165. Below 120 mm of
  // depth it stays at -50.
  sideFrontZ: ({ depth }) => -Math.max(100, depth - 20) / 2,
  panels: upperUnitPanels,
  parts: buildUpperUnit,
  kinds: upperUnitKinds,
  fields: upperUnitFields,
} satisfies ElementFamily<CabinetItem>;

function upperUnitPanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const extraFloor = extraFloorOf(item, context.project);
  const carcass = upperCarcass(item, extraFloor);
  const nodes: DrawingNode[] = [
    ...drawUpperCarcass(item, carcass),
    ...upperFronts(item, extraFloor).map((front) => drawHungFront(front, frontNodes(item, front))),
  ];
  // Null unless two flaps open separately; doors, a single flap and HF have no such shelf.
  if (carcass.middle) {
    const middle = reachBack(carcass.middle, lamaReach(item).caps);
    nodes.push(drawBoard(middle, corpusDecor(item), { line: "Strop 2" }));
  }
  return upperDrawing(item, context, nodes);
}

function frontNodes(item: CabinetItem, { panel }: HungFront): DrawingNode[] {
  const { size, centre } = panel;
  // An aluminium front is drawn as a glass frame of the same size and centre instead of one board.
  if (item.frontStyle === "alu") return glassDoorFrame(size.x, size.y, centre.x, centre.y);
  const line = flapLayout(item) ? "Otklopna fronta" : "Vrata";
  return [drawBoard(panel, frontDecor(item), { line, role: "front" })];
}

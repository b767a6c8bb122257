/*
 * Registers the tall fridge model and draws what is inside and in front of its carcass. The panels
 * function takes the two doors from highDoorPair and the closing boards from fridgeTop, then
 * passes them as nodes to highDrawing, which adds carcass, legs and profiles around them.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawBoard } from "../../boards";
import type { ElementDrawing } from "../../elementDrawing";
import type { ElementContext, ElementFamily } from "../../elementFamily";
import { corpusDecor } from "../../units/baseUnit";
import { buildHighFridge } from "./buildHighFridge";
import { highFridgeFields } from "./highFields";
import { highFridgeKinds } from "./highKinds";
import { highBackNode, highDoorNode, highDrawing } from "./highNodes";
import { highTraits } from "./highTraits";
import { fridgeShortage, fridgeTop, highDoorPair } from "./highUnits";

/** Tall units for a built-in fridge; behind it they stay open. */
export const highFridge = {
  type: "cabinet",
  models: ["HIGH_FRIDGE"],
  ...highTraits,
  panels: highFridgePanels,
  parts: buildHighFridge,
  kinds: highFridgeKinds,
  fields: highFridgeFields,
  shortage: fridgeShortage,
} satisfies ElementFamily<CabinetItem>;

function highFridgePanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const { lower, upper } = highDoorPair(item);
  const above = fridgeTop(item);
  const name = "Dodatni strop hladnjaka";
  // Built before it is known to be needed, because fridgeTop returns both boards even when there
  // is no room; only hasFloor and hasBack below decide what is drawn.
  const floor = drawBoard(above.floor, corpusDecor(item), {
    line: name,
    partName: name,
    cncStructuralRole: "fridge-fixed-floor",
  });
  return highDrawing(item, context, [
    highDoorNode(item, lower, "Donja vrata"),
    highDoorNode(item, upper, "Gornja vrata"),
    ...(above.hasFloor ? [floor] : []),
    ...(above.hasBack ? [highBackNode(item, above.back, "Gornja leđa hladnjaka")] : []),
  ]);
}

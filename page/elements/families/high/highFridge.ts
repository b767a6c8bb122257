import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawBoard } from "../../boards";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import type { ElementContext, ElementFamily } from "../../elementFamily";
import { corpusDecor } from "../../units/baseUnit";
import { buildHighFridge } from "./buildHighFridge";
import { highFridgeFields } from "./highFields";
import { highFridgeKinds } from "./highKinds";
import { highBackNode, highDoorNode, highDrawing } from "./highNodes";
import { highTraits } from "./highTraits";
import { fridgeTop, highDoorPair } from "./highUnits";

/** Tall units for a built-in fridge; behind it they stay open. */
export const highFridge = {
  type: "cabinet",
  models: ["HIGH_FRIDGE"],
  ...highTraits,
  panels: highFridgePanels,
  parts: buildHighFridge,
  kinds: highFridgeKinds,
  fields: highFridgeFields,
} satisfies ElementFamily<CabinetItem>;

function highFridgePanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const { lower, upper } = highDoorPair(item);
  const above = fridgeTop(item);
  const name = "Dodatni strop hladnjaka";
  const topNodes: DrawingNode[] = above.exists
    ? [
        drawBoard(above.floor, corpusDecor(item), {
          line: name,
          partName: name,
          cncStructuralRole: "fridge-fixed-floor",
        }),
        highBackNode(item, above.back, "Gornja leđa hladnjaka"),
      ]
    : [];
  return highDrawing(item, context, [
    highDoorNode(item, lower, "Donja vrata"),
    highDoorNode(item, upper, "Gornja vrata"),
    ...topNodes,
  ]);
}

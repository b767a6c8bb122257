import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import type { ElementContext, ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { drawerBoxMaterial } from "../../units/drawers/drawerFinish";
import { buildHighPantry } from "./buildHighPantry";
import { highPantryFields } from "./highFields";
import { highPantryKinds } from "./highKinds";
import { highBackNode, highDoorNode, highDrawing, highShelfNode } from "./highNodes";
import { highTraits } from "./highTraits";
import { highDoorPair, highSize, pantryInside } from "./highUnits";

/** Tall units for stores: with shelves, internal drawers or a pull-out column. */
export const highPantry = {
  type: "cabinet",
  models: ["HIGH_PANTRY"],
  ...highTraits,
  panels: highPantryPanels,
  parts: buildHighPantry,
  kinds: highPantryKinds,
  fields: highPantryFields,
} satisfies ElementFamily<CabinetItem>;

function highPantryPanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const { lower, upper } = highDoorPair(item);
  const { back, shelves } = pantryInside(item);
  return highDrawing(item, context, [
    highDoorNode(item, lower, "Donja vrata"),
    highDoorNode(item, upper, "Gornja vrata"),
    highBackNode(item, back, "Leđa elementa"),
    ...shelves.map((shelf) => highShelfNode(item, shelf)),
    ...pullOuts(item),
  ]);
}

function pullOuts(item: CabinetItem): DrawingNode[] {
  const { width, height, depth, legHeight } = highSize(item);
  if (item.interiorType === "column") {
    const size = point(width - 90, height - 70, depth - 100);
    const centre = point(0, legHeight + height / 2, 0);
    return [{ type: "model", url: "/models/pullout-column.glb", size, centre }];
  }
  if (item.interiorType !== "drawers") return [];
  const { internalDrawerD = 0, internalDrawerM = 0 } = item;
  const heights = [...Array(internalDrawerD).fill(200), ...Array(internalDrawerM).fill(90)];
  let baseY = legHeight + 70;
  return heights.map((drawerHeight: number) => {
    const y = baseY + drawerHeight / 2;
    baseY += drawerHeight + 25;
    return {
      type: "model",
      url: "/models/internal-drawer.glb",
      size: point(width - 71, drawerHeight, depth - 90),
      centre: point(0, y, 10),
      material: drawerBoxMaterial(item),
    };
  });
}

/*
 * Registers the pantry model and draws its doors, back and one kind of interior. interiorType
 * selects it: pantryInside yields shelves, pullOuts yields a column or drawers, and the other
 * source stays empty. The drawer heights from internalDrawers serve both the drawing and the
 * shortage check, so both follow the same stack.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import type { ElementContext, ElementFamily, Shortage } from "../../elementFamily";
import { point } from "../../geometry";
import { boardThickness } from "../../units/baseUnit";
import { drawerBoxMaterial } from "../../units/drawers/drawerFinish";
import { buildHighPantry } from "./buildHighPantry";
import { highPantryFields } from "./highFields";
import { highPantryKinds } from "./highKinds";
import { highBackNode, highDoorNode, highDrawing, highShelfNode } from "./highNodes";
import { highTraits } from "./highTraits";
import { heightShortage, highDoorPair, highSize, pantryInside } from "./highUnits";

/** Tall units for stores: with shelves, internal drawers or a pull-out column. */
export const highPantry = {
  type: "cabinet",
  models: ["HIGH_PANTRY"],
  ...highTraits,
  panels: highPantryPanels,
  parts: buildHighPantry,
  kinds: highPantryKinds,
  fields: highPantryFields,
  shortage,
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

const firstDrawerY = 70;
const drawerGap = 25;

/** The heights of the drawers behind the doors, from the lowest up. */
function internalDrawers(item: CabinetItem): number[] {
  const { interiorType, internalDrawerD = 0, internalDrawerM = 0 } = item;
  if (interiorType !== "drawers") return [];
  // Deep drawers come first and therefore lie lowest.
  return [...Array(internalDrawerD).fill(200), ...Array(internalDrawerM).fill(90)];
}

function shortage(item: CabinetItem): Shortage | null {
  const drawers = internalDrawers(item);
  // Starting at minus one gap cancels the gap added after the last drawer. For one deep and two
  // shallow drawers: -25 + 225 + 115 + 115 = 430, to which the next line adds the 70 below and the
  // top board. With no drawers the sum would be -25, hence the separate 0.
  const stack = drawers.reduce((sum, height) => sum + height + drawerGap, -drawerGap);
  const least = drawers.length > 0 ? firstDrawerY + stack + boardThickness : 0;
  return heightShortage(item, least, "te unutarnje ladice");
}

function pullOuts(item: CabinetItem): DrawingNode[] {
  const { width, height, depth, legHeight } = highSize(item);
  if (item.interiorType === "column") {
    const size = point(width - 90, height - 70, depth - 100);
    const centre = point(0, legHeight + height / 2, 0);
    return [{ type: "model", url: "/models/pullout-column.glb", size, centre }];
  }
  // baseY is the lower edge of the next drawer and moves on inside the callback, so the order of
  // the list matters. After a deep drawer centred 170 above the legs, the next one starts at 295.
  let baseY = legHeight + firstDrawerY;
  return internalDrawers(item).map((drawerHeight) => {
    const y = baseY + drawerHeight / 2;
    baseY += drawerHeight + drawerGap;
    return {
      type: "model",
      url: "/models/internal-drawer.glb",
      size: point(width - 71, drawerHeight, depth - 90),
      centre: point(0, y, 10),
      material: drawerBoxMaterial(item),
    };
  });
}

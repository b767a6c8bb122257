/*
 * Draws wall units that have a fixed front on the corner side and one or two moving doors beside
 * it. The carcass comes from the general wall unit code, the fronts from upperBlindFronts, and
 * upperDrawing combines them into the result. Both calculations receive the same extra floor,
 * because fronts and carcass would otherwise disagree in height.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawBoard } from "../../boards";
import type { ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { frontDecor } from "../../units/baseUnit";
import { drawHungFront } from "../../units/hungFronts";
import { extraFloorOf } from "../../units/upperUnits";
import { drawUpperCarcass, upperCarcass, upperDrawing } from "../upper/upperCarcass";
import { buildUpperBlindCorner } from "./buildUpperBlindCorner";
import { upperBlindCornerFields } from "./cornerFields";
import { upperBlindCornerKinds } from "./cornerKinds";
import { upperBlindFronts } from "./upperBlindFronts";

/** Wall units that run into a corner, where the next unit hides one half of them. */
export const upperBlindCorner = {
  type: "cabinet",
  models: ["UPPER_CORNER", "GOLA_UPPER_CORNER"],
  ...cabinetTraits,
  isCorner: true,
  panels: upperBlindCornerPanels,
  parts: buildUpperBlindCorner,
  kinds: upperBlindCornerKinds,
  fields: upperBlindCornerFields,
} satisfies ElementFamily<CabinetItem>;

function upperBlindCornerPanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const extraFloor = extraFloorOf(item, context.project);
  const { fixed, doors } = upperBlindFronts(item, extraFloor);
  const decor = frontDecor(item);
  // All fronts share one template, so the id has to tell them apart. A single door keeps an id
  // without a number; a pair gets the endings -1 and -2, counted from the door next to the fixed
  // front.
  const definition = (id: string, name: string) => ({ id, templateId: "DOOR_FRONT", name });
  const carcass = drawUpperCarcass(item, upperCarcass(item, extraFloor));
  // Without fronts the fixed one is left out too, and only the carcass is passed on.
  if (item.frontStyle === "none") return upperDrawing(item, context, carcass);
  return upperDrawing(item, context, [
    ...carcass,
    drawBoard(fixed, decor, {
      line: "Fiksna fronta kutnog gornjeg",
      role: "fixedFront",
      definition: definition("upper-blind-fixed-front", "Fiksna fronta gornjeg slijepog kuta"),
    }),
    ...doors.map((door, index) =>
      drawHungFront(door, [
        drawBoard(door.panel, decor, {
          line: "Pomična fronta kutnog gornjeg",
          role: "front",
          definition:
            doors.length === 1
              ? definition("upper-blind-moving-door", "Vrata gornjeg slijepog kuta")
              : definition(
                  `upper-blind-moving-door-${index + 1}`,
                  `Vrata ${index + 1} gornjeg slijepog kuta`,
                ),
        }),
      ]),
    ),
  ]);
}

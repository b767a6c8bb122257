/*
 * Lists the rail, the front and the fittings for a dishwasher's place. Both boards take their
 * sizes from `dishwasherPanels`, as the drawing does, so a change there reaches both. The two line
 * names must equal those given to the drawn boards, since the two are matched by name.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { cutSizes } from "../../boards";
import { golaLProfileLines } from "../../lines/golaProfileLines";
import { boards, frontGrain, widthInCode } from "../../lines/kitchenBoards";
import { legAndFixingLines } from "../../lines/legLines";
import type { ElementPartList } from "../../partListRecords";
import { baseSize, isGola } from "../../units/baseUnit";
import { dishwasherPanels } from "./dishwasherPanels";

/** Rail and front of a dishwasher's place; the appliance stands on its own feet. */
export function buildDishwasher(item: CabinetItem): ElementPartList {
  // `height` excludes the legs: 720 on legs of 100 gives a `totalHeight` of 820. The leg height is
  // still reported, although `legAndFixingLines` is given 0.
  const { width, height, depth, legHeight } = baseSize(item);
  const { rail, front } = dishwasherPanels(item);
  const gola = isGola(item);
  return {
    code: `${gola ? "GOLA " : ""}D${widthInCode(width)} PERILICA`,
    width,
    height,
    depth,
    legHeight,
    totalHeight: height + legHeight,
    parts: [
      {
        group: "Korpus",
        name: "Veznik perilice",
        qty: 1,
        ...cutSizes(rail, "x", "y"),
        material: boards.carcass,
        edges: "Obje duže W960 0,4 mm",
      },
      {
        group: "Fronte",
        name: "Fronta perilice",
        qty: 1,
        ...cutSizes(front, "x", "y"),
        material: boards.front,
        edges: "Sve strane U702 1 mm",
        grain: frontGrain(item),
      },
    ],
    hardware: [
      ...legAndFixingLines(0, { screws: 2, biscuits: 2 }),
      ...(gola ? golaLProfileLines(width) : []),
    ],
  };
}

/*
 * Writes the part list of a wall unit that runs into a corner. The carcass lines and hardware are
 * those of an ordinary upper unit, and only the fixed front and the moving fronts are added here.
 * A unit without fronts keeps both lines, with quantity 0, so the list has the same lines in both
 * cases.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { cutSizes } from "../../boards";
import { doorHingeSet } from "../../lines/hingeLines";
import { boards, frontGrain } from "../../lines/kitchenBoards";
import { moving } from "../../lines/moving";
import type { ElementPartList } from "../../partListRecords";
import { isGola } from "../../units/baseUnit";
import { upperCarcassHardware, upperCarcassLines } from "../upper/buildUpperUnit";
import { upperCarcass } from "../upper/upperCarcass";
import { upperBlindFronts } from "./upperBlindFronts";

/** Wall unit that runs into a corner. */
export function buildUpperBlindCorner(item: CabinetItem): ElementPartList {
  const { width, height, depth } = item;
  const { fixed, doors } = upperBlindFronts(item);
  // The first door gives the size for all of them, since they are listed as one line with a
  // quantity. This needs at least one door even when the unit is open.
  const [{ panel }] = doors;
  // An open unit still has its fronts calculated. Only the quantities drop to 0, while keyedQty
  // stays 1, and the hinge set is asked for the style "none".
  const open = item.frontStyle === "none";
  // Name, quantity and size are left to the two lines, because these are what differs between
  // them.
  const front = {
    group: "Fronte",
    material: boards.front,
    edges: "Sve strane U702 1 mm",
    grain: frontGrain(item),
  };
  return {
    code: `${isGola(item) ? "GOLA " : ""}GK ${width}`,
    width,
    height,
    depth,
    legHeight: 0,
    parts: [
      ...upperCarcassLines(item, upperCarcass(item)),
      {
        ...front,
        name: "Fiksna fronta kutnog gornjeg",
        qty: open ? 0 : 1,
        keyedQty: 1,
        ...cutSizes(fixed, "x", "y"),
      },
      {
        ...front,
        name: "Pomična fronta kutnog gornjeg",
        qty: open ? 0 : doors.length,
        keyedQty: 1,
        ...cutSizes(panel, "x", "y"),
      },
    ],
    hardware: [
      ...upperCarcassHardware(item),
      ...moving(
        "Pomična fronta",
        doorHingeSet(panel.size.y, doors.length, open ? "none" : "solid", item.openingType),
      ),
    ],
  };
}

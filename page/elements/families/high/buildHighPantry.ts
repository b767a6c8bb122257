/*
 * Lists the parts of a tall pantry unit: its back, shelves, doors and hinges, plus the pull-out
 * fittings of the chosen interior.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { hardboardBackLine } from "../../lines/hardboardBackLine";
import { unlinkedLine } from "../../lines/legLines";
import type { ElementPartList, HardwareLine } from "../../partListRecords";
import { highDoorHinges, highDoorLines, highPartList, highShelfLine } from "./highUnitLines";
import { pantryInside } from "./highUnits";

export function buildHighPantry(item: CabinetItem): ElementPartList {
  // The shelf line carries two numbers: `qty` counts the shelves that were laid out, `keyedQty` is
  // the count set in the item, or 4 when unset.
  const { back, shelf, shelves } = pantryInside(item);
  return highPartList(
    item,
    "V VR",
    [
      hardboardBackLine("Leđa elementa", back),
      { ...highShelfLine(shelf, shelves.length), keyedQty: item.shelfCount ?? 4 },
      ...highDoorLines(item),
    ],
    [...highDoorHinges(item), ...pullOutLines(item)],
  );
}

function pullOutLines({
  interiorType,
  internalDrawerM = 0,
  internalDrawerD = 0,
}: CabinetItem): HardwareLine[] {
  // The column and the inner drawers exclude each other, and shelves need no fittings. Counts left
  // from an earlier choice of drawers are ignored unless drawers are chosen now; a count of 0
  // gives no line.
  if (interiorType === "column") return [unlinkedLine("Izvlačna kolona", 1)];
  if (interiorType !== "drawers") return [];
  return [
    unlinkedLine("Unutarnja ladica M", internalDrawerM),
    unlinkedLine("Unutarnja ladica D", internalDrawerD),
  ].filter(({ qty }) => qty > 0);
}

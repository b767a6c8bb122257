import type { CabinetItem } from "../../../shell/project/projectRecord";
import { hardboardBackLine } from "../../lines/hardboardBackLine";
import { unlinkedLine } from "../../lines/legLines";
import type { ElementPartList } from "../../partListRecords";
import { highDoorHinges, highDoorLines, highPartList, highShelfLine } from "./highUnitLines";
import { pantryInside } from "./highUnits";

export function buildHighPantry(item: CabinetItem): ElementPartList {
  const { back, shelf, shelves } = pantryInside(item);
  const column = item.interiorType === "column" ? [unlinkedLine("Izvlačna kolona", 1)] : [];
  return highPartList(
    item,
    "V VR",
    [
      hardboardBackLine("Leđa elementa", back),
      { ...highShelfLine(shelf, shelves.length), keyedQty: item.shelfCount ?? 4 },
      ...highDoorLines(item),
    ],
    [...highDoorHinges(item), ...column],
  );
}

import type { CabinetItem } from "../../../shell/project/projectRecord";
import { hardboardBackLine } from "../../lines/hardboardBackLine";
import type { ElementPartList } from "../../partListRecords";
import { highDoorHinges, highDoorLines, highFloorLine, highPartList } from "./highUnitLines";
import { fridgeTop } from "./highUnits";

export function buildHighFridge(item: CabinetItem): ElementPartList {
  const { exists, floor, back } = fridgeTop(item);
  const qty = exists ? 1 : 0;
  return highPartList(
    item,
    "V HL",
    [
      {
        ...highFloorLine("Dodatni strop hladnjaka", floor),
        qty,
        note: "Uvučen 20 mm sa stražnje strane kao kod D elemenata",
      },
      { ...hardboardBackLine("Gornja leđa hladnjaka", back), qty },
      ...highDoorLines(item),
    ],
    highDoorHinges(item),
  );
}

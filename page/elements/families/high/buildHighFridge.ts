/*
 * Lists the parts of a tall fridge unit: an added top and an upper back around the appliance, the
 * doors and their hinges, all handed to the list shared by tall units.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { hardboardBackLine } from "../../lines/hardboardBackLine";
import type { ElementPartList } from "../../partListRecords";
import { highDoorHinges, highDoorLines, highFloorLine, highPartList } from "./highUnitLines";
import { fridgeTop } from "./highUnits";

export function buildHighFridge(item: CabinetItem): ElementPartList {
  // Without room for the top or the back, its line stays and gets a quantity of 0.
  const { hasFloor, hasBack, floor, back } = fridgeTop(item);
  return highPartList(
    item,
    "V HL",
    [
      {
        ...highFloorLine("Dodatni strop hladnjaka", floor),
        qty: hasFloor ? 1 : 0,
        note: "Uvučen 20 mm sa stražnje strane kao kod D elemenata",
      },
      { ...hardboardBackLine("Gornja leđa hladnjaka", back), qty: hasBack ? 1 : 0 },
      ...highDoorLines(item),
    ],
    highDoorHinges(item),
  );
}

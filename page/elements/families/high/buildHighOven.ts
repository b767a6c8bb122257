/*
 * Lists the parts of a tall unit for an oven and a microwave. The housing is computed once from
 * the item and supplies the floors, backs, fronts and profiles, so that lines and hardware agree
 * with each other. The lower zone holds either drawers or a door; the top zone may be missing, and
 * its back and door then have a quantity of 0. The fittings of the top door depend on whether it
 * is a flap and on whether a profile runs under the oven.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawerBoardLines } from "../../lines/drawerLines";
import { hardboardBackLine } from "../../lines/hardboardBackLine";
import { hingesPerDoor, tipOnHinges, tipOnUnit } from "../../lines/hingeLines";
import { moving } from "../../lines/moving";
import type { ElementPartList, HardwareLine, PartLine } from "../../partListRecords";
import type { HungFront } from "../../units/hungFronts";
import { hasOvenGola } from "../../units/verticalGola";
import { liftFittingLines } from "../upper/liftFittingLines";
import { upperFrontSpan } from "../upper/upperFronts";
import {
  highFloorLine,
  highFrontLine,
  highGolaLines,
  highHinges,
  highPartList,
  highShelfLine,
} from "./highUnitLines";
import { highSize } from "./highUnits";
import { type OvenHousing, ovenHousing } from "./ovenHousing";

/** From the lowest up. */
export const ovenFloorNames = [
  "Strop ispod pećnice",
  "Strop između pećnice i mikrovalne",
  "Strop iznad mikrovalne",
] as const;

export function buildHighOven(item: CabinetItem): ElementPartList {
  const housing = ovenHousing(item);
  const { floors, hasMicrowave, hasTopZone, lowerDoor, lowerBack, upperBack } = housing;
  const { topDoor, shelf, shelves } = housing;
  // Shared by the upper back and the top door, which exist only together. The top door's fittings
  // are left out in the same case.
  const topQty = hasTopZone ? 1 : 0;
  return highPartList(
    item,
    "V PEĆ+MIC",
    [
      ...floors.map((floor, index) => ({
        ...highFloorLine(ovenFloorNames[index], floor),
        qty: index < 2 || hasMicrowave ? 1 : 0,
        note: "Uvučen 20 mm sa stražnje strane",
      })),
      {
        ...hardboardBackLine("Donja leđa ladica", lowerBack),
        note: "Kao leđa D elementa: visina donje zone − 5 mm",
      },
      { ...hardboardBackLine("Gornja leđa", upperBack), qty: topQty },
      ...drawerFrontLines(item, housing),
      ...(lowerDoor ? [highFrontLine(item, "Donja vrata", lowerDoor.panel)] : []),
      ...drawerBoxLines(item, housing),
      { ...highFrontLine(item, "Gornja vrata", topDoor.panel), qty: topQty },
      ...(shelves.length > 0 ? [{ ...highShelfLine(shelf, shelves.length), keyedQty: 0 }] : []),
    ],
    [
      ...(lowerDoor ? highHinges(item, "Donja vrata", lowerDoor) : []),
      ...ovenGolaLines(housing),
      ...(hasTopZone ? moving("Gornja vrata", topDoorLines(item, topDoor)) : []),
    ],
  );
}

/** The deep front at the bottom comes last. */
function drawerFrontLines(item: CabinetItem, { drawers }: OvenHousing): PartLine[] {
  // Drawers are stored from the bottom up, so three of them are listed as second, third, first.
  // Slicing also copes with an empty list, which gives no lines.
  return [...drawers.slice(1), ...drawers.slice(0, 1)].map(({ front, line }) =>
    highFrontLine(item, line, front),
  );
}

/** Antaro boxes of 500 mm; the finished list gets those of the chosen drawer system, and its runners. */
function drawerBoxLines(item: CabinetItem, { drawers }: OvenHousing): PartLine[] {
  // Three drawers of which one is deep give 2 of type M and 1 of type D. A type that doesn't occur
  // is filtered out, so a unit with a lower door passes no counts at all.
  const deep = drawers.filter((drawer) => drawer.deep).length;
  const counts = [
    { type: "M", count: drawers.length - deep },
    { type: "D", count: deep },
  ].filter(({ count }) => count > 0);
  return drawerBoardLines("antaro", highSize(item).width, 500, counts);
}

/**
 * One set of lines for each profile, cut to that profile's own length.
 */
const ovenGolaLines = ({ profiles }: OvenHousing): HardwareLine[] =>
  profiles.flatMap(({ profile, length }) =>
    highGolaLines(profile, length, { name: "vodoravni ispod pećnice" }, "boju i šifru odabrati"),
  );

/** Above a profile under the oven the top door has no handle either: it opens at a push. */
function topDoorLines(item: CabinetItem, door: HungFront): HardwareLine[] {
  // Sizes come from the drawn panel, so the fittings suit the door as it is listed.
  const { x: width, y: height } = door.panel.size;
  // The profile overrides the opening type stored in the item, for the flap as well as for the
  // hinged door.
  const openingType = hasOvenGola(item) ? "tipon" : item.openingType;
  if (item.topDoorType === "flap") {
    // The lift is that of a wall unit which the same flap closes.
    const unit = {
      ...item,
      openingType,
      height: height + item.height - upperFrontSpan(item).height,
    };
    // The lift is chosen by the height of a whole unit, so the door's height is enlarged by what a
    // front normally leaves free. If the fronts span 4 less than the unit, a door of 596 is
    // treated as a unit of 600.
    return liftFittingLines(unit, { count: 1, width, height });
  }
  // Only a hinged door gets here. Without the profile it has ordinary hinges; with it, one push
  // opener and hinges to match, their number depending on the door's height.
  if (!hasOvenGola(item)) return highHinges(item, "Gornja vrata", door);
  return [tipOnUnit(1, " – iznad mikrovalne"), ...tipOnHinges(hingesPerDoor(height))];
}

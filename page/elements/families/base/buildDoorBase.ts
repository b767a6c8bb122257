/*
 * Lists the boards and fittings of a base unit with doors, a pull-out or a sink. `doorUnit`
 * supplies fronts, shelves and hinges, `baseCarcass` the body, and the line helpers turn both into
 * records. The door count taken from the hinges sets the number of doors, hinge sets and aluminium
 * frames alike, so these can't drift apart.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { cutSizes } from "../../boards";
import { baseBackLines, baseCarcassLines, golaSideNote } from "../../lines/baseCarcassLines";
import { golaLProfileLines } from "../../lines/golaProfileLines";
import { hangerLines } from "../../lines/hangerLines";
import { doorHingeSet } from "../../lines/hingeLines";
import { boards, frontGrain, widthInCode } from "../../lines/kitchenBoards";
import { legAndFixingLines, unlinkedLine } from "../../lines/legLines";
import { moving } from "../../lines/moving";
import type { ElementPartList, HardwareLine, PartLine } from "../../partListRecords";
import { baseCarcass } from "../../units/baseCarcass";
import { baseSize, isGola } from "../../units/baseUnit";
import { type DoorUnit, doorUnit } from "./doorUnit";

/** Base unit with doors or one pull-out, also under a sink. */
export function buildDoorBase(item: CabinetItem): ElementPartList {
  const { width, height, depth, legHeight } = baseSize(item);
  const unit = doorUnit(item);
  const carcass = baseCarcass(item);
  const gola = isGola(item);
  // The carcass decides, not the model code, so the unit's code and the note on the shortened
  // bottom follow the body that is built.
  const sink = carcass.sinkBack !== undefined;
  const doorCount = unit.hinges.length;

  // Made for every front style, because the hinges are reckoned from its height. It is listed only
  // for solid fronts; aluminium ones are bought as frames.
  const doors: PartLine = {
    group: "Fronte",
    name: "Vrata",
    qty: doorCount,
    ...cutSizes(unit.front, "x", "y"),
    material: boards.front,
    edges: "Sve strane U702 1 mm",
    grain: frontGrain(item),
  };
  // The sink comes first, so a GOLA sink unit is a "SUDOPER" too. Without GOLA the code doesn't
  // tell the number of doors.
  const kind = sink ? "SUDOPER" : gola ? `${doorCount}V` : "V";
  return {
    code: `${gola ? "GOLA " : ""}D${widthInCode(width)} ${kind}`,
    width,
    height,
    depth,
    legHeight,
    parts: [
      ...baseCarcassLines(carcass, {
        side: gola ? golaSideNote : undefined,
        bottom: sink ? "Skraćen sa stražnje strane" : undefined,
      }),
      ...shelfLines(unit),
      ...baseBackLines(carcass),
      ...(unit.frontStyle === "solid" ? [doors] : []),
    ],
    hardware: [
      ...moving(
        "Vrata",
        doorHingeSet(doors.h, doorCount, unit.pullOut ? "none" : unit.frontStyle, item.openingType),
      ),
      ...(unit.frontStyle === "alu" ? [unlinkedLine("ALU ram s ispunom", doorCount)] : []),
      ...pullOutLines(unit.pullOut),
      ...legAndFixingLines(legHeight),
      ...(gola ? golaLProfileLines(width) : []),
      ...hangerLines(item.cncSettings?.hanger),
    ],
  };
}

/** One line for each depth: in a sink unit some shelves are shorter. Part keys count them as one line. */
function shelfLines({ shelf, shelves }: DoorUnit): PartLine[] {
  // With no shelves the model shelf stands in, which keeps one line with quantity 0.
  const depths = new Set((shelves.length > 0 ? shelves : [shelf]).map(({ size }) => size.z));
  // Shelves 500, 500 and 400 deep give two lines with quantities 2 and 1, and `keyedQty` 3 and 0.
  // The first line thus carries the keys of all three, and a shelf that changes depth doesn't
  // alter their total.
  return [...depths].map((depth, index) => ({
    group: "Korpus",
    name: "Pomična polica",
    qty: shelves.filter(({ size }) => size.z === depth).length,
    ...(depths.size > 1 && { keyedQty: index === 0 ? shelves.length : 0 }),
    w: shelf.size.x,
    h: depth,
    material: boards.carcass,
    edges: "Prednja duža W960 0,4 mm",
  }));
}

function pullOutLines(pullOut: "basket" | "column" | null): HardwareLine[] {
  if (!pullOut) return [];
  return [unlinkedLine(pullOut === "basket" ? "Izvlačna košara" : "Izvlačna kolona", 1)];
}

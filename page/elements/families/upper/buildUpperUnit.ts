/*
 * Makes the part list of a wall unit: its code, outer size, boards and hardware. The fronts are
 * worked out once and passed on, so the board lines and the fittings count the same ones. Whether
 * the unit has flaps or doors is decided by `flapLayout`, which the code, the front's name and the
 * choice of fittings all follow. The carcass boards and the carcass hardware are exported on their
 * own and don't depend on the fronts.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { cutSizes } from "../../boards";
import { sideEdges } from "../../lines/baseCarcassLines";
import { hardboardBackLine } from "../../lines/hardboardBackLine";
import { doorHingeSet } from "../../lines/hingeLines";
import { boards, frontGrain, widthInCode } from "../../lines/kitchenBoards";
import { screwLine, unlinkedLine } from "../../lines/legLines";
import { moving } from "../../lines/moving";
import type { ElementPartList, HardwareLine, PartLine } from "../../partListRecords";
import { isGola } from "../../units/baseUnit";
import type { HungFront } from "../../units/hungFronts";
import { liftFittingLines } from "./liftFittingLines";
import { type UpperCarcass, upperCarcass } from "./upperCarcass";
import { flapLayout, upperFronts } from "./upperFronts";
import { upperHangerLines } from "./upperHangerLines";

/** Wall unit with doors or with flaps. */
export function buildUpperUnit(item: CabinetItem): ElementPartList {
  const { width, height, depth } = item;
  const fronts = upperFronts(item);
  const flaps = flapLayout(item);
  // A missing or zero door count is written as one door, "1V".
  const kind = flaps ? "otklopni" : `${item.doorCount || 1}V`;
  return {
    code: `${isGola(item) ? "GOLA " : ""}G${widthInCode(width)} ${kind}`,
    width,
    height,
    depth,
    legHeight: 0,
    parts: [...upperCarcassLines(item, upperCarcass(item)), ...frontLines(item, fronts)],
    hardware: [...upperCarcassHardware(item), ...frontFittings(item, fronts)],
  };
}

/**
 * All fronts share one line whose size is taken from the first, so they have to be equal.
 * Aluminium fronts aren't cut from board and appear among the hardware instead.
 */
function frontLines(item: CabinetItem, fronts: readonly HungFront[]): PartLine[] {
  if (fronts.length === 0 || item.frontStyle === "alu") return [];
  return [
    {
      group: "Fronte",
      name: flapLayout(item) ? "Otklopna fronta" : "Vrata",
      qty: fronts.length,
      ...cutSizes(fronts[0].panel, "x", "y"),
      material: boards.front,
      edges: "Sve strane U702 1 mm",
      grain: frontGrain(item),
    },
  ];
}

function frontFittings(item: CabinetItem, fronts: readonly HungFront[]): HardwareLine[] {
  // An open unit has nothing to lift.
  if (fronts.length === 0) return [];
  const flaps = flapLayout(item);
  const fittings = flaps
    ? liftFittingLines(item, flaps)
    : doorHingeSet(fronts[0].panel.size.y, fronts.length, "solid", item.openingType);
  const frames =
    item.frontStyle === "alu" ? [unlinkedLine("ALU ram s ispunom", fronts.length)] : [];
  // The names must match those in `frontLines`, since they tell which part the fittings move.
  // Aluminium frames are added outside `moving`, as they are the front itself and not a fitting on
  // it.
  return [...moving(flaps ? "Otklopna fronta" : "Vrata", fittings), ...frames];
}

export const golaUpperSideNote = "Korpus počinje 20 mm iznad nazivne donje kote";

/** Boards of a wall unit that hangs on one wall, without its fronts. */
export function upperCarcassLines(item: CabinetItem, carcass: UpperCarcass): PartLine[] {
  const gola = isGola(item);
  const glass = item.shelfType === "glass";
  // Shared values for the carcass boards. They are spread first, so a line can replace them, as
  // the sides do with their quantity and edges.
  const cap = { group: "Korpus", qty: 1, material: boards.carcass, edges: "Prednja U702 1 mm" };
  // With a gola profile the sides and the bottom get a note about the 20 mm; otherwise the spread
  // of `false` adds nothing.
  const lines: PartLine[] = [
    {
      ...cap,
      name: "Bočna stranica",
      qty: 2,
      ...cutSizes(carcass.sides[0], "z", "y"),
      edges: sideEdges,
      ...(gola && { note: golaUpperSideNote }),
    },
    {
      ...cap,
      name: "Pod",
      ...cutSizes(carcass.bottom, "x", "z"),
      ...(gola && { note: "Podignut 20 mm; ispod se može dodati dupli pod" }),
    },
    { ...cap, name: "Strop", ...cutSizes(carcass.top, "x", "z") },
  ];
  if (carcass.middle) {
    lines.push({
      ...cap,
      name: "Strop 2",
      ...cutSizes(carcass.middle, "x", "z"),
      note: "Fiksni vodoravni dio u sredini visine elementa",
    });
  }
  // The shelf's size comes from `carcass.shelf` and not from the list of shelves, so an empty list
  // still gives a line, with a quantity of zero. Glass brings its own material and edges.
  return [
    ...lines,
    {
      group: "Korpus",
      name: "Pomična polica",
      qty: carcass.shelves.length,
      ...cutSizes(carcass.shelf, "x", "z"),
      ...(glass ? glassShelf : { material: boards.carcass, edges: "Prednja duža W960 0,4 mm" }),
    },
    hardboardBackLine("Leđa elementa", carcass.back),
  ];
}

export const glassShelf = {
  material: "Staklo 6 mm",
  edges: "Brušeni rubovi",
  notFromSheet: true,
} as const;

/** The fittings that hold the unit on the wall, the carcass together and the shelves in it. */
export function upperCarcassHardware(item: CabinetItem): HardwareLine[] {
  const ledSide = item.ledSide ?? "none";
  const holder = item.shelfType === "glass" ? "Nosač za staklenu policu" : "Nosač police";
  // The lighting is handed to `upperHangerLines`, which places it among its own lines. "none" adds
  // nothing, "both" counts two, and any other side counts one.
  return [
    ...upperHangerLines(
      item,
      ledSide === "none"
        ? []
        : [unlinkedLine("LED rasvjeta u boku elementa", ledSide === "both" ? 2 : 1)],
    ),
    unlinkedLine("Lamelo keks", 8),
    screwLine("SPAX 3,5 × 50", 8),
    screwLine(holder, 4 * (item.shelfCount ?? 2)),
  ];
}

/*
 * Writes the part list of a base unit that runs into a corner: carcass, backs, two fronts, the two
 * pieces of the filler, and the hardware. Sizes are read from the same boards that the drawing
 * uses, through baseCarcass and blindCornerFronts, so nothing is measured twice. The axes passed
 * to cutSizes follow how a board stands: fronts are cut by x and y, but the front piece of the
 * filler runs into the depth and is cut by z and y.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { cutSizes } from "../../boards";
import { baseBackLines, baseCarcassLines, golaSideNote } from "../../lines/baseCarcassLines";
import { golaLProfileLines } from "../../lines/golaProfileLines";
import { blindCornerHingeSet, tipOnUnits } from "../../lines/hingeLines";
import { boards, frontGrain } from "../../lines/kitchenBoards";
import { legAndFixingLines } from "../../lines/legLines";
import { moving } from "../../lines/moving";
import type { ElementPartList } from "../../partListRecords";
import { baseCarcass } from "../../units/baseCarcass";
import { baseSize, isGola } from "../../units/baseUnit";
import { blindCornerFronts } from "./blindCornerFronts";

/** Base unit that runs into a corner, with the filler that closes it. */
export function buildBlindCornerBase(item: CabinetItem): ElementPartList {
  const { width, height, depth, legHeight } = baseSize(item);
  const carcass = baseCarcass(item);
  // The door is needed twice, for its own line and for its height, which goes to the hinge set.
  const { fixed, door, fillerFront, fillerCorpus } = blindCornerFronts(item);
  const gola = isGola(item);
  // The carcass decides this, not the model: a separate sink back exists only in a sink unit. It
  // also brings the note about the shortened bottom and the ending of the code.
  const sink = carcass.sinkBack !== undefined;
  // Shared by both fronts and the front piece of the filler. The group is left out because the
  // filler is listed in another one.
  const front = {
    qty: 1,
    material: boards.front,
    edges: "Sve četiri strane U702 ABS 1 mm",
  };
  const grain = frontGrain(item);
  // For a GOLA sink unit 900 wide the code reads "GOLA DK 1000 SUDOPER". The width beside it stays
  // 900, as the extra 100 belongs to the name alone.
  return {
    // The corner takes 100 mm more of the wall than the unit itself.
    code: `${gola ? "GOLA " : ""}DK ${width + 100}${sink ? " SUDOPER" : ""}`,
    width,
    height,
    depth,
    legHeight,
    parts: [
      ...baseCarcassLines(carcass, {
        side: gola ? golaSideNote : undefined,
        bottom: sink ? "Skraćen sa stražnje strane za instalacije sudopera" : undefined,
      }),
      ...baseBackLines(carcass),
      { group: "Fronte", name: "Fiksna fronta", ...front, ...cutSizes(fixed, "x", "y"), grain },
      { group: "Fronte", name: "Pomična fronta", ...front, ...cutSizes(door, "x", "y"), grain },
      {
        group: "Kutna blenda",
        name: "Blenda u boji fronte",
        ...front,
        ...cutSizes(fillerFront, "z", "y"),
        grain,
        note: "Na spoju uvučena 2 mm u odnosu na korpusnu blendu",
      },
      {
        group: "Kutna blenda",
        name: "Korpusni dio blende",
        qty: 1,
        ...cutSizes(fillerCorpus, "x", "y"),
        material: boards.carcass,
        edges: "Prednji duži rub U702 ABS 1 mm; preostala tri ruba W960 ABS 0,4 mm",
        note: "Spoj s blendom u boji vrata ima pomak 2 mm kao fronta prema stranici",
      },
    ],
    hardware: [
      ...moving("Pomična fronta", [...blindCornerHingeSet(door.size.y), ...tipOnUnits(item, 1)]),
      ...legAndFixingLines(legHeight),
      ...(gola ? golaLProfileLines(width) : []),
    ],
  };
}

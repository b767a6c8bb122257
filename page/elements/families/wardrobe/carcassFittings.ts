/*
 * Puts together the hardware lines for the doors and the carcass of a wardrobe. Both functions
 * only choose and count; the lines themselves come from shared helpers, and their order here is
 * the order in the list.
 */
import { hasRoomForAccessory, wardrobeRodHardware } from "../../../hardware/wardrobeRod";
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { hangerLines } from "../../lines/hangerLines";
import { doorHingeSet } from "../../lines/hingeLines";
import { legAndFixingLines, unlinkedLine } from "../../lines/legLines";
import { moving } from "../../lines/moving";
import type { HardwareLine } from "../../partListRecords";
import type { Doors } from "./wardrobeDoors";

export function doorFittings(
  { openingType }: CabinetItem,
  { frontStyle, hinges, height }: Doors,
): HardwareLine[] {
  // The entries in hinges are counted as doors, so two entries give two ALU frames.
  return [
    ...moving("vrata", doorHingeSet(height, hinges.length, frontStyle, openingType)),
    ...(frontStyle === "alu" ? [unlinkedLine("ALU ram s ispunom", hinges.length)] : []),
  ];
}

/** The accessory, the legs (none for a height of 0), hangers, and what holds the carcass together. */
export function carcassFittings(
  { accessory, width, model, cncSettings }: CabinetItem,
  legHeight: number,
): HardwareLine[] {
  // Listed only if the accessory is a lift and the model has room for it.
  const lift = unlinkedLine("Garderobni lift, prilagodljiv širini i visini", 1);
  return [
    ...wardrobeRodHardware(accessory, width - 36, model),
    ...(accessory === "lift" && hasRoomForAccessory(model) ? [lift] : []),
    ...legAndFixingLines(legHeight, { screws: 12 }),
    ...hangerLines(cncSettings?.hanger),
  ];
}

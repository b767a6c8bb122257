/*
 * Lists what a wall unit hangs on, for one of two hanger systems chosen by the item's CNC
 * settings, with the given light lines placed among them.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { hangerLines } from "../../lines/hangerLines";
import { screwLine, unlinkedLine } from "../../lines/legLines";
import type { HardwareLine } from "../../partListRecords";

/**
 * Shared by the left and right plates, which add their own code, name and status.
 */
const coverPlate = {
  supplier: "Forestagram",
  qty: 1,
  unit: "kom",
  priceUnit: "kom",
  unitPrice: 0.14,
} as const;

/** Hangers and rails of a wall unit; `lights` are listed before the rails. */
export function upperHangerLines(
  { cncSettings }: CabinetItem,
  lights: readonly HardwareLine[] = [],
): HardwareLine[] {
  // An item without CNC settings falls through to the Camar set.
  if (cncSettings?.hanger === "lama") return [...hangerLines("lama"), ...lights];
  return [
    unlinkedLine("Nosač gornjih elemenata Camar", 2),
    {
      ...coverPlate,
      code: "103343173",
      name: "Camar pokrivna ploča lijeva · bijela 806",
      status: "kataloški zapis 34843",
    },
    {
      ...coverPlate,
      code: "103343174",
      name: "Camar pokrivna ploča desna · bijela 806",
      status: "kataloški zapis 34844",
    },
    ...lights,
    unlinkedLine("Camar šina za gornji element", 2),
    screwLine("SPAX 4 × 30 za Camar nosače", 4),
  ];
}

/*
 * Writes the hardware lines of the two GOLA profiles, each followed by its holders.
 */
import type { HardwareLine } from "../partListRecords";

const bastler = { supplier: "Bastler", code: "" } as const;

/** L profile under the worktop, with its holders. */
export function golaLProfileLines(length: number): HardwareLine[] {
  // The quantity of a profile is its length in millimetres, so 1200 means one piece of 1200 mm and
  // not 1200 pieces. The holders are two at any length.
  return [
    {
      ...bastler,
      name: "GOLA CLAP'N'FIT L profil",
      qty: length,
      unit: "mm",
      status: "boju i šifru odabrati",
    },
    { ...bastler, name: "Nosač GOLA L profila", qty: 2, unit: "kom", status: "šifru potvrditi" },
  ];
}

/** C profile between two drawers, with its holders. */
export function golaCProfileLines(length: number): HardwareLine[] {
  // The code has to follow the spread, which would otherwise empty it.
  return [
    {
      ...bastler,
      code: "3060193",
      name: "GOLA CLAP'N'FIT C profil",
      qty: length,
      unit: "mm",
      status: "boju potvrditi",
    },
    { ...bastler, name: "Nosač GOLA C profila", qty: 2, unit: "kom", status: "šifru potvrditi" },
  ];
}

import type { HardwareLine } from "../partListRecords";
import { screwLine } from "./legLines";

/** Prices are found by these names, so they must not change. */

export function hingesPerDoor(frontHeight: number): number {
  if (frontHeight <= 800) return 2;
  if (frontHeight <= 1300) return 3;
  return 4 + Math.floor((frontHeight - 1300) / 400);
}

/** Hinges of ordinary doors of one height; none without fronts. */
export function doorHingeSet(
  frontHeight: number,
  doorCount: number,
  frontStyle = "solid",
  openingType = "handle",
): HardwareLine[] {
  if (frontStyle === "none") return [];
  const hinges = hingesPerDoor(frontHeight) * doorCount;
  const screws = [
    screwLine("SPAX 3,5 × 17 za šarke", 2 * hinges),
    screwLine("SPAX 4 × 20 za podložne pločice", 2 * hinges),
  ];
  if (openingType !== "tipon") {
    return [
      blum("BLUM CLIP top BLUMOTION šarka 110°", hinges),
      blum("BLUM podložna pločica za šarku", hinges),
      ...screws,
    ];
  }
  return [...tipOnHinges(hinges), tipOnUnit(doorCount), ...screws];
}

/** A spring would hold the door against the push that opens it. */
export const tipOnHinges = (hinges: number): HardwareLine[] => [
  blum("BLUM CLIP top šarka bez opruge za TIP-ON vrata", hinges),
  blum("BLUM podložna pločica za TIP-ON vrata", hinges),
];

export const tipOnUnit = (doorCount: number, where = ""): HardwareLine => ({
  ...blum(`BLUM TIP-ON za vrata dugi, svijetlo bijeli, s magnetom${where}`, doorCount, "Iverpan"),
  code: "09956A1004",
});

/** For doors on hinges that don't depend on how they are opened. */
export const tipOnUnits = (
  { openingType }: { openingType?: string },
  doorCount: number,
): HardwareLine[] => (openingType === "tipon" ? [tipOnUnit(doorCount)] : []);

/** The moving front of a blind corner hangs on the fixed one. */
export function blindCornerHingeSet(frontHeight: number): HardwareLine[] {
  const hinges = hingesPerDoor(frontHeight);
  return [
    blum(
      "BLUM CLIP top 95° spojnica za bočno pričvršćivanje (mrtvi kut)",
      hinges,
      "Iverpan · pločica se kupuje zasebno",
    ),
    {
      ...blum(
        "BLUM pločica za CLIP regulacijska 7130 · odmak 3 mm",
        hinges,
        "Iverpan · originalna šifra 173H7130",
      ),
      code: "09173H7130",
    },
    screwLine("SPAX 3,5 × 17 za spojnice", 2 * hinges),
    screwLine("SPAX 4 × 20 za podložne pločice", 2 * hinges),
  ];
}

/** Both doors of a 90° corner unit. */
export function hinge170Set(frontHeight: number): HardwareLine[] {
  return wideAngleSet("BLUM CLIP top šarka 170°", 2 * hingesPerDoor(frontHeight));
}

/** The door of a diagonal wall unit. */
export function cornerHinge45Set(frontHeight: number): HardwareLine[] {
  return wideAngleSet("BLUM CLIP top kutna šarka 45°", hingesPerDoor(frontHeight));
}

function wideAngleSet(name: string, hinges: number): HardwareLine[] {
  return [
    blum(name, hinges),
    blum("BLUM podložna pločica za šarku", hinges),
    screwLine("SPAX 3,5 × 17 za šarke", 2 * hinges),
  ];
}

function blum(name: string, qty: number, status = "šifru potvrditi"): HardwareLine {
  return { supplier: "Iverpan", code: "", name, qty, unit: "kom", status };
}

/*
 * Works out the holes that a flap's lift fitting needs in a cabinet side. A table maps upper-case
 * system codes to a label and export flags; `liftFittingStatus` joins those with a warning for the
 * user, while `liftFittingHoles` computes positions from the side's sizes. Neither keeps state or
 * knows where the side stands: distances run from its front and top edges, and the caller turns
 * them into coordinates.
 */
import { isBetween } from "../measures";

export interface LiftFittingHole {
  fromFront: number;
  fromTop: number;
  diameter: number;
  reference: string;
}

interface LiftFittingKind {
  label: string;
  operation: string;
  readyForProduction: false;
  approvedForTrialExport?: true;
}

export interface LiftFittingStatus extends Partial<LiftFittingKind> {
  system: string;
  warning: string;
}

const forTrial = { readyForProduction: false, approvedForTrialExport: true } as const;

/**
 * The `undefined` in the type makes callers handle a code that isn't listed. HF spells out its
 * flags because it has no trial approval: there the flag is missing, not false.
 */
export const liftFittingKinds: Readonly<Record<string, LiftFittingKind | undefined>> = {
  XS: { label: "Blum HK-XS", operation: "spot_only", ...forTrial },
  HKS: { label: "Blum HK-S", operation: "spot", ...forTrial },
  HK: { label: "Blum HK / HK top", operation: "mounting_holes", ...forTrial },
  HF: { label: "Blum AVENTOS HF (klasični)", operation: "multi_front", readyForProduction: false },
};

export function liftFittingStatus(name: string): LiftFittingStatus {
  const system = name.toUpperCase();
  const kind = liftFittingKinds[system];
  if (!kind) {
    const warning = "Nepoznat podizni okov; CNC nije generiran.";
    return { system: name, warning, readyForProduction: false };
  }
  const warning =
    system === "XS"
      ? "HK-XS: potvrđen vizualni raspored za testni izvoz; provjeriti točnu inačicu okova prije obrade."
      : "Vizualni raspored potvrđen za testni izvoz; provjeriti stvarnu inačicu okova na stroju.";
  return { ...kind, system, warning };
}

/** The holes of one fitting in a side; none when the fitting doesn't suit these sizes. */
export function liftFittingHoles({
  system,
  sideHeight,
  topThickness = 18,
  mountingPlateSpacing = 0,
  hingeCrank = 0,
  internalDepth = 560,
}: {
  system: string;
  sideHeight: number;
  topThickness?: number;
  mountingPlateSpacing?: number;
  hingeCrank?: number;
  internalDepth?: number;
}): LiftFittingHole[] {
  const sizes = [sideHeight, topThickness, mountingPlateSpacing, hingeCrank, internalDepth];
  // Defaults replace only `undefined`, so a null or NaN still gets here. One such size means no
  // holes, instead of holes at NaN.
  if (!sizes.every(Number.isFinite)) return [];
  const row = (fromFronts: number[], fromTop: number, diameter: number, reference: string) =>
    fromFronts.map((fromFront) => ({ fromFront, fromTop, diameter, reference }));

  // Codes are compared exactly. Nothing is upper-cased here, unlike in `liftFittingStatus`, so
  // `hks` would end in the default and give no holes.
  switch (system) {
    case "HF": {
      if (!isBetween(sideHeight, 480, 1040) || internalDepth < 250) return [];
      // The deduction jumps at 550: with an 18 mm top, a side of 500 gives 18 + 150 − 28 = 140 mm
      // from the top, and one of 700 gives 18 + 210 − 57 = 171.
      const less = sideHeight < 550 ? 28 : 57;
      const reference = `AVENTOS HF klasični: KH=${sideHeight}; H=KH×0,3−${less}; 37/192 mm po dubini; kontrolna oznaka, potvrditi smjer referentne kote i strop`;
      return row([37, 229], topThickness + sideHeight * 0.3 - less, 2, reference);
    }
    case "HKS": {
      if (sideHeight < 180 || internalDepth < 180) return [];
      const reference =
        "HK-S Blum: 74 mm od vrha, odmak 37 mm + raster 64 mm; kontrolno, potvrditi orijentaciju i izvedbu";
      return row([37, 101], 74, 5, reference);
    }
    case "HK": {
      if (!isBetween(sideHeight, 205, 600) || internalDepth < 190 || topThickness <= 0) return [];
      const fromTop = topThickness + 36;
      const reference = `BLUM HK top 22Kxx10: Ø5, dubina 11,5 mm, 36 mm ispod donje plohe stropa (${fromTop} mm od vrha stranice); četiri položaja 37/69/133/165 mm od prednjeg ruba; kontrolno`;
      return row([37, 69, 133, 165], fromTop, 5, reference);
    }
    case "XS": {
      // With an 18 mm top and no spacing or crank, the two rows lie 155 and 187 mm down.
      const fromTop = 137 + mountingPlateSpacing + hingeCrank + topThickness;
      const fits = sideHeight >= 220 && fromTop + 16 < sideHeight;
      if (!fits || internalDepth < 125 || topThickness <= 0) return [];
      const reference =
        "Blum HK-XS: H=137+D+K+SOB, prednji odmak 37 mm, raster 32 mm; D/K zahtijevaju provjeru odabranog okova";
      return [...row([37], fromTop, 2, reference), ...row([37], fromTop + 32, 2, reference)];
    }
    default:
      return [];
  }
}

/*
 * Produces the runner holes and the rear groove for the two sides of a D3L cabinet, as diagnostic
 * operations only. The checks run from model to side sizes to runner system and length, and the
 * first that fails returns a refusal with no operations. After that, marked runners drop the holes
 * and a displaced back drops the groove, each with a finding. The fixed measures hold only for the
 * sizes in sideSizes, so they can't be reused for another cabinet.
 */
import { diagnosticOnly } from "../audit/auditRecords";
import type { CncItem } from "../cncItem";
import { localPoint, partById, type Uv, type Xyz } from "../faces";
import type { ReferenceOperation } from "../job/jobRecords";
import { runnerFixingScheme } from "../preview/runners";
import { d60Sides, notApplicable, type PlacedPart } from "./d60Parts";

export interface RunnerDrilling {
  status: string;
  machineReady?: false;
  operationCount: number;
  operations: ReferenceOperation[];
  findings: string[];
  notes?: string[];
}

/** The one confirmed case: these sides, with ANTARO 500 runners at these heights. */
const sideSizes: Xyz = [18, 720, 560];
/**
 * Measured along the 720 mm of the side, from its min edge. Each height is combined with every
 * position of the fixing scheme, so a side gets three holes per position.
 */
const runnerHeights = [67, 406, 585];
const grooveV = 540;

const runnerHole = { type: "runner_pilot_5", diameterMm: 5, depthMm: 12 };
const groove = { type: "rear_groove", diameterMm: null, depthMm: 11 };
/**
 * The groove stops 4 mm short of both ends of the 720 mm side: 716 - 4 = 712. Its operation is
 * placed at the middle of this segment, (4 + 716) / 2 = 360.
 */
const groovePath = {
  segmentUvMm: [
    [4, grooveV],
    [716, grooveV],
  ],
  lengthMm: 712,
  widthMm: 4,
} as const;

const refusal = (status: string, ...findings: string[]): RunnerDrilling => ({
  status,
  operations: [],
  operationCount: 0,
  findings,
});

/** The runner holes and the rear groove in both sides. */
export function buildD3lRunnerDrilling(
  item: CncItem,
  parts: readonly PlacedPart[],
): RunnerDrilling {
  if (item.model !== "D3L") return refusal(notApplicable.status);
  const sides = d60Sides.flatMap(({ partId, face }) => {
    const part = partById(parts, partId);
    // The sizes must be exactly equal, without a tolerance. A part that is absent fails in the
    // same way as one of another size.
    return part?.dimensionsMm.every((size, axis) => size === sideSizes[axis])
      ? [{ part, face }]
      : [];
  });
  if (sides.length < 2) {
    return refusal(
      "UNSUPPORTED_GEOMETRY",
      "Raspored vodilica nije potvrđen za ove dimenzije stranica",
    );
  }
  // An item without these fields counts as ANTARO 500 and passes the check below.
  const { drawerSystem: system = "antaro", drawerLength: length = 500 } = item;
  if (system !== "antaro" || length !== 500) {
    return refusal(
      "UNSUPPORTED_RUNNER",
      "Potrebna zasebna potvrda rasporeda vodilica za sustav i duljinu",
    );
  }

  const isMarked = item.cncSettings?.runnerFixing === "mark";
  const positions = isMarked ? [] : runnerFixingScheme({ system, length }).positions;
  // Only the first side is measured, and the answer decides the groove in both.
  const hasGroove = backLiesInGroove(partById(parts, "back"), sides[0].part);
  const operations = sides.flatMap(({ part, face }) => {
    const at = (uv: Uv, bore: typeof runnerHole | typeof groove, path = {}) => ({
      partId: part.id,
      manufacturingId: part.manufacturingId ?? null,
      face,
      ...bore,
      uvFromMinEdgeMm: uv,
      localPointMm: localPoint(sideSizes, face, uv),
      ...path,
      status: diagnosticOnly,
    });
    return [
      ...runnerHeights.flatMap((height) => positions.map((v) => at([height, v], runnerHole))),
      ...(hasGroove ? [at([360, grooveV], groove, groovePath)] : []),
    ];
  });
  return {
    status: "READ_ONLY_NOT_MACHINE_READY",
    machineReady: false,
    operationCount: operations.length,
    operations,
    findings: [
      ...(isMarked ? ["Vodilice su postavljene na točkanje, rupe nisu u nalogu"] : []),
      ...(hasGroove ? [] : ["Leđa nisu na referentnom mjestu, utor za leđa nije u nalogu"]),
    ],
    notes: [
      "Jedino potvrđena referentna izvedba D60 3L Antaro 500 mm.",
      "Utor uključuje duljinu segmenta; vizualna CNC oznaka provjerava samo središnju točku.",
      "Nema strojnog izvoza, ne dodaje obrade u postojeći 3D pregled.",
    ],
  };
}

/** A LAMA hanger moves the back to the rear edge; the reference groove would then spoil both sides. */
function backLiesInGroove(back: PlacedPart | undefined, side: PlacedPart): boolean {
  // A part list without a back keeps the groove.
  if (!back) return true;
  // The distance of the back's centre from the side's min edge in depth. With the side's centre at
  // 280 and the back's at 540 it is 540 - 280 + 280 = 540, which is in the groove; a back centred
  // at 555 is not.
  const backV = back.centerInElementMm[2] - side.centerInElementMm[2] + sideSizes[2] / 2;
  return Math.abs(backV - grooveV) <= 0.5;
}

/*
 * Lists the biscuit slots of a neutral job as data for a manual check of tool and path. Slots are
 * collected setup by setup, and each is validated before its cut length is worked out. One invalid
 * slot stops the whole report, and the result is marked as not ready for a machine.
 */
import { type Face, isUv, type Uv, type Xyz } from "../faces";
import {
  type CncFaceSetup,
  type JobOperation,
  lamelloSlot,
  type NeutralCncJob,
} from "../job/jobRecords";
import { roundTo } from "../measures";

interface InspectedSlot {
  partId: string;
  face: Face;
  partDimensionsMm: Xyz;
  centerUvMm: Uv;
  depthMm: number;
  cutterDiameterMm: number;
  cutterWidthMm: number;
  /** The length of the cut that the disk leaves in the face. */
  theoreticalPlungeChordMm: number;
  pathStatus: "NOT_CONFIRMED";
  required: string;
}

export interface LamelloInspection {
  schema: "veltrano.lamello-inspection.v1";
  machineReady: false;
  slotCount: number;
  warning: string;
  slots: InspectedSlot[];
}

export function buildLamelloInspection(
  job: Pick<NeutralCncJob, "setups"> | null,
): LamelloInspection {
  // A missing job is an error, but a job without slots gives a report with a slotCount of 0.
  if (!job?.setups) throw new Error("Nedostaje CNC nalog");
  const slots = job.setups.flatMap((setup) =>
    setup.operations
      .filter(({ type }) => type === "biscuit_slot")
      .map((slot) => inspect(setup, slot)),
  );
  return {
    schema: "veltrano.lamello-inspection.v1",
    machineReady: false,
    slotCount: slots.length,
    warning:
      "PODACI ZA KONTROLU, NE CNC PROGRAM. Bez potvrde alata i putanje ne izdavati MPR za Lamello.",
    slots,
  };
}

function inspect(
  { partId, face, partDimensionsMm }: CncFaceSetup,
  slot: JobOperation,
): InspectedSlot {
  const { uvFromMinEdgeMm: centerUvMm, depthMm } = slot;
  if (!isUv(centerUvMm)) throw new Error("Neispravna pozicija Lamello utora");
  // The depth must equal the standard plunge depth exactly; this also refuses null, so the root
  // below gets a number.
  if (depthMm !== lamelloSlot.plungeDepthMm) throw new Error("Neočekivana dubina Lamello utora");
  const { cutterDiameterMm, cutterWidthMm } = slot.slotSpecification ?? lamelloSlot;
  // The chord follows from the circle: a disk of 100 plunged 12.3 deep has its centre 37.7 above
  // the face, so half the chord is sqrt(50² - 37.7²) = 32.844 and the whole is 65.687.
  return {
    partId,
    face,
    partDimensionsMm,
    centerUvMm,
    depthMm,
    cutterDiameterMm,
    cutterWidthMm,
    theoreticalPlungeChordMm: roundTo(2 * Math.sqrt(depthMm * (cutterDiameterMm - depthMm)), 3),
    pathStatus: "NOT_CONFIRMED",
    required: "Pristup diska, orijentacija osi, kompenzacija radijusa i woodWOP postavke alata",
  };
}

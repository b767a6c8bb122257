/*
 * Gives neutral CNC jobs with ready-made operations to put in them. A job has a single setup, and
 * its operation count and indexes follow from the arguments.
 */
import type { Face } from "../../page/cnc/faces";
import {
  emptySetup,
  type JobOperation,
  type NeutralCncJob,
  neutralJobSchema,
} from "../../page/cnc/job/jobRecords";

export const hole = {
  type: "dowel",
  uvFromMinEdgeMm: [9, 65],
  diameterMm: 8,
  depthMm: 13,
} as const;
export const slot = { ...hole, type: "biscuit_slot", diameterMm: null, depthMm: 12.3 } as const;
/**
 * The numbers agree with each other: the segment is 716 − 4 = 712 long, and its middle, (4 + 716)
 * / 2 = 360, is the position's first coordinate.
 */
export const groove = {
  type: "rear_groove",
  uvFromMinEdgeMm: [360, 540],
  diameterMm: null,
  depthMm: 11,
  widthMm: 4,
  lengthMm: 712,
  segmentUvMm: [
    [4, 540],
    [716, 540],
  ],
} as const;

export type SampleOperation = Omit<JobOperation, "sourceIndex">;

/** A job of these operations on one face of a side of 18 × 720 × 560. */
export function sampleCncJob(face: Face, ...operations: SampleOperation[]): NeutralCncJob {
  const setup = emptySetup("side", face, [18, 720, 560]);
  // The index is the operation's place among the arguments, from 0.
  setup.operations = operations.map((operation, sourceIndex) => ({ ...operation, sourceIndex }));
  return {
    ...{ schema: neutralJobSchema, status: "NEUTRAL_JOB_ONLY", machineReady: false },
    ...{ operationCount: operations.length, setups: [setup], errors: [], notes: [] },
  };
}

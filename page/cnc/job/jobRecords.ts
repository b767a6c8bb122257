import { type Face, faceSize, inwardDirection, type Uv, type Xyz } from "../faces";

export const neutralJobSchema = "veltrano.cnc-neutral-job.v1";

/** An operation that rules generated, with its point both on the face and in the part. */
export interface ReferenceOperation {
  partId: string;
  face: Face;
  type: string;
  uvFromMinEdgeMm: Uv;
  localPointMm: Xyz;
  diameterMm: number | null;
  depthMm: number;
  // grooves
  lengthMm?: number;
  widthMm?: number;
  segmentUvMm?: readonly Uv[];
}

export interface JobOperation
  extends Pick<
    ReferenceOperation,
    "type" | "uvFromMinEdgeMm" | "diameterMm" | "lengthMm" | "widthMm" | "segmentUvMm"
  > {
  /** Its place in the list that the job was built from. */
  sourceIndex: number;
  depthMm: number | null;
  slotSpecification?: typeof lamelloSlot;
  source?: "linked-3d-preview";
  machineVerified?: false;
  /** The face axis along which a Lamello slot runs; v when absent. */
  slotDirection?: "u" | "v";
}

export const lamelloSlot = {
  kind: "LAMELLO_20_CLASSIC",
  cutterDiameterMm: 100,
  cutterWidthMm: 4,
  plungeDepthMm: 12.3,
  nominalBiscuitLengthMm: 56,
  toolpathConfirmed: false,
};

/** Everything that is machined on one face of one part. */
export interface CncFaceSetup {
  partId: string;
  face: Face;
  partDimensionsMm: Xyz;
  faceSizeMm: Uv;
  inwardLocal: Xyz;
  operations: JobOperation[];
}

/** The machining of one element. It names no machine, datum, fixture or tool. */
export interface NeutralCncJob {
  schema: typeof neutralJobSchema;
  status: "NEUTRAL_JOB_ONLY" | "BLOCKED_NEUTRAL_JOB_INVALID";
  machineReady: false;
  operationCount: number;
  setups: CncFaceSetup[];
  errors: Record<string, unknown>[];
  notes: string[];
  // jobs from reference operations
  canEmitMachineCode?: false;
  setupCount?: number;
  missingMachineSettings?: string[];
  // jobs from markers
  unresolved?: { index: number; type: string; reason: string }[];
  visualMarkerCount?: number;
  source?: "geometry-linked-3d-markers";
}

export const jobStatus = (errors: readonly unknown[]): NeutralCncJob["status"] =>
  errors.length > 0 ? "BLOCKED_NEUTRAL_JOB_INVALID" : "NEUTRAL_JOB_ONLY";

export const isValidJob = (job: NeutralCncJob | null): job is NeutralCncJob =>
  job?.schema === neutralJobSchema && job.status === "NEUTRAL_JOB_ONLY" && job.errors.length === 0;

export const emptySetup = (partId: string, face: Face, sizes: Xyz): CncFaceSetup => ({
  partId,
  face,
  partDimensionsMm: [...sizes],
  faceSizeMm: faceSize(sizes, face),
  inwardLocal: inwardDirection(face),
  operations: [],
});

/** One line of an audit of reference operations; the details depend on the status. */
export interface OperationRecord extends Pick<ReferenceOperation, "partId" | "face" | "type"> {
  index: number;
  status: string;
  [detail: string]: unknown;
}

export type Verdict = { status: string; [detail: string]: unknown };

export const auditEach = (
  operations: readonly ReferenceOperation[],
  judge: (operation: ReferenceOperation) => Verdict,
): OperationRecord[] =>
  operations.map((operation, index) => {
    const { partId, face, type } = operation;
    return { index, partId, face, type, ...judge(operation) };
  });

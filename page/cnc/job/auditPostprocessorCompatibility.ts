/*
 * Checks whether a neutral job and a workshop's machine description fit together, and collects the
 * mismatches as coded issues. The machine as a whole is checked first, then each face setup of the
 * job against its fixture and tools. `failed` turns a table of checks into issues, where true
 * means a failure. Even without issues the status still asks for validation on the machine, and
 * `canEmitMachineCode` is false by its type.
 */
import type { Diagnostic } from "../audit/auditRecords";
import { type Face, faceKey, isFace, isXyz, type Xyz } from "../faces";
import { isPositive } from "../measures";
import { type CncFaceSetup, isValidJob, type NeutralCncJob } from "./jobRecords";

/** A workshop's machine. Whatever is absent is reported as an issue. */
export interface MachineConfiguration {
  machineId?: string;
  postprocessorId?: string;
  datum?: { originMm: Xyz; handedness: string };
  workEnvelopeMm?: { width: number; length: number; height: number };
  tools?: readonly {
    id: string;
    verified: boolean;
    supportedTypes: readonly string[];
    diameterMm?: number;
  }[];
  setups?: readonly {
    partId: string;
    face: Face;
    toolInwardLocal: Xyz;
    fixtureVerified: boolean;
    clearanceVerified: boolean;
    placementVerified: boolean;
    /**
     * From an operation's type to the `id` of an entry in `tools`.
     */
    toolByType: Readonly<Record<string, string>>;
  }[];
}

interface CompatibilityIssue {
  code: string;
  /**
   * Lets an issue carry details beside its code, such as `partId` or `sourceIndex`.
   */
  [detail: string]: unknown;
}

export interface PostprocessorCompatibilityAudit extends Diagnostic {
  schema: "veltrano.postprocessor-compatibility-audit.v1";
  canEmitMachineCode: false;
  checkedOperations: number;
  issues: CompatibilityIssue[];
}

export function auditPostprocessorCompatibility(
  job: NeutralCncJob | null,
  machine?: MachineConfiguration,
): PostprocessorCompatibilityAudit {
  const issues = failed({
    NEUTRAL_JOB_INVALID: !isValidJob(job),
    MACHINE_CONFIGURATION_MISSING: !machine,
  });
  // An invalid job doesn't stop these checks: the setups it has are still examined. Without a
  // machine there is nothing to compare them with.
  if (machine) {
    issues.push(
      ...machineIssues(machine),
      ...(job?.setups ?? []).flatMap((setup) => setupIssues(setup, machine)),
    );
  }
  return {
    schema: "veltrano.postprocessor-compatibility-audit.v1",
    status: issues.length > 0 ? "BLOCKED" : "CONFIGURATION_CONSISTENT_NEEDS_MACHINE_VALIDATION",
    machineReady: false,
    canEmitMachineCode: false,
    checkedOperations: job?.operationCount ?? 0,
    issues,
    notes: [
      "Provjera kompatibilnosti nije simulacija putanje ni validacija sigurnosti stroja.",
      "Strojni izvoz je isključen bez zasebno potvrđenog postprocesora i probne obrade.",
    ],
  };
}

/** An issue for each code whose check is true. */
const failed = (checks: Record<string, boolean>, details = {}): CompatibilityIssue[] =>
  Object.entries(checks).flatMap(([code, fails]) => (fails ? [{ code, ...details }] : []));

function machineIssues(machine: MachineConfiguration): CompatibilityIssue[] {
  const { machineId, postprocessorId, datum, workEnvelopeMm: room } = machine;
  // An id made of blanks counts as missing, and the handedness must be exactly "right-handed" or
  // "left-handed".
  return failed({
    MACHINE_ID_MISSING: !machineId?.trim(),
    POSTPROCESSOR_ID_MISSING: !postprocessorId?.trim(),
    DATUM_UNVERIFIED:
      !datum || !isXyz(datum.originMm) || !/^(right|left)-handed$/.test(datum.handedness),
    WORK_ENVELOPE_MISSING: ![room?.width, room?.length, room?.height].every(isPositive),
  });
}

function setupIssues(
  setup: CncFaceSetup,
  { setups = [], tools = [] }: MachineConfiguration,
): CompatibilityIssue[] {
  const { partId, face, inwardLocal } = setup;
  if (!isFace(face)) return [{ code: "FACE_UNKNOWN", partId, face }];
  // The second match is read just to detect duplicates. With no fixture or several, the face gets
  // this single issue, as there is no one fixture to take the approach and tools from.
  const [fixture, another] = setups.filter((entry) => faceKey(entry) === faceKey(setup));
  if (!fixture || another) return [{ code: "FACE_SETUP_NOT_UNIQUE", partId, face }];

  const approach = fixture.toolInwardLocal;
  // The approach may differ by 1e-6 along each axis, which absorbs rounding. One missing
  // confirmation of the three is enough for SETUP_UNVERIFIED.
  const fixtureChecks = {
    TOOL_APPROACH_MISMATCH:
      !isXyz(approach) || approach.some((step, axis) => Math.abs(step - inwardLocal[axis]) > 1e-6),
    SETUP_UNVERIFIED: !(
      fixture.fixtureVerified &&
      fixture.clearanceVerified &&
      fixture.placementVerified
    ),
  };
  const toolIssues = setup.operations.flatMap(({ type, sourceIndex, diameterMm }) => {
    // A tool id that is listed twice is refused like an unknown one. The diameter is compared
    // after this, so a refused tool gives one issue for the operation, not two.
    const [tool, twin] = tools.filter(({ id }) => id === fixture.toolByType[type]);
    if (!tool?.verified || twin || !tool.supportedTypes.includes(type)) {
      return [{ code: "TOOL_NOT_VERIFIED", partId, face, type, sourceIndex }];
    }
    // An operation with a null diameter skips the comparison. A tool without a diameter counts as
    // 0, so against an 8 mm operation it differs by 8 and is reported.
    const differs = diameterMm !== null && Math.abs((tool.diameterMm ?? 0) - diameterMm) > 0.001;
    return failed({ TOOL_DIAMETER_MISMATCH: differs }, { partId, sourceIndex });
  });
  // Fixture issues don't hide tool issues; both are returned, the fixture's first.
  return [...failed(fixtureChecks, { partId, face }), ...toolIssues];
}

/*
 * Builds the machining job of a D3L and gathers the checks of it in one record. Bottom joints and
 * runner holes are generated separately from the placed parts, then joined into one operation
 * list. The neutral job, the setup plan and the checks of placement and face coordinates read that
 * list, while the postprocessor check reads the finished job. The preview markers do not shape the
 * job; they serve only for comparison.
 */
import type { PreviewMarkerLink } from "../audit/auditRecords";
import type { JointFinding } from "../audit/jointEngine";
import type { CncItem } from "../cncItem";
import { auditLocalFaceCoordinates, type CoordinateAudit } from "../job/auditLocalFaceCoordinates";
import { auditPanelPlacement, type PlacementAudit } from "../job/auditPanelPlacement";
import {
  auditPostprocessorCompatibility,
  type PostprocessorCompatibilityAudit,
} from "../job/auditPostprocessorCompatibility";
import { buildNeutralCncJob } from "../job/buildNeutralCncJob";
import type { NeutralCncJob } from "../job/jobRecords";
import { type FaceSetupPlan, planFaceSetups } from "../job/planFaceSetups";
import { buildD3lRunnerDrilling, type RunnerDrilling } from "./buildD3lRunnerDrilling";
import { buildD60BottomJoints, type JointSelection } from "./buildD60BottomJoints";
import { compareWithPreviewMarkers, type PreviewComparison } from "./compareWithPreviewMarkers";
import { notApplicable, type PlacedPart } from "./d60Parts";

interface ReferenceAudits {
  d60PostprocessorAudit: PostprocessorCompatibilityAudit;
  d60NeutralJob: NeutralCncJob;
  d60FaceSetupPlan: FaceSetupPlan;
  d60PanelPlacementAudit: PlacementAudit;
  d60LocalFaceCoordinateAudit: CoordinateAudit;
  d60AuxiliaryAudit: RunnerDrilling & { comparison: PreviewComparison };
  d60GeneratedCoordinateAudit: PreviewComparison & {
    source: string;
    allGeneratedOperationsValid: boolean;
    generatorFindings: JointFinding[];
  };
}

/**
 * Each audit is either its own record or the shared notApplicable object, so a reader must rule
 * out the status NOT_APPLICABLE before using a record's fields.
 */
export type D60ReferenceAudits = {
  [Name in keyof ReferenceAudits]: ReferenceAudits[Name] | typeof notApplicable;
};

/** The job of a D3L, made of its joints and runner holes, with the checks of that job. */
export function d60ReferenceAudits(
  item: CncItem,
  parts: readonly PlacedPart[],
  markers: readonly PreviewMarkerLink[],
  selection: JointSelection = {},
): D60ReferenceAudits {
  if (item.model !== "D3L") {
    return {
      d60PostprocessorAudit: notApplicable,
      d60NeutralJob: notApplicable,
      d60FaceSetupPlan: notApplicable,
      d60PanelPlacementAudit: notApplicable,
      d60LocalFaceCoordinateAudit: notApplicable,
      d60AuxiliaryAudit: notApplicable,
      d60GeneratedCoordinateAudit: notApplicable,
    };
  }
  const joints = buildD60BottomJoints(parts, selection);
  const runners = buildD3lRunnerDrilling(item, parts);
  // Joint operations come before runner operations, and this one array goes to the job and to the
  // checks below, so they judge the same operations.
  const operations = [...joints.operations, ...runners.operations];
  const job = buildNeutralCncJob(parts, operations);
  // The two comparisons split the operations, runners in the auxiliary audit and joints in the
  // generated one, though both get the full marker list. allGeneratedOperationsValid rests on the
  // joint findings alone, so it can be true even where the markers differ.
  return {
    d60PostprocessorAudit: auditPostprocessorCompatibility(job),
    d60NeutralJob: job,
    d60FaceSetupPlan: planFaceSetups(parts, operations),
    d60PanelPlacementAudit: auditPanelPlacement(parts, operations),
    d60LocalFaceCoordinateAudit: auditLocalFaceCoordinates(parts, operations),
    d60AuxiliaryAudit: {
      ...runners,
      comparison: compareWithPreviewMarkers(parts, runners.operations, markers),
    },
    d60GeneratedCoordinateAudit: {
      ...compareWithPreviewMarkers(parts, joints.operations, markers),
      source: "Parametarski CNC generator nasuprot postojećem 3D pregledu",
      allGeneratedOperationsValid: joints.findings.length === 0,
      generatorFindings: joints.findings,
    },
  };
}

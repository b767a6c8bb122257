/*
 * Replays the joint rules for a D3L item from its stored settings and sets the result beside the
 * existing preview markers. The stored mode of each side is translated into a joint kind,
 * buildD60BottomJoints generates the operations, and these are then grouped by part and face. The
 * comparison is of counts only, and neither the item nor the markers are changed.
 */
import type { PreviewMarkerLink } from "../audit/auditRecords";
import type { JointEngineOperation, JointFinding } from "../audit/jointEngine";
import type { CncItem } from "../cncItem";
import { type Face, faceKey } from "../faces";
import { entryOf } from "../measures";
import { buildD60BottomJoints, d60JointModes, type JointSelection } from "./buildD60BottomJoints";
import { d60SideName, d60Sides, notApplicable, type PlacedPart } from "./d60Parts";

interface GeneratedFace {
  partId: string;
  face: Face;
  generatedOperationCount: number;
  existingPreviewMarkerCount: number;
  operations: Pick<JointEngineOperation, "type" | "uvFromMinEdgeMm" | "diameterMm" | "depthMm">[];
}

/** Only `status`, `operationCount` and `warnings` are present for another model than the D3L. */
export interface SavedSettingsAudit {
  status: string;
  machineReady?: false;
  source?: string;
  selection?: JointSelection;
  jointCount?: number;
  operationCount: number;
  /**
   * Lists only faces with at least one generated operation, so a face that has markers alone is
   * missing here.
   */
  generatedFaces?: GeneratedFace[];
  /**
   * Counts all markers passed in, including those on faces that are not in generatedFaces.
   */
  existingPreviewMarkerCount?: number;
  comparisonStatus?: string;
  findings?: JointFinding[];
  warnings: string[];
  notes?: string[];
}

/** Ends the warning of a side that gets no joints. */
export const generationSkipped = "generiranje preskočeno";

/** Runs the joint rules with the joint modes that are stored in the item. */
export function auditSavedCncSettings(
  item: CncItem,
  parts: readonly PlacedPart[],
  markers: readonly PreviewMarkerLink[],
): SavedSettingsAudit {
  if (item.model !== "D3L") return { ...notApplicable, operationCount: 0, warnings: [] };
  const selection: JointSelection = {};
  const warnings: string[] = [];
  for (const { side } of d60Sides) {
    const name = d60SideName(item, side);
    const stored = item.cncSettings?.[side];
    // The map runs from joint kind to stored mode, so it is searched by value: "dowel_glue" gives
    // "dowel", and a missing setting counts as "standard" and gives "lamello".
    const kind = [...d60JointModes].find(([, mode]) => mode === (stored ?? "standard"))?.[0];
    // A side with an unknown mode stays out of the selection, and buildD60BottomJoints then skips
    // it without a finding. This warning is the only trace of it.
    if (kind) selection[side] = kind;
    else warnings.push(`${name}: nepoznata postavka ${stored}; ${generationSkipped}`);
    if (stored === undefined) warnings.push(`${name}: korištena zadana postavka Lamello + vijak`);
  }
  const minifix = item.cncIndependentBottomStyles?.minifix;
  if (minifix) selection.minifix = minifix;

  const { jointCount, operationCount, operations, findings } = buildD60BottomJoints(
    parts,
    selection,
  );
  const generatedFaces = new Map<string, GeneratedFace>();
  for (const { partId, face, type, uvFromMinEdgeMm, diameterMm, depthMm } of operations) {
    const key = faceKey({ partId, face });
    // The markers of a face are counted once, when its first operation creates the entry. Later
    // operations on that face only raise the generated count and extend the list.
    const entry = entryOf(generatedFaces, key, () => ({
      partId,
      face,
      generatedOperationCount: 0,
      existingPreviewMarkerCount: markers.filter((marker) => faceKey(marker) === key).length,
      operations: [],
    }));
    entry.generatedOperationCount += 1;
    entry.operations.push({ type, uvFromMinEdgeMm, diameterMm, depthMm });
  }
  return {
    status: "READ_ONLY_DIAGNOSTIC_NOT_MACHINE_READY",
    machineReady: false,
    source: "item.cncSettings (saved instance settings)",
    selection,
    jointCount,
    operationCount,
    generatedFaces: [...generatedFaces.values()],
    existingPreviewMarkerCount: markers.length,
    comparisonStatus: "BROJČANA USPOREDBA PO PLOHI; POLOŽAJ I SMJER ALATA NISU POTVRĐENI",
    findings,
    warnings,
    notes: [
      "Ne dodaje CNC oznake ni rupe, samo zapisuje dijagnostički JSON.",
      "Lamello + vijak uključuje oba dijela spoja prema postojećim CNC pravilima.",
      "Minifix se izvodi iz postojećeg CNC profila (uključujući Ø15 kućište i Ø8 kanal dubine 30 mm).",
    ],
  };
}

import type { Axis, Point3 } from "../../elements/geometry";
import type { EdgeTapeSlots } from "../../elements/partListRecords";
import type { Face, SizedPart, Xyz } from "../faces";
import type { PartBox } from "../partBox";
import type { CncPreviewOperation } from "../preview/cncMarker";

/** The audit's view of an element's model: its panels and markers, with the doors shut. */
export interface CncModel {
  boxes: readonly PartBox[];
  markers: readonly ModelMarker[];
}

export interface ModelMarker {
  operation: CncPreviewOperation;
  position: Point3;
  /** The element's axis along which a Lamello slot runs. */
  slotAxis?: Axis;
}

/** Fields that mark every audit as not executable by a machine. */
export interface Diagnostic {
  status: string;
  machineReady: false;
  notes: string[];
}

export const diagnosticOnly = "DIAGNOSTIC_ONLY_NOT_MACHINE_READY";

export type PartRole =
  | "HARDBOARD_BACK"
  | "THIN_HORIZONTAL_PANEL"
  | "SHELF"
  | "SIDE"
  | "TIE"
  | "FRONT"
  | "BOTTOM"
  | "TOP"
  | "UNVERIFIED";

export interface ManufacturingPart extends SizedPart {
  partKey: string;
  manufacturingId: string;
  name: string;
  legacyName: string;
  templateId: string | null;
  legacyTemplateId: string | null;
  structuralRole: PartRole;
  roleConfidence: "geometry" | "name" | "unverified";
  centerInElementMm: Xyz;
  localAxesInElement: Record<Axis, Xyz>;
  faces: readonly Face[];
  materialRef: string | null;
  materialSource: string;
  edges: {
    sourceText: string;
    columns: EdgeTapeSlots;
    firstDimensionMm: number;
    secondDimensionMm: number;
    grain: string | null;
  } | null;
  edgesStatus: string;
  machining: (Pick<LinkedMarker, "type" | "face" | "localPointMm" | "diameterMm" | "depthMm"> & {
    status: "preview-unverified";
  })[];
  machiningStatus: string;
  source: string;
  cutListReference?: {
    rowIndex: number;
    copy: number;
    name: string;
    material: string | null;
    dimensionsMm: [number, number];
  };
}

export interface CandidateFace {
  partId: string;
  face: Face;
  distanceMm: number;
  nameMatched: boolean;
  localPointMm: Xyz;
}

export interface PreviewMarkerLink {
  type: string;
  partName: string;
  positionInElementMm: Xyz;
  potentialPartIds: string[];
  candidateFaces: CandidateFace[];
  partId: string | null;
  face: Face | null;
  localPointMm: Xyz | null;
  linkStatus: "geometric-preview" | "unresolved";
  diameterMm: number | null;
  depthMm: number | null;
  previewOnly: true;
  verifiedForMachine: false;
  /** The face axis along which a Lamello slot runs. */
  slotDirection?: "u" | "v";
}

/** A marker that lies on one face of one part. */
export type LinkedMarker = PreviewMarkerLink & { partId: string; face: Face; localPointMm: Xyz };

export interface AuditFinding {
  severity: "info" | "warning";
  partId?: string;
  issue: string;
  [detail: string]: unknown;
}

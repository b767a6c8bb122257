import type { Axis, Point3 } from "../../elements/geometry";
import type { ConnectorKind } from "../joints/connectorSpacing";
import type { JointOperation } from "../joints/sideJointProfile";
import type { PartBox, Sign } from "../partBox";

/** A machining step as its rule states it. */
export interface RuleOperation extends Partial<Omit<JointOperation, "type" | "depth">> {
  type: string;
  /** Null while the depth is still to be confirmed, as for every spot mark. */
  depth?: number | null;
  previewOnly?: true;
  verifiedForMachine?: false;
  /** A trial position that the workshop still checks on the machine. */
  provisional?: true;
  slotAlong?: "vertical" | "horizontal";
  // corner units
  corner90Arm?: true;
  corner90SolidBack?: true;
  diagonalSeam?: true;
  diagonalSolidBack?: true;
  faceNeedsVerification?: true;
  // drawer runners
  system?: string;
  nominalLength?: number;
  zone?: "front" | "rear";
  frontOffset?: number;
}

/** The record that a marker carries. It names no face: the audit finds that from the position. */
export interface CncPreviewOperation extends RuleOperation {
  partName: string;
  /** Its part belongs to the top unit that shares this element's doors. */
  onTopUnit?: true;
  previewOnly: true;
  readyForMachine?: false;
  // holes and slots
  drilledOn?: string;
  shape?: "Lamello utor" | "otvor";
  position?: Point3;
  // grooves
  length?: number;
  // notches
  blankWidth?: number;
  blankDepth?: number;
  notchWidth?: number;
  notchDepth?: number;
}

export interface Groove {
  type: "rear_groove" | "led_groove";
  /** The direction of its length. */
  axis: Axis;
  normalAxis: Axis;
  normalSign: Sign;
  width: number;
  depth: number;
  length: number;
}

/** The figure drawn at a marker's position. */
export type MarkerFigure =
  | { figure: "hole"; normal: Point3; diameter: number; depth: number }
  | { figure: "slot"; normal: Point3; axis: Axis; depth: number }
  | { figure: "exitRing"; normal: Point3 }
  | { figure: "tableHole"; normal: Point3; kind: ConnectorKind }
  | { figure: "groove"; groove: Groove }
  | { figure: "notch"; width: number; depth: number };

export interface CncMarker {
  /** In the element's frame, with the doors shut. */
  position: Point3;
  look: MarkerFigure;
  /** Absent on the ring that shows where a through screw comes out. */
  operation?: CncPreviewOperation;
  /** The marker follows this part when a door opens. */
  attachedTo?: PartBox;
}

export const unverified = { verifiedForMachine: false } as const;
export const provisional = { verifiedForMachine: false, provisional: true } as const;

/** A spot for a screw: it is marked, not drilled. */
export const spotMark = { diameter: 2, depth: null } as const;
export const pilotHole = { diameter: 5, depth: 12 } as const;
export const hingeCup = { diameter: 35, depth: 13 } as const;

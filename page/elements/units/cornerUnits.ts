import type { CabinetItem, Side } from "../../shell/project/projectRecord";
import type { PlanPoint } from "../geometry";
import { frontCentreZ } from "./baseUnit";

/** Blind corner units: on which side the blind part lies, and what closes the corner in front of it. */

export const blindCornerModels: ReadonlySet<string> = new Set([
  "LOWER_CORNER",
  "LOWER_CORNER_SINK",
  "GOLA_LOWER_CORNER",
]);
/** Base units that fill a corner of the room. */
export const roomCornerModels: ReadonlySet<string> = new Set([
  "LOWER_CORNER_90",
  "LOWER_CORNER_DIAGONAL",
  "GOLA_LOWER_CORNER_90",
]);

export const upperRoomCornerModels: ReadonlySet<string> = new Set([
  "UPPER_CORNER_90",
  "GOLA_UPPER_CORNER_90",
  "UPPER_DIAGONAL",
  "GOLA_UPPER_DIAGONAL",
]);

export const isRoomCorner = ({ model = "" }: { model?: string }): boolean =>
  roomCornerModels.has(model) || upperRoomCornerModels.has(model);

/** A panel seen from above. */
interface PlanPiece {
  w: number;
  d: number;
  x: number;
  z: number;
}

export interface CornerFiller {
  /** +1: the blind part lies at +x. */
  side: -1 | 1;
  /** Where the fixed front ends and the door begins. */
  joinX: number;
  /** Length of the piece in front colour. */
  length: number;
  fixedEndZ: number;
  freeEndZ: number;
  frontPiece: PlanPiece;
  corpusPiece: PlanPiece;
}

interface BlindCornerItem {
  width?: number;
  depth?: number;
  fixedFrontWidth?: number;
  cornerFillerFrontWidth?: number;
  cornerSide?: Side;
}

export function cornerFillerGeometry({
  width = 800,
  depth = 560,
  fixedFrontWidth = 520,
  cornerFillerFrontWidth = 100,
  cornerSide = "left",
}: BlindCornerItem): CornerFiller {
  const side = cornerSide === "right" ? 1 : -1;
  const joinX = side * (width / 2 - fixedFrontWidth - 2);
  const length = Math.max(18, cornerFillerFrontWidth || 100);
  const fixedEndZ = frontCentreZ(depth) - 9;
  const freeEndZ = fixedEndZ - length;
  return {
    side,
    joinX,
    length,
    fixedEndZ,
    freeEndZ,
    frontPiece: { w: 18, d: length, x: joinX + side * 31, z: (fixedEndZ + freeEndZ) / 2 },
    corpusPiece: { w: 100, d: 18, x: joinX + side * 92, z: freeEndZ + 7 },
  };
}

/** Corners of the filler's free end, to which the neighbour's side snaps. */
export function cornerFillerAlignmentPoints(item: BlindCornerItem): [PlanPoint, PlanPoint] {
  const { corpusPiece, side } = cornerFillerGeometry(item);
  const x = corpusPiece.x + side * 50;
  return [
    { x, z: corpusPiece.z - 9 },
    { x, z: corpusPiece.z + 9 },
  ];
}

/** Side of the blind part in plan, also for a mirrored unit. */
export function cornerSideSign({ cornerSide, flipX }: Partial<CabinetItem>): -1 | 1 {
  return (cornerSide === "right") !== (flipX === true) ? 1 : -1;
}

interface PanelSpan {
  min: number;
  max: number;
  length: number;
  center: number;
}

/**
 * One of two runs that meet at a right angle: the long one reaches past the crossing line, the short
 * one stops half a board before it.
 */
export function cornerPanelSpan({
  min = 0,
  max = 0,
  intersection = 0,
  outwardDirection = 1,
  role = "long",
  overlap = 100,
  thickness = 18,
}: {
  min?: number;
  max?: number;
  intersection?: number;
  outwardDirection?: number;
  role?: "long" | "short";
  overlap?: number;
  thickness?: number;
}): PanelSpan {
  const outward = outwardDirection < 0 ? -1 : 1;
  const reach = role === "long" ? -Math.max(0, overlap) : Math.max(1, thickness || 18) / 2;
  const inner = intersection + outward * reach;
  const [from, to] = outward === 1 ? [inner, Math.max(min, max)] : [Math.min(min, max), inner];
  return { min: from, max: to, length: Math.max(0, to - from), center: (from + to) / 2 };
}

const leastBlindDoorWidth = 80;

/** The width that a blind corner's fixed front leaves for its door. Throws when that is too little. */
export function blindDoorWidth(width: number, fixedWidth: number): number {
  const doorWidth = width - fixedWidth - 4;
  if (doorWidth >= leastBlindDoorWidth) return doorWidth;
  throw new Error(
    `Fiksna fronta mora ostaviti najmanje ${leastBlindDoorWidth} mm za vrata. Suzi je ili proširi element.`,
  );
}

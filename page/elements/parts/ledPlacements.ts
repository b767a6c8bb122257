import { clamp } from "../../shell/arithmetic";
import { isRecord } from "../../shell/isRecord";
import type { ItemFields } from "../../shell/project/projectRecord";
import type { Board } from "../boards";
import { type Axis, axes, type Point3, point } from "../geometry";

export type LedFace = `${Axis}${"-" | "+"}`;

/** An LED profile set into one face of a part. Axes are those of the part itself. */
export interface LedPlacement {
  partKey: string;
  face: LedFace;
  /** The direction in which it runs. */
  axis: Axis;
  /** From the middle of the face, across the run. */
  offset: number;
  /** 0: the whole length of the part. */
  length: number;
  profileWidth: number;
  profileDepth: number;
}

export const ledProfile = { profileWidth: 17, profileDepth: 8 } as const;

export const ledFaces: readonly LedFace[] = ["x+", "x-", "y-", "y+", "z-", "z+"];

export const faceAxis = (face: LedFace): Axis => face[0] as Axis;

export const ledAxesForFace = (face: LedFace): Axis[] =>
  axes.filter((axis) => axis !== faceAxis(face));

/** The axis of the face that the profile doesn't run along. */
export function ledCrossAxis({ face, axis }: Pick<LedPlacement, "face" | "axis">): Axis {
  const [first, second] = ledAxesForFace(face);
  return axis === first ? second : first;
}

/** An unreadable entry is skipped, so that its element is still drawn; it stays in the item. */
export function readLedPlacements({
  ledPlacements,
}: Pick<ItemFields, "ledPlacements">): LedPlacement[] {
  if (!Array.isArray(ledPlacements)) return [];
  return ledPlacements
    .filter(isRecord)
    .map((entry) => ({ face: "y-", offset: 0, length: 0, ...ledProfile, ...entry }) as LedPlacement)
    .filter(
      ({ face, axis, offset, length }) =>
        ledFaces.includes(face) &&
        ledAxesForFace(face).includes(axis) &&
        [offset, length].every(Number.isFinite),
    );
}

const stripThickness = 0.8;

/** The glowing strip on a part of this size, about the part's middle. */
export function ledStripBox(placement: LedPlacement, part: Point3): Board {
  const { face, axis, offset, length } = placement;
  const [normal, across] = [faceAxis(face), ledCrossAxis(placement)];
  const [size, centre] = [point(0, 0, 0), point(0, 0, 0)];
  size[normal] = stripThickness;
  size[across] = ledProfile.profileWidth;
  size[axis] = Math.max(1, Math.min(part[axis], length || part[axis]));
  centre[normal] = ((face.endsWith("+") ? 1 : -1) * (part[normal] + stripThickness)) / 2;
  const limit = Math.max(0, part[across] / 2 - 6);
  centre[across] = clamp(offset, -limit, limit);
  return { size, centre };
}

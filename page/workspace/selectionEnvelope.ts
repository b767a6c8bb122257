/*
 * Works out the box around an item, from its stored sizes or from a measured model, and places it
 * in the room. The box is first built in the item's own frame; its sizes stay unturned, and only
 * its centre is carried into the room, with the turn handed on beside it. The corners are then
 * found by applying that turn about the centre. needsMeasuring tells when stored sizes won't do,
 * but selectionEnvelope doesn't ask it and falls back on those sizes when no box is passed.
 */
import { familyOf } from "../elements/families";
import { effectiveWardrobeTopThickness } from "../elements/families/wardrobe/wardrobeHeights";
import type { Point3 } from "../elements/geometry";
import { cornerSideSign, isRoomCorner } from "../elements/units/cornerUnits";
import { isUpperUnit, upperDepthSpan, upperFrontZ } from "../elements/units/upperUnits";
import { toRadians } from "../shell/arithmetic";
import type { ProjectItem } from "../shell/project/projectRecord";
import { baseHeightOf, isCabinet } from "./itemFootprint";
import { isBlindCorner, isLowerRoomCorner } from "./sideSnapPoints";

/**
 * An item's bounding box: it is drawn when the item is selected, and its corners are handles and
 * pivots.
 */
export interface SelectionEnvelope {
  width: number;
  totalHeight: number;
  depth: number;
  /** Degrees; applied about z, then y, then x. */
  turn: Point3;
  /** In the room. */
  center: Point3;
}

/** A box in the item's own frame. */
export interface LocalBox {
  min: Point3;
  max: Point3;
}

/** True when the item's own sizes don't describe its extent, so that its closed model is measured. */
export function needsMeasuring(item: ProjectItem): boolean {
  const family = familyOf(item);
  if (family?.isMeasured) return true;
  if (family?.hasOuterSizes || !isCabinet(item)) return false;
  // A missing dbsSide counts as "none".
  return (item.dbsSide ?? "none") !== "none" || effectiveWardrobeTopThickness(item) > 0;
}

const turnOf = ({ rotationX = 0, rotation = 0, rotationZ = 0 }: ProjectItem): Point3 => ({
  x: rotationX,
  y: rotation,
  z: rotationZ,
});

/** Turns a point about z, then y, then x. */
export function turned({ x, y, z }: Point3, turn: Point3): Point3 {
  const [a, b, c] = [turn.x, turn.y, turn.z].map(toRadians);
  const [cosA, sinA, cosB, sinB] = [Math.cos(a), Math.sin(a), Math.cos(b), Math.sin(b)];
  // Each step feeds the next, so the order can't be swapped: x and y change here, x and z next, y
  // and z last.
  const [x1, y1] = [x * Math.cos(c) - y * Math.sin(c), x * Math.sin(c) + y * Math.cos(c)];
  // A quarter turn about y takes +z to +x.
  const [x2, z2] = [x1 * cosB + z * sinB, z * cosB - x1 * sinB];
  return { x: x2, y: y1 * cosA - z2 * sinA, z: y1 * sinA + z2 * cosA };
}

/** A point of the item's own frame in the room. */
export function itemToRoom(item: ProjectItem, local: Point3): Point3 {
  const { x, y, z } = turned(local, turnOf(item));
  return {
    x: x + (item.x ?? 0),
    y: y + baseHeightOf(item) + (item.y ?? 0),
    z: z + (item.z ?? 0),
  };
}

/** `measured`: the closed model's box, for items that need measuring. */
export function selectionEnvelope(
  item: ProjectItem,
  measured: LocalBox | null = null,
): SelectionEnvelope {
  const { width, totalHeight, depth, center } = localEnvelope(item, measured);
  // The centre turns about the item's own origin, not about itself: a centre at z = 30 on an item
  // at x = 1000, turned by 90, lands at x = 1030.
  return { width, totalHeight, depth, turn: turnOf(item), center: itemToRoom(item, center) };
}

function localEnvelope(item: ProjectItem, measured: LocalBox | null) {
  const family = familyOf(item);
  // Comes before any use of `measured`, so a measured box is ignored for these families. Missing,
  // zero and negative sizes become 1.
  if (family?.hasOuterSizes) {
    const [width, totalHeight, depth] = [item.width, item.height, item.depth].map((size) =>
      Math.max(1, size ?? 1),
    );
    return { width, totalHeight, depth, center: { x: 0, y: totalHeight / 2, z: 0 } };
  }
  const isUpper = isUpperUnit(item);
  const { nominalWidth, nominalDepth, legHeight = 0 } = isCabinet(item) ? item : {};
  const size = measured && {
    x: measured.max.x - measured.min.x,
    y: measured.max.y - measured.min.y,
    z: measured.max.z - measured.min.z,
  };
  const bodyWidth = size?.x ?? (item.width || 1);
  // Legs are added only where the stored height leaves them out: 720 on legs of 100 gives 820.
  const standsOnLegs = isCabinet(item) && !isUpper && !family?.heightIncludesLegs;

  let width = bodyWidth;
  // Without a nominal width the box is 100 wider than the body, so 600 becomes 700.
  if (isBlindCorner(item)) width = nominalWidth ?? bodyWidth + 100;
  else if (isLowerRoomCorner(item)) width = nominalWidth ?? bodyWidth;
  // The legs belong to the fallback only; a measured height is taken as it is.
  const totalHeight = size?.y ?? (item.height || 1) + (standsOnLegs ? legHeight : 0);
  const depth = size?.z ?? plainDepth(item, isUpper, nominalDepth);

  // A measured box has its own middle, so the offsets below must not be added to it.
  if (measured) {
    const middle = (axis: "x" | "y" | "z") => (measured.min[axis] + measured.max[axis]) / 2;
    const center = { x: middle("x"), y: middle("y"), z: middle("z") };
    return { width, totalHeight, depth, center };
  }
  const center = { x: 0, y: totalHeight / 2, z: 0 };
  if (isRoomCorner(item)) {
    center.x = (width - bodyWidth) / 2 + 1;
    // With a nominal depth of 900 and an own depth of 880 this gives -11; with equal depths, -1.
    center.z = -((depth - (item.depth ?? depth)) / 2 + 1);
  } else {
    if (isBlindCorner(item) && isCabinet(item)) {
      // Half the extra width keeps the other side of the body in place: 700 around a body of 600
      // moves the centre by 50.
      center.x = (cornerSideSign(item) * (width - bodyWidth)) / 2;
    }
    const front = isUpper ? upperDepthSpan(item.depth).front : upperFrontZ(item.depth ?? depth);
    // The front lies towards -z and stays fixed while the box grows backwards from it. A base unit
    // 500 deep has its front at -270, so a box of 600 is centred at 30.
    center.z = front + depth / 2;
  }
  return { width, totalHeight, depth, center };
}

function plainDepth(item: ProjectItem, isUpper: boolean, nominalDepth?: number): number {
  if (isLowerRoomCorner(item)) return nominalDepth ?? item.depth ?? 900;
  if (isRoomCorner(item)) return item.depth ?? 650;
  if (isUpper) return item.depth ?? 350;
  // Other cabinets get 600 whatever their own depth.
  return isCabinet(item) ? 600 : (item.depth ?? 100);
}

const signs = [-1, 1] as const;

/** x outermost, then y, then z. */
export function selectionEnvelopeCorners(envelope: SelectionEnvelope): Point3[] {
  const { width, totalHeight, depth, turn, center } = envelope;
  // The order fixes the indexes: z changes fastest, and corner 7 - i lies opposite corner i.
  return signs.flatMap((x) =>
    signs.flatMap((y) =>
      signs.map((z) => {
        const half = { x: (x * width) / 2, y: (y * totalHeight) / 2, z: (z * depth) / 2 };
        const corner = turned(half, turn);
        return { x: corner.x + center.x, y: corner.y + center.y, z: corner.z + center.z };
      }),
    ),
  );
}

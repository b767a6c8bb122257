import type { Fixing } from "../cncSettings";
import { spreadEvenly } from "../measures";
import {
  type CarcassSide,
  type FaceSpot,
  faceAt,
  hasFrontThickness,
  holds,
  innerFace,
  isNamed,
  onFace,
  type PartBox,
  type Sign,
} from "../partBox";
import { hingeCup, pilotHole, provisional, spotMark } from "./cncMarker";
import { addCncMarker, onInnerFace, type PreviewRun } from "./previewRun";

/** The drilling pattern of a Blum concealed hinge. */
export const hinge = {
  /** From the door's edge to the centre of the cup. */
  cupInset: 21.5,
  /** From the cup to its two screws: further into the door, and to each side. */
  screwInset: 9.5,
  screwOffsets: [-22.5, 22.5],
  /** From the carcass's front edge to the two holes of the mounting plate. */
  plateInset: 37,
  plateOffsets: [-16, 16],
} as const;

export const doorName = /^vrata( |$)/;

export const isBlindCornerDoor = ({ id }: PartBox): boolean =>
  /^(blind-corner-moving-door|upper-blind-moving-door(-[12])?)$/.test(id);

export interface HingeMark extends FaceSpot {
  type: string;
  diameter: number;
  depth: number | null;
  reference: string;
}

export function hingeCount(doorHeight: number): number {
  if (doorHeight <= 800) return 2;
  return doorHeight <= 1300 ? 3 : 4 + Math.floor((doorHeight - 1300) / 400);
}

/** Hinges along an edge of this length that begins at `from`. */
export function hingePositions(from: number, length: number, count: number): number[] {
  const margin = Math.min(100, length / 5);
  return spreadEvenly(from + margin, from + length - margin, count);
}

/** The cup and its screws on a door that is hinged at its `edge` of x; null when the cup won't fit. */
export function cupSpots(
  door: PartBox,
  edge: Sign,
  y: number,
): { cup: FaceSpot; screws: FaceSpot[] } | null {
  const x = faceAt(door, "x", edge) - edge * hinge.cupInset;
  if (!holds(door, "x", x, 18)) return null;
  const screws = hinge.screwOffsets
    .filter((offset) => holds(door, "y", y + offset, 3))
    .map((offset) => onFace(door, ["z", 1], { x: x - edge * hinge.screwInset, y: y + offset }));
  return { cup: onFace(door, ["z", 1], { x, y }), screws };
}

export function plateSpots(side: CarcassSide, y: number): FaceSpot[] {
  const z = side.part.min.z + hinge.plateInset;
  return hinge.plateOffsets
    .filter((offset) => holds(side.part, "z", z, 3) && holds(side.part, "y", y + offset, 3))
    .map((offset) => onInnerFace(side, y + offset, z));
}

/** A plate hole by the element's choice; its type is the stem with "_5" or "_spot". */
export const plateHole = (
  stem: string,
  fixing: Fixing | undefined,
): Pick<HingeMark, "type" | "diameter" | "depth"> =>
  fixing === "drill" ? { type: `${stem}_5`, ...pilotHole } : { type: `${stem}_spot`, ...spotMark };

/** The sides on which a door could hang, the nearest first. */
export function sidesNear(
  sides: readonly CarcassSide[],
  doorEdge: (side: CarcassSide) => number,
): CarcassSide[] {
  const distance = (side: CarcassSide) => Math.abs(doorEdge(side) - innerFace(side));
  return sides.filter((side) => distance(side) <= 40).sort((a, b) => distance(a) - distance(b));
}

export const takesPlateAt = ({ part }: CarcassSide, y: number): boolean => holds(part, "y", y, 12);

const cupMark = {
  type: "blum_cup_35",
  ...hingeCup,
  reference: "Blum cup Ø35; exact hinge SKU and drilling template to confirm",
};
const screwMark = {
  type: "blum_cup_screw_spot",
  ...spotMark,
  reference:
    "door fixing spots: 9.5 mm inward from Ø35 cup centre; vertical fixing pitch 45 mm provisional",
};
const plateReference =
  "37 mm front offset; 32 mm plate pitch; verify compatible mounting plate and fastener";

export function hingeDrillingMarks({
  door,
  sides,
  fixing = "mark",
}: {
  door: PartBox;
  sides: readonly CarcassSide[];
  fixing?: Fixing;
}): HingeMark[] {
  const { hingeEdge } = door;
  if (!hingeEdge || door.size.y < 200 || !hasFrontThickness(door)) return [];
  const near = sidesNear(
    sides.filter(({ normalSign }) => normalSign !== hingeEdge),
    () => faceAt(door, "x", hingeEdge),
  );
  const plateMark = { ...plateHole("blum_plate", fixing), reference: plateReference };

  return hingePositions(door.min.y, door.size.y, hingeCount(door.size.y)).flatMap((y) => {
    // The upper hinges of a door that also covers a top unit sit on that unit's side.
    const mount = near.find((side) => takesPlateAt(side, y));
    const spots = cupSpots(door, hingeEdge, y);
    if (!mount || !spots) return [];
    return [
      { ...spots.cup, ...cupMark },
      ...spots.screws.map((spot) => ({ ...spot, ...screwMark })),
      ...plateSpots(mount, y).map((spot) => ({ ...spot, ...plateMark })),
    ];
  });
}

export function addDoorHinges(run: PreviewRun): void {
  for (const door of run.boxes) {
    const hasOwnRule = isBlindCornerDoor(door) || door.cncDiagonalDoor || door.cncCorner90Door;
    if (!isNamed(door, doorName) || hasOwnRule) continue;
    const marks = hingeDrillingMarks({
      door,
      sides: run.carcassSides,
      fixing: run.settings.hingeFixing,
    });
    for (const { part, position, normal, ...operation } of marks) {
      const attached = part === door;
      addCncMarker(run, { part, position, normal }, { ...operation, ...provisional }, { attached });
    }
  }
}

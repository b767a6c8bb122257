/*
 * Marks hinge cups, their screw spots and the mounting plate holes for three kinds of corner door:
 * diagonal, 90 degree and blind corner. Each kind has its own pass, which does nothing if the
 * element has no such doors. Cups go on the door and plates on the board that carries it, with
 * both taking their heights from the same rule so that they face each other. Doors that stand at
 * an angle are worked out in their own axes and then turned into the element's frame, and every
 * mark is provisional.
 */
import { point } from "../../../elements/geometry";
import {
  type FaceSpot,
  faceAt,
  fromOwnFrame,
  hasFrontThickness,
  holds,
  markerOffset,
  onFace,
  opposite,
  type PartBox,
  type Sign,
} from "../../partBox";
import { hingeCup, provisional, type RuleOperation, spotMark } from "../cncMarker";
import {
  cupSpots,
  hinge,
  hingePositions,
  isBlindCornerDoor,
  plateHole,
  plateSpots,
  sidesNear,
  takesPlateAt,
} from "../hinges";
import { addCncMarker, type PreviewRun } from "../previewRun";
import { findFixedFront } from "./blindCornerJoints";
import { roomCornerParts } from "./roomCornerParts";

/** A corner door has at most four hinges, however tall it is. */
function cornerHingeHeights(bottom: number, height: number): number[] {
  // A door up to 1000 high gets two hinges, one up to 1300 three and a taller one four.
  return hingePositions(bottom, height, height <= 1000 ? 2 : height <= 1300 ? 3 : 4);
}

/**
 * Heights in the element's frame, as the plates need them; turnedCupSpots measures from the door's
 * centre instead.
 */
const hingeHeightsOf = (door: PartBox) => cornerHingeHeights(door.min.y, door.size.y);

/**
 * The provisional fields are spread last, so no operation passed in can override them. The marks
 * follow their part when a door opens.
 */
function attachMarks(run: PreviewRun, spots: readonly FaceSpot[], operation: RuleOperation): void {
  for (const spot of spots) {
    addCncMarker(run, spot, { ...operation, ...provisional }, { attached: true });
  }
}

export function addCornerHinges(run: PreviewRun): void {
  addDiagonalHinges(run);
  addCorner90Hinges(run);
  addBlindCornerHinges(run);
}

function addBlindCornerHinges(run: PreviewRun): void {
  const fixedFront = findFixedFront(run.boxes);
  if (!fixedFront) return;
  const blindSide = run.item.cornerSide === "right" ? 1 : -1;
  const { hingeFixing } = run.settings;
  for (const door of run.boxes.filter((box) => isBlindCornerDoor(box) && hasFrontThickness(box))) {
    // The second door of a wall unit hangs on the carcass, every other door on the fixed front.
    const isOuter = door.id.endsWith("-2");
    // The first door hangs at the blind side, next to the fixed front; the outer one hangs at the
    // opposite end.
    const edge = isOuter ? opposite(blindSide) : blindSide;
    for (const y of hingeHeightsOf(door)) {
      const spots = cupSpots(door, edge, y);
      if (!spots) continue;
      attachMarks(run, [spots.cup], { type: "blind_corner_hinge_cup", ...hingeCup });
      attachMarks(run, spots.screws, { type: "blind_corner_hinge_spot", ...spotMark });
      if (isOuter) {
        const near = sidesNear(run.carcassSides, () => faceAt(door, "x", edge));
        // Takes the first nearby side that accepts a plate at this height. If none does, the cup
        // and its screws stay marked without a plate.
        const side = near.find((candidate) => takesPlateAt(candidate, y));
        attachMarks(run, side ? plateSpots(side, y) : [], {
          ...plateHole("blind_corner_outer_plate", hingeFixing),
          reference: "Vanjska šarka drugih vrata: 37 mm od prednjeg ruba, raster 32 mm",
        });
      } else {
        attachMarks(run, fixedFrontPlateSpots(fixedFront, opposite(blindSide), y), {
          ...plateHole("blind_corner_mounting_plate", hingeFixing),
          reference:
            "Od ruba slijepe fronte uz vrata 21.5 mm prema unutra; vertikalni raster 32 mm",
        });
      }
    }
  }
}

/**
 * Holes in the rear face of the fixed front, set in from its edge beside the door. Each hole is
 * tested alone and dropped if it comes within 3 of the front's outline.
 */
function fixedFrontPlateSpots(front: PartBox, edge: Sign, y: number): FaceSpot[] {
  const x = faceAt(front, "x", edge) - edge * hinge.cupInset;
  return hinge.plateOffsets
    .filter((offset) => holds(front, "x", x, 3) && holds(front, "y", y + offset, 3))
    .map((offset) => onFace(front, ["z", 1], { x, y: y + offset }));
}

/** Cups and screws of a turned door; `edge` and `innerFace` are signs on its own x and z. */
function turnedCupSpots(door: PartBox, edge: Sign, innerFace: Sign) {
  const { size, axes } = door.own;
  const normal = point(innerFace * axes.z.x, innerFace * axes.z.y, innerFace * axes.z.z);
  const spotAt = (inset: number, y: number): FaceSpot => {
    // Measured from the door's centre, with the marker floating off the inner face. On a door 400
    // wide and 18 thick, an inset of 20 at the -1 edge gives x -180, and z is 9.7 towards the
    // inner face.
    const local = point(edge * (size.x / 2 - inset), y, innerFace * (size.z / 2 + markerOffset));
    return { part: door, position: fromOwnFrame(door, local), normal };
  };
  const heights = cornerHingeHeights(-size.y / 2, size.y);
  return {
    cups: heights.map((y) => spotAt(hinge.cupInset, y)),
    screws: heights.flatMap((y) =>
      hinge.screwOffsets.map((offset) => spotAt(hinge.cupInset + hinge.screwInset, y + offset)),
    ),
  };
}

/** The plate holes in the side at the end of an arm, behind its edge next to the door. */
function armPlateSpots(side: PartBox, arm: "left" | "right", y: number): FaceSpot[] {
  // The sides of the two arms stand at right angles to each other: the left one is drilled in its
  // +x face, measured from its largest z, the right one in its -z face, measured from its smallest
  // x.
  return hinge.plateOffsets.map((offset) =>
    arm === "left"
      ? onFace(side, ["x", 1], { y: y + offset, z: side.max.z - hinge.plateInset })
      : onFace(side, ["z", -1], { y: y + offset, x: side.min.x + hinge.plateInset }),
  );
}

function addCorner90Hinges(run: PreviewRun): void {
  for (const door of run.boxes) {
    const arm = door.cncCorner90Door;
    if (!arm || door.own.size.y < 150 || door.own.size.x < 50) continue;
    // Both doors have their hinges at the -x end of their own axes; what differs is the sign of
    // the inner face.
    const { cups, screws } = turnedCupSpots(door, -1, arm === "left" ? -1 : 1);
    const reference =
      "Kut 90: zasebna unutarnja ploha lijevih/desnih vrata; montažna pločica još nije potvrđena";
    attachMarks(run, cups, { type: "corner90_hinge_cup", ...hingeCup, reference });
    attachMarks(run, screws, { type: "corner90_hinge_spot", ...spotMark, reference });

    const side = roomCornerParts(run)[`${arm}Side`];
    if (!side) continue;
    // Here the hinge height is tested, not each hole, so a plate near the end of the side is kept
    // or dropped as a whole.
    const heights = corner90PlateHeights(side, door).filter((y) => holds(side, "y", y, 20));
    for (const spot of heights.flatMap((y) => armPlateSpots(side, arm, y))) {
      addCncMarker(run, spot, {
        type: "corner90_plate_spot",
        ...spotMark,
        ...provisional,
        reference: "Kut 90: pločica šarke, probna pozicija 37 mm / 32 mm",
      });
    }
  }
}

/** A hinge can be adjusted up or down by this much. */
const hingeAdjustment = 2;

/**
 * Plates sit 100 mm from the ends of the side. Where that misses the hinge, as on the shorter door
 * under a GOLA profile or for a middle hinge, the plate follows the hinge.
 */
function corner90PlateHeights(side: PartBox, door: PartBox): number[] {
  // On a side from y 0 to 720 the usual heights are 100 and 620. A hinge at 101 gets its plate at
  // 100, while one at 610 is too far from 620 and keeps 610.
  const usual = [side.min.y + 100, side.max.y - 100];
  return hingeHeightsOf(door).map(
    (y) => usual.find((height) => Math.abs(height - y) <= hingeAdjustment) ?? y,
  );
}

function addDiagonalHinges(run: PreviewRun): void {
  const doors = run.boxes.filter(
    ({ cncDiagonalDoor, own }) => cncDiagonalDoor && own.size.x >= 65 && own.size.y >= 150,
  );
  if (doors.length === 0) return;
  // `opening` names the side as it is seen from behind.
  const arm = run.item.opening === "right" ? "left" : "right";
  // The arm that carries the door also decides its hinge edge: +x of the door's own axes for the
  // left arm, -x for the right.
  for (const door of doors) {
    const { cups, screws } = turnedCupSpots(door, arm === "left" ? 1 : -1, 1);
    attachMarks(run, cups, {
      type: "diagonal_hinge_cup_preview",
      ...hingeCup,
      reference: "Dijagonalna fronta: lokalna unutarnja ploha, položaj šarki zahtijeva 3D potvrdu",
    });
    attachMarks(run, screws, { type: "diagonal_hinge_door_spot", ...spotMark });
  }
  const side = roomCornerParts(run)[`${arm}Side`];
  if (!side) return;
  // The first door's heights serve for the plates, so several matching boxes don't mark the side
  // more than once. Holes within 5 of the side's top or bottom are dropped one by one.
  for (const spot of hingeHeightsOf(doors[0]).flatMap((y) => armPlateSpots(side, arm, y))) {
    if (!holds(side, "y", spot.position.y, 5)) continue;
    addCncMarker(run, spot, {
      ...plateHole("diagonal_hinge_mount", run.settings.hingeFixing),
      ...provisional,
      reference: "37 mm od ruba uz vrata; raster 32 mm",
    });
  }
}

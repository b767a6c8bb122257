/*
 * Works out where the boards of a room corner unit are joined and hands each place on as a
 * connector or side joint. The found boards are first turned into plain joint descriptions: one
 * list for the arms of bottom and top against the sides, one for the ends of the full back. A 90°
 * unit and a diagonal one share these lists but send them to different functions, which choose the
 * spacing limits, the clearance to the hardboard's groove and the operation names. Back joints
 * then pass through one spacing step and one step that turns a coordinate into spots on the
 * boards.
 */
import { type Axis, axes, middleOn } from "../../../elements/geometry";
import { isCorner90, isRoomCorner } from "../../cncItem";
import type { JointMode } from "../../cncSettings";
import {
  type Connector,
  clash,
  connectorSpacing,
  connectorsOf,
  withoutClashes,
} from "../../joints/connectorSpacing";
import { isBetween } from "../../measures";
import {
  commonRange,
  type FaceSpot,
  faceAt,
  gapTo,
  holds,
  onFace,
  opposite,
  overlap,
  type PartBox,
  type Sign,
} from "../../partBox";
import { addSideJoint, type SideJoint } from "../addSideJoint";
import { provisional, type RuleOperation, unverified } from "../cncMarker";
import { liesInNotch, type PreviewRun } from "../previewRun";
import { addConnector, type ConnectorSpots, type ConnectorStyle } from "./addConnector";
import { bottomAndTop, type RoomCornerParts, roomCornerParts } from "./roomCornerParts";

export function addRoomCornerJoints(run: PreviewRun): void {
  if (!isRoomCorner(run.item)) return;
  const parts = roomCornerParts(run);
  const [addArmJoint, addBackJoint] = isCorner90(run.item)
    ? [addCorner90ArmJoint, addCorner90SolidBackJoint]
    : [addDiagonalSeamJoint, addDiagonalSolidBackJoint];
  for (const joint of armJoints(parts)) addArmJoint(run, joint);
  for (const joint of backJoints(parts)) addBackJoint(run, joint);
}

// The arms of bottom and top against the two sides

/** The lengths come from the panel's outline, so a top that is cut back for GOLA has shorter ones. */
function armJoints(parts: RoomCornerParts): SideJoint[] {
  const { leftSide, rightSide } = parts;
  return bottomAndTop(parts).flatMap(({ floor: panel, inward: housingSign }) => {
    // A panel without `armEnds` counts as uncut, so its arms run over its full depth and width.
    const { min, max, armEnds = { x: min.x, z: max.z } } = panel;
    const arms = [
      { hand: "left", side: leftSide, innerFace: ["x", 1], axis: "z", from: min.z, to: armEnds.z },
      {
        hand: "right",
        side: rightSide,
        innerFace: ["z", -1],
        axis: "x",
        from: armEnds.x,
        to: max.x,
      },
    ] as const;
    return arms.flatMap(({ side, ...arm }) => {
      const [axis, sign] = arm.innerFace;
      // An arm needs a side at most 3 mm away and a length of at least 100 mm; otherwise it yields
      // no joint.
      const meets = side && gapTo(side, axis, sign, panel) <= 3 && arm.to - arm.from >= 100;
      return meets ? [{ ...arm, side, panel, housingSign }] : [];
    });
  });
}

/**
 * The fields are spread last, so they win over fields of the same name, while the operation keeps
 * its `type`.
 */
const withFields = (fields: Omit<RuleOperation, "type">): Pick<SideJoint, "complete"> => ({
  complete: (operation) => ({ ...operation, ...fields }),
});

/** Both arms are measured from their front edge. */
export function addCorner90ArmJoint(run: PreviewRun, joint: SideJoint): void {
  // The left arm's front edge lies at `armEnds.z`, so its ends are swapped and `from` becomes the
  // larger number: an arm from -450 to 110 is passed as 110 to -450. The right arm already begins
  // at its front, `armEnds.x`.
  const fromFront = joint.hand === "left" ? { from: joint.to, to: joint.from } : {};
  addSideJoint(run, {
    ...joint,
    ...fromFront,
    ...withFields({ corner90Arm: true, ...unverified }),
  });
}

export function addDiagonalSeamJoint(run: PreviewRun, joint: SideJoint): void {
  addSideJoint(run, { ...joint, ...withFields({ diagonalSeam: true, ...provisional }) });
}

// The ends of the full back against bottom, top and right side

interface BackJoint {
  back: PartBox;
  mate: PartBox;
  /** The end of the back that meets the mate. */
  end: readonly [Axis, Sign];
  /** The joint runs along this axis. */
  axis: "y" | "z";
  /**
   * Coordinates in the unit, not lengths, with 25 mm already taken off at both ends.
   */
  from: number;
  to: number;
  /** Connectors keep clear of the hardboard's groove at this z. */
  grooveZ?: number;
}

function backJoints(parts: RoomCornerParts): BackJoint[] {
  const { fullBack: back, rightSide, hardboard } = parts;
  if (!back) return [];
  const joint = (mate: PartBox, end: BackJoint["end"], axis: BackJoint["axis"]): BackJoint => {
    const [from, to] = commonRange(back, mate, axis);
    // Stays undefined without a hardboard; the two functions that add back joints then put in
    // their own default.
    const grooveZ = hardboard && middleOn(hardboard, "z");
    return { back, mate, end, axis, from: from + 25, to: to - 25, grooveZ };
  };
  // The back's end points away from the inside: its lower end (y, -1) meets the bottom, its upper
  // end (y, 1) the top. These joints run in depth, the one with the right side runs in height.
  return [
    ...bottomAndTop(parts).map(({ floor, inward }) => joint(floor, ["y", opposite(inward)], "z")),
    ...(rightSide ? [joint(rightSide, ["z", 1], "y")] : []),
  ];
}

/** The connectors at their coordinates. A joint with cams always has a dowel, not a cam, in its middle. */
function backConnectors(from: number, to: number, mode: JointMode = "standard"): Connector[] {
  const length = to - from;
  const holes = connectorSpacing(length, mode)?.holes;
  // Only a joint with both cams and dowels is rearranged. Cams that clash with the middle go
  // first, then a dowel is added there unless one lies within 8 mm: at a length of 510 the middle
  // is 255, so a dowel at 250 is enough.
  if (holes?.cam && holes.dowel) {
    const centre: Connector = { kind: "dowel", along: length / 2 };
    holes.cam = holes.cam.filter((along) => !clash({ kind: "cam", along }, centre));
    if (holes.dowel.every((along) => Math.abs(along - centre.along) > 8)) {
      holes.dowel = [...holes.dowel, centre.along].sort((a, b) => a - b);
    }
  }
  // The spacing counts from 0, so the start of the joint is added to get back to the unit's
  // coordinates.
  return connectorsOf(withoutClashes(holes)).map(({ kind, along }) => ({
    kind,
    along: from + along,
  }));
}

/** The cam housing opens to the wall, `inset` from the joint. */
function backSpots(
  { back, mate, end, axis }: BackJoint,
  along: number,
  inset: number,
): ConnectorSpots {
  const [endAxis, sign] = end;
  const at = { x: middleOn(back, "x"), [axis]: along };
  // Subtracting `sign * inset` moves the housing from the end into the back. At the bottom the
  // sign is -1, so an inset of 18 puts it 18 mm above the lower edge.
  const housingAt = { [axis]: along, [endAxis]: faceAt(back, endAxis, sign) - sign * inset };
  return {
    face: onFace(mate, [endAxis, opposite(sign)], at),
    end: onFace(back, end, at),
    housing: onFace(back, ["x", 1], housingAt),
  };
}

const corner90Style: ConnectorStyle = {
  types: {
    screw: "corner90_back_screw",
    faceSlot: "corner90_back_lamello_mate",
    endSlot: "corner90_back_lamello",
    faceDowel: "corner90_back_dowel_mate",
    endDowel: "corner90_back_dowel",
    camPilot: "corner90_back_cam_pilot",
    camChannel: "corner90_back_cam_channel",
    camHousing: "corner90_back_cam_housing",
  },
  fields: { corner90SolidBack: true, slotAlong: "vertical", ...unverified },
};

export function addCorner90SolidBackJoint(run: PreviewRun, joint: BackJoint): void {
  // Without a hardboard the back's own edge at min.z stands in for the groove, so the 50 mm kept
  // free below are counted from there.
  const { back, mate, end, axis, from, to, grooveZ = back.min.z } = joint;
  if (to - from < 120 || gapTo(back, ...end, mate) > 2 || overlap(back, mate, "x") <= -1) return;
  // The margin is negative because the spots lie on faces, at the very limit of their board. The
  // notch is tested with the hole's radius, so that its rim stays out too.
  const fits = (spot: FaceSpot, diameter: number) =>
    axes.every((each) => holds(spot.part, each, spot.position[each], -1)) &&
    !liesInNotch(spot, diameter / 2);
  const { solidBackFloorJoin, solidBackSideJoin } = run.settings;
  const mode = axis === "z" ? solidBackFloorJoin : solidBackSideJoin;
  for (const { kind, along } of backConnectors(from, to, mode)) {
    // With the groove at -430, a connector in a floor joint must lie at -380 or beyond. A joint in
    // height doesn't run along z and skips this test.
    if (axis === "z" && along < grooveZ + 50) continue;
    addConnector(run, kind, backSpots(joint, along, 18), corner90Style, fits);
  }
}

const diagonalStyle: ConnectorStyle = {
  types: {
    screw: "diagonal_back_screw_through",
    faceSlot: "diagonal_back_lamello_mate",
    endSlot: "diagonal_back_lamello_side",
    faceDowel: "diagonal_back_dowel_side",
    endDowel: "diagonal_back_dowel_mate",
    camPilot: "diagonal_back_cam_pilot",
    camChannel: "diagonal_back_cam_channel",
    camHousing: "diagonal_back_cam_housing",
  },
  fields: { diagonalSolidBack: true, slotAlong: "vertical", ...provisional },
};

/**
 * Millimetres kept free on either side of the groove's middle. A connector at exactly this
 * distance is allowed.
 */
const grooveClearance = 40;

export function addDiagonalSolidBackJoint(run: PreviewRun, joint: BackJoint): void {
  // Infinity makes every distance to the groove infinite, so without a hardboard nothing is held
  // back.
  const { mate, axis, grooveZ = Number.POSITIVE_INFINITY } = joint;
  const { settings } = run;
  const isAtGroove = (z: number) => Math.abs(z - grooveZ) < grooveClearance;
  const isFloor = axis === "z";
  // A joint in height has one z along its whole length, so it can't be shortened to avoid the
  // groove and is dropped.
  if (!isFloor && [mate.min.z, mate.max.z].some(isAtGroove)) return;
  // Only an end that lies near the groove is moved. With the groove at -430, a start at -425
  // becomes -390.
  const from = isFloor && isAtGroove(joint.from) ? grooveZ + grooveClearance : joint.from;
  const to = isFloor && isAtGroove(joint.to) ? grooveZ - grooveClearance : joint.to;
  if (to - from < 90) return;
  // The blind joint's setting steps in where the solid back has none of its own.
  const mode = isFloor
    ? (settings.solidBackFloorJoin ?? settings.blindFloorJoin)
    : (settings.solidBackSideJoin ?? settings.blindSideJoin);
  for (const { kind, along } of backConnectors(from, to, mode)) {
    // A groove further inside the joint leaves both ends as they are, so connectors near it are
    // left out here one by one.
    if (!isBetween(along, from + 10, to - 10) || (isFloor && isAtGroove(along))) continue;
    addConnector(run, kind, backSpots(joint, along, isFloor ? 18 : 12), diagonalStyle);
  }
}

/*
 * Joins the fixed front of a blind corner unit to the sides, floors and filler boards around it.
 * Each joint starts from a contact, the face of one board against the end of another, found from
 * the distance and overlap of their boxes. The contact fixes the axis and direction, a list of
 * connector kinds fixes the order, and every row ends in addBlindCornerConnector, which turns one
 * position into spots on both boards. Without a fixed front nothing is marked.
 */
import { axes, middleOn, type Point3 } from "../../../elements/geometry";
import { clamp } from "../../../shell/arithmetic";
import { blindFillerMode, isJointMode, type JointMode } from "../../cncSettings";
import { type ConnectorKind, connectorSpacing } from "../../joints/connectorSpacing";
import { camInset } from "../../joints/sideJointProfile";
import { isBetween, leastBy, raster, spreadEvenly } from "../../measures";
import {
  commonRange,
  faceAt,
  gapTo,
  holds,
  isNamed,
  onFace,
  opposite,
  overlap,
  type PartBox,
  type Sign,
  thirdAxis,
  wholeRange,
} from "../../partBox";
import { provisional } from "../cncMarker";
import { isBlindCornerDoor } from "../hinges";
import type { PreviewRun } from "../previewRun";
import { addConnector, type ConnectorStyle } from "./addConnector";

/** The face of `side` that looks along `sign` on `axis` meets the end of `mate`. */
interface BlindCornerContact {
  /**
   * The board whose broad face is drilled.
   */
  side: PartBox;
  /**
   * The board whose end is drilled and which takes the cam housing.
   */
  mate: PartBox;
  axis: "x" | "z";
  sign: Sign;
  gap: number;
}

const types: ConnectorStyle["types"] = {
  screw: "blind_corner_screw_through",
  faceSlot: "blind_corner_biscuit_side",
  endSlot: "blind_corner_biscuit_end",
  faceDowel: "blind_corner_dowel_side",
  endDowel: "blind_corner_dowel_end",
  camPilot: "blind_corner_cam_pilot",
  camChannel: "blind_corner_cam_end_channel",
  camHousing: "blind_corner_cam_housing",
};

/**
 * Kinds in order from the door's edge of the fixed front inwards, so the first entry lies nearest
 * the door.
 */
const floorSequences: Record<JointMode, ConnectorKind[]> = {
  standard: ["screw", "biscuit"],
  dowel_glue: ["dowel", "dowel"],
  dowel_cam: ["dowel", "cam", "dowel"],
};

export const findFixedFront = (boxes: readonly PartBox[]): PartBox | undefined =>
  boxes.find(({ id }) => id === "blind-corner-fixed-front" || id === "upper-blind-fixed-front");

export function addBlindCornerJoints(run: PreviewRun): void {
  const { boxes, item, settings } = run;
  const front = findFixedFront(boxes);
  if (!front) return;
  const fillerFront = boxes.find(({ id }) => id === "corner-filler-front");
  const fillerCorpus = boxes.find(({ id }) => id === "corner-filler-corpus");
  const fillerMode = blindFillerMode(item);
  // The front, the fillers and the doors are left out because their names may match the pattern
  // too, and a board must not be joined to itself.
  const sides = boxes.filter(
    (box) =>
      ![front, fillerFront, fillerCorpus].includes(box) &&
      !isBlindCornerDoor(box) &&
      isNamed(box, /stranic|bočna|bocna|slijep|sljep/),
  );
  // Joins the part to the nearest touching side only, so a part within reach of several boards
  // still gets one row. The part gives the face and the side gives the end.
  const joinToSide = (part: PartBox, mode: JointMode) => {
    const contacts = sides.flatMap((side) => blindCornerContact(part, side) ?? []);
    const nearest = leastBy(contacts, ({ gap }) => gap);
    if (nearest) addBlindCornerJoint(run, part, nearest.mate, mode);
  };

  if (fillerFront) addBlindCornerJoint(run, front, fillerFront, fillerMode);
  joinToSide(front, settings.blindSideJoin ?? "standard");
  if (fillerCorpus) joinToSide(fillerCorpus, fillerMode);
  for (const floor of boxes.filter(isFloor)) addFloorJoint(run, front, floor);

  const fillerContact =
    fillerFront && fillerCorpus && blindCornerContact(fillerFront, fillerCorpus);
  if (!fillerContact) return;
  // The two filler boards have fixed rows that ignore the joint mode. On a common height from 0 to
  // 720 the three biscuits lie at 65, 360 and 655.
  if (item.cornerFillerInternalJoin === "dowel") {
    addUprightRow(run, fillerContact, Array(4).fill("dowel"), 30);
  } else addUprightRow(run, fillerContact, Array(3).fill("biscuit"), 65);
}

const isFloor = (box: PartBox) =>
  isBetween(box.size.y, 10, 40) &&
  Math.min(box.size.x, box.size.z) >= 70 &&
  !isNamed(box, /door|fronta|blenda|vrata/);

const contactsAlong = (axis: "x" | "z", side: PartBox, mate: PartBox): BlindCornerContact[] =>
  ([1, -1] as const).map((sign) => ({
    side,
    mate,
    axis,
    sign,
    gap: gapTo(side, axis, sign, mate),
  }));

/** Where two upright boards meet; a front keeps a gap of 2 mm from the carcass. */
export function blindCornerContact(side: PartBox, mate: PartBox): BlindCornerContact | null {
  // Boards that share less than 120 of height don't count as joined, which keeps rails and other
  // low parts out.
  if (overlap(side, mate, "y") < 120) return null;
  // Boards can only meet along x if they overlap by at least 8 along z, and the other way round;
  // without this test, boards that merely have faces at the same coordinate would count. Equal
  // gaps favour x, which is tried first.
  const contacts = (["x", "z"] as const)
    .filter((axis) => overlap(side, mate, thirdAxis(axis, "y")) >= 8)
    .flatMap((axis) => contactsAlong(axis, side, mate))
    .filter(({ gap }) => gap <= 3.5);
  return leastBy(contacts, ({ gap }) => gap) ?? null;
}

/** The connectors of an upright joint of this height, from the bottom up. */
export function blindCornerJointSequence(height: number, mode: JointMode): ConnectorKind[] {
  // The dowel modes take their counts from the spacing rule, where a missing count means none; all
  // other modes use four screws with three biscuits between them.
  const { dowel = 0, cam = 0 } = connectorSpacing(height, mode)?.counts ?? {};
  if (mode === "dowel_glue" || mode === "dowel_cam")
    return alternate(["dowel", dowel], ["cam", cam]);
  return alternate(["screw", 4], ["biscuit", 3]);
}

/**
 * Takes one of each kind per round until its count is used up: three dowels and two cams give
 * dowel, cam, dowel, cam, dowel.
 */
function alternate(...counts: [ConnectorKind, number][]): ConnectorKind[] {
  const rounds = raster(0, 1, Math.max(...counts.map(([, count]) => count)));
  return rounds.flatMap((round) =>
    counts.flatMap(([kind, count]) => (round < count ? [kind] : [])),
  );
}

/** False when the boards don't meet or the joint has no room for its connectors. */
export function addBlindCornerJoint(
  run: PreviewRun,
  side: PartBox,
  mate: PartBox,
  mode: JointMode,
): boolean {
  const contact = blindCornerContact(side, mate);
  if (!contact) return false;
  const height = overlap(side, mate, "y");
  // The margin grows with the height but is at least 20: a joint 560 high keeps 25 at each end,
  // one 300 high keeps 20.
  const margin = clamp((25 * height) / 560, 20, height / 3);
  return addUprightRow(run, contact, blindCornerJointSequence(height, mode), margin);
}

/**
 * Spreads the kinds from bottom to top over the height that both boards share, centred on their
 * common width. The row is refused as a whole if its connectors would be less than 12 apart.
 */
function addUprightRow(
  run: PreviewRun,
  contact: BlindCornerContact,
  kinds: readonly ConnectorKind[],
  margin: number,
): boolean {
  const { side, mate, axis } = contact;
  const [bottom, top] = commonRange(side, mate, "y");
  const room = top - bottom - 2 * margin;
  if (room <= 0 || room < 12 * (kinds.length - 1)) return false;
  const across = thirdAxis(axis, "y");
  const [from, to] = commonRange(side, mate, across);
  spreadEvenly(bottom + margin, top - margin, kinds.length).forEach((y, index) => {
    addBlindCornerConnector(
      run,
      contact,
      kinds[index],
      { y, [across]: (from + to) / 2 },
      "vertical",
    );
  });
  return true;
}

/** A short row next to the door, where the fixed front carries the hinges. */
function addFloorJoint(run: PreviewRun, front: PartBox, floor: PartBox): void {
  // The negative margin widens the floor's range by 40 each way. For a floor from y 0 to 18, an
  // end of the front anywhere from -40 to 58 counts, so a floor at the front's middle height is
  // passed over.
  const atEnd = [front.min.y, front.max.y].some((end) => holds(floor, "y", end, -40));
  const contact = leastBy(contactsAlong("z", front, floor), ({ gap }) => gap)!;
  const [from, to] = commonRange(front, floor, "x");
  if (overlap(front, floor, "y") <= 0 || !atEnd || to - from < 85 || contact.gap > 6) return;

  const door = run.boxes.find(isBlindCornerDoor);
  // The end of the front on the door's side; without a door it is the -x end.
  const edge = door && middleOn(door, "x") > middleOn(front, "x") ? 1 : -1;
  const mode = run.settings.blindFloorJoin;
  const kinds = floorSequences[isJointMode(mode) ? mode : "standard"];
  // Starts 70 in from that end and moves away from the door in steps of 32. With the end at x 500
  // on the +x side, three connectors lie at 430, 398 and 366.
  const xs = raster(faceAt(front, "x", edge) - edge * 70, -edge * 32, kinds.length);
  // The row is marked whole or not at all, so a sequence is never cut short.
  if (!xs.every((x) => isBetween(x, from + 10, to - 10))) return;
  xs.forEach((x, index) => {
    addBlindCornerConnector(
      run,
      contact,
      kinds[index],
      { x, y: middleOn(floor, "y") },
      "horizontal",
    );
  });
}

export function addBlindCornerConnector(
  run: PreviewRun,
  { side, mate, axis, sign }: BlindCornerContact,
  kind: ConnectorKind,
  at: Partial<Point3>,
  slotAlong: "vertical" | "horizontal",
): void {
  const end = [axis, opposite(sign)] as const;
  // The housing opens towards the middle of the element, where a screwdriver reaches it.
  const thin = leastBy(axes, (candidate) => mate.size[candidate])!;
  const [bottom, top] = wholeRange(run.boxes, "y");
  // On x and z the element's middle is taken as 0; on y it is half way between the lowest and
  // highest box.
  const inward = middleOn(mate, thin) < (thin === "y" ? (bottom + top) / 2 : 0) ? 1 : -1;
  const inset = faceAt(mate, ...end) + sign * camInset;
  // The housing needs 8 of board on both sides of its centre along the joint's normal. Without
  // that room only the housing is left out; the holes in face and end are still marked.
  const hasRoom = holds(mate, axis, inset, 8);
  const spots = {
    face: onFace(side, [axis, sign], at),
    end: onFace(mate, end, at),
    housing: hasRoom ? onFace(mate, [thin, inward], { ...at, [axis]: inset }) : null,
  };
  addConnector(run, kind, spots, {
    types,
    fields: { ...provisional, ...(kind === "biscuit" && { slotAlong }) },
    housingFields: { faceNeedsVerification: true },
  });
}

/*
 * Decides which panels are grooved and adds a marker to the run for each groove. Carcass panels,
 * the full back of a 90° unit and the panels of a diagonal unit get a groove for the thin
 * hardboard back, at a z derived from where that back lies. LED grooves follow from the placements
 * stored on the item, for every kind of unit. All of them end in the same function, which drops
 * very short grooves and writes the operation.
 */
import { type Axis, middleOn, type Point3 } from "../../elements/geometry";
import {
  faceAxis,
  ledProfile,
  ledStripBox,
  readLedPlacements,
} from "../../elements/parts/ledPlacements";
import { clamp } from "../../shell/arithmetic";
import { isCorner90, isDiagonal, isSink, isTall, isUpper } from "../cncItem";
import { isDrawerBottom } from "../joints/joiningPanels";
import { isBetween, leastBy } from "../measures";
import {
  fromOwnFrame,
  holds,
  isFlatIn,
  isNamed,
  markerOffset,
  onFace,
  overlap,
  type PartBox,
  type Sign,
  sideName,
  thirdAxis,
  wholeRange,
} from "../partBox";
import { type Groove, unverified } from "./cncMarker";
import { findHardboard } from "./corner/roomCornerParts";
import type { PreviewRun } from "./previewRun";

export const rearGroove = { type: "rear_groove", width: 4, depth: 11 } as const;

export function addGrooveMarker(
  run: PreviewRun,
  part: PartBox,
  { center, ...groove }: Groove & { center: Point3 },
): void {
  const { type, width, depth, length } = groove;
  // A rear groove is 8 mm shorter than its panel, so a panel of 20 mm or less gets none.
  if (length <= 12) return;
  run.markers.push({
    position: center,
    look: { figure: "groove", groove },
    operation: {
      type,
      width,
      depth,
      length,
      partName: part.name,
      previewOnly: true,
      ...unverified,
      reference: grooveReference(run, type),
    },
  });
}

function grooveReference({ item }: PreviewRun, type: Groove["type"]): string {
  if (type === "led_groove") return "LED profil: 17 mm širina, 8 mm dubina";
  return item.chestMount === "wall"
    ? "Kanal za leđa: os 20 mm od stražnjeg ruba, 4 mm širina, 11 mm dubina"
    : "Utor za leđa: 4 mm od stražnjeg ruba, 4 mm širina, 11 mm dubina";
}

export function addGrooves(run: PreviewRun): void {
  // A sink unit gets no carcass grooves, and a diagonal one has its own rule. A 90° unit passes
  // through the carcass rule for its sides and then gets the groove in its full back as well.
  if (isDiagonal(run.item)) addDiagonalGrooves(run);
  else if (!isSink(run.item)) for (const box of run.boxes) addCarcassGroove(run, box);
  if (isCorner90(run.item)) addFullBackGroove(run);
  addLedGrooves(run);
}

/** The groove stops 4 mm before both ends of its panel. */
function addRearGroove(run: PreviewRun, part: PartBox, face: [Axis, Sign], z: number): void {
  const [normalAxis, normalSign] = face;
  // The groove runs along the axis that is neither z nor the face's normal: upwards in a side,
  // across in a bottom or top.
  const axis = thirdAxis(normalAxis, "z");
  const center = onFace(part, face, { z }, 0.3).position;
  // A side 720 mm high gets a groove of 712 mm.
  const length = part.size[axis] - 8;
  addGrooveMarker(run, part, { ...rearGroove, axis, normalAxis, normalSign, center, length });
}

function addCarcassGroove(run: PreviewRun, box: PartBox): void {
  const { item } = run;
  // Strips less than 45 mm deep, drawer bottoms and drawer parts known by name never take the
  // carcass back.
  if (box.size.z < 45 || isDrawerBottom(box) || isNamed(box, /fds ?slim|ladic/)) return;
  if (isNamed(box, sideName) && isFlatIn(box, "x")) {
    // Tall units may have sides in several pieces, so there every outermost upright counts, not
    // just the two known sides. An inner upright gets no groove.
    const isOuter =
      box === run.left || box === run.right || (isTall(item) && isOutermost(run, box));
    const z = isOuter ? rearGrooveDepth(run, box, "side") : null;
    // A desk's pedestal stands beside the middle, with both of its sides.
    const isLeft = box === run.left || (box !== run.right && box.min.x < 0);
    // The groove belongs on the face towards the inside: +x on a left side, -x on a right one.
    if (z !== null) addRearGroove(run, box, ["x", isLeft ? 1 : -1], z);
    return;
  }
  const isFloor = isNamed(box, /strop|dno|podnica|donja ploča|gornja ploča/);
  const mayHaveGroove = isNamed(box, sideName) || (isFloor && item.chestMount !== "wall");
  if (!mayHaveGroove || !isFlatIn(box, "y") || isCorner90(item)) return;
  const isTop = isNamed(box, /strop|gornja/);
  // Where the back runs on past the top, the top has nothing to hold and stays without a groove.
  const backPassesTop = isUpper(item) || /MIC|OVEN|^HIGH_(FRIDGE|PANTRY)$/.test(item.model ?? "");
  const z = isTop && backPassesTop ? null : rearGrooveDepth(run, box, "horizontal");
  if (z !== null) addRearGroove(run, box, ["y", isTop ? -1 : 1], z);
}

/**
 * The outer limits come from uprights 15 to 22 mm thick and over 300 mm high; a board within 1 mm
 * of either limit is outermost.
 */
function isOutermost({ boxes }: PreviewRun, box: PartBox): boolean {
  const isBoard = ({ size }: PartBox) => isBetween(size.x, 15, 22);
  const uprights = boxes.filter((other) => isBoard(other) && other.size.y > 300);
  const [left, right] = wholeRange(uprights, "x");
  return isBoard(box) && (Math.abs(box.min.x - left) <= 1 || Math.abs(box.max.x - right) <= 1);
}

/** The z of the groove that takes the hardboard back; null when no back reaches the panel. */
export function rearGrooveDepth(
  { item, boxes, settings }: PreviewRun,
  box: PartBox,
  kind: "side" | "horizontal",
): number | null {
  const isWardrobe = item.model?.startsWith("WARDROBE");
  // In these units any thin board of sufficient size can be the back; elsewhere its name must say
  // so too.
  const anyName = isUpper(item) || isTall(item) || isWardrobe;
  const [along, across] = kind === "side" ? (["y", "x"] as const) : (["x", "y"] as const);
  // The back must run along enough of the panel and also lie close to it. Apart from sides of tall
  // units, enough is more than 55 % of the shorter one: a back 700 mm high beside a 720 mm side
  // must share over 385 mm.
  const reachesPanel = (back: PartBox) => {
    // The back of a tall unit comes in several short pieces.
    const leastOverlap =
      kind === "side" && isTall(item) ? 40 : 0.55 * Math.min(back.size[along], box.size[along]);
    // Close means one pair of matching edges within 35 mm, or a gap of no more than 3 mm between
    // the two.
    const liesByIt =
      Math.abs(back.min[across] - box.min[across]) <= 35 ||
      Math.abs(back.max[across] - box.max[across]) <= 35 ||
      overlap(back, box, across) >= -3;
    return overlap(back, box, along) > leastOverlap && liesByIt;
  };
  const backs = boxes.filter(
    (back) =>
      back !== box &&
      isBetween(back.size.z, 1, 6) &&
      Math.min(back.size.x, back.size.y) >= 100 &&
      (anyName || isNamed(back, /leđa|leda|lesonit|back/)) &&
      reachesPanel(back),
  );
  // Of several candidates, the one whose rear face is nearest to the panel's rear edge wins.
  const back = leastBy(backs, ({ max }) => Math.abs(max.z - box.max.z));
  if (!back) return null;
  // Here the groove goes to the rear edge, wherever the back is drawn. The clamp then leaves its
  // middle 2 mm inside, half the groove's width: with the edge at 280 the middle is 278 and the
  // groove covers 276 to 280.
  const atRearEdge = isWardrobe || (settings.hanger === "lama" && isUpper(item) && box.size.z > 45);
  return clamp(atRearEdge ? box.max.z : middleOn(back, "z"), box.min.z + 2, box.max.z - 2);
}

function addFullBackGroove(run: PreviewRun): void {
  const backs = run.boxes.filter(
    (box) =>
      isNamed(box, /pun[aio]? leđ|full.back/) &&
      isBetween(box.size.x, 16, 26) &&
      box.size.z > 120 &&
      box.size.y > 150,
  );
  // The board furthest towards +x is the one along the wall.
  const back = leastBy(backs, ({ max }) => -max.x);
  const hardboard = findHardboard(run.boxes);
  if (!back || !hardboard) return;
  // The groove follows the hardboard's middle but stays at least 4 mm from the back's edges.
  addRearGroove(
    run,
    back,
    ["x", -1],
    clamp(middleOn(hardboard, "z"), back.min.z + 4, back.max.z - 4),
  );
}

function addDiagonalGrooves(run: PreviewRun): void {
  const hardboard = findHardboard(run.boxes);
  if (!hardboard) return;
  const z = middleOn(hardboard, "z");
  for (const box of run.boxes) {
    const { size } = box;
    // Only uprights that the hardboard's plane passes through are grooved, whatever their names.
    if (size.y > 150 && isBetween(size.x, 12, 26) && size.z > 100 && holds(box, "z", z, 2)) {
      // The side of x = 0 on which a panel begins decides its inner face.
      addRearGroove(run, box, ["x", box.min.x < 0 ? 1 : -1], z);
    }
  }
}

function addLedGrooves(run: PreviewRun): void {
  for (const placement of readLedPlacements(run.item)) {
    const { partKey, face, axis } = placement;
    const part = run.boxes.find(({ id }) => id === partKey);
    // A groove is drawn along the element's axes, which a turned panel doesn't share.
    if (!part || Math.abs(part.own.axes[axis][axis]) < 0.98) continue;
    const strip = ledStripBox(placement, part.own.size);
    const normalAxis = faceAxis(face);
    const normalSign = face.endsWith("+") ? 1 : -1;
    // Measured from the panel's centre in its own frame: half the thickness plus the marker's
    // offset, so on an 18 mm panel 9 mm plus that offset. The strip supplies the other two
    // coordinates, and the sum is turned into the unit's frame below.
    const offFace = normalSign * (part.own.size[normalAxis] / 2 + markerOffset);
    addGrooveMarker(run, part, {
      type: "led_groove",
      width: ledProfile.profileWidth,
      depth: ledProfile.profileDepth,
      axis,
      normalAxis,
      normalSign,
      length: strip.size[axis],
      center: fromOwnFrame(part, { ...strip.centre, [normalAxis]: offFace }),
    });
  }
}

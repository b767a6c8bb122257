/*
 * Marks the connectors where the ends of carcass panels meet the inner faces of the left and right
 * sides. Both exported functions pair panels with whichever sides the run supplies, skip pairs
 * that don't touch, and hand the rest to addSideJoint, which works out the connectors and places
 * the markers. Ordinary panels are joined along the depth, the upright rails of sink units along
 * the height.
 */
import { middleOn } from "../../elements/geometry";
import { isRoomCorner, isSink } from "../cncItem";
import { isBetween } from "../measures";
import { commonRange, gapTo, holds, isNamed, overlap, wholeRange } from "../partBox";
import { addSideJoint, type SideJoint } from "./addSideJoint";
import { unverified } from "./cncMarker";
import type { PreviewRun } from "./previewRun";

function selectedSides({
  left,
  right,
}: PreviewRun): Pick<SideJoint, "hand" | "side" | "innerFace">[] {
  return [
    ...(left ? [{ hand: "left", side: left, innerFace: ["x", 1] } as const] : []),
    ...(right ? [{ hand: "right", side: right, innerFace: ["x", -1] } as const] : []),
  ];
}

export function addCarcassJoints(run: PreviewRun): void {
  if (isRoomCorner(run.item)) return;
  const [front, rear] = wholeRange(run.joiningPanels, "z");
  for (const joint of selectedSides(run)) {
    for (const panel of run.joiningPanels) {
      // The gap is an absolute distance, so a panel that runs slightly into the side passes as
      // well as one that stops slightly short.
      if (gapTo(joint.side, ...joint.innerFace, panel) > 1.5) continue;
      // A side that is cut back for a GOLA profile is shorter than the bottom that meets it.
      const ends = commonRange(panel, joint.side, "z");
      if (ends[1] <= ends[0]) continue;
      // A rear rail is the mirror image of a front one: its screw is next to the outer edge.
      const isRearRail = panel.size.z <= 101 && middleOn(panel, "z") > (front + rear) / 2;
      // Connectors are measured from `from`, so swapping the ends mirrors them. With panels from z
      // 0 to 560, a rail from 460 to 560 has its middle at 510, behind 280, and is measured from
      // 560 forwards.
      const [from, to] = isRearRail ? ends.toReversed() : ends;
      addSideJoint(run, {
        ...joint,
        panel,
        axis: "z",
        from,
        to,
        housingSign: 1,
        offsets: { cam_bolt_pilot: -0.6, cam_bolt_channel: -0.6, cam_housing: 2 },
      });
    }
  }
}

/** The upright rails that replace a sink unit's back. */
export function addSinkRailJoints(run: PreviewRun): void {
  if (!isSink(run.item)) return;
  const rails = run.boxes.filter(
    (box) =>
      isNamed(box, /leđa sudopera|zadnji veznik/) &&
      isBetween(box.size.y, 80, 320) &&
      box.size.x > 150 &&
      isBetween(box.size.z, 10, 35),
  );
  for (const rail of rails) {
    // Only a rail named as the sink's back loses the biscuits below its middle; for the others the
    // limit is the lower edge, which excludes nothing on the rail.
    const biscuitsFrom = isNamed(rail, /leđa sudopera/) ? middleOn(rail, "y") : rail.min.y;
    for (const joint of selectedSides(run)) {
      const { side } = joint;
      const meets =
        gapTo(side, ...joint.innerFace, rail) <= 2 &&
        overlap(side, rail, "y") - 2 * 25 >= 40 &&
        holds(side, "z", middleOn(rail, "z"), 5);
      if (!meets) continue;
      addSideJoint(run, {
        ...joint,
        panel: rail,
        axis: "y",
        from: rail.min.y,
        to: rail.max.y,
        housingSign: 1,
        // Runs for each operation on either board. Null drops a hole within 5 of the board's top
        // or bottom, and a through hole gets the side's thickness plus 2 as its depth.
        complete(operation, part, y) {
          const isSlot = operation.type === "biscuit_slot";
          if (!holds(part, "y", y, 5) || (isSlot && y < biscuitsFrom)) return null;
          return {
            ...operation,
            ...unverified,
            ...(operation.through && { depth: side.size.x + 2 }),
            ...(isSlot && { slotAlong: "vertical" }),
          };
        },
      });
    }
  }
}

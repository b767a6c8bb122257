import { type Axis, axes } from "../../elements/geometry";
import { type CncItem, isCorner90 } from "../cncItem";
import type { NormalisedCncSettings } from "../cncSettings";
import { biscuitDepth } from "../joints/sideJointProfile";
import { isBetween } from "../measures";
import { type CarcassSide, type FaceSpot, holds, onFace, opposite, type PartBox } from "../partBox";
import type { CncMarker, RuleOperation } from "./cncMarker";

/** The input of all marker rules for one element, and the list to which they add. */
export interface PreviewRun {
  item: CncItem;
  settings: NormalisedCncSettings;
  boxes: readonly PartBox[];
  /** The bottoms, tops and rails that join the sides. */
  joiningPanels: readonly PartBox[];
  left: PartBox | null;
  right: PartBox | null;
  /** The sides that take hardware: `left`, `right` and those of a top unit behind the same doors. */
  carcassSides: readonly CarcassSide[];
  markers: CncMarker[];
}

interface MarkerOptions {
  shape?: "round" | "slot";
  /** The marker follows its part when a door opens. */
  attached?: boolean;
}

export function addCncMarker(
  run: PreviewRun,
  spot: FaceSpot,
  operation: RuleOperation,
  { shape = "round", attached = false }: MarkerOptions = {},
): void {
  const { part, position, normal } = spot;
  if (isCorner90(run.item) && liesInNotch(spot)) return;
  const diameter = Math.max(1, operation.diameter || 5);
  const axis = axes.find((candidate) => Math.abs(normal[candidate]) > 0.95);
  const isThroughScrew =
    diameter === 5 &&
    (operation.through || /screw_through|corner90_back_screw/.test(operation.type));
  let { depth } = operation;
  if (isThroughScrew && axis && isBetween(part.size[axis], 10, 30)) {
    depth = Math.max(depth ?? 0, part.size[axis] + 2);
    const exit = onFace(part, [axis, opposite(normal[axis] > 0 ? 1 : -1)], position, 0.75);
    run.markers.push({
      position: exit.position,
      look: { figure: "exitRing", normal: exit.normal },
    });
  }
  run.markers.push({
    position,
    look:
      shape === "slot"
        ? { figure: "slot", normal, axis: slotAxis(axis, operation), depth: depth ?? biscuitDepth }
        : { figure: "hole", normal, diameter, depth: depth ?? 0 },
    operation: {
      ...operation,
      depth,
      partName: part.name,
      drilledOn: part.name,
      ...(!run.boxes.includes(part) && { onTopUnit: true }),
      previewOnly: true,
      shape: shape === "slot" ? "Lamello utor" : "otvor",
      position,
    },
    ...(attached && { attachedTo: part }),
  });
}

function slotAxis(normalAxis: Axis | undefined, { slotAlong }: RuleOperation): Axis {
  if (slotAlong === "vertical") return normalAxis === "y" ? "z" : "y";
  return normalAxis === "x" ? "z" : "x";
}

/** True for a spot in the cut-out corner of an L-shaped panel, or closer to it than `clearance`. */
export function liesInNotch({ part, position }: FaceSpot, clearance = -0.01): boolean {
  const corner = part.armEnds;
  return !!corner && position.x < corner.x + clearance && position.z > corner.z - clearance;
}

export const onInnerFace = ({ part, normalSign }: CarcassSide, y: number, z: number): FaceSpot =>
  onFace(part, ["x", normalSign], { y, z });

/** A point outside the side is dropped. */
export function addSidePanelHole(
  run: PreviewRun,
  side: CarcassSide,
  { y, z }: { y: number; z: number },
  operation: RuleOperation,
): void {
  if (holds(side.part, "y", y) && holds(side.part, "z", z)) {
    addCncMarker(run, onInnerFace(side, y, z), operation);
  }
}

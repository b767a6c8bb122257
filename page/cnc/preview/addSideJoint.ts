import { type Axis, middleOn } from "../../elements/geometry";
import type { Side } from "../../shell/project/projectRecord";
import {
  camInset,
  type JointOperation,
  type JointOperationType,
  sideJointProfile,
} from "../joints/sideJointProfile";
import { roundTo } from "../measures";
import {
  faceAt,
  holds,
  markerOffset,
  onFace,
  opposite,
  type PartBox,
  type Sign,
  thirdAxis,
} from "../partBox";
import type { RuleOperation } from "./cncMarker";
import { addCncMarker, type PreviewRun } from "./previewRun";

/** The end of a panel against the inner face of a side. */
export interface SideJoint {
  /** Which of the element's two joint modes applies. */
  hand: Side;
  side: PartBox;
  innerFace: readonly [Axis, Sign];
  panel: PartBox;
  /** The joint runs along this axis, from `from` to `to`; connectors are measured from `from`. */
  axis: Axis;
  from: number;
  to: number;
  /** The broad face of the panel that takes the cam housings. */
  housingSign: Sign;
  /** Distances from the face that differ from the usual ones. */
  offsets?: Partial<Record<JointOperationType, number>>;
  /** Completes an operation on `part` at this coordinate of `axis`; null leaves it out. */
  complete?(operation: JointOperation, part: PartBox, at: number): RuleOperation | null;
}

/** Markers in a panel's end lie just inside it, apart from those of the side that it touches. */
const endOffset = -0.15;

export function addSideJoint(run: PreviewRun, joint: SideJoint): void {
  const { hand, side, panel, axis, from, to, offsets = {} } = joint;
  const [normalAxis, sign] = joint.innerFace;
  const across = thirdAxis(axis, normalAxis);
  const length = roundTo(Math.abs(to - from), 3);
  const profile = sideJointProfile(length, run.settings[hand], hand, panel.size[across]);
  if (!profile) return;

  const mark = (operation: JointOperation, part: PartBox) => {
    const at = from + Math.sign(to - from) * operation.along;
    const onJoint = { [axis]: at, [across]: middleOn(panel, across) };
    if (!holds(part, axis, at) || !holds(part, across, onJoint[across])) return;
    const record = joint.complete ? joint.complete(operation, part, at) : operation;
    if (!record) return;
    const offset = offsets[operation.type];
    const end = [normalAxis, opposite(sign)] as const;
    let spot = onFace(panel, end, onJoint, offset ?? endOffset);
    if (part === side) spot = onFace(side, joint.innerFace, onJoint, offset ?? markerOffset);
    else if (operation.type === "cam_housing") {
      const inset = { [axis]: at, [normalAxis]: faceAt(panel, ...end) + sign * camInset };
      spot = onFace(panel, [across, joint.housingSign], inset, offset ?? markerOffset);
    }
    addCncMarker(run, spot, record, {
      shape: operation.type === "biscuit_slot" ? "slot" : "round",
    });
  };
  for (const operation of profile.sidePanelOperations) mark(operation, side);
  for (const operation of profile.joiningPanelOperations) mark(operation, panel);
}

/*
 * Describes the machining of one joint between a side panel and a joining panel, as two lists of
 * operations, one for each board. Positions come from the connector spacing, with clashing
 * connectors removed; a table of bores then says what each kind of connector needs in each board.
 * Both lists are built from the same positions, so the holes of a connector share one `along`
 * value. The results are dimensions and text, not coordinates on the side panel.
 */
import type { Side } from "../../shell/project/projectRecord";
import { roundTo } from "../measures";
import {
  byKind,
  type ConnectorKind,
  type ConnectorSpacing,
  connectorSpacing,
  withoutClashes,
} from "./connectorSpacing";

export type JointOperationType =
  | "screw_through"
  | "dowel_end"
  | "dowel_side"
  | "cam_housing"
  | "cam_bolt_channel"
  | "cam_bolt_pilot"
  | "biscuit_slot";

interface Bore {
  type: JointOperationType;
  diameter?: number;
  depth: number;
  width?: number;
  cutterDiameter?: number;
  face?: string;
  /**
   * A number is a distance in mm across the thickness of the panel; a text describes the line
   * where no number can be given yet.
   */
  axis: number | string;
  through?: boolean;
  direction?: string;
  insetFromMatingEnd?: number;
  profile?: string;
}

export interface JointOperation extends Bore {
  /** From the front edge of the joining panel. */
  along: number;
  reference: string;
  side: Side;
}

/** The holes and slots that join one side panel and one bottom, top or rail. */
export interface SideJointProfile extends Omit<ConnectorSpacing, "holes"> {
  side: Side;
  thickness: number;
  joiningPanelOperations: JointOperation[];
  sidePanelOperations: JointOperation[];
  warnings: string[];
  approvedForTrialExport: true;
  readyForMachine: false;
}

/** From the end of a panel to the centre of a Minifix housing. */
export const camInset = 24;
export const biscuitDepth = 12.3;

/**
 * Both lists run kind by kind in this order, and within a kind by position.
 */
const machiningOrder = ["screw", "dowel", "cam", "biscuit"] as const;

const camWarning =
  "Minifix: check the exact connector model and bore orientation before machine export. Trial export approved by user; validate connector model and drilling orientation on the machine.";
const biscuitWarning =
  "Lamello 20: nominal depth 12.3 mm with Ø100 × 4 mm disk cutter; validate tool and cutting path on the machine.";
const transferWarning =
  "Transfer to side panel height and CNC code require actual part coordinates and collision checks.";

/** `thickness` is the joining panel's. Null for a joint without a length. */
export function sideJointProfile(
  length: number,
  mode = "standard",
  side: Side = "left",
  thickness = 18,
): SideJointProfile | null {
  // The type already excludes other values, but data from outside the type checker can still reach
  // this.
  if (side !== "left" && side !== "right") throw new Error("Unknown cabinet side");
  const spacing = connectorSpacing(length, mode);
  if (!spacing) return null;
  const holes = withoutClashes(spacing.holes);
  // Counted again because `spacing.counts` still includes removed connectors: a 600 mm `dowel_cam`
  // joint is spaced with 5 dowels and keeps 4.
  const counts = Object.fromEntries(byKind(holes).map(([kind, { length }]) => [kind, length]));
  const bores = connectorBores(thickness);
  // One position can give several operations or none. Four dowels and three cams make 4 + 3 × 2 =
  // 10 operations in the joining panel and 4 + 3 = 7 in the side.
  const operationsIn = (panel: "joining" | "side") =>
    machiningOrder.flatMap((kind) =>
      (holes[kind] ?? []).flatMap((along) =>
        bores[kind][panel].map((bore) => ({
          ...bore,
          along,
          reference: "front edge of mating panel",
          side,
        })),
      ),
    );
  return {
    length,
    mode,
    side,
    thickness,
    counts,
    joiningPanelOperations: operationsIn("joining"),
    sidePanelOperations: operationsIn("side"),
    warnings: [
      ...(counts.cam ? [camWarning] : []),
      ...(counts.biscuit ? [biscuitWarning] : []),
      transferWarning,
    ],
    approvedForTrialExport: true,
    readyForMachine: false,
  };
}

function connectorBores(
  thickness: number,
): Record<ConnectorKind, Record<"joining" | "side", Bore[]>> {
  // The middle of the panel's end: 9 for a thickness of 18.
  const inEnd = { face: "mating end", axis: roundTo(thickness / 2, 1) };
  const inSide = { face: "inner side face", axis: "mid-thickness of mating panel" };
  const minifix = { profile: "Minifix 15 / 24 mm" };
  // `as const` keeps `type` a literal; as a plain string, the spread copies below would not fit
  // `Bore`.
  const slot = {
    type: "biscuit_slot",
    depth: biscuitDepth,
    width: 4,
    cutterDiameter: 100,
    profile: "Lamello br. 20",
  } as const;
  const screw: Bore = {
    type: "screw_through",
    diameter: 5,
    depth: thickness + 2,
    axis: inSide.axis,
    through: true,
    direction: "through side panel",
  };
  const housing: Bore = {
    type: "cam_housing",
    diameter: 15,
    depth: 14,
    face: "panel broad face",
    axis: inEnd.axis,
    insetFromMatingEnd: camInset,
    ...minifix,
  };
  // Screws have no bore in the joining panel. A dowel's two holes, 27 and 13 deep, add up to 40
  // mm.
  return {
    screw: { joining: [], side: [screw] },
    dowel: {
      joining: [{ type: "dowel_end", diameter: 8, depth: 27, ...inEnd }],
      side: [{ type: "dowel_side", diameter: 8, depth: 13, ...inSide }],
    },
    cam: {
      joining: [
        housing,
        { type: "cam_bolt_channel", diameter: 8, depth: 30, ...inEnd, ...minifix },
      ],
      side: [{ type: "cam_bolt_pilot", diameter: 5, depth: 12, ...inSide, ...minifix }],
    },
    biscuit: { joining: [{ ...slot, ...inEnd }], side: [{ ...slot, ...inSide }] },
  };
}

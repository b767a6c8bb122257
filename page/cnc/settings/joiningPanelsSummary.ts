/*
 * Describes the joints between a cabinet's joining panels and its sides as texts for the settings.
 * joiningPanelsSummary first finds the carcass and reduces its panels to plain rounded measures,
 * or gives a message when there are none. describeJoint then takes one such panel, a side and a
 * joint mode, and derives connectors and drilling operations from the joint length stored for that
 * side.
 */
import { middleOn } from "../../elements/geometry";
import type { Side } from "../../shell/project/projectRecord";
import { type CncItem, isRoomCorner } from "../cncItem";
import {
  byKind,
  type ConnectorKind,
  connectorSpacing,
  withoutClashes,
} from "../joints/connectorSpacing";
import { findCarcass } from "../joints/joiningPanels";
import {
  type JointOperation,
  type JointOperationType,
  sideJointProfile,
} from "../joints/sideJointProfile";
import { roundTo } from "../measures";
import { overlap, type PartBox } from "../partBox";

interface SummaryPanel {
  id: string;
  name: string;
  length: number;
  thickness: number;
  frontZ: number;
  /**
   * Height of the panel's middle, which the title shows as the axis: a bottom from 100 to 118 mm
   * gives 109.
   */
  y: number;
  /** How much of its end meets each side: in a room corner, only the end of an arm. */
  jointLengths: Record<Side, number>;
}

export interface JoiningPanelsSummary {
  panels: SummaryPanel[];
  /** The reason why there are no panels; empty when there are some. */
  message: string;
}

/** `boxes` is null for an item that has no model in the scene. */
export function joiningPanelsSummary(
  item: CncItem,
  boxes: readonly PartBox[] | null,
): JoiningPanelsSummary {
  if (!boxes) return { panels: [], message: "3D konstrukcija elementa nije dostupna." };
  const { panels, sides, joins, selected } = findCarcass(item, boxes);
  if (panels.length === 0) {
    // Names the sides and at most five candidate panels with their X ranges, so that the user can
    // see which parts failed to touch.
    const message = `Nije potvrđen dodir stvarnih spojnih ploča s obje stranice. Bočne (${sides.length}): ${ranges(sides)}. Ploče: ${ranges(joins.slice(0, 5))}. CNC operacije nisu generirane.`;
    return { panels: [], message };
  }
  // A room corner uses its arm lengths; when the panel has no arm ends, the || falls back to the
  // overlap with each side, as for other cabinets.
  const describe = (panel: PartBox): SummaryPanel => ({
    id: panel.id,
    name: panel.name || "Spojna ploča",
    length: roundTo(panel.size.z, 1),
    thickness: roundTo(panel.size.y, 1),
    frontZ: panel.min.z,
    y: roundTo(middleOn(panel, "y"), 1),
    jointLengths: (isRoomCorner(item) && armLengths(panel)) || {
      left: commonLength(panel, selected?.left),
      right: commonLength(panel, selected?.right),
    },
  });
  return { panels: panels.map(describe), message: "" };
}

/**
 * Without a selected side the panel is compared with itself, so its own extent along z stands in.
 */
const commonLength = (panel: PartBox, side?: PartBox | null) =>
  roundTo(overlap(panel, side ?? panel, "z"), 1);

/**
 * The left arm is measured along z and the right one along x. With min.z at -270 and armEnds.z at
 * 270 the left joint is 540 mm long.
 */
const armLengths = ({ armEnds, min, max }: PartBox) =>
  armEnds && { left: roundTo(armEnds.z - min.z, 1), right: roundTo(max.x - armEnds.x, 1) };

const ranges = (boxes: readonly PartBox[]) =>
  boxes
    .map(({ name, min, max }) => `${name}: X ${min.x.toFixed(1)}..${max.x.toFixed(1)}`)
    .join("; ") || "nema";

const connectorLabels: Record<ConnectorKind, string> = {
  screw: "Vijak 4×50",
  biscuit: "Lamello",
  dowel: "Tipl",
  cam: "Ekscentar",
};

const operationLabels: Record<JointOperationType, string> = {
  screw_through: "Vijak · stranica",
  dowel_end: "Tipl · spojni dio",
  dowel_side: "Tipl · stranica",
  cam_housing: "Ekscentar Ø15 · spojni dio",
  cam_bolt_channel: "Kanal ekscentra · spojni dio",
  cam_bolt_pilot: "Prihvat vijka · stranica",
  biscuit_slot: "Lamello utor",
};

/** The texts that describe the joint of one panel with one side. */
export interface JointDescription {
  title: string;
  connectors: { count: string; positions: string }[];
  panelOperations: string[];
  sideOperations: string[];
}

export function describeJoint(panel: SummaryPanel, side: Side, mode?: string): JointDescription {
  const { name, thickness, y } = panel;
  const length = panel.jointLengths[side];
  // These are the holes left after clashes are removed, so the counts and positions in the text
  // match the drilling. The profile below gets the same length and mode, and a missing profile
  // gives empty operation lists.
  const holes = withoutClashes(connectorSpacing(length, mode)?.holes);
  const profile = sideJointProfile(length, mode, side);
  return {
    title: `${name} · spojni rub ${thickness} × ${length} mm · visina osi ${y} mm`,
    connectors: byKind(holes).map(([kind, positions]) => ({
      count: `${connectorLabels[kind]}: ${positions.length} kom`,
      positions: positions.length > 0 ? ` · ${positions.join(", ")} mm` : "",
    })),
    panelOperations: profile?.joiningPanelOperations.map(operationLine) ?? [],
    sideOperations: profile?.sidePanelOperations.map(operationLine) ?? [],
  };
}

function operationLine({
  type,
  along,
  diameter,
  width,
  depth,
  insetFromMatingEnd,
}: JointOperation): string {
  // An operation without a diameter is a slot and is described by its width: 8 gives "Ø8", a slot
  // 20 wide gives "20 mm utor". An inset of 0 is left out like a missing one.
  const size = diameter ? `Ø${diameter}` : `${width} mm utor`;
  const inset = insetFromMatingEnd ? ` · ${insetFromMatingEnd} mm od spoja` : "";
  return `${operationLabels[type]}: ${along} mm · ${size} · dubina ${depth} mm${inset}`;
}

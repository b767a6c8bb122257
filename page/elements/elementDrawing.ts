import type { Grain } from "../shell/project/projectRecord";
import type { EvaluatedPart } from "./families/custom/customRecords";
import type { PlanPoint, Point3 } from "./geometry";
import type { PartDefinition } from "./parts/partTags";

/**
 * An element's geometry, as plain records in the element's own frame: x across the width with 0
 * in the middle, y up, the front at -z. One renderer turns them into meshes, in this order; the order
 * gives every panel its slot, and with it the key under which its changes are stored.
 */
export interface ElementDrawing {
  nodes: DrawingNode[];
  /** Height of the element's frame above the item's own `y`: wall units hang at their elevation. */
  lift?: number;
  /** A wall unit's floor is raised by the double bottom below it. */
  extraFloor?: number;
  /** The nodes are in room coordinates: runs are laid out regardless of the item's position. */
  inRoom?: boolean;
  /** Snap points of a blind corner's filler. */
  cabinetSideAlignmentPoints?: Point3[];
}

export type DrawingNode =
  | BoxPanel
  | CornerPanel
  | ShapedPanel
  | NotchedSidePanel
  | GolaProfile
  | RoundBody
  | MarkedLine
  | DrawingGroup
  | FittedModel
  | EmbeddedModel
  | BlumModel
  | AxisProDrawer
  | MetaboxDrawer
  | ReservedSlots
  | LedStrip;

/** A drawn node that takes a slot and is a part of the element. */
export type Panel = BoxPanel | CornerPanel | ShapedPanel | NotchedSidePanel | GolaProfile;

export type PanelMaterial =
  | { decor: string; grain?: Grain; tint?: string }
  | { base: "dark" | "back" | "cabinetBottom" | "glass" | "led" | "bulb" }
  | { color: string; metalness?: number; roughness?: number; doubleSided?: boolean };

/** A panel's identity and role; all of it is copied into the mesh's tag. */
export interface PanelMarks {
  /**
   * Name of the part-list line that this panel is. Panels of one name take that line's copies in
   * drawing order. A panel without a line (drawer-box sides, profiles, glass frames) is never cut.
   */
  line?: string;
  /** What the board is, where its line's name also tells how the settings make it. */
  kind?: string;
  /** The line's index in the expanded list, for lines that name and size don't distinguish. */
  lineIndex?: number;
  /** "front": fronts get handles, whatever decor they have. */
  role?: "front" | "fixedFront";
  /** Own key, type and name where the family states them; else the element's template gives them. */
  definition?: PartDefinition;
  partName?: string;
  /** The name shown to the user instead of the list's name. */
  displayName?: string;
  /** It takes no slot and carries no tag: nothing about it can be changed. */
  untagged?: boolean;
  technicalRole?: string;
  cncStructuralRole?: string;
  cncCorner90Door?: "left" | "right";
  cncDiagonalDoor?: boolean;
  cabinetSideAlignment?: boolean;
  worktopCutPart?: string;
  wardrobeDrawerIndex?: number;
  /** How far a front's upper edge falls under a slope; handles and locks stay below it. */
  slopeDrop?: number;
}

export interface BoxPanel extends PanelMarks {
  type: "box";
  size: Point3;
  centre: Point3;
  /** Degrees about x, y and z. */
  turn?: Point3;
  /** A shaped part of a custom element, drawn instead of the box; `detail` below 1 coarsens its bends. */
  body?: { part: EvaluatedPart; detail: number };
  material: PanelMaterial;
}

/** Bottom, top or shelf of a room-corner unit: an L, or a rectangle with one corner cut off. */
export interface CornerPanel extends PanelMarks {
  type: "corner";
  outline: "L" | "diagonal";
  width: number;
  depth: number;
  /** Depth of the arm along -z. */
  legDepth: number;
  /** Width of the arm along +x. */
  legWidth: number;
  thickness: number;
  /** Height of the lower face. */
  baseY: number;
  /** The middle of its blank, where that is not the element's. */
  offset?: PlanPoint;
  material: PanelMaterial;
}

/** A plate of any outline: worktop at a diagonal corner, sloping side, mirror. */
export interface ShapedPanel extends PanelMarks {
  type: "shape";
  /** Where the outline lies: "floor" (x, z), "front" (x, y) or "side" (z, y). */
  plane: "floor" | "front" | "side";
  outline: readonly (readonly [number, number])[];
  holes?: readonly ShapedPanel["outline"][];
  thickness: number;
  /** Where the thickness begins on the third axis; it grows from there. */
  from: number;
  /** On the floor plane: degrees by which the decor is turned about the vertical axis. */
  decorTurn?: number;
  material: PanelMaterial;
}

export interface NotchedSidePanel extends PanelMarks {
  type: "notchedSide";
  x: number;
  /** Middle of the depth; 0 when absent. */
  z?: number;
  baseY: number;
  height: number;
  depth: number;
  /** Heights from the panel's lower edge. */
  notches: readonly { lo: number; hi: number }[];
  material: PanelMaterial;
}

export interface GolaProfile extends PanelMarks {
  type: "golaProfile";
  profile: "L" | "C";
  length: number;
  y: number;
  /** Front face. */
  z: number;
}

/** Legs, bars, wheels and bulbs: round about one axis, or a ball. No part of any list. */
export interface RoundBody {
  type: "round";
  centre: Point3;
  radius: number;
  /** Instead of a cylinder: points as distance from the axis and place along it. */
  profile?: readonly (readonly [number, number])[];
  /** Absent: a ball. */
  length?: number;
  axis?: "x" | "y" | "z";
  material: PanelMaterial;
  technicalRole?: string;
}

/** A thin line on the element, such as a contour that is marked for cutting. */
export interface MarkedLine {
  type: "line";
  points: readonly Point3[];
  color: string;
}

/** A part of the element that moves, or only a frame of its own. */
export interface DrawingGroup {
  type: "group";
  at: Point3;
  /** Degrees about the vertical axis. */
  turn?: number;
  turnZ?: number;
  movement?: Movement;
  children: DrawingNode[];
}

export type Movement =
  | { kind: "door"; openAngleRad: number; closedAngleRad?: number; openAxis?: "x" | "y" }
  /** A later group of the same `drawerIndex` adds its children to the same drawer. */
  | { kind: "drawer"; drawerIndex?: number }
  | { kind: "sliding"; closedX: number; openX: number };

/** A model file stretched into a box. */
export interface FittedModel {
  type: "model";
  url: string;
  size: Point3;
  centre: Point3;
  material?: PanelMaterial;
  /** Its edges are drawn like a panel's; for models that are a whole element. */
  outlined?: boolean;
}

/** A fitting of a custom element, stretched into its box. */
export interface EmbeddedModel {
  type: "embeddedModel";
  name: string;
  source: { dataUrl: string } | { refusal: string };
  size: Point3;
  centre: Point3;
  /** Degrees about x, y and z. */
  turn: Point3;
}

export interface BlumModel {
  type: "blum";
  article: string;
  datum: Point3;
  mirrorX?: boolean;
  flipDepth?: boolean;
  centerOnDatum?: boolean;
  rotationZRad?: number;
  /** Colour of the metal; without one it is plain. */
  drawerFinish?: string;
}

/** The drawer that the AXIS PRO catalogue shows; its panels' slots are kept free. */
export interface AxisProDrawer {
  type: "axisPro";
  drawerType: string;
  length: number;
  motion: "soft" | "push";
  inside: number;
  baseUnderside: number;
  frontZ: number;
  paint: PanelMaterial;
}

export interface MetaboxDrawer {
  type: "metabox";
  inside: number;
  length: number;
  baseY: number;
  z: number;
  heightType: string;
  finish: string;
}

/** Slots that are used up without a panel, so that later parts keep their keys. */
interface ReservedSlots {
  type: "slots";
  count: number;
}

export interface LedStrip {
  type: "led";
  /** -1: at -x. */
  side: -1 | 1;
  width: number;
  height: number;
  depth: number;
  baseY: number;
}

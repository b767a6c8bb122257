import type { CncSettings } from "../../cnc/cncSettings";
import type { EdgeTapeSlots } from "../../elements/partListRecords";
import type { SupportSelection } from "../../elements/units/supports";
import type { CostBasis, OptimizerPrefs } from "../../production/cutting/optimizerRecords";
import type { MeasureGuide } from "../../workspace/guides";
import type { SketchShape } from "../../workspace/sketches";

/** The one open project, stored whole as JSON. Sizes and positions are millimetres, angles degrees. */
export interface ProjectRecord {
  /** Given at the first commit; a project that was never stored has none. */
  id?: string;
  name: string;
  /** Id of the selected item. */
  selected: string | null;
  /** Elements and room objects in the order of their creation. */
  items: ProjectItem[];
  defaults?: ProjectDefaults;
  guides?: MeasureGuide[];
  sketchShapes?: SketchShape[];
  optimizerPrefs?: OptimizerPrefs;
  optimizerCostBasis?: CostBasis | null;
}

interface ProjectDefaults {
  corpusMaterial: string;
  frontMaterial: string;
  roomLength: number;
  roomWidth: number;
  roomHeight: number;
  wallDepth: number;
}

/** Change of one part of one element; it is kept under the part's key. */
export interface PartOverride {
  hidden?: boolean;
  w?: number;
  h?: number;
  d?: number;
  x?: number;
  y?: number;
  z?: number;
  anchorX?: string;
  anchorY?: string;
  anchorZ?: string;
  edgeTapes?: Partial<EdgeTapeSlots>;
  /** Read with `readPanelCuts`. */
  fxHoles?: unknown[];
}

/** The fields that an item of any type may have. */
export interface ItemFields {
  id: string;
  name?: string;
  model?: string;
  /** Reference point in the floor plane; runs that lay themselves have none at first. */
  x?: number;
  z?: number;
  /** Lift above the floor. */
  y?: number;
  /** Turn about the vertical axis, counter-clockwise seen from above. */
  rotation?: number;
  rotationX?: number;
  rotationZ?: number;
  flipX?: boolean;
  flipY?: boolean;
  flipZ?: boolean;
  width?: number;
  height?: number;
  depth?: number;
  elevation?: number;
  partOverrides?: Record<string, PartOverride>;
  /** Read with `readLedPlacements`. */
  ledPlacements?: unknown[];
  cncSettings?: CncSettings;
  groupTemplateId?: string;
  groupSchemaVersion?: number;
  placementWallId?: string;
}

export type Grain = "vertical" | "horizontal";
export type Side = "left" | "right";
export type DbsSide = "none" | "left" | "right" | "both";
export type GolaKind = "none" | "L" | "C";

/** The handles and locks that the user chose for an element's fronts. */
export interface HandleChoice {
  handleModel?: string;
  handleColor?: string;
  handleSpacing?: number | string;
  handleOrientation?: "horizontal" | "vertical";
  handleHPosition?: "left" | "center" | "right";
  handleVPosition?: "top" | "center" | "bottom";
  handleOffsetX?: number;
  handleOffsetY?: number;
  pedestalLock?: string;
  drawerDoorLock?: string;
  vtSimpleLock?: string;
  vtLockReference?: string;
}

/** A piece of furniture with a carcass: a kitchen unit. Wardrobes and chests extend it in their folders. */
export interface CabinetItem extends ItemFields, HandleChoice {
  type: "cabinet";
  x: number;
  z: number;
  width: number;
  height: number;
  depth: number;
  legHeight?: number;
  corpusMaterial?: string;
  frontMaterial?: string;
  frontGrain?: Grain;
  frontStyle?: "solid" | "alu" | "none";
  /** "B": bottom and top lie under and over the sides. */
  corpusConstruction?: "A" | "B";
  shelfType?: "corpus" | "glass";
  shelfCount?: number;
  doorCount?: number;
  opening?: Side;
  openingType?: string;
  accessory?: "none" | "basket" | "column" | "rod" | "lift";
  /** Decorative side panel. "left" is at local +x. */
  dbsSide?: DbsSide;
  dbsThickness?: number;
  dbsWidth?: number;
  dbsIncludeTop?: boolean;
  dbsOrientationVersion?: number;
  cornerOrientationVersion?: number;
  ledSide?: DbsSide;
  // drawers
  drawerSystem?: string;
  drawerLength?: number;
  drawerColor?: string;
  drawerCount?: number;
  shallowDrawerType?: string;
  deepDrawerType?: string;
  fdsOpening?: string;
  fdsShallowType?: string;
  fdsDeepType?: string;
  // corner units
  nominalWidth?: number;
  nominalDepth?: number;
  leftDepth?: number;
  rightDepth?: number;
  sideDepth?: number;
  fixedFrontWidth?: number;
  cornerFillerFrontWidth?: number;
  cornerFillerConnection?: number;
  cornerFillerInternalJoin?: string;
  cornerFillerCarcassJoin?: string;
  /** Before the filler was changed as a part. */
  cornerFillerFxOriginalWidth?: number;
  cornerSide?: Side;
  cornerDoorMode?: "fixed" | "two";
  // tall units
  lowerDoorHeight?: number;
  lowerHeight?: number;
  fridgeHeight?: number;
  ovenOpening?: number;
  microOpening?: number;
  topDoorType?: "classic" | "flap";
  interiorType?: "shelves" | "drawers" | "column";
  internalDrawerM?: number;
  internalDrawerD?: number;
  // flaps
  liftSystem?: string;
  hfArmClearance?: number;
  /** Weight of one front; 0 or absent: it is estimated. */
  frontWeightKg?: number;
  handleWeightKg?: number;
  /** Fittings for each flap. */
  hkxsSides?: number;
  // handle-less profiles; "left" is at local -x
  /** Of both sides, in older projects; "mixed": each side has its own. */
  verticalGola?: GolaKind | "mixed";
  golaSide?: DbsSide;
  golaLeft?: GolaKind;
  golaRight?: GolaKind;
  golaColor?: string;
  ovenHorizontalGola?: string;
  /** The upright profiles to which an oven unit returns from the horizontal one. */
  golaBeforeHorizontal?: Pick<CabinetItem, "verticalGola" | "golaSide" | "golaLeft" | "golaRight">;
  // supports
  supportSelection?: SupportSelection;
}

export interface WallItem extends ItemFields {
  type: "wall";
  x: number;
  z: number;
  width: number;
  height: number;
  depth: number;
  wallColor?: string;
}

export interface OpeningItem extends ItemFields {
  type: "window" | "roomdoor";
  x: number;
  z: number;
  width: number;
  height: number;
  depth: number;
}

/** One straight piece of a worktop, plinth or double bottom, as the last layout left it. */
export interface RunSegment {
  /** Number of its row, from 1. */
  index?: number;
  length: number;
  depth?: number;
  /** Middle of the piece in the room. */
  x: number;
  z: number;
  /** Height of its lower face. */
  elevation?: number;
  rotation: number;
  /** Depths of a board with one corner cut off, at its left and right end. */
  arms?: { left: number; right: number };
  /** Only for a row that is cut into several pieces. */
  runIndex?: number;
  stockPieceIndex?: number;
}

export interface WorktopCutBlank {
  length: number;
  depth: number;
}

/** Blanks and outlines of a worktop over one diagonal corner unit. */
export interface DiagonalCutParts {
  main: WorktopCutBlank;
  patch: WorktopCutBlank | null;
  operations: { part: string; type: "contour_cut"; points: { x: number; z: number }[] }[];
  frontEdge: string;
}

export interface WorktopItem extends ItemFields {
  type: "worktop";
  thickness?: number;
  material?: string;
  autoLayout?: boolean;
  preserveSavedSegments?: boolean;
  segments?: RunSegment[];
  stockDepth?: number;
  stockLength?: number;
  diagonalCutParts?: DiagonalCutParts;
  leftAgainstWall?: boolean;
  rightAgainstWall?: boolean;
}

export interface PlinthItem extends ItemFields {
  type: "plinth";
  material?: string;
  autoLayout?: boolean;
  /** Only of a copy, to read its boards as they were saved. */
  preserveSavedSegments?: boolean;
  segments?: RunSegment[];
}

export interface DoubleBottomItem extends ItemFields {
  type: "doubleBottom";
  thickness?: number;
  material?: string;
  autoLayout?: boolean;
  segments?: RunSegment[];
  layoutWarnings?: string[];
}

export interface ApplianceItem extends ItemFields {
  type: "appliance";
  applianceId?: string;
}

export interface CatalogAccessoryItem extends ItemFields {
  type: "catalogAccessory";
  catalogModelId?: string;
  supplier?: string;
  supplierCode?: string;
  geometryRole?: string;
  /** Supplier code of what sits in a HOME BOX frame. */
  frameInsertCode?: string;
}

/**
 * The record of each item type. A family with a type of its own adds its record from its own folder,
 * by declaration merging: `declare module ".../projectRecord" { interface ItemRecords { … } }`.
 */
export interface ItemRecords {
  cabinet: CabinetItem;
  wall: WallItem;
  window: OpeningItem;
  roomdoor: OpeningItem;
  worktop: WorktopItem;
  plinth: PlinthItem;
  doubleBottom: DoubleBottomItem;
  appliance: ApplianceItem;
  catalogAccessory: CatalogAccessoryItem;
}

export type ProjectItem = ItemRecords[keyof ItemRecords];

export type ItemType = ProjectItem["type"];

export const defaultDecor = "W960 ST7";

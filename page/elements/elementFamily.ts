import type { StockSheet } from "../materials/stockSheet";
import type { CabinetItem, ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import type { FieldChecks } from "../shell/valueChecks";
import type { ElementDrawing } from "./elementDrawing";
import type { FieldGroups } from "./fields/formField";
import type { Point3 } from "./geometry";
import type { ElementPartList } from "./partListRecords";
import { storedCabinet } from "./storedFields";
import type { DecorativeSidePanelSpec } from "./units/decorativeSidePanels";

/** Everything a family may read besides its own item. */
export interface ElementContext {
  project: ProjectRecord;
  /** The strip that the saw trims off each edge of a sheet. */
  optimizerTrim: number;
  /** True when pieces of this material text keep their grain and may not be turned. */
  isGrainLocked(material: string): boolean;
  /** Looks up a neighbour's family. It is passed in because families may not import their own list. */
  familyOf(item: ProjectItem): ElementFamily | null;
}

/**
 * One kind of furniture. `panels` and `parts` take their sizes from the same layout function of the
 * family, so that the drawn boards are the cut boards.
 */
export interface ElementFamily<Item extends ProjectItem = ProjectItem> extends FamilyTraits {
  type: Item["type"];
  /** Model codes; absent for types without models. */
  models?: readonly string[];
  /**
   * Checks of the item's own fields, besides those of `storedItem`. An item from a file or the store
   * that fails one is set aside, so the members below can trust its type.
   */
  stored?: FieldChecks;
  /**
   * The 3D model as plain records. It may write the item's derived fields, as runs do. Like `parts`, it
   * reads nothing that can change besides its arguments: a model is kept while they stay the same.
   */
  panels(item: Item, context: ElementContext): ElementDrawing;
  /** A sentence for the user while the item has no model because of other elements. */
  whyNotShown?(item: Item): string | undefined;
  /** Runs before the project is stored or drawn, for changes that one element makes to others. */
  beforeRebuild?(context: ElementContext): void;
  /**
   * The line names from which stored part keys are formed, for a family whose list has since gained,
   * lost or renamed a line. Defaults to the names of `parts`.
   */
  keyNames?(item: Item, context: ElementContext): readonly string[];
  /** The boards to cut and the fittings to buy; null when there are neither. */
  parts(item: Item, context: ElementContext): ElementPartList | null;
  /** Its decorative side panels, where they aren't those of `plainSidePanels`. */
  sidePanels?(item: Item, context: ElementContext): DecorativeSidePanelSpec[];
  /** The stock that its parts are cut from, where that isn't the sheet of their decor. */
  stockSheet?(item: Item): StockSheet;
  /** The thickness of its long boards, for a family that splits them to the length of a sheet. */
  splitBoardThickness?(item: Item): number;
  /** The z of a side's front edge, to which neighbours snap. Defaults to the front of its depth. */
  sideFrontZ?(item: Item, side: -1 | 1): number;
  /** The fields of a new item, by the kind of its palette entry. */
  kinds?: Readonly<Record<string, Partial<Item>>>;
  /**
   * Completes a new item with values from the project, such as its decors or the size of the selected
   * element. Throws to refuse the item; the message is shown to the user.
   */
  create?(item: Item, project: ProjectRecord): Item;
  /** The fields of the element form, besides the name. */
  fields?(item: Item, context: ElementContext): FieldGroups<Item>;
  /** The form refuses entries that lead to one. A stored item that has one is built all the same. */
  shortage?(item: Item): Shortage | null;
  /** Fewer drawers than the chosen ones are built where no more fit. */
  drawerCounts?(item: Item, context: ElementContext): DrawerCounts;
  /** Replace the part overrides that the eraser and a drag write, for a family that stores its own parts. */
  hidePart?(item: Item, partKey: string): void;
  movePart?(item: Item, partKey: string, delta: Point3): void;
  /** True for an item that is derived from other elements and therefore can't be copied. */
  followsOthers?(item: Item): boolean;
}

export interface DrawerCounts {
  built: number;
  chosen: number;
}

/** A size that is too small for what the element must hold. */
export interface Shortage {
  /** What the size lacks, or the length of a handle that is too long, in millimetres. */
  missing: number;
  /** A sentence for the user. */
  refusal: string;
}

/** How general code treats the items of a family. An absent trait is false. */
export interface FamilyTraits {
  /** Its parts go to the cutting list. */
  isCut?: boolean;
  /** The part editor binds its parts to their lines by name and keeps hidden parts in its list. */
  isAssembly?: boolean;
  /** Its panels bring their own part definitions, or it has no parts: no group template is made. */
  hasNoTemplate?: boolean;
  /** Its `width`, `height` and `depth` don't describe its extent, so the closed model is measured. */
  isMeasured?: boolean;
  /** Its `width`, `height` and `depth` are its whole extent, whatever is attached to it. */
  hasOuterSizes?: boolean;
  /** Its `height` includes its legs. */
  heightIncludesLegs?: boolean;
  /** Its `depth` includes its fronts. */
  depthIncludesFronts?: boolean;
  /** It snaps to the corners of other such items when it is placed. */
  isSnappable?: boolean;
  /** The move and turn tools don't pick it up. */
  isImmovable?: boolean;
  /** A drag carries it along the walls: "on" their faces, or half "in" them. */
  liesOnWall?: "on" | "in";
  /** It consists of separate boards along rows of units. */
  isRun?: boolean;
  /** A kitchen unit that reaches through the worktop. */
  isTall?: boolean;
  /** A cabinet for a corner of the room, blind or with two arms. */
  isCorner?: boolean;
  /** It is made of metal tubes, which the technical drawing dimensions like boards. */
  isMetalFrame?: boolean;
  /** The technical drawing describes it as a table. */
  isTable?: boolean;
  /**
   * A new item that is not dropped anywhere is placed in the middle of the room, not at the camera's
   * target.
   */
  startsInRoomCenter?: boolean;
  /** A kitchen worktop is laid over it. */
  carriesWorktop?: boolean;
  /** A kitchen plinth is laid under it. */
  standsOnPlinth?: boolean;
}

/** The traits that all cabinets share. */
export const cabinetTraits = {
  isCut: true,
  isSnappable: true,
  startsInRoomCenter: true,
  stored: storedCabinet,
} satisfies Partial<ElementFamily>;

/**
 * The traits of worktops, plinths and double bottoms, which lie wherever their units are. Without
 * units they are neither drawn nor cut.
 */
export const runTraits = {
  isCut: true,
  isMeasured: true,
  isRun: true,
  followsOthers: () => true,
} satisfies Partial<ElementFamily>;

/** Palette entries of cabinets: the name, and whatever differs from the default cabinet of `newItem`. */
export type CabinetKinds = Readonly<Record<string, Partial<CabinetItem>>>;

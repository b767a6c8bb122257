import type { CabinetItem, ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import type { ElementDrawing } from "./elementDrawing";
import type { FieldGroups } from "./fields/formField";
import type { ElementPartList } from "./partListRecords";

/** What a family may ask beyond its own item. */
export interface ElementContext {
  project: ProjectRecord;
  /** Trim of the sheets, as the optimiser's form has it. */
  optimizerTrim: number;
  /** True when pieces of this material text keep their grain and may not be turned. */
  isGrainLocked(material: string): boolean;
}

/**
 * One kind of furniture. `panels` and `parts` take their sizes from the same layout function of the
 * family, so that what is drawn is what is cut.
 */
export interface ElementFamily<Item extends ProjectItem = ProjectItem> {
  type: Item["type"];
  /** Model codes; none for types without models. */
  models?: readonly string[];
  /** What is drawn. It may write the item's derived fields (runs lay themselves). */
  panels(item: Item, context: ElementContext): ElementDrawing;
  /** Runs once before any element is drawn: what one element changes in others. */
  beforeRebuild?(context: ElementContext): void;
  /**
   * Names of the list's lines as stored part keys are formed from them, for a family whose list has
   * since gained, lost or renamed a line. Without it they are the names of `parts`.
   */
  keyNames?(item: Item, context: ElementContext): readonly string[];
  /** What is cut and bought; null for what is neither. */
  parts(item: Item, context: ElementContext): ElementPartList | null;
  /** What the palette's entries create, by their kind. */
  kinds?: Readonly<Record<string, Partial<Item>>>;
  /** What the element form asks, besides the name. */
  fields?(item: Item, context: ElementContext): FieldGroups<Item>;
}

/** Palette entries of cabinets: the name, and whatever differs from the default cabinet of `newItem`. */
export type CabinetKinds = Readonly<Record<string, Partial<CabinetItem>>>;

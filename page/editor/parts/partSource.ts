import type { ElementContext } from "../../elements/elementFamily";
import type { PartTag } from "../../elements/parts/partTags";
import type { ProjectItem } from "../../shell/project/projectRecord";

/** The item that Fx edits. */
export interface EditedItem {
  item: ProjectItem;
  /** The tags of the parts that its model shows, in slot order. */
  parts: readonly PartTag[];
  context: ElementContext;
}

/** How Fx lists and changes the parts of one kind of item. The part editor only draws these records. */
export interface PartSource {
  serves(item: ProjectItem): boolean;
  /** A sentence above the tree. */
  note?: string;
  /** The entries of the part tree. Without any, Fx doesn't open. */
  entries(edited: EditedItem): PartEntry[];
  /** Null for an unknown part; the tree is shown instead. */
  form(edited: EditedItem, partKey: string): PartForm | null;
}

export interface PartEntry {
  partKey: string;
  name: string;
  /** Shown when the entry is open. */
  lines: readonly string[];
}

/** The operations change the item in place, or throw and leave it as it was. The caller commits. */
export interface PartForm {
  name: string;
  rows: readonly (readonly PartField[])[];
  offersLed: boolean;
  /** Takes the text of every field by its id, and returns the message for the user. */
  apply(texts: Readonly<Record<string, string>>): string;
  hide(): void;
  reset(): void;
}

export interface PartField {
  id: string;
  label: string;
  text: string;
  isNumber?: boolean;
  disabled?: boolean;
  /** Makes the field a select: the label of each value. */
  options?: Readonly<Record<string, string>>;
}

import type { Mesh } from "three";
import type { ProjectItem } from "../../shell/project/projectRecord";

/** What the 3D view asks of the element editor; the start connects it. */
export const editorActions = {
  /** Creates an element of a palette kind, at `workspace.nextElementDropPoint` when that is set. */
  addElement(_kind: string): void {},
  /** The parts of an element that can be changed one by one. */
  listEditableParts(_item: ProjectItem): readonly Mesh[] {
    return [];
  },
  /** Opens the element's form, or with `fx` the editing of its single parts. */
  openElementEditOverlay(_item: ProjectItem, _fx: boolean): void {},
  closeElementEditOverlay(): void {},
  /** Stores what stands in a size field of the form, with all refusals; false for any other field. */
  commitSizeField(_field: HTMLInputElement): boolean {
    return false;
  },
};

import type { ProjectItem, WallItem } from "../../shell/project/projectRecord";

/** The callbacks through which the 3D view reaches the element editor, one layer above it. */
export interface EditorActions {
  /**
   * Creates an element of a palette kind, at `workspace.nextElementDropPoint` when that is set. False
   * after a refusal, which it has shown.
   */
  addElement(kind: string, drawn?: Partial<WallItem>): boolean;
  /** Opens the element's form, or with `fx` the editing of its single parts. */
  openElementEditOverlay(item: ProjectItem, fx: boolean): void;
  closeElementEditOverlay(): void;
  /** Validates and stores the text of a size field of the form; false for any other field. */
  commitSizeField(field: HTMLInputElement): boolean;
  renderElementEditor(): void;
  renderPartEditor(): void;
}

/** Set once by `startWorkspace`, before any input reaches the 3D view. */
export let editorActions: EditorActions;

export function connectEditor(actions: EditorActions): void {
  editorActions = actions;
}

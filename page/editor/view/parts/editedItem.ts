/*
 * Finds the item that is open in Fx and bundles an item with its editable parts and the element
 * context for the part sources.
 */
import { elementContext } from "../../../elements/view/elementContext";
import { listEditableParts } from "../../../elements/view/rebuildScene";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { workspace } from "../../../shell/view/workspaceState";
import { itemById } from "../../../workspace/view/itemPoints";
import type { EditedItem } from "../../parts/partSource";

/** The item that Fx is open for. */
export const fxItem = (): ProjectItem | undefined => itemById(workspace.fxItemId);

/**
 * The parts are listed anew at each call, so a kept result can be outdated after an edit.
 */
export const editedItem = (item: ProjectItem): EditedItem => ({
  item,
  parts: listEditableParts(item).map(({ userData }) => userData),
  context: elementContext(),
});

import type { LineSegments } from "three";
import { highlightOutlineMaterial, outlineMaterial } from "../../../elements/view/baseMaterials";
import { elementModelOf } from "../../../elements/view/rebuildScene";
import { workspace } from "../../../shell/view/workspaceState";
import { itemById } from "../itemPoints";

let highlighted: ReadonlySet<string> = new Set();

/** Selected, hovered and targeted items have blue edges; a wall only while it is selected. */
export function updateOutlineColors(): void {
  const { currentProject, hoverItemId, snapCandidateId } = workspace;
  const wanted = new Set<string>();
  for (const id of [currentProject.selected, hoverItemId, snapCandidateId]) {
    const item = itemById(id);
    if (item && (item.type !== "wall" || item.id === currentProject.selected)) wanted.add(item.id);
  }
  for (const id of highlighted) if (!wanted.has(id)) paintOutlines(id, false);
  for (const id of wanted) if (!highlighted.has(id)) paintOutlines(id, true);
  highlighted = wanted;
}

/** After a rebuild: new models come with plain edges, kept ones with those they had. */
export function repaintOutlines(): void {
  for (const id of highlighted) paintOutlines(id, true);
  updateOutlineColors();
}

function paintOutlines(itemId: string, isHighlighted: boolean) {
  elementModelOf(itemId)?.traverse((object) => {
    if (!object.userData.isOutline) return;
    (object as LineSegments).material = isHighlighted ? highlightOutlineMaterial : outlineMaterial;
  });
}

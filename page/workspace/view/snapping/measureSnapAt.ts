/*
 * Previews in amber what a press would take at the pointer. A turning corner names the item before
 * the first hit does, a guide replaces the edges of the item's meshes, and a corner gives the
 * point before any edge or guide. The result replaces whatever the shared snap preview group held.
 */
import { Vector3 } from "three";
import type { Point3 } from "../../../elements/geometry";
import { workspace } from "../../../shell/view/workspaceState";
import { pickGuideLine } from "../guides/guideLines";
import { itemById } from "../itemPoints";
import { emptyGroup, markLine, markPoint } from "../sceneMarks";
import type { ScenePointer } from "../sceneTool";
import { pickItemCornerPoint, pickMeshEdge, pickTurningCorner } from "./screenPickers";

const amber = "#ffc400";

/** Shows which corner or edge a press would take. */
export function measureSnapAt(pointer: ScenePointer, withoutItemId: string | null = null): void {
  const { event, hits } = pointer;
  const corner = pickTurningCorner(event, 22);
  const hit = hits.find(({ object }) => object.userData.itemId !== withoutItemId);
  const item = itemById(corner?.itemId ?? hit?.object.userData.itemId);
  // A wall counts only while it is selected; over other walls and empty space just a guide can
  // show.
  const counts = item && (item.type !== "wall" || item.id === workspace.currentProject.selected);
  const guide = pickGuideLine(event, 14);
  if (!counts) {
    showMeasureSnapPreview(guide?.line, guide?.point);
    return;
  }
  const edge = guide ? { ...guide.line!, point: guide.point } : pickMeshEdge(event, item.id, 14);
  const vertex = corner ?? pickItemCornerPoint(event, item.id, 22);
  showMeasureSnapPreview(edge, vertex?.point ?? edge?.point);
}

/**
 * Without arguments this only clears the preview.
 */
export function showMeasureSnapPreview(
  edge: { a: Vector3; b: Vector3 } | null = null,
  point: Point3 | null = null,
): void {
  const { snapPreviewGroup } = workspace;
  emptyGroup(snapPreviewGroup);
  if (edge) snapPreviewGroup.add(markLine([edge.a, edge.b], amber, 55));
  // The higher order draws the ball over its line.
  if (point) snapPreviewGroup.add(markPoint(new Vector3(point.x, point.y, point.z), amber, 56));
}

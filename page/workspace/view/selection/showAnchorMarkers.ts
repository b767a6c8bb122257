/*
 * Refills the group of anchor markers for one item. The old markers go before anything is tested,
 * so a call without an item, or with a tool other than rotate active, leaves the group empty and
 * serves to remove them.
 */
import { Vector3 } from "three";
import type { Point3 } from "../../../elements/geometry";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { workspace } from "../../../shell/view/workspaceState";
import { isCabinet } from "../../itemFootprint";
import { addPoint } from "../../wallOutline";
import { envelopeCorners, itemAnchorPoints, meshSideAlignmentPoints } from "../itemPoints";
import { emptyGroup, markPoint } from "../sceneMarks";

/** Marks the points about which the rotate tool can turn the item; no other tool shows any. */
export function showAnchorMarkers(item: ProjectItem | undefined): void {
  const { anchorMarkerGroup, transformMode } = workspace;
  emptyGroup(anchorMarkerGroup);
  if (!item || transformMode !== "rotate") return;
  const points: Point3[] = [];
  const candidates = isCabinet(item)
    ? [...envelopeCorners(item), ...meshSideAlignmentPoints(item)]
    : itemAnchorPoints(item);
  for (const point of candidates) addPoint(points, point);
  // Order 30 draws the balls after the selection box, whose tint and edges have 27 and 28.
  anchorMarkerGroup.add(
    ...points.map(({ x, y, z }) => markPoint(new Vector3(x, y, z), "#168cff", 30)),
  );
}

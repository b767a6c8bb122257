import { Vector3 } from "three";
import type { Point3 } from "../../../elements/geometry";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { workspace } from "../../../shell/view/workspaceState";
import { snapCabinetSides, snapToFaces } from "../../placementSnap";
import { type WallFeatures, wallFeatureLines, wallFootprintOutline } from "../../wallOutline";
import { pickGuideLine } from "../guides/guideLines";
import { itemAnchorPoints, itemById, snapSurroundings } from "../itemPoints";
import type { ScenePointer } from "../sceneTool";
import { pickItemCornerPoint, pickMeshEdge, pickPoint, pickWallFeature } from "./screenPickers";

/** The points and lines of everything but the dragged item, gathered once for each drag. */
export interface AnchorTargets {
  anchors: { point: Point3; itemId?: string }[];
  walls: WallFeatures;
}

export function anchorTargets(draggedId: string): AnchorTargets {
  const { items } = workspace.currentProject;
  const ofItems = items
    .filter(({ id }) => id !== draggedId)
    .flatMap((item) => itemAnchorPoints(item).map((point) => ({ point, itemId: item.id })));
  const ofWalls = wallFootprintOutline(items, draggedId).points.map((point) => ({ point }));
  return { anchors: [...ofItems, ...ofWalls], walls: wallFeatureLines(items, draggedId) };
}

interface AnchorSnap {
  /** Where the grabbed point should land. */
  point: Point3 | null;
  /** The item that is snapped to. */
  itemId: string | null;
  /** The edge or guide under the pointer. */
  line: { a: Vector3; b: Vector3 } | null;
}

/** A point on another item's surface attracts the grabbed point from this far. */
const surfaceReach = 160;

/**
 * Finds the target under the pointer. Unless the drag is vertical, a face nearby wins over any point:
 * the item is then moved flush to it.
 */
export function snapDraggedAnchor(
  pointer: ScenePointer,
  item: ProjectItem,
  grabbed: Point3,
  { anchors, walls }: AnchorTargets,
  { isVertical, isLevel }: { isVertical: boolean; isLevel: boolean },
): AnchorSnap {
  const { event } = pointer;
  // A point far above is near only on screen: an item that stays level would jump to the place below it.
  const isInReach = ({ point }: { point: Point3 }) =>
    !isLevel || Math.abs(point.y - grabbed.y) <= surfaceReach;
  const anchor = pickPoint(event, anchors.filter(isInReach), 30);
  const onWall = pickWallFeature(event, walls, 30, 18);
  const exact = anchor ?? (onWall && isInReach(onWall) ? onWall : null);
  const hit = pointer.hits.find(({ object }) => object.userData.itemId !== item.id);
  const hitItem = itemById(hit?.object.userData.itemId);
  const furnitureId = hitItem && hitItem.type !== "wall" ? hitItem.id : null;
  const targetId = anchor?.itemId ?? hitItem?.id;
  const guide = hit ? null : (pickGuideLine(event, 14)?.line ?? null);
  const line = furnitureId ? pickMeshEdge(event, furnitureId, 14) : guide;

  if (!isVertical && snapToSurfaces(item, targetId)) {
    return { point: null, itemId: targetId ?? null, line };
  }
  const corner = furnitureId ? pickItemCornerPoint(event, furnitureId) : null;
  const onSurface = corner?.point ?? hit?.point;
  const isNear = onSurface && new Vector3().copy(onSurface).distanceTo(grabbed) <= surfaceReach;
  const point = exact?.point ?? (isNear ? onSurface : null);
  return { point, itemId: (point && targetId) ?? null, line };
}

function snapToSurfaces(item: ProjectItem, targetId: string | undefined): boolean {
  const around = snapSurroundings();
  if (snapToFaces(item, around, { radius: 85, targetId })) return true;
  return targetId !== undefined && snapCabinetSides(item, around, { radius: 160, targetId });
}

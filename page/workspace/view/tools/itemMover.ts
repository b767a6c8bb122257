import { Box3, type Mesh, type Object3D, Plane, type Ray, Vector3 } from "three";
import { familyOf } from "../../../elements/families";
import { hasAutoLayout } from "../../../elements/families/runs/leaveAutoLayout";
import { axes, type Point3, planDistance } from "../../../elements/geometry";
import { partOverrideOf, setPartOverride } from "../../../elements/parts/partOverrideRecords";
import { elementModelOf, listEditableParts } from "../../../elements/view/rebuildScene";
import { sixDecimals, toRadians } from "../../../shell/arithmetic";
import type { CabinetItem, PartOverride, ProjectItem } from "../../../shell/project/projectRecord";
import { isEditableTarget } from "../../../shell/view/dom";
import { workspace } from "../../../shell/view/workspaceState";
import { dominantAxis } from "../../axis";
import { isCabinet, itemVerticalRange } from "../../itemFootprint";
import { moveRefusal } from "../../moveRefusal";
import {
  frontToCarcass,
  type Obstacle,
  obstaclesFor,
  pushOutOfWalls,
  snapAlongsideCabinet,
  snapItem,
  standsInside,
} from "../../placementSnap";
import type { LocalBox } from "../../selectionEnvelope";
import { isTopUnit, stackOnWardrobe } from "../../stackOnWardrobe";
import { editorActions } from "../editorActions";
import { activeOperation, showOperationReadout } from "../input/operationReadout";
import {
  envelopeCorners,
  itemById,
  localMeshBounds,
  selectedItem,
  snapSurroundings,
} from "../itemPoints";
import { createMoveTool, type DragRecord, type Freedom } from "../moveTool";
import { commitEdit } from "../refreshWorkspace";
import { emptyGroup } from "../sceneMarks";
import { selectItem } from "../selection/selection";
import { showSelectionBox } from "../selection/showSelectionBox";
import { collectSnapMeshes } from "../snapping/snapPicker";
import type { SnapResult } from "../snapping/snapResult";
import { snapToMeasureLines } from "../snapping/snapToMeasureLines";
import { offsetBeforeWall, type PlaceOnWall, placeOnWall } from "./placeOnWall";

interface Target {
  itemId: string;
  /** In part editing: the part that is dragged, and how it was changed before. */
  partKey?: string;
  oldEdit?: PartOverride;
  /** The readout's Y button was pressed just before the drag. */
  isLifted?: boolean;
  /** Of a dragged cabinet. */
  obstacles?: Obstacle[];
  /** The item's box in its own frame, at the press. */
  body?: LocalBox | null;
  /** Of furniture and appliances, in the room at the press. */
  corners?: readonly Point3[];
  /** While it is drawn over a wall on which it can lie. */
  onWall?: PlaceOnWall | null;
}
type Drag = DragRecord & Target;

/** "Pomakni": drags elements, and in part editing single parts, by the point that was grabbed. */
export const itemMover = createMoveTool<Target>({
  view: () => ({
    element: workspace.renderer.domElement,
    camera: workspace.camera,
    controls: workspace.controls,
  }),
  enabled: () => workspace.transformMode === "translate" && workspace.activeDrawingTool === null,
  meshes(drag) {
    if (!drag) return collectSnapMeshes(workspace.pickableMeshes);
    return otherMeshes(drag);
  },
  pickGuide: snapToMeasureLines,

  /** What lies under the pointer is grabbed before a wall's edge near it. */
  grab(snap, { hits: [hit] }) {
    if (!snap?.mesh || !isOfWall(snap.mesh) || !hit || isOfWall(hit.object)) return snap;
    return { kind: "face", point: hit.point.clone(), mesh: hit.object as Mesh, hit };
  },

  resolve({ mesh, hit }) {
    const item = itemById(mesh?.userData.itemId);
    if (!item) return null;
    if (workspace.fxItemId !== null) return resolvePart(item, mesh!);
    if (hasAutoLayout(item) || moveRefusal(item)) return null;
    // Little of a plinth or worktop shows, and most of that is near the edge of a leg or door.
    const selected = selectedItem();
    const isOnSelected = selected !== undefined && hit?.object.userData.itemId === selected.id;
    if (isOnSelected && hasAutoLayout(selected)) return null;
    const wasSelected = item.id === workspace.currentProject.selected;
    if (!wasSelected) selectItem(item.id);
    const target = { itemId: item.id };
    // The press that selects a wall must not drag it.
    if (item.type === "wall" && !wasSelected) return target;
    const object = elementModelOf(item.id);
    return object && { ...target, object };
  },

  offsetToFloor({ itemId, partKey, object }) {
    const item = itemById(itemId);
    return item && !partKey ? offsetToFloor(item, object) : Number.NEGATIVE_INFINITY;
  },

  freedom(drag, { shiftKey }) {
    if (shiftKey || drag.isLifted) return "vertical";
    const item = itemById(drag.itemId);
    return item && !drag.partKey && keepsHeight(item, drag.offsetToFloor) ? "level" : "screen";
  },

  offsetOnSurface(drag, ray, freedom) {
    const item = itemById(drag.itemId);
    if (!item || drag.partKey) return null;
    if (drag.corners && freedom === "level") {
      const { source, corners } = drag;
      return offsetOntoWardrobe(item, source, ray) ?? offsetBeforeWall(corners, source, ray);
    }
    if (!drag.body) return null;
    const onWall = freedom === "vertical" ? null : placeOnWall(item, drag.source, ray, drag.body);
    drag.onWall = onWall;
    drag.object.rotation.y = toRadians(onWall?.rotation ?? item.rotation ?? 0);
    if (onWall && freedom === "level") onWall.offset.y = 0;
    return onWall?.offset ?? null;
  },

  offsetToSnap(drag, { kind, point, mesh, a, b }, freedom) {
    const offset = new Vector3().subVectors(point, drag.source);
    const item = itemById(drag.itemId);
    if (drag.onWall) return kind === "face" ? null : offsetAlongWall(drag.onWall, point, freedom);
    if (!item || drag.partKey || freedom === "screen") return offset;
    if (freedom === "vertical") return Math.hypot(offset.x, offset.z) <= snapReach ? offset : null;
    const placed = () => ({ ...item, ...offset.clone().add(placeOf(item)) });
    const { items } = workspace.currentProject;
    if (isTopUnit(item) && stackOnWardrobe(placed(), items)) return offset;

    // A board can be set anywhere on furniture, corner to corner; cabinets and walls keep their height.
    const isBoard = !isCabinet(item) && item.type !== "wall";
    const isCornerToCorner = isBoard && drag.isCorner && kind === "vertex";
    if (!isCornerToCorner || !mesh || isOfWall(mesh)) {
      const isUpright = a !== undefined && b !== undefined && planDistance(a, b) < 1;
      const reach = isUpright && kind === "guide" ? uprightGuideReach : snapReach;
      if (Math.abs(offset.y) > reach) return null;
      if (drag.offsetToFloor === 0 || isUpright) offset.y = 0;
    }
    if (!drag.obstacles) return offset;
    return standsInside(placed() as CabinetItem, drag.obstacles) ? null : offset;
  },

  onStart(drag) {
    drag.isLifted = isLiftChosen();
    drag.controlsEnabled = !isEditableTarget(document.activeElement);
    emptyGroup(workspace.anchorMarkerGroup);
    emptyGroup(workspace.snapPreviewGroup);
    const item = itemById(drag.itemId)!;
    workspace.moveOrigin = placeOf(item);
    if (isCabinet(item)) drag.obstacles = obstaclesFor(item, workspace.currentProject.items);
    if (familyOf(item)?.liesOnWall) drag.body = localMeshBounds(item);
    else if (item.type !== "wall") drag.corners = envelopeCorners(item);
  },

  onPreview(drag) {
    if (!drag.partKey) showSelectionBox(null);
    showMove(displacementOf(drag));
  },

  onCancel(drag) {
    const item = itemById(drag.itemId);
    if (item) turnBack(drag, item);
    showSelectionBox(item);
    showOperationReadout("move");
  },

  onCommit(drag, typed) {
    const item = itemById(drag.itemId);
    if (!item) return;
    if (typed) turnBack(drag, item);
    const displacement = displacementOf(drag);
    if (displacement.lengthSq() < 1e-12) return showSelectionBox(item);
    if (drag.partKey) {
      const family = familyOf(item);
      if (family?.movePart) family.movePart(item, drag.partKey, displacement);
      else movePart(item, drag.partKey, drag.oldEdit ?? {}, displacement);
      showMoveAfterCommit(displacement);
      return;
    }
    // The model of a mirrored element is not at its item's position, so only the displacement is
    // used.
    const start = placeOf(item);
    for (const axis of axes) item[axis] = sixDecimals(start[axis] + displacement[axis]);
    if (drag.onWall) item.rotation = drag.onWall.rotation;
    if (isCabinet(item) && !typed) {
      snapAfterDrag(item, start, drag.snap);
      stackOnWardrobe(item, workspace.currentProject.items);
    }
    const end = placeOf(item);
    showMoveAfterCommit({ x: end.x - start.x, y: end.y - start.y, z: end.z - start.z });
  },
});

/** Sets a top unit on the wardrobe above which the pointer holds it. Null elsewhere. */
function offsetOntoWardrobe(item: ProjectItem, source: Vector3, ray: Ray): Vector3 | null {
  if (!isTopUnit(item)) return null;
  const { items } = workspace.currentProject;
  const start = placeOf(item);
  const tops = items.filter((other) => isCabinet(other) && other.id !== item.id).map(topOf);
  for (const y of new Set(tops)) {
    const height = new Plane(new Vector3(0, 1, 0), start.y - y - source.y);
    const offset = ray.intersectPlane(height, new Vector3())?.sub(source);
    if (!offset) continue;
    const placed = { ...item, ...offset.add(start) };
    if (stackOnWardrobe(placed, items) && placed.y === y) return offset.copy(placed).sub(start);
  }
  return null;
}

const topOf = (item: ProjectItem) => itemVerticalRange(item)[1];

const isOfWall = ({ userData }: Object3D) => itemById(userData.itemId)?.type === "wall";

/**
 * A point further above or below the grabbed one is near it only on screen: an item that keeps its height
 * would jump to the place below that point.
 */
const snapReach = 160;
/** An upright guide passes the grabbed point's height too, wherever one aims at it beside the item. */
const uprightGuideReach = 400;

/** A drag that is cancelled, or replaced by a typed distance, leaves the item's rotation as it was. */
function turnBack(drag: Drag, { rotation = 0 }: ProjectItem) {
  if (!drag.onWall) return;
  drag.onWall = null;
  drag.object.rotation.y = toRadians(rotation);
}

/** A window's corner is set over or beside a point near its wall; the window stays on the wall. */
function offsetAlongWall({ offset, grabbed, normal }: PlaceOnWall, to: Vector3, freedom: Freedom) {
  const move = to.clone().sub(grabbed);
  const away = move.dot(normal);
  if (Math.abs(away) > snapReach) return null;
  move.addScaledVector(normal, -away);
  if (freedom === "level") move.y = 0;
  return move.add(offset);
}

/**
 * Snaps a released cabinet into place. One that was snapped to a neighbour by its front's corner
 * would be a few millimetres inside it or behind it: the two are set side by side instead.
 */
function snapAfterDrag(item: ProjectItem, start: Point3, snap: SnapResult | null) {
  const around = snapSurroundings();
  const from = { ...item, ...start };
  if (!snap) {
    snapItem(item, around, from);
    return;
  }
  pushOutOfWalls(item, around, from);
  const target = itemById(snap.mesh?.userData.itemId);
  // The corner of a worktop or plinth stands for the unit that carries it.
  const beside = {
    radius: frontToCarcass,
    targetId: target && isCabinet(target) ? target.id : undefined,
  };
  if (!target || !snapAlongsideCabinet(item, around, beside)) return;
  if (Math.abs((item.y ?? 0) - start.y) <= frontToCarcass) item.y = start.y;
}

function showMoveAfterCommit(displacement: Point3) {
  commitEdit();
  showMove(displacement);
}

export const placeOf = ({ x = 0, y = 0, z = 0 }: ProjectItem): Point3 => ({ x, y, z });

const displacementOf = ({ object, start }: Drag): Vector3 => object.position.clone().sub(start);

/** Along an axis with its sign, so that the shown value is the one that Enter would apply. */
export function showMove(displacement: Point3) {
  const axis = dominantAxis(displacement);
  const { x, y, z } = displacement;
  showOperationReadout("move", axis ? displacement[axis] : Math.hypot(x, y, z), axis);
}

const others = new WeakMap<Drag, ReturnType<typeof collectSnapMeshes>>();

/** Gathered once for each drag. */
function otherMeshes(drag: Drag) {
  let meshes = others.get(drag);
  if (!meshes) {
    const dragged = new Set<Object3D>();
    drag.object.traverse((object) => dragged.add(object));
    meshes = collectSnapMeshes(workspace.pickableMeshes).filter((mesh) => !dragged.has(mesh));
    others.set(drag, meshes);
  }
  return meshes;
}

/** Nothing is dragged into the floor, also when it is tilted; a cabinet below the floor is raised. */
export function offsetToFloor(item: ProjectItem, model: Object3D): number {
  const lowest = new Box3().setFromObject(model).min.y;
  if (!isCabinet(item)) return Math.min(0, -Math.floor(lowest + 0.001));
  // The front of a dishwasher ends above the floor on which the unit stands.
  const bottom = Math.min(itemVerticalRange(item)[0], lowest);
  return -Math.floor(bottom + 0.001);
}

/** Cabinets and items on the floor keep their height, or they would float while they seem to move away. */
export const keepsHeight = (item: ProjectItem, toFloor: number): boolean =>
  isCabinet(item) || toFloor === 0;

/** True from a press on the readout's Y button until something moves. */
export const isLiftChosen = (): boolean =>
  activeOperation.axis === "y" && activeOperation.value === 0;

function resolvePart(item: ProjectItem, mesh: Object3D) {
  const part = listEditableParts(item).find((editable) => editable === mesh)?.userData;
  if (item.id !== workspace.fxItemId || !part) return null;
  const { partKey } = part;
  workspace.fxPartKey = partKey;
  editorActions.renderPartEditor();
  const oldEdit = partOverrideOf(item, part);
  return { itemId: item.id, partKey, oldEdit, object: mesh };
}

function movePart(item: ProjectItem, partKey: string, oldEdit: PartOverride, delta: Vector3) {
  const edit = { ...oldEdit };
  for (const axis of axes) {
    if (Math.abs(delta[axis]) > 1e-6) edit[axis] = sixDecimals((oldEdit[axis] ?? 0) + delta[axis]);
  }
  setPartOverride(item, partKey, edit);
}

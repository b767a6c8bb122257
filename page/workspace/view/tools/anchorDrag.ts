import { type Object3D, Plane, Vector3 } from "three";
import { familyOf } from "../../../elements/families";
import { leaveAutoLayout } from "../../../elements/families/runs/leaveAutoLayout";
import type { Axis, Point3 } from "../../../elements/geometry";
import { elementModelOf } from "../../../elements/view/rebuildScene";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { showHint } from "../../../shell/view/messageLine";
import { updateCameraControls } from "../../../shell/view/updateCameraControls";
import { workspace } from "../../../shell/view/workspaceState";
import { readGuides } from "../../guides";
import { limitDragStep } from "../../limitDragStep";
import { moveRefusal } from "../../moveRefusal";
import { snapItem, snapToGuides } from "../../placementSnap";
import { showOperationReadout } from "../input/operationReadout";
import { itemAnchorPoints, selectedItem, snapSurroundings } from "../itemPoints";
import { commitEdit } from "../refreshWorkspace";
import { emptyGroup, markPoint } from "../sceneMarks";
import type { ScenePointer, SceneTool } from "../sceneTool";
import { isDrag } from "../screen";
import { updateOutlineColors } from "../selection/outlineColors";
import { showSelectionBox } from "../selection/showSelectionBox";
import { showMeasureSnapPreview } from "../snapping/measureSnapAt";
import { pickItemCornerPoint } from "../snapping/screenPickers";
import {
  type AnchorTargets,
  anchorTargets,
  snapDraggedAnchor,
} from "../snapping/snapDraggedAnchor";
import { isLiftChosen, keepsHeight, offsetToFloor, placeOf, showMove } from "./itemMover";

interface AnchorDrag {
  item: ProjectItem;
  /** Follows the pointer; the item itself changes only at the release. */
  copy: ProjectItem;
  model: Object3D;
  /**
   * Models of runs and mirrored items are not at their item's position, so only displacements are
   * shared.
   */
  modelStart: Vector3;
  grabbed: Vector3;
  /** The points of the item that guides attract, at the press. */
  references: Point3[];
  press: PointerEvent;
  dragPlane: Plane;
  /** The displacement at which the item meets the floor. */
  lowest: number;
  /** The item keeps its height unless it is lifted. */
  isLevel: boolean;
  /** The Y button was pressed just before the drag, which then lifts as with Shift. */
  isLifted: boolean;
  targets: AnchorTargets;
  snapPoint: Point3 | null;
  hasMoved: boolean;
}

let drag: AnchorDrag | null = null;

/** With Shift, the item rises by this many millimetres for each pixel. */
const risePerPixel = 4;

/** Drags the selected item where "Pomakni" declined the press: above all, an automatic plinth. */
export const anchorDrag: SceneTool = {
  press(pointer) {
    if (drag) return true;
    if (workspace.transformMode !== "translate" || !pointer.isLeft) return false;
    const [hit] = pointer.hits;
    const item = selectedItem();
    if (!item || hit?.object.userData.itemId !== item.id) return false;
    if (familyOf(item)?.isImmovable) return false;
    const refusal = moveRefusal(item);
    if (refusal) {
      showHint(refusal);
      return true;
    }
    const grabbed = pickItemCornerPoint(pointer.event, item.id)?.point ?? hit.point;
    startDrag(item, new Vector3().copy(grabbed), pointer.event as PointerEvent);
    return true;
  },

  move(pointer) {
    if (!drag) return false;
    drag.hasMoved ||= isDrag(drag.press, pointer.event);
    if (drag.hasMoved) followPointer(drag, pointer);
    return true;
  },

  release() {
    if (!drag) return false;
    if (drag.hasMoved) finishDrag(drag);
    else cancelAnchorDrag();
    return true;
  },

  interrupt: cancelAnchorDrag,
  end: cancelAnchorDrag,
};

function dragPlaneFor(point: Vector3, isLevel: boolean): Plane {
  const normal = workspace.camera.getWorldDirection(new Vector3());
  // Seen almost edge-on, a level plane would turn a pixel into metres.
  if (isLevel && Math.abs(normal.y) > 0.1) normal.set(0, 1, 0);
  return new Plane().setFromNormalAndCoplanarPoint(normal, point);
}

function startDrag(item: ProjectItem, grabbed: Vector3, press: PointerEvent) {
  const model = elementModelOf(item.id)!;
  const lowest = offsetToFloor(item, model);
  const isLevel = keepsHeight(item, lowest);
  drag = {
    item,
    copy: { ...item },
    model,
    modelStart: model.position.clone(),
    grabbed,
    references: itemAnchorPoints(item).slice(0, 4),
    press,
    dragPlane: dragPlaneFor(grabbed, isLevel),
    lowest,
    isLevel,
    isLifted: isLiftChosen(),
    targets: anchorTargets(item.id),
    snapPoint: null,
    hasMoved: false,
  };
  workspace.moveOrigin = placeOf(item);
  workspace.anchorMarkerGroup.add(markPoint(grabbed, "#168cff", 32));
  workspace.renderer.domElement.setPointerCapture(press.pointerId);
  showDragging(true);
}

function showDragging(isDragging: boolean) {
  workspace.isAnchorDragging = isDragging;
  workspace.renderer.domElement.classList.toggle("anchor-dragging", isDragging);
  updateCameraControls();
}

const displacementOf = ({ item, copy }: AnchorDrag) =>
  new Vector3().subVectors(placeOf(copy), placeOf(item));

/** Puts the copy this far from the item, in whole millimetres and not below the floor. */
function displace({ item, copy, lowest }: AnchorDrag, delta: Point3) {
  const start = placeOf(item);
  copy.x = start.x + Math.round(delta.x);
  copy.y = start.y + Math.round(Math.max(lowest, delta.y));
  copy.z = start.z + Math.round(delta.z);
}

function showDisplacement(current: AnchorDrag) {
  current.model.position.addVectors(current.modelStart, displacementOf(current));
  current.model.updateWorldMatrix(true, true);
}

function followPointer(current: AnchorDrag, pointer: ScenePointer) {
  const { copy, grabbed, press } = current;
  const { clientY } = pointer.event;
  const isVertical = pointer.event.shiftKey || current.isLifted;
  const delta = isVertical
    ? new Vector3(0, (press.clientY - clientY) * risePerPixel, 0)
    : pointer.on(current.dragPlane)?.sub(grabbed);
  if (!delta) return;
  const before = placeOf(copy);
  displace(current, !isVertical && current.isLevel ? delta.setY(0) : delta);
  if (!isVertical) {
    const { x, z } = placeOf(copy);
    Object.assign(copy, limitDragStep(before, x, z, workspace.controls.getDistance()));
  }
  const references = current.references.map((point) => displacementOf(current).add(point));
  snapToGuides(copy, references, readGuides(workspace.currentProject));

  const snap = snapDraggedAnchor(
    pointer,
    copy,
    displacementOf(current).add(grabbed),
    current.targets,
    { isVertical, isLevel: current.isLevel && !isVertical },
  );
  current.snapPoint = snap.point;
  if (snap.point) {
    const toPoint = new Vector3().subVectors(snap.point, grabbed);
    displace(current, isVertical ? toPoint : toPoint.setY(displacementOf(current).y));
  }
  showDisplacement(current);

  workspace.snapCandidateId = snap.itemId;
  emptyGroup(workspace.anchorMarkerGroup);
  showSelectionBox(copy);
  showMeasureSnapPreview(snap.line, snap.point);
  updateOutlineColors();
  if (isVertical) showOperationReadout("move", displacementOf(current).y, "y");
  else showMove(displacementOf(current));
}

function finishDrag(current: AnchorDrag) {
  const { item, copy, grabbed, snapPoint } = current;
  if (snapPoint) {
    if (!current.isLevel) displace(current, new Vector3().subVectors(snapPoint, grabbed));
  } else if (copy.x !== item.x || copy.z !== item.z) {
    // An item that was only lifted keeps its place in plan.
    snapItem(copy, snapSurroundings());
  }
  commitDrag(current);
}

/**
 * Enter: ends the drag at its current position, or at a typed distance. False without a drag in
 * progress.
 */
export function confirmAnchorDrag(distance?: number, axis: Axis | null = null): boolean {
  if (!drag?.hasMoved) return false;
  if (distance === undefined) {
    finishDrag(drag);
    return true;
  }
  const alongAxis = axis && { x: 0, y: 0, z: 0, [axis]: distance };
  displace(drag, alongAxis ?? displacementOf(drag).setLength(distance));
  commitDrag(drag);
  return true;
}

function commitDrag(current: AnchorDrag) {
  const { item } = current;
  const displacement = displacementOf(current);
  cancelAnchorDrag();
  const warning = leaveAutoLayout(item);
  workspace.moveOrigin = placeOf(item);
  Object.assign(item, { ...displacement.clone().add(placeOf(item)).round() });
  commitEdit();
  showMove(displacement);
  if (warning) showHint(warning);
}

/** Puts the model back; the project was not changed. */
export function cancelAnchorDrag(): void {
  if (!drag) return;
  const { item, model, modelStart, press } = drag;
  drag = null;
  model.position.copy(modelStart);
  model.updateWorldMatrix(true, true);
  const view = workspace.renderer.domElement;
  if (view.hasPointerCapture(press.pointerId)) view.releasePointerCapture(press.pointerId);
  showDragging(false);
  workspace.snapCandidateId = null;
  emptyGroup(workspace.anchorMarkerGroup);
  showMeasureSnapPreview();
  showSelectionBox(item);
  updateOutlineColors();
  showOperationReadout("move");
}

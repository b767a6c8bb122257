/*
 * Turns one item about a vertical axis, with progress held in the module's single `state`: null,
 * then a pivot, then a pivot with a `turn`. While the turn runs, only the model, the gizmo and the
 * selection box change; the item's own record keeps its place. `confirmTurn` then applies the
 * reached angle to the record and commits it, after a third press or through `finishTurn`.
 * `dropTurn` instead puts the model back from the transform copied at the start.
 */
import { type Euler, MathUtils, Plane, Vector3 } from "three";
import { familyOf } from "../../../elements/families";
import { leaveAutoLayout } from "../../../elements/families/runs/leaveAutoLayout";
import { type Axis, type Point3, planDelta } from "../../../elements/geometry";
import { elementModelOf } from "../../../elements/view/rebuildScene";
import { showHint } from "../../../shell/view/messageLine";
import { wakeView } from "../../../shell/view/scene/renderLoop";
import { workspace } from "../../../shell/view/workspaceState";
import { axisColor } from "../../axis";
import {
  angleBetween,
  magnet,
  type Placed,
  snapToRoomAxis,
  turnedAbout,
  turnedExactly,
  turnItem,
} from "../../itemRotation";
import { moveRefusal } from "../../moveRefusal";
import { wallFootprintOutline } from "../../wallOutline";
import { switchTool } from "../activeTool";
import { showOperationReadout } from "../input/operationReadout";
import { envelopeCorners, itemAnchorPoints, itemById } from "../itemPoints";
import { commitEdit } from "../refreshWorkspace";
import { emptyGroup, markLine, markPoint } from "../sceneMarks";
import type { ScenePointer, SceneTool } from "../sceneTool";
import { selectItem, showSelectedAnchors } from "../selection/selection";
import { showSelectionBox } from "../selection/showSelectionBox";
import { measureSnapAt } from "../snapping/measureSnapAt";
import { pickItemCornerPoint, pickPoint, pickTurningCorner } from "../snapping/screenPickers";

interface RotateToolState {
  itemId: string;
  pivot: Vector3;
  /** Set once the start direction is chosen: from then on the item follows the pointer. */
  turn: Turn | null;
}

interface Turn {
  /**
   * The zero direction: angles are measured from the line between the pivot and this point.
   */
  startPoint: Vector3;
  currentPoint: Vector3;
  /** The item's position and rotation: until the turn is confirmed only its model turns. */
  start: Placed;
  /** The model's transform before the turn. */
  position: Vector3;
  rotation: Euler;
  /** Points of all other items, gathered once. */
  targets: { point: Point3 }[];
  /**
   * The angle as `turnItem` applied it, which may differ from the one asked for; `confirmTurn`
   * writes this one.
   */
  degrees: number;
}

let state: RotateToolState | null = null;

export const isTurning = (): boolean => state !== null;

export function activateRotateTool(): void {
  switchTool("rotate");
  showSelectedAnchors();
  showHint("Zakreni: odaberi središte zakretanja, zatim početni smjer.");
}

/** "Zakreni": a press chooses the centre, a second the start direction, a third confirms the turn. */
export const rotateTool: SceneTool = {
  press(pointer) {
    if (workspace.transformMode !== "rotate" || !pointer.isLeft) return false;
    if (state?.turn) {
      // The press is followed once more, so the confirmed angle is that of the click even if no
      // move came before it.
      followPointer(pointer);
      confirmTurn();
      showOperationReadout("rotate");
      return true;
    }
    if (state) {
      chooseStartDirection(state, pointer);
      return true;
    }
    // A corner goes before the body under the pointer and may belong to an item that is not
    // selected yet; `choosePivot` then selects it.
    const corner = pickTurningCorner(pointer.event);
    if (corner) {
      choosePivot(corner.itemId, corner.point);
      return true;
    }
    if (workspace.fxItemId !== null) return false;
    const [hit] = pointer.hits;
    const item = itemById(hit?.object.userData.itemId);
    if (!item) {
      showHint("Odaberi plavu točku gabarita elementa.");
      return true;
    }
    // False passes the press on, so that an unselected item can be selected first.
    if (item.id !== workspace.currentProject.selected || familyOf(item)?.isImmovable) return false;
    const point = pickItemCornerPoint(pointer.event, item.id)?.point ?? hit.point;
    choosePivot(item.id, point);
    return true;
  },

  move(pointer) {
    if (workspace.transformMode !== "rotate") return false;
    if (state?.turn) {
      followPointer(pointer);
      return true;
    }
    // Reached before a start direction exists. The result stays false, so hovering still reaches
    // the tools that follow.
    if (pointer.event.buttons === 0) measureSnapAt(pointer, workspace.currentProject.selected);
    return false;
  },

  /** An unconfirmed turn is discarded. */
  end: dropTurn,
};

/**
 * A refused item stays selected, but `state` remains null and the next press begins again with the
 * centre.
 */
function choosePivot(itemId: string, { x, y, z }: Point3) {
  if (itemId !== workspace.currentProject.selected) selectItem(itemId);
  const refusal = moveRefusal(itemById(itemId)!);
  if (refusal) return showHint(refusal);
  state = { itemId, pivot: new Vector3(x, y, z), turn: null };
  drawRotationGizmo();
  showSelectionBox(itemById(itemId));
  showHint("Središte zakretanja je odabrano. Klikni drugu točku za početni smjer.");
}

const up = new Vector3(0, 1, 0);
const pivotPlane = new Plane();
/**
 * Meets the pointer's ray with the level plane through the pivot, so that directions are compared
 * at one height. The plane object is shared and set anew at each call.
 */
const onPivotPlane = (pointer: ScenePointer, pivot: Vector3) =>
  pointer.on(pivotPlane.setFromNormalAndCoplanarPoint(up, pivot));

function chooseStartDirection(tool: RotateToolState, pointer: ScenePointer) {
  const { itemId, pivot } = tool;
  const point = onPivotPlane(pointer, pivot);
  const item = itemById(itemId);
  const model = elementModelOf(itemId);
  // So close to the pivot a small slip would change the direction greatly. Such a press is ignored
  // and the tool goes on waiting for a start direction.
  if (!point || !item || !model || point.distanceTo(pivot) <= 5) return;
  const { x = 0, z = 0, rotation = 0 } = item;
  tool.turn = {
    startPoint: point,
    currentPoint: point.clone(),
    start: { x, z, rotation },
    position: model.position.clone(),
    rotation: model.rotation.clone(),
    targets: turnTargets(itemId),
    degrees: 0,
  };
  // They mark the item's previous position.
  emptyGroup(workspace.anchorMarkerGroup);
  emptyGroup(workspace.snapPreviewGroup);
  drawRotationGizmo();
  showOperationReadout("rotate");
  showHint("Pomakni miš za zakretanje; klikom potvrdi ili upiši kut i pritisni Enter.");
}

function turnTargets(itemId: string): { point: Point3 }[] {
  const { items } = workspace.currentProject;
  // The turning item is left out, or it would be attracted by its own points.
  const others = items.filter(({ id }) => id !== itemId);
  return [
    ...others.flatMap(itemAnchorPoints),
    ...wallFootprintOutline(items, itemId).points,
    ...others.flatMap(envelopeCorners),
  ].map((point) => ({ point }));
}

/** A point of another item attracts the turn only from its own direction, and a room axis before it. */
function followPointer(pointer: ScenePointer) {
  if (!state?.turn) return;
  const { pivot, turn } = state;
  const point = onPivotPlane(pointer, pivot);
  if (!point) return;
  const pointed = planDelta(point, pivot);
  // A point may be near the pointer on the screen and yet lie in another direction from the pivot
  // because of its height; without this test it would pull the turn away.
  const isPointedAt = (target: { point: Point3 }) =>
    Math.abs(angleBetween(pointed, planDelta(target.point, pivot))) <= magnet;
  const target =
    snapToRoomAxis(pointed).axis === null &&
    pickPoint(pointer.event, turn.targets.filter(isPointedAt), 25);
  if (target) applyRotationDrag(new Vector3().copy(target.point as Vector3), { isTarget: true });
  else applyRotationDrag(point);
}

/** Turns the item towards a point, or by a typed angle. */
function applyRotationDrag(
  point: Vector3,
  { isTarget = false, typed }: { isTarget?: boolean; typed?: number } = {},
) {
  if (!state?.turn) return;
  const { itemId, pivot, turn } = state;
  const item = itemById(itemId);
  const model = elementModelOf(itemId);
  let direction = { x: point.x - pivot.x, z: point.z - pivot.z };
  if (!item || !model || Math.hypot(direction.x, direction.z) <= 2) return;
  let axis: Axis | null = null;
  // A chosen target is aimed at exactly and a typed angle is taken as given; only a free pointer
  // is drawn to a room axis.
  if (!isTarget && typed === undefined) ({ direction, axis } = snapToRoomAxis(direction));

  const from = { x: turn.startPoint.x - pivot.x, z: turn.startPoint.z - pivot.z };
  // Each step is reckoned from `turn.start` and not from the step before, so rounding does not add
  // up. A start direction of (700, 0) and a pointer direction of (0, -700) give 90°.
  const { applied, ...end } = turnItem(turn.start, pivot, typed ?? angleBetween(from, direction));
  // The model is turned from its own saved position, as its origin need not be the item's x and z.
  const place = turnedAbout(pivot, turn.position, applied);
  model.position.set(place.x, turn.position.y, place.z);
  model.rotation.y = turn.rotation.y + MathUtils.degToRad(applied);
  model.updateWorldMatrix(true, true);

  turn.degrees = applied;
  // For a target the line ends at the target's real height, otherwise level with the pivot.
  turn.currentPoint.set(pivot.x + direction.x, isTarget ? point.y : pivot.y, pivot.z + direction.z);
  drawRotationGizmo(axis);
  // The box gets a copy with the new place, so the record stays as it was.
  showSelectionBox({ ...item, ...end });
  showOperationReadout("rotate", applied, axis);
  wakeView();
}

function confirmTurn() {
  const item = itemById(state?.itemId);
  if (!state?.turn || !item) return;
  const warning = leaveAutoLayout(item);
  // A run has just taken the place of its remaining board, so the turn starts from there.
  const { x = 0, z = 0, rotation = 0 } = item;
  Object.assign(item, turnedExactly({ x, z, rotation }, state.pivot, state.turn.degrees));
  // Cleared before the commit: if a rebuild calls `dropTurn`, it finds no turn to take back.
  state = null;
  emptyGroup(workspace.rotateGizmoGroup);
  commitEdit();
  showHint(warning || "Zakretanje je potvrđeno.");
}

/** Enter: by the typed angle, or as far as the item is turned now. False without a turn in progress. */
export function finishTurn(typed?: number): boolean {
  if (!state?.turn) return false;
  // The typed angle replaces the measured one; the last point serves only as the line's direction.
  if (typed !== undefined) applyRotationDrag(state.turn.currentPoint, { typed });
  // Read before `confirmTurn`, which sets `state` to null.
  const { degrees } = state.turn;
  confirmTurn();
  showOperationReadout("rotate", degrees);
  return true;
}

/** Also before a rebuild, which may replace the turned model. */
export function dropTurn(): void {
  // Does nothing when no turn has begun, so it can be called at any time. With only a pivot
  // chosen, it just removes the gizmo.
  if (!state) return;
  const { itemId, turn } = state;
  state = null;
  emptyGroup(workspace.rotateGizmoGroup);
  if (!turn) return;
  const model = elementModelOf(itemId);
  model?.position.copy(turn.position);
  model?.rotation.copy(turn.rotation);
  showSelectionBox(itemById(itemId));
  showOperationReadout("rotate");
}

function drawRotationGizmo(axis: Axis | null = null) {
  const { rotateGizmoGroup } = workspace;
  emptyGroup(rotateGizmoGroup);
  if (!state) return;
  const { pivot, turn } = state;
  rotateGizmoGroup.add(markPoint(pivot, "#2f8cff", 42));
  if (!turn) return;
  const to = turn.currentPoint;
  const color = axis ? axisColor(axis) : "#168cff";
  // Keeps the circle visible when the pointer is near the pivot.
  const radius = Math.max(80, pivot.distanceTo(to));
  // Steps of 3.75° need 96 segments for 360°; the 97th point falls on the first and closes the
  // circle.
  const circle = Array.from({ length: 97 }, (_, index) => {
    const angle = (index * Math.PI) / 48;
    return new Vector3(Math.cos(angle) * radius, 0, Math.sin(angle) * radius).add(pivot);
  });
  rotateGizmoGroup.add(
    markLine(circle, color, 40, 0.8),
    markLine([pivot, to], color, 41),
    markPoint(to, "#2f8cff", 42),
  );
}

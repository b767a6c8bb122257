import type { Mesh, Vector3 } from "three";
import type { Axis } from "../../../elements/geometry";
import type { WallItem } from "../../../shell/project/projectRecord";
import { showHint } from "../../../shell/view/messageLine";
import { workspace } from "../../../shell/view/workspaceState";
import { axisColor } from "../../axis";
import { switchTool } from "../activeTool";
import {
  commitGuide,
  dropGuideDraft,
  followGuideOffset,
  type GuideEdge,
  hasGuideDraft,
  startGuideFromEdge,
} from "../guides/guideDraft";
import { removeGuide } from "../guides/guideLines";
import { activeOperation, showOperationReadout } from "../input/operationReadout";
import { itemById } from "../itemPoints";
import { type Measurement, MeasureOverlay } from "../measureOverlay";
import { emptyGroup, markLine, markPoint, pointMaterial } from "../sceneMarks";
import type { SceneTool } from "../sceneTool";
import { selectItem } from "../selection/selection";
import { applyAxisLock } from "../snapping/applyAxisLock";
import { collectSnapMeshes, SnapPicker, worldNormal } from "../snapping/snapPicker";
import type { SnapResult } from "../snapping/snapResult";
import { snapToMeasureLines } from "../snapping/snapToMeasureLines";

const picker = new SnapPicker();
let start: Vector3 | null = null;
let draft: Measurement | null = null;
let axisLock: Axis | null = null;

let ownOverlay: MeasureOverlay | null = null;

/** Draws over the view; the render loop keeps it up to date. */
function overlay(): MeasureOverlay {
  if (!ownOverlay) {
    const { renderer, camera } = workspace;
    ownOverlay = new MeasureOverlay(renderer.domElement.parentElement!, camera);
    workspace.measureOverlay = ownOverlay;
  }
  return ownOverlay;
}

export function activateMeasuringTape(): void {
  switchTool("measure");
  showHint(
    "Metar: odaberi početnu i završnu točku u 3D prostoru. Točnu mjeru možeš upisati i potvrditi Enterom.",
  );
}

export function toggleMeasureTool(): void {
  if (!workspace.measuringOn) activateMeasuringTape();
  else {
    switchTool(null);
    showHint("Metar je isključen.");
  }
}

export const isMeasuring = (): boolean => start !== null;

/** Holds the measurement on an axis, or frees it again. */
export function toggleMeasureAxis(axis: Axis): Axis | null {
  axisLock = axisLock === axis ? null : axis;
  return axisLock;
}

/** "Metar": measures between any two points of the room, and lays guides from edges. */
export const measuringTape: SceneTool = {
  doubleClick: () => workspace.measuringOn,

  press(pointer) {
    if (!workspace.measuringOn || !pointer.isLeft) return false;
    if (commitGuide()) return true;
    const snap = pickMeasurePoint(pointer.event);
    const edge = snap && !start ? guideEdgeOf(snap) : null;
    const wall = inactiveWall(snap);
    if (wall) {
      selectItem(wall.id);
      showHint("Zid je odabran. Odaberi njegovu točku, brid ili plohu.");
    } else if (edge) {
      startGuideFromEdge(edge);
      overlay().cancel();
      showHint("Vodilica: odmakni je od brida i klikni, ili upiši razmak i pritisni Enter.");
    } else if (snap && snap.kind !== "outside") takePoint(snap);
    return true;
  },

  move(pointer) {
    if (!workspace.measuringOn) return false;
    if (hasGuideDraft()) {
      followGuideOffset(pointer);
      return true;
    }
    const snap = pickMeasurePoint(pointer.event);
    const usable = snap && !inactiveWall(snap) ? snap : null;
    overlay().setHover(usable);
    if (!start) return false;
    if (usable && usable.kind !== "outside") {
      draft = { start, end: usable.point.clone(), axis: usable.axis ?? null };
      updateMeasureDraft();
    } else {
      draft = null;
      emptyGroup(workspace.measureDraftGroup);
      overlay().setDraft(start, start);
    }
    return false;
  },

  leave() {
    ownOverlay?.setHover(null);
  },

  end() {
    dropGuideDraft();
    dropMeasurement();
  },
};

function pickMeasurePoint(event: MouseEvent): SnapResult | null {
  const { camera, renderer, pickableMeshes } = workspace;
  const element = renderer.domElement;
  const meshes = collectSnapMeshes(pickableMeshes);
  const onModel = picker.pick(event, camera, element, meshes, { start });
  const mark = snapToMeasureLines(event);
  // Nearly every guide has a wall behind it; that wall must not take the press.
  const behind = inactiveWall(onModel) ? null : onModel;
  const snap = mark ? { ...mark, mesh: behind?.mesh, hit: behind?.hit } : onModel;
  if (inactiveWall(snap)) return snap;
  return applyAxisLock(event, start, camera, element, snap, axisLock);
}

/** Only the selected wall is measured: the others would get in the way of the furniture. */
function inactiveWall(snap: SnapResult | null): WallItem | null {
  const item = itemById((snap?.mesh as Mesh | undefined)?.userData.itemId);
  return item?.type === "wall" && item.id !== workspace.currentProject.selected ? item : null;
}

/** A first press on an edge or line starts a guide; corners, middles and crossings start a measurement. */
function guideEdgeOf({ kind, a, b, hit, surfaceNormal = null }: SnapResult): GuideEdge | null {
  if (!a || !b || (kind !== "edge" && kind !== "guide")) return null;
  return { a, b, surfaceNormal: hit ? worldNormal(hit) : surfaceNormal };
}

function takePoint({ point, axis }: SnapResult) {
  if (start) {
    draft = { start, end: point.clone(), axis: axis ?? null };
    updateMeasureDraft();
    finishMeasurement();
    return showHint("Mjera je zabilježena.");
  }
  start = point.clone();
  const marker = markPoint(point, "#c51e1e", 50, 7);
  marker.userData.measurePoint = true;
  workspace.measurePointGroup.add(marker);
  overlay().setDraft(point, point);
  showHint("Odaberi završnu točku, brid ili plohu.");
}

/** Draws the measurement in progress; with a length it ends exactly that far from its start. */
function updateMeasureDraft(length: number | null = null) {
  if (!draft) return;
  const { axis } = draft;
  const delta = draft.end.clone().sub(draft.start);
  if (axis) delta.set(0, 0, 0)[axis] = draft.end[axis] - draft.start[axis] || (length ? 1 : 0);
  const distance = length === null ? delta.length() : Math.abs(length);
  if (delta.lengthSq() === 0) delta.x = 1;
  draft.end.copy(draft.start).addScaledVector(delta.normalize(), distance);

  const color = axisColor(axis);
  const { measureDraftGroup, measurePointGroup } = workspace;
  emptyGroup(measureDraftGroup);
  const end = markPoint(draft.end, color, 50, 7);
  measureDraftGroup.add(markLine([draft.start, draft.end], color, 49), end);
  for (const object of measurePointGroup.children) {
    if (object.userData.measurePoint) Object.assign(object, { material: pointMaterial(color) });
  }
  overlay().setDraft(draft.start, draft.end, axis);
  showOperationReadout("measure", distance, axis);
}

/** Ends the measurement in progress at the pointer, or at a typed length; false without one. */
export function finishMeasurement(length: number | null = null): boolean {
  if (!draft) return false;
  if (length !== null) updateMeasureDraft(length);
  const { start: from, end: to, axis } = draft;
  overlay().finish(from, to, axis);
  dropMeasurement();
  drawFinishedMeasurements();
  showOperationReadout("measure", from.distanceTo(to), axis);
  return true;
}

/** Lines in the room itself, which pictures of the view show too. */
function drawFinishedMeasurements() {
  const { measurePointGroup } = workspace;
  emptyGroup(measurePointGroup);
  for (const { start: from, end: to, axis } of ownOverlay?.finished ?? []) {
    measurePointGroup.add(markLine([from, to], axisColor(axis), 49));
  }
}

/** Forgets the measurement in progress; finished ones stay. */
function dropMeasurement() {
  start = null;
  draft = null;
  axisLock = null;
  ownOverlay?.cancel();
  emptyGroup(workspace.measureDraftGroup);
  drawFinishedMeasurements();
}

/** Before a rebuild: the measurement in progress may belong to a model that is replaced. */
export function cancelMeasurementBeforeRebuild(): void {
  if (hasGuideDraft()) return;
  if (start && activeOperation.type === "measure") showOperationReadout("measure");
  dropMeasurement();
}

export function clearMeasurements(): void {
  ownOverlay?.clear();
  drawFinishedMeasurements();
}

/** The eraser removes a guide or a finished measurement under the pointer. */
export function eraseMeasurement(event: MouseEvent): boolean {
  const { guideId, measurementIndex } = snapToMeasureLines(event, 10)?.line ?? {};
  if (guideId !== undefined) removeGuide(guideId);
  else if (measurementIndex !== undefined) {
    overlay().finished.splice(measurementIndex, 1);
    overlay().setHover(null);
    drawFinishedMeasurements();
  } else return false;
  showHint("Oznaka metra je obrisana.");
  return true;
}

/*
 * Turns pointer input into sketches on the floor and contours on a pulled panel. Toggling a tool
 * puts a record in `workspace.activeDrawingTool`, which the pointer handlers read and which
 * collects the points taken so far. Its `panelId` decides whether points come from the floor or
 * from that panel in its own coordinates. A left press goes through `takePoint` to the step for
 * the tool's kind, and pointer moves redraw the draft from the same record.
 */
import { Vector3 } from "three";
import type { PulledPanelItem } from "../../../elements/families/pulledPanel/pulledPanelRecord";
import { rectangleOutline } from "../../../elements/families/pulledPanel/pulledShape";
import type { PlanPoint } from "../../../elements/geometry";
import { meshesOf } from "../../../elements/view/attachModels";
import { elementModelOf } from "../../../elements/view/rebuildScene";
import { control } from "../../../shell/view/dom";
import { showError, showHint } from "../../../shell/view/messageLine";
import type { Operations } from "../../../shell/view/operations";
import { updateCameraControls } from "../../../shell/view/updateCameraControls";
import { workspace } from "../../../shell/view/workspaceState";
import { contourTools, type DrawingKind, type DrawingTool, floorTools } from "../../drawingTool";
import { oppositeCorner } from "../../sketches";
import { endActiveTool, switchTool } from "../activeTool";
import { promptMillimetres } from "../drawing/drawingPrompts";
import { addSketch, pullSketch, stepStraight } from "../drawing/floorSketches";
import { applyContourCut, applyPanelContour, stepPanelCut } from "../drawing/panelContours";
import { itemById, selectedItem } from "../itemPoints";
import { emptyGroup, markLine, markPoint } from "../sceneMarks";
import type { ScenePointer, SceneTool } from "../sceneTool";
import { type ClientPoint, isDrag } from "../screen";

/**
 * The keys also serve as the list of buttons that `setDrawingTool` updates.
 */
const firstHints: Record<DrawingKind, string> = { ...floorTools, ...contourTools };

export const drawingOperations: Operations = {
  ...operationsFor(floorTools, toggleDrawingTool),
  ...operationsFor(contourTools, toggleContourTool),
  cncCutContour: applyContourCut,
};

function operationsFor(tools: object, toggle: (kind: DrawingKind) => void): Operations {
  // A key `drawCircle` becomes an operation `drawCircle` that calls `toggle("drawCircle")`. Only
  // the kind is passed, so floor tools start without a `panelId`.
  return Object.fromEntries(
    Object.keys(tools).map((kind) => [kind, () => toggle(kind as DrawingKind)]),
  );
}

function toggleDrawingTool(kind: DrawingKind, panelId?: string): void {
  if (workspace.activeDrawingTool?.kind === kind) {
    endActiveTool();
    return;
  }
  // The record is set after the switch, because `end` clears whatever record is active when it
  // runs.
  switchTool(kind);
  setDrawingTool({ kind, panelId });
  showHint(firstHints[kind]);
}

/**
 * The panel's id is fixed here, so selecting something else later does not redirect the contour.
 * Both refusals also end the tool that is active.
 */
function toggleContourTool(kind: DrawingKind): void {
  const panel = selectedItem();
  if (panel?.type !== "pulledPanel") endActiveTool("Označi ploču izrađenu alatom PULL.");
  else if (panel.cncCut) endActiveTool("Ova ploča već ima rez. Za povrat koristi Poništi.");
  else toggleDrawingTool(kind, panel.id);
}

function setDrawingTool(tool: DrawingTool | null) {
  workspace.activeDrawingTool = tool;
  // Goes through all kinds, so the previous tool's button is released too; with a null tool none
  // stays active.
  for (const kind of Object.keys(firstHints)) {
    const isActive = control(kind).classList.toggle("active", kind === tool?.kind);
    control(kind).ariaPressed = String(isActive);
  }
  updateCameraControls();
}

let lastPress: ClientPoint | null = null;

/** Draws sketches and walls on the floor, and contours on a pulled panel. */
export const drawing: SceneTool = {
  press(pointer) {
    const tool = workspace.activeDrawingTool;
    if (!tool) return false;
    if (pointer.isRight) endActiveTool("Aktivna opcija je završena.");
    if (!pointer.isLeft) return true;
    lastPress = pointer.event;
    // The press would otherwise take the focus back from a prompt that it opens.
    pointer.event.preventDefault();
    // Not awaited: a step may wait for a typed length long after the press has been handled.
    takePoint(tool, pointer).catch(showError);
    return true;
  },

  move(pointer) {
    const tool = workspace.activeDrawingTool;
    if (tool) showDraft(tool, pickToolPoint(pointer, tool));
    return tool !== null;
  },

  /** A rectangle's direction can be dragged from its first corner. */
  release(pointer) {
    // `takePoint` runs synchronously up to its first prompt, so the press that sets the first
    // corner has already filled `a` here. Dragging on from it supplies the second point, while a
    // plain click leaves that to the next press.
    const tool = workspace.activeDrawingTool;
    if (!tool?.a || !isRectangle(tool) || !pointer.isLeft) return false;
    if (lastPress && isDrag(lastPress, pointer.event)) takePoint(tool, pointer).catch(showError);
    return true;
  },

  doubleClick: () => workspace.activeDrawingTool !== null,

  end() {
    if (workspace.activeDrawingTool) setDrawingTool(null);
  },
};

const isRectangle = ({ kind }: DrawingTool) => kind === "drawRectangle" || kind === "cncSquareHole";

function panelOf({ panelId }: DrawingTool): PulledPanelItem | null {
  const item = itemById(panelId);
  return item?.type === "pulledPanel" ? item : null;
}

/** In whole millimetres: on the floor, or on a flat face of the tool's panel in the panel's own plan. */
function pickToolPoint(pointer: ScenePointer, { panelId }: DrawingTool): PlanPoint | null {
  const point = panelId ? pickOnPanel(pointer, panelId) : pointer.on(workspace.floorPlane);
  // Height is dropped: a hit at x 120.6, z 79.8 becomes { x: 121, z: 80 }.
  return point && { x: Math.round(point.x), z: Math.round(point.z) };
}

function pickOnPanel(pointer: ScenePointer, panelId: string): Vector3 | null {
  const model = elementModelOf(panelId);
  if (!model) return null;
  // Ray casting reads world matrices, which may be out of date until the next render.
  model.updateWorldMatrix(true, true);
  const [hit] = pointer.cast(meshesOf(model));
  // Only the first hit counts. A limit of 0.99 accepts top and bottom faces tilted by up to about
  // 8 degrees and rejects the panel's sides.
  return hit?.face && Math.abs(hit.face.normal.y) >= 0.99 ? model.worldToLocal(hit.point) : null;
}

async function takePoint(tool: DrawingTool, pointer: ScenePointer): Promise<void> {
  // Comes before the point is picked, since pulling takes the pointer itself and needs no hit on
  // the floor.
  if (tool.kind === "drawPull") return pullSketch(pointer);
  const point = pickToolPoint(pointer, tool);
  if (!point) return;
  const panel = panelOf(tool);
  if (isRectangle(tool)) return stepRectangle(tool, point);
  if (tool.kind === "drawCircle" || tool.kind === "cncRoundHole") return finishCircle(panel, point);
  return panel ? stepPanelCut(tool, panel, point) : stepStraight(tool, point);
}

async function finishCircle(panel: PulledPanelItem | null, a: PlanPoint) {
  const lengths = await promptMillimetres({ name: "radius", label: "Polumjer kružnice" });
  // Without a length nothing is drawn, and the tool stays active.
  if (!lengths) return;
  const [radius] = lengths;
  if (panel) applyPanelContour(panel, { a, radius });
  else addSketch({ kind: "drawCircle", a, b: { ...a }, radius }, "Kružnica je nacrtana.");
}

async function stepRectangle(tool: DrawingTool, point: PlanPoint) {
  const { a } = tool;
  if (!a) {
    tool.a = point;
    showHint("Povuci u smjeru pravokutnika pa unesi dužina1:dužina2.");
    return;
  }
  // Both sides need a direction: from { x: 100, z: 100 }, a point at { x: 100, z: 400 } gives none
  // along x, so it is ignored and the first corner stays.
  if (point.x === a.x || point.z === a.z) return;
  const lengths = await promptMillimetres({
    name: "rectangle",
    label: "Dužina1:dužina2",
    pair: true,
  });
  if (!lengths) return;
  const b = oppositeCorner(a, point, lengths);
  // Looked up after the prompt, so the contour goes to the panel's current record.
  const panel = panelOf(tool);
  if (panel) applyPanelContour(panel, { a, b });
  else addSketch({ kind: "drawRectangle", a, b }, "Pravokutnik je nacrtan.");
}

/** Shows the points taken so far, joined to the pointer. */
function showDraft(tool: DrawingTool, pointer: PlanPoint | null) {
  const { snapPreviewGroup } = workspace;
  const { a, b, panelId } = tool;
  // Cleared before the check for a first point, or an old draft would remain.
  emptyGroup(snapPreviewGroup);
  if (!a) return;
  const model = panelId ? elementModelOf(panelId) : null;
  const inRoom = ({ x, z }: PlanPoint) => {
    // Panel points are in the model's frame, so they are raised to the panel's height there and
    // then converted to the room; floor points stay at height 0.
    const point = new Vector3(x, panelOf(tool)?.height ?? 0, z);
    return model ? model.localToWorld(point) : point;
  };
  const end = pointer ?? a;
  // A rectangle returns to `a` to close its outline. Otherwise, once `b` is taken, the pointer's
  // point lies between `a` and `b`; before that the path simply ends at the pointer.
  const path = isRectangle(tool) ? [...rectangleOutline(a, end), a] : [a, end, b ?? end];
  snapPreviewGroup.add(
    markLine(path.map(inRoom), "#168cff", 55),
    markPoint(inRoom(a), "#168cff", 56),
  );
}

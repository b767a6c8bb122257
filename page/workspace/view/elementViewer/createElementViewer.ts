/*
 * Shows a copy of one element on a stage of its own and reports picked parts and edges through
 * callbacks. Every draw synchronises first: a changed source is copied anew, while a changed
 * selection only moves the highlight. Tint and edge bands belong to meshes of the current copy, so
 * they are renewed after each copying. While the dialog shows a single part, synchronising pauses
 * and clicks go to that part. The viewer counts as open exactly while `restoreMainView` is set.
 */
import { Group, Mesh, type Object3D, type PerspectiveCamera, Vector3 } from "three";
import type { OrbitControls } from "three/addons/controls/OrbitControls.js";
import type { EdgeSlot } from "../../../elements/partListRecords";
import { isRoomCorner } from "../../../elements/units/cornerUnits";
import { meshesOf } from "../../../elements/view/attachModels";
import { el } from "../../../shell/view/dom";
import { updateCameraControls } from "../../../shell/view/updateCameraControls";
import { itemById } from "../itemPoints";
import type { ClientPoint } from "../screen";
import { cloneElementForViewer, visibleMeshBounds } from "./cloneElementForViewer";
import { createPartDialog } from "./createPartDialog";
import { createViewerStage } from "./createViewerStage";
import { type EdgeBands, showEdgeBands } from "./edgeBands";
import { saveMainView } from "./saveMainView";
import { tintPart } from "./tintPart";
import type { ElementViewer, ViewerCallbacks } from "./viewerRecords";

interface ViewerOptions extends ViewerCallbacks {
  host: HTMLElement;
  mainCamera: PerspectiveCamera;
  mainControls: OrbitControls;
}

/** An edge click waits this long, because it may be the start of a double click. */
const edgeClickDelayMs = 280;
/**
 * Counting walks through the whole model, so it isn't repeated on every draw.
 */
const recountMs = 300;
const clickSlackPixels = 4;
/**
 * Measured on the screen, so an edge is as easy to hit from afar as from close up.
 */
const bandReachPixels = 6;
const viewDirection = new Vector3(-0.9, 0.6, -1.2);

const legend =
  "Klik: odabir dijela · klik na brid: kant (plavo ABS, žuto MEL) · dvoklik: 3D prikaz komada · kotačić povuci: zakretanje";

/** Shows a copy of one element in a 3D view of its own, in which parts and their edges are picked. */
export function createElementViewer(options: ViewerOptions): ElementViewer {
  const { host, getSource, getPartKeys, getSelectedKey, getEdgeLayout, onPick } = options;
  const stage = createViewerStage();
  const modelGroup = new Group();
  stage.scene.add(modelGroup);
  host.append(el("p", { className: "fx-legend" }, legend));
  const dialog = createPartDialog({ ...options, stage, onClose: returnFromPart });

  /** Set while the viewer is open. */
  let restoreMainView: (() => void) | null = null;
  let copied: { source: Object3D; count: number; recountAt: number } | null = null;
  // The key is kept even when no mesh has it; otherwise each draw would search for it again.
  let highlight: { partKey: string | null; remove?: () => void } = { partKey: null };
  let bands: EdgeBands | null = null;
  let pendingEdgeClick: { run(): void; timer: number } | null = null;

  const partMesh = (partKey: string | null) =>
    meshesOf(modelGroup).findLast(
      ({ userData }) => userData.fxPickable && userData.partKey === partKey,
    );

  // Does nothing while the viewer is closed, a part is open in the dialog, or there is no source.
  // `force` copies even an unchanged source.
  function sync(force = false) {
    const source = restoreMainView && !dialog.part ? getSource() : null;
    if (!source) return;
    if (force || hasChanged(source)) copyModel(source);
    else if (getSelectedKey() === highlight.partKey) return;
    setHighlight(getSelectedKey());
  }

  /** Fittings and decor pictures are loaded after the model was built. */
  function hasChanged(source: Object3D): boolean {
    // Compared by identity: a different model object is copied at once, without waiting for the
    // next count.
    if (copied?.source !== source) return true;
    if (performance.now() < copied.recountAt) return false;
    copied.recountAt = performance.now() + recountMs;
    return loadedCount(source) !== copied.count;
  }

  function copyModel(source: Object3D) {
    const isFirst = copied === null;
    // Cached fittings join a model right after its rebuild, so it is counted again before it is drawn.
    copied = { source, count: loadedCount(source), recountAt: 0 };
    const copy = cloneElementForViewer(source, new Set(getPartKeys()));
    copy.position.set(0, 0, 0);
    // The copy has no parent yet, so the group's offset from the last copy can't enter the bounds.
    const bounds = visibleMeshBounds(copy);
    modelGroup.clear().add(copy);
    // `getCenter` writes into the group's position, which is then negated. A centre at (300, 360,
    // 280) moves the group to (-300, -360, -280), and the element turns about its middle.
    bounds.getCenter(modelGroup.position).negate();
    // Only the first copy after opening places the camera; later ones keep the view the user has
    // turned to.
    if (!isFirst || bounds.isEmpty()) return;
    const direction = viewDirection.clone();
    const item = itemById(source.userData.itemId);
    // A unit that fills a corner of the room is open towards its own -x and +z.
    if (item && isRoomCorner(item)) direction.set(-0.9, 0.6, 1.2).multiply(source.scale);
    // The copy stands turned as in the room, so the direction turns with it and the same side of
    // the element faces the camera.
    direction.applyQuaternion(source.quaternion);
    stage.fit(bounds.translate(modelGroup.position), direction, { margin: 1.15, least: 100 });
  }

  function setHighlight(partKey: string | null) {
    // The old tint goes first, while its mesh is still known; after a copying that mesh is no
    // longer in the group.
    highlight.remove?.();
    const mesh = partMesh(partKey);
    highlight = { partKey, remove: mesh && tintPart(mesh) };
    drawBands();
  }

  function drawBands() {
    bands?.remove();
    // The part in the dialog comes before the highlighted mesh, because the bands must lie on the
    // object that is visible.
    const part = dialog.part ?? partMesh(highlight.partKey);
    const layout = part && getEdgeLayout(part.userData.partKey);
    bands = part && layout ? showEdgeBands(part, layout) : null;
    stage.invalidate();
  }

  function click(event: ClientPoint) {
    const { ray, hit } = stage.cast(event, dialog.part ?? modelGroup);
    // True means that the dialog has used the click itself.
    if (dialog.click(event, hit)) return;
    // A click beside the model has no hit, so the distance to the orbit centre stands in for its
    // depth. At 0.5 units a pixel there, the reach is 6 * 0.5 = 3 units.
    const depth = hit?.distance ?? stage.controls.getDistance();
    const slot = bands?.slotAt(ray, hit, bandReachPixels * stage.pixelSizeAt(depth));
    // A band wins over the part beneath it, so a click on an edge of the selected part doesn't
    // pick another part.
    if (slot && highlight.partKey) clickEdge(highlight.partKey, slot);
    else if (hit && !dialog.part) onPick(hit.object.userData.partKey);
  }

  function clickEdge(partKey: string, slot: EdgeSlot) {
    const run = () => {
      // Clears the timer as well, so a click committed early isn't run a second time.
      dropEdgeClick();
      options.onEdgePick(partKey, slot);
      drawBands();
    };
    // A double click does nothing in the dialog, so there is no reason to wait.
    if (dialog.part) return run();
    // The second press of a double click replaces the first one's waiting click, and the
    // `dblclick` handler then drops that too.
    dropEdgeClick();
    pendingEdgeClick = { run, timer: window.setTimeout(run, edgeClickDelayMs) };
  }

  function dropEdgeClick() {
    clearTimeout(pendingEdgeClick?.timer);
    pendingEdgeClick = null;
  }

  function focusPart(partKey: string) {
    if (dialog.part) return;
    dropEdgeClick();
    if (!partMesh(partKey)) return;
    // The callback synchronises the viewer, which may replace the copy.
    onPick(partKey);
    // Highlights the mesh of the current copy. The part is looked up again for the dialog, because
    // a mesh found before the callback may be gone.
    setHighlight(partKey);
    dialog.open(partMesh(partKey)!);
    modelGroup.visible = false;
    drawBands();
  }

  function returnFromPart({ wasCut }: { wasCut: boolean }) {
    modelGroup.visible = true;
    // The callback comes first, so that the forced copy is taken from the source as it stands
    // after the cut.
    if (wasCut) options.onPanelChanged();
    sync(wasCut);
    // `sync` returns early when nothing changed, but the bands must still move from the dialog's
    // part back to the model.
    drawBands();
  }

  onLeftClick(stage.canvas, click);
  stage.canvas.addEventListener("dblclick", (event) => {
    if (dialog.part) return;
    // Also beside the part: a band is hit within a few pixels of it.
    dropEdgeClick();
    const { hit } = stage.cast(event, modelGroup);
    if (hit) focusPart(hit.object.userData.partKey);
  });

  return {
    open() {
      // Opening twice keeps the view saved first, so that closing returns to the view from before
      // the viewer.
      restoreMainView ??= saveMainView(options.mainCamera, options.mainControls);
      updateCameraControls();
      host.hidden = false;
      stage.moveInto(host);
      sync(true);
    },
    close() {
      if (!restoreMainView) return;
      // A waiting edge click is discarded. To keep it, call `commitEdgeClick` before closing.
      dropEdgeClick();
      dialog.close();
      host.hidden = true;
      modelGroup.clear();
      setHighlight(null);
      // The next opening then counts as the first copy and places the camera again.
      copied = null;
      restoreMainView();
      restoreMainView = null;
      updateCameraControls();
    },
    sync,
    focusPart,
    commitEdgeClick: () => pendingEdgeClick?.run(),
    get active() {
      return restoreMainView !== null;
    },
    draw() {
      if (!restoreMainView) return;
      // Changes of selection or model are noticed here, so a caller that keeps drawing need not
      // announce them.
      sync();
      stage.draw();
      if (dialog.part) dialog.drawOverlay();
    },
  };
}

/** The objects of a model plus its decor pictures. */
function loadedCount(model: Object3D): number {
  let count = 0;
  model.traverse((object) => {
    // A group with two meshes, one of them with a picture, counts 1 + 2 + 1 = 4. When the second
    // picture arrives it counts 5, and the model is copied again.
    count += object instanceof Mesh && object.material.map ? 2 : 1;
  });
  return count;
}

/** A press and release of the left button at nearly the same place. */
function onLeftClick(element: HTMLElement, listener: (event: PointerEvent) => void): void {
  let press: PointerEvent | null = null;
  element.addEventListener("pointerdown", (event) => {
    // Pressing another button gives up a click already begun.
    press = event.button === 0 ? event : null;
  });
  element.addEventListener("pointercancel", () => {
    press = null;
  });
  element.addEventListener("pointerup", (event) => {
    if (!press || event.button !== 0) return;
    // Only the two end points count, not the way between them. 3 pixels across and 4 down make 5,
    // which is over the slack of 4 and so a drag.
    const moved = Math.hypot(event.clientX - press.clientX, event.clientY - press.clientY);
    press = null;
    if (moved <= clickSlackPixels) listener(event);
  });
}

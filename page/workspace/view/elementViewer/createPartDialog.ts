/*
 * Shows a copy of one part alone in a modal dialog, where it can be measured and cut. The stage
 * has a single canvas and camera, so `open` notes the current view and moves the canvas in, and
 * `leave` undoes both. Clicks go to the tool that is on. A cut from the cutting tool is checked
 * and built here, put on the copy and reported through `onHolePick`; the original mesh keeps its
 * geometry.
 */
import { type BufferGeometry, type Intersection, Mesh, Vector3 } from "three";
import type { PanelCut } from "../../../elements/cuts/panelCutRecords";
import { cutFitsPanel, thinPanelFrame } from "../../../elements/cuts/panelCuts";
import { blankBoundsOf, buildCutPanelGeometry } from "../../../elements/view/buildCutPanelGeometry";
import { createModal } from "../../../shell/view/createModal";
import { button, el } from "../../../shell/view/dom";
import { MeasureOverlay } from "../measureOverlay";
import type { ClientPoint } from "../screen";
import { visibleMeshBounds } from "./cloneElementForViewer";
import { createPartCutting } from "./createPartCutting";
import { createPartMeasuring } from "./createPartMeasuring";
import type { ViewerStage } from "./createViewerStage";
import type { ViewerCallbacks } from "./viewerRecords";

interface PartDialogOptions extends Pick<ViewerCallbacks, "getEdgeLayout" | "onHolePick"> {
  stage: ViewerStage;
  /** The container of the element view, to which the canvas returns. */
  host: HTMLElement;
  onClose(result: { wasCut: boolean }): void;
}

interface PartDialog {
  /** The part's copy in the scene; null while the dialog is closed. */
  readonly part: Mesh | null;
  open(original: Mesh): void;
  close(): void;
  /** False when no tool is on to take the click. */
  click(event: ClientPoint, hit: Intersection | undefined): boolean;
  drawOverlay(): void;
}

const title = "3D prikaz komada";
const viewDirection = new Vector3(-0.45, 0.45, -1);

/** One part alone, to be measured and cut. */
export function createPartDialog(options: PartDialogOptions): PartDialog {
  const { stage, host, getEdgeLayout, onHolePick, onClose } = options;
  // The same mesh serves each opening. It has a parent only between `open` and `leave`, which is
  // how the `part` getter knows that the dialog is open.
  const part = new Mesh();
  const elementView = { position: new Vector3(), target: new Vector3() };
  /** Built by the last cut. Every other geometry belongs to the room's build cache. */
  let cutGeometry: BufferGeometry | null = null;

  const viewport = el("div", { className: "fx-part-viewport" });
  const overlay = new MeasureOverlay(viewport, stage.camera);
  const status = el("p", { attributes: { role: "status", "aria-live": "polite" } });
  const showStatus = (text: string) => status.replaceChildren(text);
  const shared = { part, overlay, showStatus, turnToolsOff };
  const cutting = createPartCutting({ ...shared, applyCut: applyPanelCutout });
  const tools = [createPartMeasuring({ ...shared, stage }), cutting];
  const dialog = el(
    "dialog",
    { className: "fx-part-dialog", ariaLabel: title },
    el(
      "header",
      {},
      el("h2", {}, title),
      ...tools.flatMap(({ controls }) => controls),
      status,
      button("Zatvori", { onclick: () => modal.close() }),
    ),
    viewport,
  );
  host.append(dialog);
  const modal = createModal(dialog, {
    // `some` stops at the first tool that used the key; the dialog closes only when none did.
    onEscape: () => tools.some((tool) => tool.escape()) || modal.close(),
    onClose: leave,
  });

  // Tools call this before they turn on, which keeps at most one on. It turns off the caller too,
  // so a caller must read its own state first.
  function turnToolsOff() {
    for (const tool of tools) tool.turnOff();
  }

  function applyPanelCutout(cut: PanelCut) {
    const { partKey } = part.userData;
    // Read again for each cut. The panel is rebuilt from its blank, so a hole missing from this
    // list would vanish from the shown shape.
    const earlier = getEdgeLayout(partKey)?.holes ?? [];
    const blank = blankBoundsOf(part.geometry);
    const frame = thinPanelFrame(blank);
    const geometry =
      frame &&
      cutFitsPanel(cut, blank, frame, earlier) &&
      buildCutPanelGeometry(blank, [...earlier, cut], [part.material].flat()[0]);
    // Nothing has changed up to here, so a refused cut leaves the part as it was. The cutting tool
    // catches the error and shows its text.
    if (!geometry)
      throw new Error("Otvor mora stati unutar plohe i biti odvojen od ostalih otvora.");
    cutGeometry?.dispose();
    cutGeometry = geometry;
    part.geometry = geometry;
    onHolePick(partKey, cut);
    stage.invalidate();
    // The field or button that had the focus gets hidden once the cutting tool leaves its mode.
    stage.canvas.focus();
  }

  function leave() {
    turnToolsOff();
    overlay.clear();
    part.removeFromParent();
    stage.moveInto(host);
    stage.setView(elementView.position, elementView.target);
    // Must be read before `cutGeometry` is cleared below.
    const wasCut = cutGeometry !== null;
    cutGeometry?.dispose();
    cutGeometry = null;
    onClose({ wasCut });
  }

  return {
    get part() {
      return part.parent ? part : null;
    },
    open(original) {
      // Brings the parents up to date as well, since the next line reads the world matrix.
      original.updateWorldMatrix(true, false);
      original.matrixWorld.decompose(part.position, part.quaternion, part.scale);
      // Turn and scale stay as in the room; only the place is dropped, so that the part stands at
      // the origin.
      part.position.set(0, 0, 0);
      part.geometry = original.geometry;
      part.material = original.material;
      part.userData = original.userData;
      stage.scene.add(part);
      // An empty list of holes still enables cutting; a missing layout or list disables it.
      cutting.setEnabled(Boolean(getEdgeLayout(part.userData.partKey)?.holes));

      // Saved before `fit` moves the camera.
      elementView.position.copy(stage.camera.position);
      elementView.target.copy(stage.controls.target);
      modal.open();
      // Comes after `modal.open`, because a closed dialog has no size to measure, and before
      // `fit`, which needs the new aspect ratio.
      stage.moveInto(viewport);
      stage.fit(visibleMeshBounds(part), viewDirection, { margin: 1.12, least: 25 });
      stage.canvas.focus();
    },
    close: modal.close,
    click(event, hit) {
      const tool = tools.find((candidate) => candidate.isOn());
      tool?.click(event, hit);
      // True even if the tool ignored the click, as it does for one beside the part.
      return tool !== undefined;
    },
    drawOverlay: () => overlay.draw(),
  };
}

/*
 * Collects clicks on a thin panel into a cut record and hands it to `applyCut`. One mode is on at
 * a time, and `first` and `second` hold the points clicked so far. A circle takes one click and a
 * typed diameter, a rectangle two clicks and typed sizes, a line two clicks and a choice of the
 * side to remove. All three end in `cut`, which leaves the mode on success and otherwise keeps it
 * with its points. `setMode` is the one place where modes change, and it drops whatever was half
 * done.
 */
import type { Intersection, Mesh, Vector3 } from "three";
import type { CutPoint, LineCut, PanelCut } from "../../../elements/cuts/panelCutRecords";
import { thinPanelFrame } from "../../../elements/cuts/panelCuts";
import { blankBoundsOf } from "../../../elements/view/buildCutPanelGeometry";
import { errorText } from "../../../shell/errorText";
import { plainNumber } from "../../../shell/numbers";
import { el } from "../../../shell/view/dom";
import { typedCircle, typedRectangle } from "../../typedHole";
import type { MeasureOverlay } from "../measureOverlay";
import { type PartTool, setPressed, toggleButton } from "./partTool";

interface CuttingOptions {
  part: Mesh;
  overlay: MeasureOverlay;
  /** Throws when the cut doesn't fit; the message is shown to the user. */
  applyCut(cut: PanelCut): void;
  showStatus(text: string): void;
  turnToolsOff(): void;
}

/** The status before the first point and after it. */
const cutModes = {
  circle: {
    label: "Krug",
    steps: ["Označi središte rupe.", "Upiši promjer rupe i potvrdi Enterom."],
  },
  rectangle: {
    label: "Pravokutnik",
    steps: ["Označi prvi kut.", "Odaberi smjer prema suprotnom kutu."],
  },
  line: { label: "Crta / kosina", steps: ["Označi početak crte.", "Odaberi kraj crte."] },
};
type CutMode = keyof typeof cutModes;

/** "Krug", "Pravokutnik" and "Crta / kosina" in the part dialog. */
export function createPartCutting(
  options: CuttingOptions,
): PartTool & { setEnabled(isEnabled: boolean): void } {
  const { part, overlay, applyCut, showStatus, turnToolsOff } = options;
  let mode: CutMode | null = null;
  // `point` lies in the panel's own broad plane and goes into the cut; `inScene` is the same spot
  // in world coordinates, for the overlay.
  let first: { point: CutPoint; inScene: Vector3 } | null = null;
  let second: CutPoint | null = null;

  const modeButtons = (Object.keys(cutModes) as CutMode[]).map((cut) =>
    toggleButton(cutModes[cut].label, { cut }, () => {
      // Read before `turnToolsOff`, which sets `mode` to null. Read after it, a press on the
      // active button would turn the mode on again instead of off.
      const next = mode === cut ? null : cut;
      turnToolsOff();
      setMode(next);
    }),
  );
  const caption = el("span");
  const sizes = el("input", { required: true, inputMode: "decimal", autocomplete: "off" });
  const sizeForm = el(
    "form",
    { hidden: true, noValidate: true, dataset: { cutSize: "" } },
    el("label", {}, caption, sizes),
    el("button", { className: "primary" }, "Odreži"),
  );
  sizeForm.addEventListener("submit", (event) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // The form shows only for a circle or a rectangle, and only the rectangle has a second point
    // by then, so `second` tells the two apart.
    cut((from) =>
      second ? typedRectangle(from, second, sizes.value) : typedCircle(from, sizes.value),
    );
  });
  const sideButton = (text: string, remove: LineCut["remove"]) => {
    const onclick = () =>
      cut((start) => ({ kind: "line", thin: start.thin, start, end: second ?? start, remove }));
    return el("button", { type: "button", value: remove, onclick }, text);
  };
  const sideChoice = el(
    "div",
    { hidden: true, dataset: { cutSides: "" } },
    sideButton("Ukloni manji dio", "smaller"),
    sideButton("Ukloni veći dio", "larger"),
  );

  function setMode(next: CutMode | null) {
    mode = next;
    first = null;
    second = null;
    sizeForm.hidden = true;
    sideChoice.hidden = true;
    for (const button of modeButtons) setPressed(button, button.dataset.cut === mode);
    overlay.cancel();
    showStatus(mode ? cutModes[mode].steps[0] : "");
  }

  function askSizes(label: string, proposal: string) {
    caption.textContent = label;
    sizes.value = proposal;
    sizeForm.hidden = false;
    sizes.focus();
    sizes.select();
  }

  /** A refused cut keeps the mode and its points, so that the user can try again. */
  function cut(cutFrom: (firstPoint: CutPoint) => PanelCut) {
    if (!first) return;
    try {
      // The record is built inside the `try` too, so an error thrown over the typed text is shown
      // just like a refusal by `applyCut`.
      applyCut(cutFrom(first.point));
    } catch (error) {
      return showStatus(errorText(error));
    }
    setMode(null);
    // Has to follow `setMode(null)`, which empties the status.
    showStatus("Izrez spremljen u 3D model. Nije u krojnoj listi ni u CNC izvozu.");
  }

  return {
    controls: [...modeButtons, sizeForm, sideChoice],
    isOn: () => mode !== null,
    click(_, hit) {
      if (!hit || !mode) return;
      const point = broadFacePoint(part, hit);
      if (!point) return showStatus("Odaberi široku plohu komada.");
      if (!first) {
        first = { point, inScene: hit.point };
        overlay.setHover({ kind: "face", point: hit.point });
        showStatus(cutModes[mode].steps[1]);
        if (mode === "circle") askSizes("Promjer (mm)", "");
        return;
      }
      // The centre stays where the first click put it; further clicks do nothing until the mode is
      // left.
      if (mode === "circle") return;
      // A third click lands here as well: it replaces the second point and keeps the first.
      second = point;
      overlay.cancel();
      overlay.setDraft(first.inScene, hit.point);
      if (mode === "line") {
        sideChoice.hidden = false;
        return showStatus("Odaberi koji dio ploče uklanjaš.");
      }
      // The signs are dropped for the proposal only. From x 400, z 50 to x 100, z 250 the spans
      // are -300 and 200, offered as 300:200; the direction remains in the two points.
      const spans = [point.x - first.point.x, point.z - first.point.z];
      askSizes("Dužina:širina (mm)", spans.map(Math.abs).map(plainNumber).join(":"));
    },
    escape() {
      if (!mode) return false;
      // Drops the whole mode, not just the last point.
      setMode(null);
      return true;
    },
    turnOff: () => setMode(null),
    setEnabled(isEnabled) {
      for (const button of modeButtons) button.disabled = !isEnabled;
    },
  };
}

/** Null for a hit on a narrow face, and on a part that is no thin panel. */
function broadFacePoint(part: Mesh, { face, point }: Intersection): CutPoint | null {
  const frame = thinPanelFrame(blankBoundsOf(part.geometry));
  // The face normal is in the part's own frame, so it compares directly with the thin axis. A
  // broad face gives about 1 there and a narrow one about 0; 0.99 allows a tilt of some 8 degrees.
  if (!frame || !face || Math.abs(face.normal[frame.thin]) < 0.99) return null;
  // `worldToLocal` changes its argument, and the caller still draws with the world point, hence
  // the clone.
  const local = part.worldToLocal(point.clone());
  return { x: local[frame.u], z: local[frame.v], thin: frame.thin };
}

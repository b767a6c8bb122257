/*
 * Measures the distance between two points picked on the part. `hover` keeps `snap` up to date
 * with the pointer, the first click turns it into `start`, and a second click or a typed length
 * goes to `finish`. Afterwards `reset` clears the points and the axis lock but leaves the tool on
 * for the next measurement. The canvas listeners stay attached for good, so they check `isOn` or
 * `start` before they act.
 */
import type { Mesh, Vector3 } from "three";
import { type Axis, axes } from "../../../elements/geometry";
import { plainNumber } from "../../../shell/numbers";
import { el, labelled } from "../../../shell/view/dom";
import { formatMeasure } from "../../formatMeasure";
import type { MeasureOverlay } from "../measureOverlay";
import type { ClientPoint } from "../screen";
import { applyAxisLock } from "../snapping/applyAxisLock";
import { SnapPicker } from "../snapping/snapPicker";
import type { SnapResult } from "../snapping/snapResult";
import type { ViewerStage } from "./createViewerStage";
import { type PartTool, setPressed, toggleButton } from "./partTool";

interface MeasuringOptions {
  stage: ViewerStage;
  part: Mesh;
  overlay: MeasureOverlay;
  showStatus(text: string): void;
  turnToolsOff(): void;
}

const startStatus = "Odaberi prvu točku.";

/** "Metar" in the part dialog. */
export function createPartMeasuring(options: MeasuringOptions): PartTool {
  const { stage, part, overlay, showStatus, turnToolsOff } = options;
  const { camera, canvas } = stage;
  const picker = new SnapPicker();
  let isOn = false;
  let start: Vector3 | null = null;
  let snap: SnapResult | null = null;
  // Lets an axis button repeat the snapping at once, without a move of the pointer.
  let lastPointer: ClientPoint | null = null;
  let lock: Axis | null = null;

  const button = toggleButton("Metar", { fxMeasure: "" }, () => {
    // Read first, because `turnToolsOff` turns this tool off too.
    const wasOn = isOn;
    turnToolsOff();
    setOn(!wasOn);
    showStatus(isOn ? startStatus : "");
  });
  const axisButtons = axes.map((axis) =>
    toggleButton(axis.toUpperCase(), { axis }, () => {
      setLock(lock === axis ? null : axis);
      if (lastPointer) hover(lastPointer);
    }),
  );
  const length = el("input", { type: "number", min: "0", step: "any" });
  const axisGroup = el("div", { hidden: true }, ...axisButtons, labelled("Mjera (mm)", length));

  length.addEventListener("keydown", ({ key }) => {
    // An empty field gives NaN, which fails the comparison just as zero does.
    if (key === "Enter" && length.valueAsNumber > 0) finish(length.valueAsNumber);
  });
  canvas.addEventListener("pointermove", (event) => isOn && hover(event));
  canvas.addEventListener("pointerleave", () => isOn && overlay.setHover(null));
  // Moving the pointer to the field would lose the direction, so typing goes there by itself.
  canvas.addEventListener("keydown", ({ key }) => {
    // Named keys such as "F1" don't match, as `key` must be a single digit. The focus moves during
    // keydown, so the digit itself still lands in the emptied field.
    if (!start || !/^\d$/.test(key)) return;
    length.value = "";
    length.focus();
  });

  function setOn(on: boolean) {
    isOn = on;
    setPressed(button, on);
    axisGroup.hidden = !on;
    reset();
  }

  function setLock(axis: Axis | null) {
    lock = axis;
    for (const axisButton of axisButtons) setPressed(axisButton, axisButton.dataset.axis === axis);
  }

  function reset() {
    start = null;
    snap = null;
    length.value = "";
    setLock(null);
    overlay.cancel();
  }

  function hover(pointer: ClientPoint) {
    lastPointer = pointer;
    const picked = picker.pick(pointer, camera, canvas, [part], { start });
    const found = applyAxisLock(pointer, start, camera, canvas, picked, lock);
    overlay.setHover(found);
    // An "outside" result is shown as the hover mark but can't be clicked or measured to.
    snap = found?.kind === "outside" ? null : found;
    if (!start) return;
    overlay.setDraft(start, snap?.point ?? start, snap?.axis);
    // A length being typed isn't overwritten, though the pointer can still change its direction.
    if (document.activeElement === length) return;
    length.value = snap ? plainNumber(start.distanceTo(snap.point)) : "";
  }

  function finish(typedLength?: number) {
    if (!start || !snap) return;
    const span = snap.point.clone().sub(start);
    if (typedLength !== undefined) {
      // Two equal points give no direction in which to lay off the typed length.
      if (span.length() === 0) return;
      // Keeps the direction and replaces the length: from the origin to (30, 40, 0) is 50, and
      // typing 100 moves the end to (60, 80, 0).
      span.setLength(typedLength);
    }
    overlay.finish(start, start.clone().add(span), snap.axis);
    showStatus(formatMeasure(span.length()));
    reset();
  }

  return {
    controls: [button, axisGroup],
    isOn: () => isOn,
    click(event) {
      // Snaps at the click itself, since the last pointer move may have been elsewhere or never
      // happened.
      hover(event);
      if (!snap) return;
      if (start) return finish();
      start = snap.point.clone();
      overlay.setDraft(start, start);
      showStatus("Odaberi drugu točku.");
    },
    escape() {
      // With no first point there is nothing to cancel, so Escape is left to close the dialog even
      // while the tool is on.
      if (!start) return false;
      reset();
      showStatus(startStatus);
      return true;
    },
    turnOff: () => setOn(false),
  };
}

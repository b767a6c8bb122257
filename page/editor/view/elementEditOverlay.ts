import type { ProjectItem } from "../../shell/project/projectRecord";
import { control, elementById } from "../../shell/view/dom";
import { switchTool } from "../../workspace/view/activeTool";
import { selectItem } from "../../workspace/view/selection/selection";
import { applyForm, renderElementEditor } from "./elementForm";
import { createFx, type Fx } from "./parts/createFx";

/** Set once by `installFx`, before the overlay can be opened. */
let fx: Fx;

export function installFx(onTapeChanged: () => void): Fx {
  fx = createFx({ closeOverlay: closeElementEditOverlay, onTapeChanged });
  return fx;
}

/** Opens the element's form over the palette, or with `isFx` its single parts over the whole window. */
export function openElementEditOverlay(item: ProjectItem, isFx = false): void {
  switchTool(null);
  control("elementEditOverlay").classList.remove("hidden");
  if (isFx) fx.start(item);
  else fx.end();
  selectItem(item.id);
  if (isFx) return;
  // The width is changed most often, so it gets the focus.
  const width = elementById<HTMLInputElement>("eWidth");
  width?.focus({ preventScroll: true });
  if (width instanceof HTMLInputElement) width.select();
}

export function closeElementEditOverlay(): void {
  fx.end();
  control("elementEditOverlay").classList.add("hidden");
  renderElementEditor();
}

/** Stores what was typed, and closes; a refused field keeps the form open. */
export function saveElementChanges(): void {
  if (applyForm()) closeElementEditOverlay();
}

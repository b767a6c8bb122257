import { elementShortLabel } from "../../../elements/elementShortLabel";
import { elementById } from "../../../shell/view/dom";
import { selectedItem } from "../itemPoints";

/** The short name of the selected element above the 3D view. */
export function updateSelectedElementLabel(): void {
  const label = elementById("vtSelectedElementLabel");
  if (!label) return;
  label.textContent = elementShortLabel(selectedItem());
  label.hidden = label.textContent === "";
}

import { elementById } from "../../shell/view/dom";
import { undoLastChange } from "../../shell/view/projectStore";
import { isWorkspaceCovered } from "../../shell/view/screens";

/** The dialog whose button answers Enter; the first that is open. */
const defaultButtons = [
  ["elementEditOverlay", ["applyPartEdit", "saveElementChanges"]],
  ["setupOverlay", ["openProject"]],
  ["offerOverlay", ["saveOffer"]],
  ["invoiceOverlay", ["saveInvoice"]],
] as const;

/** Ctrl+Z takes the last change back, also while typing; Enter presses the open dialog's main button. */
export function handleGlobalShortcuts(event: KeyboardEvent): void {
  const { key, ctrlKey, metaKey, altKey, shiftKey, target } = event;
  // Under a dialog the keys belong to its fields, and the project stays as it is.
  if ((ctrlKey || metaKey) && key.toLowerCase() === "z" && !isWorkspaceCovered()) {
    event.preventDefault();
    void undoLastChange();
    return;
  }
  if (key !== "Enter" || ctrlKey || metaKey || altKey || shiftKey) return;
  // A focused button or link answers Enter itself.
  if (target instanceof Element && target.closest("textarea, button, a")) return;
  const button = defaultButton();
  if (!button || button.disabled) return;
  event.preventDefault();
  button.click();
}

function defaultButton(): HTMLButtonElement | null {
  for (const [overlay, buttons] of defaultButtons) {
    if (!elementById(overlay)?.checkVisibility()) continue;
    const found = buttons.map((id) => elementById<HTMLButtonElement>(id)).find(Boolean);
    return found ?? null;
  }
  if (!elementById("editor")?.contains(document.activeElement)) return null;
  return elementById<HTMLButtonElement>("saveElementChanges");
}

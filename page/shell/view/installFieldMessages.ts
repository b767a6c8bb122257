import { topModal } from "./createModal";
import { hideBubble, showBubble } from "./messageBubble";

type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

function show(field: Field): void {
  // The click that took the focus from the field may have opened a dialog over it.
  const isBehindDialog = topModal()?.contains(field) === false;
  showBubble(field, isBehindDialog ? "" : field.validationMessage);
}

/** Marks a field as refused and shows its validation message, without moving the focus. */
export function showRefusal(field: Field): void {
  field.classList.add("refused");
  show(field);
}

export function clearRefusal(field: Field): void {
  field.setCustomValidity("");
  field.classList.remove("refused");
}

/**
 * A refused field keeps its text, turns red and shows the reason in the program's own bubble. Fields
 * are refused in the standard way, with `setCustomValidity` and `reportValidity`.
 */
export function installFieldMessages(): void {
  document.addEventListener(
    "invalid",
    (event) => {
      event.preventDefault(); // the browser's bubble
      const field = event.target as Field;
      field.focus();
      showRefusal(field);
      // The focus may scroll to the field, and that event hides the bubble before the next frame.
      requestAnimationFrame(() => document.activeElement === field && show(field));
    },
    true,
  );
  document.addEventListener("focusin", ({ target }) => {
    if (target instanceof Element && target.matches(".refused")) show(target as Field);
    else hideBubble();
  });
  for (const name of ["input", "change"]) {
    document.addEventListener(
      name,
      ({ target }) => {
        hideBubble();
        if (target instanceof Element && target.matches(".refused")) clearRefusal(target as Field);
      },
      true,
    );
  }
  document.addEventListener("focusout", hideBubble);
  document.addEventListener("scroll", hideBubble, true);
  window.addEventListener("resize", hideBubble);
}

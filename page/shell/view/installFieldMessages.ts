import { showOnTop } from "./createModal";
import { el } from "./dom";

type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

let bubble: HTMLElement | undefined;

function hide(): void {
  if (bubble) bubble.hidden = true;
}

function show(field: Field): void {
  bubble ??= el("div", { className: "refusal", attributes: { role: "alert" } });
  bubble.textContent = field.validationMessage;
  bubble.hidden = bubble.textContent === "";
  if (bubble.hidden) return;
  showOnTop(bubble);
  const { left, bottom } = field.getBoundingClientRect();
  bubble.style.left = `${Math.max(4, Math.min(left, innerWidth - bubble.offsetWidth - 4))}px`;
  bubble.style.top = `${bottom + 7}px`;
}

/** Marks a field as refused and shows its validation message, without moving the focus. */
export function showRefusal(field: Field): void {
  field.classList.add("refused");
  show(field);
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
      // Its dialog may scroll to the field first.
      field.focus();
      showRefusal(field);
    },
    true,
  );
  document.addEventListener("focusin", ({ target }) => {
    if (target instanceof Element && target.matches(".refused")) show(target as Field);
    else hide();
  });
  for (const name of ["input", "change"]) {
    document.addEventListener(
      name,
      ({ target }) => {
        if (!(target instanceof Element) || !target.matches(".refused")) return;
        (target as Field).setCustomValidity("");
        target.classList.remove("refused");
        hide();
      },
      true,
    );
  }
  document.addEventListener("focusout", hide);
  document.addEventListener("scroll", hide, true);
  window.addEventListener("resize", hide);
}

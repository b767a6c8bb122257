import { showOnTop, topModal } from "./createModal";
import { el } from "./dom";

type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

/** Between field and bubble, in pixels. */
const gap = 7;

let bubble: HTMLElement | undefined;

function hide(): void {
  if (bubble) bubble.hidden = true;
}

function show(field: Field): void {
  bubble ??= el("div", { className: "refusal", attributes: { role: "alert" } });
  bubble.textContent = field.validationMessage;
  // The click that took the focus from the field may have opened a dialog over it.
  const isBehindDialog = topModal()?.contains(field) === false;
  bubble.hidden = bubble.textContent === "" || isBehindDialog;
  if (bubble.hidden) return;
  showOnTop(bubble);
  const { left, top, bottom } = field.getBoundingClientRect();
  const bubbleLeft = Math.max(4, Math.min(left, innerWidth - bubble.offsetWidth - 4));
  bubble.style.left = `${bubbleLeft}px`;
  // At the window's edge the bubble starts left of its field, and the arrow must still point at it.
  bubble.style.setProperty("--field-offset", `${left - bubbleLeft}px`);
  bubble.style.top = `${bottom + gap}px`;
  const isAbove = !hasRoom(bubble.getBoundingClientRect(), field);
  bubble.classList.toggle("above", isAbove);
  if (isAbove) bubble.style.top = `${top - gap - bubble.offsetHeight}px`;
}

/** False where the bubble would leave the window or cover the buttons that end the field's form. */
function hasRoom(bubbleBox: DOMRect, field: Field): boolean {
  const buttons = (field.closest("dialog") ?? document).querySelectorAll("footer button");
  const isCovered = ({ left, right, top, bottom }: DOMRect) =>
    left < bubbleBox.right &&
    right > bubbleBox.left &&
    top < bubbleBox.bottom &&
    bottom > bubbleBox.top;
  return (
    bubbleBox.bottom <= innerHeight &&
    ![...buttons].some((button) => isCovered(button.getBoundingClientRect()))
  );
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
    else hide();
  });
  for (const name of ["input", "change"]) {
    document.addEventListener(
      name,
      ({ target }) => {
        if (!(target instanceof Element) || !target.matches(".refused")) return;
        clearRefusal(target as Field);
        hide();
      },
      true,
    );
  }
  document.addEventListener("focusout", hide);
  document.addEventListener("scroll", hide, true);
  window.addEventListener("resize", hide);
}

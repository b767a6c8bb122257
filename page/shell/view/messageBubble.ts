import { el } from "./dom";

/** Between field and bubble, in pixels. */
const gap = 7;

let bubble: HTMLElement | undefined;

export function hideBubble(): void {
  if (bubble) bubble.hidden = true;
}

/** Shows a message at a field, in the dialog that holds it. The empty text only hides the last one. */
export function showBubble(field: HTMLElement, text: string): void {
  bubble ??= el("div", { className: "refusal", attributes: { role: "alert" } });
  bubble.textContent = text;
  bubble.hidden = text === "";
  if (bubble.hidden) return;
  // A modal dialog covers everything outside it.
  const parent = field.closest("dialog") ?? document.body;
  if (bubble.parentElement !== parent) parent.append(bubble);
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
function hasRoom(bubbleBox: DOMRect, field: HTMLElement): boolean {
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

/** The headers by which a card can be dragged. */
const heads = [
  ".cnc-settings-card > header",
  ...["element-edit", "settings", "work-order", "optimizer"].map(
    (card) => `.${card}-card > .settings-head`,
  ),
].join(", ");

interface CardDrag {
  card: HTMLElement;
  pointer: number;
  /** Where pointer and card were at the press. */
  x: number;
  y: number;
  left: number;
  top: number;
}

/**
 * Dialog cards can be dragged by their headers; they stay where they were put, and within the window when
 * its size changes.
 */
export function installPanelDragging(): void {
  let drag: CardDrag | null = null;
  /** Where the dragged cards were left. A closed one has no size of its own. */
  const places = new Map<HTMLElement, DOMRect>();

  document.addEventListener("pointerdown", (event) => {
    const pressed = event.target as Element;
    const head = pressed.closest<HTMLElement>(heads);
    if (!head || pressed.closest("button, input, select, textarea, a, .fx-fullscreen")) return;
    const card = head.parentElement!;
    const { left, top } = card.getBoundingClientRect();
    Object.assign(card.style, {
      position: "fixed",
      left: `${left}px`,
      top: `${top}px`,
      right: "auto",
      bottom: "auto",
      margin: "0",
      transform: "none",
    });
    drag = { card, pointer: event.pointerId, x: event.clientX, y: event.clientY, left, top };
    head.setPointerCapture(event.pointerId);
    event.preventDefault();
  });

  document.addEventListener("pointermove", (event) => {
    if (!drag || event.pointerId !== drag.pointer) return;
    const place = (start: number, moved: number, room: number) =>
      `${Math.max(0, Math.min(room, start + moved))}px`;
    drag.card.style.left = place(drag.left, event.clientX - drag.x, innerWidth - 80);
    drag.card.style.top = place(drag.top, event.clientY - drag.y, innerHeight - 60);
  });

  const end = () => {
    if (drag) places.set(drag.card, drag.card.getBoundingClientRect());
    drag = null;
  };
  document.addEventListener("pointerup", end);
  document.addEventListener("pointercancel", end);

  window.addEventListener("resize", () => {
    for (const [card, { left, top, width, height }] of places) {
      card.style.left = `max(0px, min(${left}px, 100vw - ${width}px))`;
      card.style.top = `max(0px, min(${top}px, 100vh - ${height}px))`;
    }
  });
}

/*
 * Shows a copy of a sheet's tile in a dialog and moves the drawing with a CSS transform. Slider,
 * buttons and wheel go through zoom(), while dragging changes the offsets directly; both write to
 * the shared view object, and apply() brings it to the screen. The tile's group and sheet index
 * are kept on the content element. From them refresh() finds the same place in a new layout, and a
 * pointer position leads back to its piece.
 */
import { clamp } from "../../shell/arithmetic";
import { createModal } from "../../shell/view/createModal";
import { el } from "../../shell/view/dom";

/**
 * Zooming out divides by the same factor, so one notch in and one notch out give the first scale
 * again.
 */
const wheelFactor = 1.16;

/** One sheet over the whole window, to zoom into and to pan. */
export function createSheetDetail() {
  const range = el("input", {
    type: "range",
    min: "100",
    max: "350",
    step: "10",
    value: "100",
    ariaLabel: "Zoom",
  });
  const percent = el("output", {}, "100%");
  const content = el("div", { id: "optimizerSheetDetailContent" });
  const button = (text: string, ariaLabel: string, press: () => void, className = "") => {
    const element = el("button", { type: "button", className, ariaLabel }, text);
    element.addEventListener("click", press);
    return element;
  };
  // The arrow function puts off reading close until the click, since the constant is declared
  // further down.
  const closeButton = button("× Zatvori", "Zatvori povećani prikaz", () => close());
  const overlay = el(
    "dialog",
    { id: "optimizerSheetDetail", ariaLabel: "Povećani prikaz ploče" },
    el(
      "header",
      {},
      el("span", {}, "Zoom"),
      button("−", "Smanji", () => stepRange(-20)),
      range,
      button("+", "Povećaj", () => stepRange(20)),
      percent,
      closeButton,
    ),
    content,
  );
  document.body.append(overlay);

  const view = { scale: 1, tx: 0, ty: 0 };
  const { open, close, isOpen } = createModal(overlay);
  const canvas = () => content.querySelector<HTMLElement>("#vtDetailCanvas");

  function apply() {
    const drawing = canvas()?.querySelector("svg");
    if (!drawing) return;
    drawing.style.transform = `translate(${view.tx}px, ${view.ty}px) scale(${view.scale})`;
    const shown = Math.round(view.scale * 100);
    // The slider takes only steps of 10 from 100 to 350, while the wheel reaches 50% to 800%. At a
    // scale of 1.16 the slider goes to 120 and the text says 116%.
    range.value = String(shown);
    percent.value = `${shown}%`;
  }

  /** Zooms about a point of the window, which stays in its place; else about the middle. */
  function zoom(scale: number, point?: { clientX: number; clientY: number }) {
    const area = canvas()?.getBoundingClientRect();
    if (!area) return;
    const next = clamp(scale, 0.5, 8);
    const x = point ? point.clientX - area.left : area.width / 2;
    const y = point ? point.clientY - area.top : area.height / 2;
    // Keeps the drawing's point at x in place, with offsets counted from the top left corner. With
    // x = 200, no offset and a scale going from 1 to 2, tx becomes 200 - 200 × 2 = -200, and the
    // point lands at 200 × 2 - 200 = 200 again. The scale is set last because both lines need the
    // old one.
    view.tx = x - ((x - view.tx) * next) / view.scale;
    view.ty = y - ((y - view.ty) * next) / view.scale;
    view.scale = next;
    apply();
  }

  function stepRange(step: number) {
    // The slider itself limits the sum: 340 and a step of 20 give 350.
    range.value = String(Number(range.value) + step);
    zoom(Number(range.value) / 100);
  }

  /** Shows what a tile shows, in its first size. */
  function show(tile: HTMLElement) {
    const copy = tile.cloneNode(true) as HTMLElement;
    // Only the tile's children are copied, not the button around them, so its indexes must move to
    // the content element. pieceUnderPointer and refresh() read them there.
    Object.assign(content.dataset, tile.dataset);
    copy.querySelector(".sheet-drawing")!.id = "vtDetailCanvas";
    content.replaceChildren(...copy.childNodes);
    Object.assign(view, { scale: 1, tx: 0, ty: 0 });
    apply();
  }

  range.addEventListener("input", () => zoom(Number(range.value) / 100));
  content.addEventListener(
    "wheel",
    (event) => {
      event.preventDefault();
      zoom(view.scale * (event.deltaY < 0 ? wheelFactor : 1 / wheelFactor), event);
    },
    { passive: false },
  );

  let pan: { pointer: number; x: number; y: number } | null = null;
  let hasPanned = false;
  content.addEventListener("pointerdown", (event) => {
    // Reset on the next press and not at the end of a pan, because the context menu event may come
    // after the button is released.
    hasPanned = false;
    const pressed = event.target as Element;
    const onPiece = pressed.closest("[data-optimizer-piece-index]") !== null;
    const onCanvas = canvas()?.contains(pressed) && !onPiece;
    // The left button pans only from the drawing's empty places, so pieces and the rest of the
    // content keep their normal press. Other buttons pan from anywhere in the content.
    if (event.button === 0 && !onCanvas) return;
    event.preventDefault();
    content.setPointerCapture(event.pointerId);
    pan = { pointer: event.pointerId, x: event.clientX, y: event.clientY };
  });
  content.addEventListener("pointermove", (event) => {
    // Without a pan the right side is undefined, which no pointer's id equals, so plain hovering
    // ends here too.
    if (event.pointerId !== pan?.pointer) return;
    view.tx += event.clientX - pan.x;
    view.ty += event.clientY - pan.y;
    hasPanned ||= event.clientX !== pan.x || event.clientY !== pan.y;
    pan = { pointer: event.pointerId, x: event.clientX, y: event.clientY };
    apply();
  });
  const endPan = () => {
    pan = null;
  };
  content.addEventListener("pointerup", endPan);
  content.addEventListener("pointercancel", endPan);

  return {
    content,
    isOpen,
    close,
    open(tile: HTMLElement) {
      // Calls the dialog's open from createModal, not this method.
      open();
      show(tile);
      closeButton.focus();
    },
    /** After a new layout: the same sheet again, if there still is one. */
    refresh(findTile: (group: string, sheet: string) => HTMLElement | null) {
      if (!isOpen()) return;
      const { vtGroupIndex = "", vtSheetIndex = "" } = content.dataset;
      const tile = findTile(vtGroupIndex, vtSheetIndex);
      if (tile) return show(tile);
      // No canvas is left after this, so zooming does nothing until a tile is shown again.
      content.replaceChildren(el("p", {}, "Odabrana ploča više nije u rasporedu."));
    },
    /** Some systems open the context menu when the button comes up, so after a pan too. */
    hasPanned: () => hasPanned,
  };
}

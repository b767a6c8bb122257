import { showOnTop } from "../../shell/view/createModal";
import { el } from "../../shell/view/dom";
import type { Placement } from "../cutting/cuttingRecords";
import { currentLayout } from "./currentLayout";

/** The drawn piece at the pointer, in a tile or in the detail view; null without a layout. */
export function pieceUnderPointer({
  clientX,
  clientY,
}: Pick<MouseEvent, "clientX" | "clientY">): { placement: Placement; drawn: Element } | null {
  // While the pointer is captured for panning, an event's target isn't what lies under it.
  const drawn = document
    .elementFromPoint(clientX, clientY)
    ?.closest<SVGGElement>("[data-optimizer-piece-index]");
  const place = drawn?.closest<HTMLElement>("[data-vt-group-index]")?.dataset;
  if (!drawn || !place) return null;
  const sheet =
    currentLayout()?.groups[Number(place.vtGroupIndex)]?.result.sheets[Number(place.vtSheetIndex)];
  const placement = sheet?.placements[Number(drawn.dataset.optimizerPieceIndex)];
  return placement ? { placement, drawn } : null;
}

/** Names the piece under the pointer. */
export function createPieceTip() {
  const tip = el("div", {
    id: "vtPieceHoverTip",
    hidden: true,
    attributes: { role: "tooltip" },
  });
  const hide = () => {
    tip.hidden = true;
  };
  document.addEventListener("scroll", hide, true);
  return {
    /** Shows the tip over the pieces in this area. */
    watch(area: HTMLElement) {
      area.addEventListener("pointerleave", hide);
      // Zooming, like scrolling, brings another piece under a pointer that rests.
      area.addEventListener("wheel", hide, { passive: true });
      area.addEventListener("pointermove", (event) => {
        const found = pieceUnderPointer(event);
        if (!found) return hide();
        const { name, w, h } = found.placement;
        tip.textContent = `${name || "Komad"} · ${Math.round(w)} × ${Math.round(h)} mm`;
        showOnTop(tip);
        const { offsetWidth, offsetHeight } = tip;
        const x = Math.max(6, Math.min(event.clientX + 15, innerWidth - offsetWidth - 10));
        const y = Math.max(6, Math.min(event.clientY + 16, innerHeight - offsetHeight - 10));
        tip.style.translate = `${x}px ${y}px`;
      });
    },
    hide,
  };
}

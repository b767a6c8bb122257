import { showOnTop } from "../view/createModal";
import { el } from "../view/dom";

const delayMs = 450;

/** Tooltips in the program's own look, from the elements' plain `title`. */
export function installTooltips(): void {
  const tip = el("div", { className: "tip", hidden: true, attributes: { "aria-hidden": "true" } });
  let owner: HTMLElement | null = null;
  let text = "";
  let timer = 0;

  function hide() {
    clearTimeout(timer);
    tip.hidden = true;
    // Its title may have been written anew meanwhile.
    if (owner && !owner.title) owner.title = text;
    owner = null;
  }

  function show() {
    if (!owner?.isConnected) return;
    // A title written while the pointer rests here counts.
    if (owner.title) text = owner.title;
    owner.removeAttribute("title"); // else the browser shows it too
    tip.textContent = text;
    showOnTop(tip);
    const { left, top, bottom, width } = owner.getBoundingClientRect();
    const x = left + width / 2 - tip.offsetWidth / 2;
    const below = bottom + 6;
    const fits = below + tip.offsetHeight < innerHeight - 4;
    tip.style.left = `${Math.max(4, Math.min(x, innerWidth - tip.offsetWidth - 4))}px`;
    tip.style.top = `${fits ? below : top - tip.offsetHeight - 6}px`;
  }

  document.addEventListener("pointerover", ({ target }) => {
    const next = (target as Element).closest<HTMLElement>("[title]");
    if (!next && owner?.contains(target as Node)) return;
    hide();
    if (!next) return;
    owner = next;
    text = next.title;
    timer = window.setTimeout(show, delayMs);
  });
  document.addEventListener("pointerdown", hide, true);
  document.addEventListener("keydown", hide, true);
  document.documentElement.addEventListener("pointerleave", hide);
}

/*
 * Fills the menu beside the export button with one entry per CNC format, then keeps its visibility
 * and the button's `aria-expanded` in step through one function.
 */
import { cncFormats } from "../../cnc/cncFormats";
import { control, el } from "./dom";

/** "CNC izvoz" shows and hides its formats. Whatever the user does next hides them too. */
export function buildCncExportMenu(): void {
  const button = control("cncExport");
  const menu = button.parentElement!.querySelector<HTMLElement>(".vt-cnc-export-menu")!;
  menu.append(
    ...cncFormats.map(({ id, name }) =>
      el("button", { type: "button", dataset: { cncFormat: id } }, name),
    ),
  );
  const toggle = (show: boolean) => {
    menu.hidden = !show;
    button.setAttribute("aria-expanded", String(show));
  };
  button.addEventListener("click", () => toggle(menu.hidden !== false));
  menu.addEventListener("click", () => toggle(false));
  // The button counts as inside: otherwise pointerdown would hide the open menu and the click that
  // follows would show it again.
  const isInside = ({ target }: Event) => button.parentElement!.contains(target as Node);
  window.addEventListener("pointerdown", (event) => isInside(event) || toggle(false), true);
  window.addEventListener("keydown", ({ key }) => key === "Escape" && toggle(false), true);
}

import { control, el } from "../../shell/view/dom";
import { cncFormats } from "../formats";

/** "CNC izvoz" shows and hides its formats; a chosen one hides them too, a click elsewhere does not. */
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
}

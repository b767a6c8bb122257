import { hiddenItems } from "../../elements/view/rebuildScene";
import { control, el } from "../../shell/view/dom";
import { openElementEditOverlay } from "./elementEditOverlay";

/** An element without a model can't be clicked in the room: a button opens its form, to mend or delete it. */
export function showHiddenItems(): void {
  control("hiddenItems").replaceChildren(
    ...hiddenItems().map(({ item, reason }) =>
      el(
        "button",
        { type: "button", onclick: () => openElementEditOverlay(item) },
        el("strong", {}, `Element „${item.name || "bez naziva"}” nije prikazan. `),
        reason,
      ),
    ),
  );
}

import { showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";

const told = new Map<string, string>();

/** Shows each warning of a double bottom's layout once; the item's form keeps showing it. */
export function showNewLayoutWarnings(): void {
  for (const item of workspace.currentProject.items) {
    if (item.type !== "doubleBottom") continue;
    const text = [...new Set(item.layoutWarnings)].join(" ");
    if (text !== "" && text !== told.get(item.id)) showHint(text);
    told.set(item.id, text);
  }
}

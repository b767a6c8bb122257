import type { ProjectItem } from "../../shell/project/projectRecord";
import { showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";

/**
 * A step after each rebuild that shows an element's warning once: when it is new, or has another text.
 * `warningOf` returns "" for an element without one.
 */
export function showingNewWarnings(
  warningOf: (item: ProjectItem) => string,
  show: (text: string) => void = showHint,
): () => void {
  const told = new Map<string, string>();
  return () => {
    for (const item of workspace.currentProject.items) {
      const text = warningOf(item);
      if (text !== "" && text !== told.get(item.id)) show(text);
      told.set(item.id, text);
    }
  };
}

/** For double bottoms, whose form keeps showing the warnings of their layout. */
export const showNewLayoutWarnings = showingNewWarnings((item) =>
  item.type === "doubleBottom" ? [...new Set(item.layoutWarnings)].join(" ") : "",
);

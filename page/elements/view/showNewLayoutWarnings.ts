import type { ProjectItem } from "../../shell/project/projectRecord";
import { showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";

/**
 * Returns a step for after each rebuild: it shows the warning of an element when its text is new.
 * `warningOf` returns "" for an element without one.
 */
export function createWarningStep(
  warningOf: (item: ProjectItem) => string,
  show: (text: string) => void = showHint,
): () => void {
  const shown = new Map<string, string>();
  return () => {
    for (const item of workspace.currentProject.items) {
      const text = warningOf(item);
      if (text !== "" && text !== shown.get(item.id)) show(text);
      shown.set(item.id, text);
    }
  };
}

/** For double bottoms, whose form keeps showing the warnings of their layout. */
export const showNewLayoutWarnings = createWarningStep((item) =>
  item.type === "doubleBottom" ? [...new Set(item.layoutWarnings)].join(" ") : "",
);

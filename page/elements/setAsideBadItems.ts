import { errorText } from "../shell/errorText";
import type { ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { asStored } from "../shell/project/unreadableItem";
import { checkItem } from "./checkItem";

/** Checks every item of a project from a file or the store, and replaces each bad one by an `UnreadableItem`. */
export function setAsideBadItems(project: ProjectRecord): void {
  project.items = project.items.map(asStored).map(readItem);
}

function readItem(stored: ProjectItem): ProjectItem {
  // Older files write null for some of the fields that they don't have.
  const fields = Object.entries(stored).filter(([, value]) => value !== null);
  const item = Object.fromEntries(fields) as ProjectItem;
  try {
    checkItem(item);
    return item;
  } catch (error) {
    const reason = `${errorText(error)} Obriši element i dodaj ga ponovno.`;
    const name = typeof item.name === "string" ? item.name : undefined;
    return { id: item.id, type: "unreadable", name, reason, stored };
  }
}

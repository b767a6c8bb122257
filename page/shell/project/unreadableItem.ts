import { isRecord } from "../isRecord";
import type { ItemFields, ProjectItem } from "./projectRecord";

/**
 * Takes the place of a stored item that failed its checks, so that no other code meets its fields. Files
 * get the stored item back: another version of the program may be able to read it.
 */
export interface UnreadableItem extends ItemFields {
  type: "unreadable";
  /** A sentence for the user. */
  reason: string;
  stored: object;
}

declare module "./projectRecord" {
  interface ItemRecords {
    unreadable: UnreadableItem;
  }
}

/** The item as it was stored, with the id and name that it has now. */
export function asStored(item: ProjectItem): ProjectItem {
  if (item.type !== "unreadable" || !isRecord(item.stored)) return item;
  const { id, name, stored } = item;
  return { ...stored, id, ...(name !== undefined && { name }) } as ProjectItem;
}

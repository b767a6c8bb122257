import type { PlinthItem, ProjectItem, WorktopItem } from "../../../shell/project/projectRecord";

const runNames = { plinth: "Cokl", worktop: "Radna ploča" };

export const canLeaveLayout = (item: ProjectItem): item is WorktopItem | PlinthItem =>
  item.type === "worktop" || item.type === "plinth";

export const hasAutoLayout = (item: ProjectItem): item is WorktopItem | PlinthItem =>
  canLeaveLayout(item) && item.autoLayout !== false;

/** The warning for the user when ending this item's automatic layout loses boards, else "". */
export function lostBoardsWarning(item: ProjectItem): string {
  if (!hasAutoLayout(item) || (item.segments?.length ?? 0) <= 1) return "";
  return `${runNames[item.type]} više ne prati elemente i sada je jedna ploča.`;
}

/**
 * Ends the automatic layout of a worktop or plinth; call it before the item is moved or turned. Only the
 * longest board remains, and the item takes that board's place and turn, so it stays where it lay.
 * Returns the `lostBoardsWarning`.
 */
export function leaveAutoLayout(item: ProjectItem): string {
  if (!hasAutoLayout(item)) return "";
  const warning = lostBoardsWarning(item);
  item.autoLayout = false;
  const [longest] = (item.segments ?? []).toSorted((a, b) => b.length - a.length);
  if (longest) {
    const { x, z, rotation, depth = item.depth } = longest;
    Object.assign(item, { x, z, rotation, depth });
  }
  return warning;
}

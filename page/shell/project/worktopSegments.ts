import type { ProjectItem, RunSegment, WorktopItem } from "./projectRecord";

/** The pieces over the rows; none for a worktop that is one slab of the item's own size. */
export function worktopSegments(item: WorktopItem): readonly RunSegment[] {
  const isManual = item.autoLayout === false && !item.preserveSavedSegments;
  return isManual ? [] : (item.segments ?? []);
}

/** An item's depth. That of a laid worktop is its board's, but its pieces may be cut narrower. */
export function cutDepth(item: ProjectItem): number {
  const { depth = 0 } = item;
  const pieces = item.type === "worktop" ? worktopSegments(item) : [];
  return pieces.length > 0 ? Math.max(...pieces.map((piece) => piece.depth ?? depth)) : depth;
}

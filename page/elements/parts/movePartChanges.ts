import { isRecord } from "../../shell/isRecord";
import type { PartOverride, ProjectItem } from "../../shell/project/projectRecord";
import { type KnownBoard, nearestTwin, twinInOrder } from "./boardTwins";
import { resolvePartDisplayName } from "./partNames";
import { overrideKeyOf } from "./partOverrideRecords";
import type { PartBase } from "./partTags";

/**
 * Part keys follow the order of an element's boards, so a change of the element can hand a board's key
 * to another one. This moves the stored changes of single parts to their boards' new keys, and drops
 * those whose board has no twin. Returns the names of the boards that lost their change.
 */
export function movePartChanges(
  item: ProjectItem,
  before: readonly KnownBoard[],
  after: readonly KnownBoard[],
  isRun: boolean,
): string[] {
  const lost = new Set<string>();
  const findTwin = isRun ? nearestTwin : twinInOrder;
  const newTagOf = (board: KnownBoard) => {
    const twin = findTwin(board, before, after);
    if (!twin) lost.add(resolvePartDisplayName(board.tag));
    return twin?.tag;
  };
  // A record that belongs to no board had no effect, and must not get one.
  const newKeys = new Set(after.flatMap(({ tag }) => [tag.partKey, tag.partLegacyKey]));

  if (item.partOverrides) {
    const owners = new Map(before.map((board) => [overrideKeyOf(item, board.tag), board]));
    item.partOverrides = Object.fromEntries(
      Object.entries(item.partOverrides).flatMap(([key, override]): [string, PartOverride][] => {
        const owner = owners.get(key);
        if (!owner) return newKeys.has(key) ? [] : [[key, override]];
        const tag = newTagOf(owner);
        if (!tag) return [];
        const newKey = key === tag.partLegacyKey ? key : tag.partKey;
        return [[newKey, withFreeSizes(override, owner.tag.partBase, tag.partBase)]];
      }),
    );
  }
  if (Array.isArray(item.ledPlacements)) {
    const owners = new Map(before.map((board) => [board.tag.partKey, board]));
    item.ledPlacements = item.ledPlacements.flatMap((placement) => {
      if (!isRecord(placement)) return [placement];
      const owner = owners.get(placement.partKey as string);
      if (!owner) return newKeys.has(placement.partKey as string) ? [] : [placement];
      const tag = newTagOf(owner);
      return tag ? [{ ...placement, partKey: tag.partKey }] : [];
    });
  }
  return [...lost];
}

/** Fx stores all three sizes of a part; those that the user left as they were follow the element. */
function withFreeSizes(edit: PartOverride, from: PartBase, to: PartBase): PartOverride {
  const free = (["w", "h", "d"] as const).filter((size) => edit[size] === from[size]);
  return { ...edit, ...Object.fromEntries(free.map((size) => [size, to[size]])) };
}

import { cloneRecord } from "../shell/cloneRecord";
import { isSameRecord } from "../shell/isSameRecord";
import type { ProjectItem } from "../shell/project/projectRecord";
import type { ElementDrawing } from "./elementDrawing";
import type { ElementContext } from "./elementFamily";
import { familyOf } from "./families";
import { hasAutoLayout } from "./families/runs/leaveAutoLayout";
import { point } from "./geometry";
import { type KnownBoard, knownBoards } from "./parts/boardTwins";
import { expandPartLines } from "./parts/expandedParts";
import { type MovedPartChanges, movePartChanges } from "./parts/movePartChanges";
import { drawnParts, elementPartSlots } from "./parts/partTagging";
import { planModel } from "./planModel";

/** The boards to which an item's part changes belong, and a copy of the item that has them. */
interface KnownItem {
  item: ProjectItem;
  boards: readonly KnownBoard[];
  readsSurroundings: boolean;
}

export interface PartKeeper {
  /** Call it after every edit. */
  keepPartChanges(context: ElementContext): MovedPartChanges;
  /** Call it for an item that was put back to an earlier state, whose part changes came back with it. */
  forget(item: ProjectItem): void;
}

/**
 * Keeps each change of a single part on its board, whatever changes the element: its form, an accessory,
 * a neighbour. Part changes are right when an item is first seen, or for a run when it was saved, and
 * follow its boards from then on.
 */
export function createPartKeeper(): PartKeeper {
  // An undo and an opened project replace the items, which are then seen for the first time.
  const knownItems = new WeakMap<ProjectItem, KnownItem>();

  function keep(item: ProjectItem, context: ElementContext): MovedPartChanges | null {
    const known = knownItems.get(item) ?? savedRun(item, context);
    if (known && !known.readsSurroundings && isSameRecord(known.item, item)) return null;
    const read = readBoards(item, context);
    if (!read) return null;
    const isChanged = known !== undefined && !isSameRecord(known.boards, read.boards);
    const moved = isChanged ? movePartChanges(item, known.boards, read.boards, isRun(item)) : null;
    knownItems.set(item, { ...read, item: cloneRecord(item) });
    return moved;
  }

  return {
    keepPartChanges(context) {
      const moved = context.project.items.flatMap((item) => {
        if (hasPartChanges(item)) return keep(item, context) ?? [];
        knownItems.delete(item);
        return [];
      });
      return {
        lost: moved.flatMap(({ lost }) => lost),
        kept: moved.flatMap(({ kept }) => kept),
      };
    },
    forget: (item) => void knownItems.delete(item),
  };
}

/**
 * A worktop or plinth with its boards as they were saved: another version of the program may have counted
 * them in another order.
 */
function savedRun(item: ProjectItem, context: ElementContext): KnownItem | undefined {
  if (!hasAutoLayout(item) || !item.segments?.length) return undefined;
  const saved = { ...cloneRecord(item), preserveSavedSegments: true };
  const read = readBoards(saved, context);
  return read ? { ...read, item: saved } : undefined;
}

const hasPartChanges = ({ partOverrides, ledPlacements }: ProjectItem) =>
  Object.keys(partOverrides ?? {}).length > 0 || (ledPlacements ?? []).length > 0;

const isRun = (item: ProjectItem) => familyOf(item)?.isRun === true;

/** A run that no longer follows the units is drawn about its own place. */
function inRoom({ x = 0, y = 0, z = 0, rotation }: ProjectItem, drawing: ElementDrawing) {
  if (drawing.inRoom) return drawing;
  const { nodes: children } = drawing;
  return { nodes: [{ type: "group", at: point(x, y, z), turn: rotation, children } as const] };
}

/** Null for an element that can't be built now; its changes wait until it can. */
function readBoards(item: ProjectItem, context: ElementContext): Omit<KnownItem, "item"> | null {
  if (familyOf(item)?.whyNotShown?.(item)) return null;
  try {
    const { drawing, lines, readsSurroundings } = planModel(item, context);
    const slots = elementPartSlots(item, lines);
    const parts = drawnParts(item, isRun(item) ? inRoom(item, drawing) : drawing, slots);
    return { boards: knownBoards(parts, expandPartLines(lines.parts)), readsSurroundings };
  } catch {
    return null;
  }
}

import { partGrainAxes } from "../../hardware/partText";
import { twoDecimals } from "../../shell/arithmetic";
import { isRecord } from "../../shell/isRecord";
import type { PartOverride, ProjectItem } from "../../shell/project/projectRecord";
import { type EdgeTapeSlots, edgeSlots, type PartLine } from "../partListRecords";
import { type KnownBoard, nearestTwin, twinInOrder } from "./boardTwins";
import { resolvePartDisplayName } from "./partNames";
import { overrideKeyOf } from "./partOverrideRecords";
import { type BoxAxis, boxAxes, changedLine, cutAxes } from "./partOverrides";
import type { PartBase } from "./partTags";
import { splitEdgeTapes } from "./splitEdgeTapes";

export interface MovedPartChanges {
  /** The names of the boards that are gone, with their changes. */
  lost: string[];
  /** Sizes that the user typed, where the element now gives the board another one than before. */
  kept: KeptSize[];
}

/** A board is cut `typed` long or wide, though its element would make it `given`. */
interface KeptSize {
  name: string;
  typed: number;
  given: number;
}

/**
 * Part keys follow the order of an element's boards, so a change of the element can hand a board's key
 * to another one. This moves the stored changes of single parts to their boards' new keys, and drops
 * those whose board has no twin.
 */
export function movePartChanges(
  item: ProjectItem,
  before: readonly KnownBoard[],
  after: readonly KnownBoard[],
  isRun: boolean,
): MovedPartChanges {
  const lost = new Set<string>();
  const kept: KeptSize[] = [];
  const findTwin = isRun ? nearestTwin : twinInOrder;
  const newBoardOf = (board: KnownBoard) => {
    const twin = findTwin(board, before, after);
    if (!twin) lost.add(resolvePartDisplayName(board.tag));
    return twin;
  };
  // A record that belongs to no board had no effect, and must not get one.
  const newKeys = new Set(after.flatMap(({ tag }) => [tag.partKey, tag.partLegacyKey]));

  if (item.partOverrides) {
    const owners = new Map(before.map((board) => [overrideKeyOf(item, board.tag), board]));
    item.partOverrides = Object.fromEntries(
      Object.entries(item.partOverrides).flatMap(([key, override]): [string, PartOverride][] => {
        const owner = owners.get(key);
        if (!owner) return newKeys.has(key) ? [] : [[key, override]];
        const board = newBoardOf(owner);
        if (!board) return [];
        const { partKey, partLegacyKey } = board.tag;
        const moved = followElement(override, owner, board);
        kept.push(...keptSizes(moved, owner, board));
        return [[key === partLegacyKey ? key : partKey, moved]];
      }),
    );
  }
  if (Array.isArray(item.ledPlacements)) {
    const owners = new Map(before.map((board) => [board.tag.partKey, board]));
    item.ledPlacements = item.ledPlacements.flatMap((placement) => {
      if (!isRecord(placement)) return [placement];
      const owner = owners.get(placement.partKey as string);
      if (!owner) return newKeys.has(placement.partKey as string) ? [] : [placement];
      const board = newBoardOf(owner);
      return board ? [{ ...placement, partKey: board.tag.partKey }] : [];
    });
  }
  return { lost: [...lost], kept };
}

/** Fx stores all sizes and tapes of a part; those that the user left as they were follow the element. */
function followElement(edit: PartOverride, from: KnownBoard, to: KnownBoard): PartOverride {
  const [before, after] = [from.tag.partBase, to.tag.partBase];
  // The sizes of a board that is laid down then run along other axes.
  const isLaidDown = sizeAxes(from)[2] !== sizeAxes(to)[2];
  const [oldAxes, newAxes] = [from, isLaidDown ? to : from].map(sizeAxes);
  const sized = { ...edit };
  for (const [index, size] of newAxes.entries()) {
    const typed = edit[oldAxes[index]];
    sized[size] = typed === before[oldAxes[index]] ? after[size] : typed;
  }
  if (!edit.edgeTapes || !from.line || !to.line) return sized;

  const old = ownTapes(from.line, edit, before);
  const now = ownTapes(to.line, sized, after);
  // The slots are named by the grain. When it turns, each edge gets the name of another slot.
  const isTurned = partGrainAxes(from.line).firstAxis !== partGrainAxes(to.line).firstAxis;
  const edgeTapes = { ...now };
  for (const [index, slot] of edgeSlots.entries()) {
    const oldSlot = isTurned ? edgeSlots[(index + 2) % 4] : slot;
    const tape = edit.edgeTapes[oldSlot] ?? "";
    if (tape !== old[oldSlot]) edgeTapes[slot] = tape;
  }
  return { ...sized, edgeTapes };
}

/** The axes of a piece's width and height and of its thickness. */
function sizeAxes({ line, tag }: KnownBoard): readonly BoxAxis[] {
  if (!line) return boxAxes;
  const { w, h } = cutAxes(line, tag.partBase);
  return [w, h, ...boxAxes.filter((axis) => axis !== w && axis !== h)];
}

/** The tapes that the element gives a board of this size. */
const ownTapes = (line: PartLine, { w, h, d }: PartOverride, body: PartBase): EdgeTapeSlots =>
  splitEdgeTapes(changedLine(line, { w, h, d }, body));

function keptSizes(edit: PartOverride, from: KnownBoard, { line, tag }: KnownBoard): KeptSize[] {
  const before = from.line;
  if (!before || !line || edit.hidden) return [];
  const cut = changedLine(line, edit, tag.partBase);
  const differs = (a: number, b: number) => twoDecimals(a) !== twoDecimals(b);
  return (["w", "h"] as const)
    .filter((size) => differs(line[size], before[size]) && differs(line[size], cut[size]))
    .map((size) => ({ name: resolvePartDisplayName(tag), typed: cut[size], given: line[size] }));
}

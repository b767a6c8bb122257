import { sum } from "../arithmetic";

const alwaysKept = 50;
const charactersKept = 100_000_000;

/** How many of the oldest undo steps to drop, from the lengths of their texts, oldest first. */
export function undoStepsToDrop(lengths: readonly number[]): number {
  let total = sum(lengths);
  let dropped = 0;
  while (total > charactersKept && lengths.length - dropped > alwaysKept) {
    total -= lengths[dropped++];
  }
  return dropped;
}

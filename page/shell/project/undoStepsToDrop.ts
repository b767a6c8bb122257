const alwaysKept = 50;
const charactersKept = 100_000_000;

/** How many of the oldest undo steps to drop, from the lengths of their texts, oldest first. */
export function undoStepsToDrop(lengths: readonly number[]): number {
  let total = lengths.reduce((sum, length) => sum + length, 0);
  let dropped = 0;
  while (total > charactersKept && lengths.length - dropped > alwaysKept) {
    total -= lengths[dropped++];
  }
  return dropped;
}

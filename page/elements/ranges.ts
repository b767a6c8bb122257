/** A stretch of a line. */
export interface Range {
  min: number;
  max: number;
}

export const rangeOf = (...values: readonly number[]): Range => ({
  min: Math.min(...values),
  max: Math.max(...values),
});

export const rangeAt = (middle: number, size: number): Range => ({
  min: middle - size / 2,
  max: middle + size / 2,
});

export const middleOf = ({ min, max }: Range): number => (min + max) / 2;

/** The overlap of two ranges; negative for a gap. */
export const overlapOf = (a: Range, b: Range): number =>
  Math.min(a.max, b.max) - Math.max(a.min, b.min);

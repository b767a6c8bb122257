/** Below this distance the outer shelves touch the top, or the raised bottom of a GOLA wall unit. */
const leastShelfPitch = 48;

/** The least height of a space for this many shelves. */
export const leastShelfSpace = (count: number): number =>
  count > 0 ? leastShelfPitch * (count + 1) : 0;

export const mostShelves = (space: number): number =>
  Math.max(0, Math.floor(space / leastShelfPitch) - 1);

/** The heights of shelves at equal distances in a space that starts at `baseY`. Throws when they don't fit. */
export function shelfLevels(baseY: number, height: number, count: number): number[] {
  if (count > 0 && height < leastShelfSpace(count)) {
    throw new Error("Toliko polica ne stane u element. Smanji broj polica ili povećaj visinu.");
  }
  return Array.from({ length: count }, (_, index) => baseY + (height * (index + 1)) / (count + 1));
}

/**
 * The length of the blank for a board that is laid along a slope and has vertical ends, by the box that
 * it is drawn in. `riseShare` is the part of the box's height by which the board rises.
 */
export function slopedBlankLength(width: number, height: number, riseShare: number): number {
  const rise = height * riseShare;
  const face = Math.hypot(width, rise);
  // The lower and the upper face are shifted along the slope by what the bevel of an end takes.
  const bevel = ((height - rise) * rise) / face;
  return face + bevel;
}

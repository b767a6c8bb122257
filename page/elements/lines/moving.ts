import type { HardwareLine } from "../partListRecords";

/** The fittings of the fronts or drawers whose part lines have `part` in their names. */
export const moving = (part: string, lines: readonly HardwareLine[]): HardwareLine[] =>
  lines.map((line) => ({ ...line, moves: part }));

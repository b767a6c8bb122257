import type { PartLine } from "../elements/partListRecords";
import type { PartTag } from "../elements/parts/partTags";
import { twoDecimals } from "../shell/arithmetic";
import type { PartOverride } from "../shell/project/projectRecord";
import { noTapes } from "./splitEdgeTapes";

type BoxAxis = "w" | "h" | "d";
type BoxSize = Record<BoxAxis, number>;

/** Upright pairs first: a square side keeps its grain along its height. */
const axisPairs = ["wh", "wd", "dh", "hd", "dw", "hw"].map(
  (pair) => [...pair] as [BoxAxis, BoxAxis],
);

/** Along which axes of the drawn body the sizes of its piece run. */
export function cutAxes(
  line: Pick<PartLine, "w" | "h" | "piecewrightAxes">,
  body: Readonly<BoxSize>,
): { w: BoxAxis; h: BoxAxis } {
  if (line.piecewrightAxes) return line.piecewrightAxes;
  let best = axisPairs[0];
  let least = Number.POSITIVE_INFINITY;
  for (const pair of axisPairs) {
    const misfit = Math.abs(body[pair[0]] - line.w) + Math.abs(body[pair[1]] - line.h);
    if (misfit < least - 0.01) [best, least] = [pair, misfit];
  }
  return { w: best[0], h: best[1] };
}

/**
 * The lines of an element whose parts the user changed one by one. Every line is then a single panel,
 * and a part finds its line by index.
 */
export function applyPartOverrides(
  parts: readonly PartLine[],
  overrides: Readonly<Record<string, PartOverride>>,
  tags: readonly PartTag[],
): PartLine[] {
  const lines: (PartLine | null)[] = parts.flatMap((line) =>
    Array.from({ length: line.qty }, () => ({ ...line, qty: 1 })),
  );
  for (const tag of tags) {
    const edit = overrides[tag.partKey] ?? overrides[tag.partLegacyKey];
    const line = lines[tag.partCalculationIndex];
    if (!edit || !line) continue;
    lines[tag.partCalculationIndex] = edit.hidden ? null : changedLine(line, edit, tag.partBase);
  }
  return lines.filter((line) => line !== null);
}

export function changedLine(line: PartLine, edit: PartOverride, body: BoxSize): PartLine {
  const axes = cutAxes(line, body);
  // A board along a slope is longer than the box around it: only the change counts.
  const changed = (size: number, axis: BoxAxis) => {
    const drawn = edit[axis];
    if (drawn === undefined || drawn === body[axis]) return size;
    return Math.max(1, twoDecimals(size + drawn - body[axis]));
  };
  return {
    ...line,
    w: changed(line.w, axes.w),
    h: changed(line.h, axes.h),
    ...(edit.edgeTapes && { edgeTapes: { ...noTapes, ...edit.edgeTapes } }),
  };
}

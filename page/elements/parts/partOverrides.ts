import { twoDecimals } from "../../shell/arithmetic";
import type { PartOverride } from "../../shell/project/projectRecord";
import type { PartLine } from "../partListRecords";
import type { PartTag } from "./partTags";
import { slopedBlankLength } from "./slopedBlankLength";
import { noTapes } from "./splitEdgeTapes";

export const boxAxes = ["w", "h", "d"] as const;
export type BoxAxis = (typeof boxAxes)[number];
type BoxSize = Record<BoxAxis, number>;

/** Upright pairs first: a square side keeps its grain along its height. */
const axisPairs = ["wh", "wd", "dh", "hd", "dw", "hw"].map(
  (pair) => [...pair] as [BoxAxis, BoxAxis],
);

/** Along which axes of the drawn body the sizes of its piece run. */
export function cutAxes(
  line: Pick<PartLine, "w" | "h" | "piecewrightAxes" | "riseShare">,
  body: Readonly<BoxSize>,
): { w: BoxAxis; h: BoxAxis } {
  if (line.piecewrightAxes) return line.piecewrightAxes;
  if (line.riseShare !== undefined) return { w: "w", h: "d" };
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
  const drawn = { w: edit.w ?? body.w, h: edit.h ?? body.h, d: edit.d ?? body.d };
  const { riseShare } = line;
  const alongW = (box: BoxSize) =>
    riseShare === undefined ? box[axes.w] : slopedBlankLength(box.w, box.h, riseShare);
  // A piece may be larger than its body in the model: only the change counts.
  const changed = (size: number, change: number) =>
    change === 0 ? size : Math.max(1, twoDecimals(size + change));
  return {
    ...line,
    w: changed(line.w, alongW(drawn) - alongW(body)),
    h: changed(line.h, drawn[axes.h] - body[axes.h]),
    ...(edit.edgeTapes && { edgeTapes: { ...noTapes, ...edit.edgeTapes } }),
  };
}

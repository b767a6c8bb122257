import type { PartLine } from "../elements/partListRecords";

/** Lengths computed by division may miss a whole millimetre by a rounding error. */
const epsilon = 1e-6;

/**
 * The whole millimetres that saw, papers and prices use. Fronts are rounded down: a front that is
 * half a millimetre too large rubs against its neighbour.
 */
export function wholeCutSizes({ group, w, h }: Pick<PartLine, "group" | "w" | "h">): {
  w: number;
  h: number;
} {
  const whole = (size: number) =>
    group === "Fronte" ? Math.floor(size + epsilon) : Math.round(size + epsilon);
  return { w: whole(w), h: whole(h) };
}

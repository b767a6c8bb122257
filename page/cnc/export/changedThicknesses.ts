import { axes } from "../../elements/geometry";
import { formatNumber } from "../../shell/numbers";
import { leastBy } from "../measures";
import type { PartBox } from "../partBox";

/**
 * A thickness changed in Fx changes the model, and so the programs, but not the board that the part
 * list cuts. `partNames` names the machined parts by their ids; the others have no program.
 */
export const changedThicknesses = (
  boxes: readonly PartBox[],
  partNames: Readonly<Record<string, string>>,
): string[] =>
  boxes.flatMap(({ id, own, sizeBeforeChanges: before }) => {
    if (!before || !partNames[id]) return [];
    const across = leastBy(axes, (axis) => before[axis])!;
    if (own.size[across] === before[across]) return [];
    const [machined, cut] = [own.size[across], before[across]].map(formatNumber);
    return `${partNames[id]} (program ${machined} mm, krojna lista ${cut} mm)`;
  });

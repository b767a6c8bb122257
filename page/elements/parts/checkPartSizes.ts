import { formatNumber } from "../../shell/numbers";
import type { Shortage } from "../elementFamily";
import type { PartLine } from "../partListRecords";

export const noRoomForParts = "Mjera mora ostaviti prostor za sve dijelove elementa.";

/** Throws unless the sizes leave room for a layout's boards. */
export function requireRoom(hasRoom: boolean, refusal = noRoomForParts): void {
  if (!hasRoom) throw new Error(refusal);
}

/** Throws when a part that is to be cut has no size left, or no number for its quantity. */
export function checkPartSizes(parts: readonly PartLine[]): void {
  if (!parts.every(({ qty, w, h }) => qty === 0 || (qty > 0 && w > 0 && h > 0))) {
    throw new Error(noRoomForParts);
  }
}

/** A narrower door or drawer is of no use. */
const leastWidth = 50;

export function widthShortage(parts: readonly PartLine[]): Shortage | null {
  const [narrowest] = parts
    .filter(({ group, qty }) => qty > 0 && ["Fronte", "Ladice", "LADICA"].includes(group))
    .toSorted((a, b) => a.w - b.w);
  if (!narrowest || narrowest.w >= leastWidth) return null;
  const { name, w } = narrowest;
  return {
    missing: leastWidth - w,
    refusal: `Dio „${name}” bio bi širok ${formatNumber(w)} mm, a mora biti najmanje ${leastWidth} mm.`,
  };
}

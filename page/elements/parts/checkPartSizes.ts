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

import { sideName } from "../../elements/sides";
import type { CncItem } from "../cncItem";
import type { SizedPart, Xyz } from "../faces";

/**
 * The D60, model "D3L", is the one element that is machined from rules instead of its markers. The
 * rules find its parts by their keys and rely on none of them being turned.
 */
export interface PlacedPart extends SizedPart {
  centerInElementMm: Xyz;
}

/** "left" is at -x. `face` is the side's inner face, `matingFace` the end of the bottom or tie that meets it. */
export const d60Sides = [
  { side: "left", partId: "side-left", face: "X+", matingFace: "X-" },
  { side: "right", partId: "side-right", face: "X-", matingFace: "X+" },
] as const;
export type D60Side = (typeof d60Sides)[number];

export const d60SideName = (item: CncItem, side: string): string =>
  sideName(item, side === "left" ? -1 : 1, "Lijeva stranica", "Desna stranica").name;

export const notApplicable = { status: "NOT_APPLICABLE" } as const;

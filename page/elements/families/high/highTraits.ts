/*
 * Extends the cabinet traits with those of tall units, including where each side's front edge
 * lies.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { cabinetTraits, type ElementFamily } from "../../elementFamily";
import { hasVerticalGola, verticalGolaSides } from "../../units/verticalGola";

/** The traits that all tall units share. */
export const highTraits = {
  ...cabinetTraits,
  isTall: true,
  standsOnPlinth: true,
  // Side 1 is right, any other value left. At depth 560 the edge is at -280, or -263 behind a
  // profile.
  sideFrontZ(item, side) {
    const profiles = hasVerticalGola(item) ? verticalGolaSides(item) : null;
    const profile = (side === 1 ? profiles?.right : profiles?.left) ?? "none";
    return -item.depth / 2 + (profile === "none" ? 0 : 17);
  },
} satisfies Partial<ElementFamily<CabinetItem>>;

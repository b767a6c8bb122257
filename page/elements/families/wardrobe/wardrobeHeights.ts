import type { WardrobeItem } from "./wardrobeItem";

export const lowerWardrobeModels: readonly string[] = ["WARDROBE_LOWER", "WARDROBE_LOWER_DRAWERS"];
export const wardrobeModels: readonly string[] = [...lowerWardrobeModels, "WARDROBE_TOP"];

const offersWardrobeTop = ({ model = "" }: WardrobeItem) => wardrobeModels.includes(model);

/** 0 without a TOP board. */
export function effectiveWardrobeTopThickness(item: WardrobeItem): number {
  return offersWardrobeTop(item) && item.wardrobeTop ? item.wardrobeTopThickness || 18 : 0;
}

export function hasWardrobePlinth({
  model = "",
  wardrobeBase,
  legHeight = 0,
}: WardrobeItem): boolean {
  return lowerWardrobeModels.includes(model) && wardrobeBase === "plinth" && legHeight > 0;
}

/** The top of a wardrobe under a sloping ceiling. Heights count from the top of the legs. */
export interface WardrobeSlope {
  /** At -x. */
  left: number;
  right: number;
  low: number;
  /** Rise per millimetre, from -x to +x. */
  slope: number;
  /** A board along the slope is longer, and vertically thicker, by this factor. */
  expansion: number;
  at(x: number): number;
}

/** Null for other wardrobes, and where the lower side has no room for bottom and ceiling. */
export function wardrobeSlopeProfile(item: WardrobeItem): WardrobeSlope | null {
  const { model, width, height, wardrobeSlope, wardrobeSlopeDrop: drop = 0 } = item;
  if (!wardrobeSlope || model !== "WARDROBE_LOWER" || width <= 36) return null;
  const low = height - Math.abs(drop);
  const [left, right] = drop > 0 ? [low, height] : [height, low];
  const slope = (right - left) / width;
  const expansion = Math.hypot(1, slope);
  if (low <= 18 + 18 * expansion) return null;
  return { left, right, low, slope, expansion, at: (x) => (left + right) / 2 + x * slope };
}

/** A new wardrobe for a slope has a profile, but is level until its sides differ. */
export const isSloped = (item: WardrobeItem): boolean => Boolean(wardrobeSlopeProfile(item)?.slope);

/** The height that legs or plinth and the TOP board add to the body's height. */
export function heightAroundBody(
  item: WardrobeItem,
  expansion = wardrobeSlopeProfile(item)?.expansion ?? 1,
): number {
  return (item.legHeight ?? 0) + effectiveWardrobeTopThickness(item) * expansion;
}

export const wardrobeTotalHeight = (item: WardrobeItem): number =>
  item.height + heightAroundBody(item);

export function wardrobeBodyHeightFromTotal(item: WardrobeItem, total: number): number {
  const height = total - heightAroundBody(item);
  if (!(height > 36)) {
    throw new Error(
      "Ukupna visina mora ostaviti više od 36 mm za korpus nakon nogica/cokla i TOP-a.",
    );
  }
  return height;
}

/** The changes, and for a wardrobe the body height with which it stays as high as it is. */
export function keepWardrobeTotalHeight(
  item: WardrobeItem,
  changes: Partial<WardrobeItem>,
): Partial<WardrobeItem> {
  if (!offersWardrobeTop(item)) return changes;
  const changed = { ...item, ...changes };
  const height = wardrobeBodyHeightFromTotal(changed, wardrobeTotalHeight(item));
  if (item.wardrobeSlope && !wardrobeSlopeProfile({ ...changed, height })) {
    throw new Error("Na nižoj strani mora ostati dovoljno mjesta za pod i kosi strop.");
  }
  return { ...changes, height };
}

import type { DbsSide } from "../../shell/project/projectRecord";
import type { BoxPanel, LedStrip } from "../elementDrawing";
import { point } from "../geometry";

/** Upright light strips inside an element, by its `ledSide`. */
export function ledNodes(
  item: { ledSide?: DbsSide },
  width: number,
  height: number,
  depth: number,
  baseY = 0,
): LedStrip[] {
  const side = item.ledSide ?? "none";
  if (side === "none") return [];
  const signs =
    side === "both" ? ([-1, 1] as const) : side === "left" ? ([-1] as const) : ([1] as const);
  return signs.map((sign) => ({ type: "led", side: sign, width, height, depth, baseY }));
}

/** The bar that shows at once; it takes the strip's slot. */
export const ledBar = ({ side, width, height, baseY }: LedStrip): BoxPanel => ({
  type: "box",
  size: point(4, height - 40, 4),
  centre: point(side * (width / 2 - 22), baseY + height / 2, 0),
  material: { base: "led" },
});

import type { ElementContext } from "../../elementFamily";
import {
  type DecorativeSidePanelSpec,
  dbsPanelDepthSpan,
  plainSidePanels,
} from "../../units/decorativeSidePanels";
import { maxStockLength, stockFitEpsilon } from "../runs/stockLengths";
import { topOverhang } from "./carcassBoards";
import { cabinetsOf, wardrobeTopAbove } from "./stackedUnits";
import {
  effectiveWardrobeTopThickness,
  heightAroundBody,
  wardrobeSlopeProfile,
  wardrobeTotalHeight,
} from "./wardrobeHeights";
import type { WardrobeItem } from "./wardrobeItem";

/** A wardrobe's own panels and, on a top unit, the upper pieces of panels that no sheet gives whole. */
export function wardrobeSidePanels(
  item: WardrobeItem,
  context: ElementContext,
): DecorativeSidePanelSpec[] {
  const own = ownPanels(item, context).panels;
  if (item.model !== "WARDROBE_TOP") return own;
  const { panelDepth: depth, center } = dbsPanelDepthSpan(item);
  const height = item.height + (item.legHeight ?? 0);
  const upperPieces = cabinetsOf(context.project)
    .filter(({ dbsIncludeTop }) => dbsIncludeTop)
    .map((lower) => ownPanels(lower, context))
    .flatMap(({ panels, splitTop }) => (splitTop?.id === item.id ? panels : []))
    .map((panel) => {
      const sides = panel.sides.filter((side) => !own[0]?.sides.includes(side));
      return { ...panel, height, depth, center, sides };
    });
  return [...own, ...upperPieces.filter(({ sides }) => sides.length > 0)];
}

/** `splitTop` is the top unit that gets a piece of its own. */
function ownPanels(
  item: WardrobeItem,
  context: ElementContext,
): { panels: DecorativeSidePanelSpec[]; splitTop?: WardrobeItem } {
  const [plain] = plainSidePanels({ legHeight: 0, ...item });
  if (!plain) return { panels: [] };
  // Only a panel that ends with the body stays under the overhang of the TOP board.
  const clearance = effectiveWardrobeTopThickness(item) > 0 ? topOverhang : 0;
  const panel = { ...plain, clearance, height: wardrobeTotalHeight(item) };
  const slope = wardrobeSlopeProfile(item);
  if (slope?.slope) {
    const heightAt = (side: number) =>
      (side < 0 ? slope.left : slope.right) + heightAroundBody(item);
    return {
      panels: panel.sides.map((side) => ({ ...panel, sides: [side], height: heightAt(side) })),
    };
  }
  const top = item.dbsIncludeTop ? wardrobeTopAbove(item, context.project) : null;
  if (!top) return { panels: [plain] };

  const whole = { ...panel, height: panel.height + top.height };
  const material = `${panel.material} ${panel.thickness} mm`;
  const longest = maxStockLength(item, material, panel.depth, panel.grain === "vertical", context);
  const fitsSheet = whole.height <= longest + stockFitEpsilon;
  return fitsSheet ? { panels: [whole] } : { panels: [panel], splitTop: top };
}

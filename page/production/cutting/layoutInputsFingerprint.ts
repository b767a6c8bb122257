import type { ElementContext } from "../../elements/elementFamily";
import { dbsThicknessOf } from "../../elements/units/decorativeSidePanels";
import { detectBoardSupplier, lookupBoardStock } from "../../materials/stockSheet";
import { defaultDecor, type ProjectItem } from "../../shell/project/projectRecord";

/**
 * Plinths, double bottoms and side panels are split to the length of their sheets. Equal texts mean
 * that trim, grain locks and sheets are still those of the last rebuild; null when nothing is split.
 */
export function layoutInputsFingerprint({
  project,
  optimizerTrim,
  familyOf,
}: ElementContext): string | null {
  const stocks = project.items.flatMap((item) => {
    const thickness = familyOf(item)?.splitBoardThickness?.(item) ?? sidePanelThickness(item);
    if (thickness === null) return [];
    const { material, frontMaterial } = item as { material?: string; frontMaterial?: string };
    const board = `${material || frontMaterial || defaultDecor} ${thickness} mm`;
    return [[item.id, lookupBoardStock(board, detectBoardSupplier(item, project))]];
  });
  return stocks.length > 0
    ? JSON.stringify([optimizerTrim, project.optimizerPrefs?.grainLocks, stocks])
    : null;
}

/** Null without a decorative side panel. */
function sidePanelThickness(item: ProjectItem): number | null {
  if (!("dbsSide" in item) || !item.dbsSide || item.dbsSide === "none") return null;
  return item.type === "cabinet" ? dbsThicknessOf(item) : 18;
}

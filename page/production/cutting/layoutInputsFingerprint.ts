import type { ElementContext } from "../../elements/elementFamily";
import { dbsThicknessOf } from "../../elements/units/decorativeSidePanels";
import { detectBoardSupplier, lookupBoardStock } from "../../materials/stockSheet";
import { defaultDecor, type ProjectItem } from "../../shell/project/projectRecord";

/**
 * Plinths, double bottoms and side panels are split to the length of their sheets. Equal texts mean
 * that trim, grain lock and sheets are still those of the last rebuild; null when nothing is split.
 */
export function layoutInputsFingerprint(
  { project, optimizerTrim }: ElementContext,
  grainLocked: Iterable<string>,
): string | null {
  const split = project.items.filter(
    (item) => item.type === "plinth" || item.type === "doubleBottom" || hasSidePanel(item),
  );
  if (split.length === 0) return null;
  const stocks = split.map((item) => {
    const { material, frontMaterial } = item as { material?: string; frontMaterial?: string };
    const board = `${material || frontMaterial || defaultDecor} ${boardThickness(item)} mm`;
    return [item.id, lookupBoardStock(board, detectBoardSupplier(item, project))];
  });
  return JSON.stringify([optimizerTrim, [...grainLocked], stocks]);
}

const hasSidePanel = (item: ProjectItem) =>
  "dbsSide" in item && Boolean(item.dbsSide) && item.dbsSide !== "none";

function boardThickness(item: ProjectItem): number {
  if (item.type === "doubleBottom") return item.thickness || 18;
  return item.type === "cabinet" ? dbsThicknessOf(item) : 18;
}

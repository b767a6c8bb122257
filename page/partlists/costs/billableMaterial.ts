import type { CutSheet, OptimizedGroup, Placement } from "../../production/cutting/cuttingRecords";
import { clamp, sum } from "../../shell/arithmetic";

/** A supplier takes back the rest of a strip that is higher than this and at least so long. */
const returnedStripHeight = 400;
const returnedLength = 1000;

/**
 * The area of a sheet that its supplier bills, in m²: every strip with pieces at the sheet's full
 * length, unless its rest is large enough to be given back.
 */
export function billSheetStrips(
  sheet: Pick<CutSheet, "placements">,
  sheetLength: number,
  sheetWidth: number,
): number {
  const placements = sheet.placements.filter(({ w, h }) => w > 0 && h > 0);
  const inside = (y: number) => clamp(y, 0, sheetWidth);
  const edges = [0, sheetWidth, ...placements.flatMap(({ y, h }) => [inside(y), inside(y + h)])];
  edges.sort((a, b) => a - b);

  let area = 0;
  edges.slice(1).forEach((top, index) => {
    const bottom = edges[index];
    const height = top - bottom;
    const overlaps = ({ y, h }: Placement) => Math.min(y + h, top) - Math.max(y, bottom) > 0.001;
    const used = Math.max(0, ...placements.filter(overlaps).map(({ x, w }) => x + w));
    const restIsReturned = height > returnedStripHeight && sheetLength - used >= returnedLength;
    if (used > 0) area += height * (restIsReturned ? used : sheetLength);
  });
  return area / 1_000_000;
}

/**
 * How much material the workshop pays for: boards in m², worktops in metres. Their supplier halves a board
 * when the pieces on it and the cuts between them take no more.
 */
export function billableMaterial(
  {
    sheetWidth,
    sheetHeight,
    result,
  }: Pick<OptimizedGroup, "sheetWidth" | "sheetHeight" | "result">,
  isWorktop = false,
): { qty: number; unit: "m²" | "m" } {
  const length = sheetWidth ?? 0;
  if (!isWorktop) {
    const areas = result.sheets.map((sheet) => billSheetStrips(sheet, length, sheetHeight ?? 0));
    return { qty: sum(areas), unit: "m²" };
  }
  const lengths = result.sheets.map(({ placements }) => {
    const taken = Math.max(...placements.map(({ x, w }) => x + w)) - result.trim;
    return taken <= length / 2 + 1e-7 ? length / 2 : length;
  });
  return { qty: sum(lengths) / 1000, unit: "m" };
}

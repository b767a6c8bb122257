/*
 * Sums up a solved layout for costing: board counts, areas, pieces and unit prices for each group,
 * then the tapes and the cutting estimate taken from all groups together. A board price is looked
 * up just for groups whose supplier matches Elgrad, and null stands for a price that isn't known.
 */
import { elgradBoardPrice } from "../../materials/elgradPrices";
import { cuttingEstimateLines } from "../../partlists/costs/cuttingRates";
import { sumEdgeTapes } from "../../partlists/costs/sumEdgeTapes";
import { endingThickness } from "./buildOptimizerGroups";
import type { OptimizedGroup } from "./cuttingRecords";
import type { CostBasis } from "./optimizerRecords";

/** A layout's use of boards, tapes and cutting; it travels with the project. */
export function costBasis(groups: readonly OptimizedGroup[]): CostBasis {
  return {
    materials: groups.map(({ material, supplier, result }) => ({
      material,
      supplier: supplier || null,
      sheets: result.sheets.length,
      sheetAreaM2: (result.sheetWidth * result.sheetHeight) / 1e6,
      parts: result.sheets.reduce((sum, { placements }) => sum + placements.length, 0),
      unitPriceEurM2: /elgrad/i.test(supplier) ? elgradPrice(material) : null,
    })),
    tapes: sumEdgeTapes(groups),
    cuttingServiceEstimate: cuttingEstimateLines(groups),
    note: "Duljina reza uključuje evidentirana rubna krajcanja i certificirane rezove; ručne izmjene nisu strojno certificirane. Kantiranje samo uz potvrđenog dobavljača.",
  };
}

/**
 * Finds the decor and its surface in the material's text, so "W960 ST7 18 mm" gives the code "W960
 * ST7", in upper case for the lookup. Without a code, or with a missing or zero thickness, the
 * price is null.
 */
function elgradPrice(material: string): number | null {
  const code = /[WUFH]\d+\s+(?:ST\d+|SM|PM|PG|TM\d+)/i.exec(material)?.[0].toUpperCase();
  const thickness = endingThickness(material);
  return code && thickness ? elgradBoardPrice(code, thickness) : null;
}

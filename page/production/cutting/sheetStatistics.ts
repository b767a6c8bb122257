/*
 * Sums up one optimized group: its sheets and placements give areas, outline and cut length, its
 * parts give the number of pieces asked for, and its edge tapes give metres per family. The
 * records hold millimetres, the results square metres and metres.
 */
import { measureSawCuts } from "../../partlists/costs/measureSawCuts";
import { sumEdgeTapes } from "../../partlists/costs/sumEdgeTapes";
import { sum } from "../../shell/arithmetic";
import type { OptimizedGroup } from "./cuttingRecords";
import type { EdgeTapeTotal } from "./optimizerRecords";

export interface SheetStatistics {
  sheets: number;
  /**
   * The full area of all sheets together, trimmed edges included.
   */
  sheetAreaM2: number;
  piecesAsked: number;
  piecesPlaced: number;
  pieceAreaM2: number;
  pieceOutlineM: number;
  /** Null when a sheet's cuts can't be measured. */
  cutLengthM: number | null;
  /** Percent; null without usable area. */
  utilization: number | null;
  /**
   * Counts against the usable area, so trimmed edges are not part of it.
   */
  unusedAreaM2: number;
  absM: number;
  melM: number;
  tapes: EdgeTapeTotal[];
}

export function sheetStatistics(group: OptimizedGroup): SheetStatistics {
  const { sheets, kerf } = group.result;
  const placements = sheets.flatMap((sheet) => sheet.placements);
  const used = sum(sheets.map(({ usedArea }) => usedArea));
  const usable = sum(sheets.map(({ usableArea }) => usableArea));
  // One sheet without a measurement makes the whole cut length null, so a partial sum is never
  // returned.
  const cuts = sheets.map((sheet) => measureSawCuts(sheet, kerf));
  const tapes = sumEdgeTapes([group]);
  // Gives 0 when no tape belongs to the family.
  const metresOf = (family: EdgeTapeTotal["family"]) =>
    sum(tapes.filter((tape) => tape.family === family).map(({ metres }) => metres));
  return {
    sheets: sheets.length,
    sheetAreaM2: sum(sheets.map(({ width, height }) => width * height)) / 1e6,
    piecesAsked: sum(group.parts.map(({ qty }) => qty)),
    piecesPlaced: placements.length,
    pieceAreaM2: used / 1e6,
    pieceOutlineM: sum(placements.map(({ w, h }) => 2 * (w + h))) / 1000,
    cutLengthM: cuts.includes(null) ? null : sum(cuts.map((cut) => cut!.metres)),
    utilization: usable > 0 ? (used / usable) * 100 : null,
    unusedAreaM2: (usable - used) / 1e6,
    absM: metresOf("ABS"),
    melM: metresOf("MEL"),
    tapes,
  };
}

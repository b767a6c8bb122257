import { elementContext } from "../../elements/view/elementContext";
import { collectProjectPartLists } from "../../partlists/elementPartList";
import { buildOptimizerGroups, materialsNotFromSheets } from "../cutting/buildOptimizerGroups";
import type { MaterialGroup } from "../cutting/cuttingRecords";
import { ensureOptimizerPrefs, expandOptimizerPieces } from "../cutting/exclusions";
import { piecesFingerprint } from "../cutting/piecesFingerprint";
import { importedGroups } from "../import/importedGroups";
import { cutListImport } from "../import/view/cutListImport";

export interface GatheredPieces {
  /** Pieces with their quantities. */
  groups: MaterialGroup[];
  /** The single copies to lay out, without the user's exclusions. */
  toCut: MaterialGroup[];
  fingerprint: string;
  /** Materials of parts that are not cut from sheets. */
  notFromSheets: string[];
  isImported?: boolean;
}

/** The current pieces of the open project, or those of the imported cutting list. */
export function gatherForCutting(): GatheredPieces {
  const context = elementContext();
  const { rows, sheet } = cutListImport;
  const lists = rows ? [] : collectProjectPartLists(context);
  const groups = rows
    ? importedGroups(rows, sheet, context.isGrainLocked)
    : buildOptimizerGroups(lists, context.isGrainLocked);
  const toCut = expandOptimizerPieces(groups, ensureOptimizerPrefs(context.project));
  return {
    groups,
    toCut,
    fingerprint: piecesFingerprint(toCut),
    notFromSheets: materialsNotFromSheets(lists),
    isImported: rows !== null,
  };
}

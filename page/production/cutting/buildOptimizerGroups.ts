import type { ElementPartList, PartLine } from "../../elements/partListRecords";
import { splitEdgeTapes } from "../../elements/parts/splitEdgeTapes";
import { partGrainAxes } from "../../hardware/partText";
import {
  lookupBoardStock,
  type StockSheet,
  worktopFactoryFormat,
} from "../../materials/stockSheet";
import { wholeCutSizes } from "../../partlists/wholeCutSizes";
import type { CuttingPiece, MaterialGroup } from "./cuttingRecords";
import { optimizerGroupKey } from "./exclusions";

/** A part whose flat blank the workshop must confirm first: nothing is laid out without it. */
export class BlankRequiredError extends Error {}

/** The project's parts, sorted by material and sheet format; pieces keep the lists' order. */
export function buildOptimizerGroups(
  lists: readonly ElementPartList[],
  isGrainLocked: (material: string) => boolean,
): MaterialGroup[] {
  const groups = new Map<string, MaterialGroup>();
  lists.forEach((list, listIndex) => {
    linesToCut(list).forEach((line, lineIndex) => {
      if (line.notFromSheet) return;
      if (line.requiresBlankValidation) throw new BlankRequiredError(blankReason(line));
      const material = line.material || "Materijal nije zadan";
      const stock =
        list.optimizerSheet ?? lookupBoardStock(material, list.optimizerSupplier ?? null);
      const thickness = line.thickness || endingThickness(material);
      const key = optimizerGroupKey({ material, ...stock });
      const group = groups.get(key) ?? { material, ...stock, thickness, parts: [] };
      groups.set(key, group);
      group.thickness ||= thickness;

      const { first, second } = partGrainAxes({ ...line, ...wholeCutSizes(line) });
      group.parts.push({
        id: `${listIndex}-${lineIndex}`,
        name: `${list.code} · ${line.name}`,
        qty: line.qty,
        first,
        second,
        ...grainRule(isGrainLocked(material) || mustLieAlong(stock)),
        edgeTape: splitEdgeTapes(line),
        ...(line.edgeLengths && { edgeLengths: line.edgeLengths }),
        itemId: list.itemId,
        partName: line.name,
        ...(line.keyName && { partKeyName: line.keyName }),
      });
    });
  });
  return [...groups.values()];
}

/** Only one long edge of a worktop's board is finished: the front of each slab lies there. */
const mustLieAlong = ({ supplier }: StockSheet): boolean =>
  supplier === worktopFactoryFormat().supplier;

/** Materials of parts that are made, but not cut from sheets: glass and fir. */
export function materialsNotFromSheets(lists: readonly ElementPartList[]): string[] {
  const lines = lists.flatMap(linesToCut).filter((line) => line.notFromSheet);
  return [...new Set(lines.map(({ material }) => material))];
}

/** Piece ids count these lines. */
const linesToCut = ({ parts }: ElementPartList): PartLine[] => parts.filter(({ qty }) => qty > 0);

export const grainRule = (isLocked: boolean): Pick<CuttingPiece, "allowRotation" | "grain"> =>
  isLocked
    ? { allowRotation: false, grain: "smjer goda" }
    : { allowRotation: true, grain: "slobodno okretanje" };

const blankReason = ({ name, blankValidationReason }: PartLine): string =>
  blankValidationReason ||
  `Dio „${name}” savijen je po dvije osi. Mjere ravnog pripremka treba potvrditi prema postupku izrade.`;

/** 18 of "Hrast 18 mm"; null when the text does not end so. */
export function endingThickness(material: string): number | null {
  const number = /(\d+(?:[.,]\d+)?)\s*mm\s*$/i.exec(material)?.[1];
  return Number(number?.replace(",", ".")) || null;
}

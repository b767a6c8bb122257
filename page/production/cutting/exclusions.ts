import { isRecord } from "../../shell/isRecord";
import type { ProjectRecord } from "../../shell/project/projectRecord";
import type { CuttingPiece, MaterialGroup } from "./cuttingRecords";
import type { OptimizerPrefs, PieceMeaning } from "./optimizerRecords";

export function optimizerGroupKey(
  group: Pick<MaterialGroup, "material" | "sheetWidth" | "sheetHeight" | "whiteBack" | "supplier">,
): string {
  const { material, sheetWidth, sheetHeight, whiteBack, supplier } = group;
  const seller = whiteBack && supplier !== "Elgrad" ? `::${supplier}` : "";
  return `${material}::${sheetWidth}x${sheetHeight}${seller}`;
}

function optimizerPieceKey(
  group: MaterialGroup,
  piece: Pick<CuttingPiece, "id">,
  copy: number,
): string {
  return `${optimizerGroupKey(group)}::${piece.id}::${copy}`;
}

/** The project's exclusions; a project without them gets empty lists. */
export function ensureOptimizerPrefs(project: ProjectRecord): OptimizerPrefs {
  const stored = project.optimizerPrefs;
  const prefs = isRecord(stored) ? stored : ({} as OptimizerPrefs);
  prefs.disabledGroups ??= [];
  prefs.disabledPieces ??= [];
  project.optimizerPrefs = prefs;
  return prefs;
}

export function setGroupExcluded(prefs: OptimizerPrefs, key: string, isExcluded: boolean): void {
  prefs.disabledGroups = prefs.disabledGroups.filter((known) => known !== key);
  if (isExcluded) prefs.disabledGroups.push(key);
}

/** Leaves out one copy and stores what it was. */
export function excludePiece(prefs: OptimizerPrefs, piece: CuttingPiece): void {
  const key = piece.optimizerKey;
  if (!key) return;
  includePiece(prefs, key);
  prefs.disabledPieces.push(key);
  prefs.pieceMeanings = { ...prefs.pieceMeanings, [key]: meaningOf(piece) };
}

export function includePiece(prefs: OptimizerPrefs, key: string): void {
  prefs.disabledPieces = prefs.disabledPieces.filter((known) => known !== key);
  delete prefs.pieceMeanings?.[key];
}

function meaningOf(piece: CuttingPiece): PieceMeaning {
  const { itemId, name, partName = name, partKeyName = partName, first, second } = piece;
  return itemId ? { itemId, name: partKeyName } : { name, first, second };
}

/** True when the key still refers to the piece that was left out. */
export function isPieceExcluded(prefs: OptimizerPrefs, key: string, piece: CuttingPiece): boolean {
  if (!prefs.disabledPieces.includes(key)) return false;
  const meant = prefs.pieceMeanings?.[key];
  if (!meant) return true;
  const now = meaningOf(piece);
  return (
    meant.itemId === now.itemId &&
    meant.name === now.name &&
    meant.first === now.first &&
    meant.second === now.second
  );
}

/** Every copy as a piece of its own, without what the user left out. */
export function expandOptimizerPieces(
  groups: readonly MaterialGroup[],
  prefs: OptimizerPrefs,
): MaterialGroup[] {
  return groups
    .filter((group) => !prefs.disabledGroups.includes(optimizerGroupKey(group)))
    .map((group) => ({
      ...group,
      parts: singleCopies(group).filter(
        (piece) => !isPieceExcluded(prefs, piece.optimizerKey!, piece),
      ),
    }))
    .filter(({ parts }) => parts.length > 0);
}

/** Every copy of a group's pieces, with its number and key. */
export function singleCopies(group: MaterialGroup): CuttingPiece[] {
  return group.parts.flatMap((piece) =>
    Array.from({ length: Math.max(0, piece.qty || 0) }, (_, index) => ({
      ...piece,
      qty: 1,
      copy: index + 1,
      optimizerKey: optimizerPieceKey(group, piece, index + 1),
    })),
  );
}

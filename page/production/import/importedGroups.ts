import { grainRule } from "../cutting/buildOptimizerGroups";
import type { CuttingPiece, MaterialGroup } from "../cutting/cuttingRecords";
import type { ImportedCutListRow } from "./importCutListSheet";

/** The format of the boards for an imported list, as the user entered it. */
export interface ImportSheet {
  length: number;
  width: number;
}

export const defaultImportSheet: Readonly<ImportSheet> = { length: 4100, width: 1300 };

export const importedMaterial = (thickness: number | null | undefined): string =>
  thickness ? `Uvezena krojna lista · ${thickness} mm` : "Uvezena krojna lista";

/** One group for each thickness; none while the sheet has no size. */
export function importedGroups(
  rows: readonly ImportedCutListRow[],
  { length, width }: ImportSheet,
  isGrainLocked: (material: string) => boolean,
): MaterialGroup[] {
  if (!(length > 0 && width > 0)) return [];
  return [...byThickness(rows)].map(([material, parts]) => ({
    material,
    thickness: parts[0].thickness || null,
    sheetWidth: length,
    sheetHeight: width,
    supplier: "Format zadan pri uvozu",
    parts: parts.map((row) => ({
      ...row,
      ...grainRule(isGrainLocked(material) || isGrainLocked(row.material)),
    })),
  }));
}

/**
 * The names under which the grain of these groups is locked. An imported group adds the decors of its
 * pieces, so that its oak fronts can keep their grain while its plain carcass parts turn.
 */
export function grainMaterials(groups: readonly MaterialGroup[]): string[] {
  const names = groups.flatMap((group) =>
    [group, ...group.parts].flatMap(({ material }) => material || []),
  );
  return [...new Set(names)];
}

type ImportedPiece = Pick<CuttingPiece, "material" | "thickness">;

/** One warning for each thickness whose imported pieces are of several decors. */
export function mixedDecorNotes(pieces: readonly ImportedPiece[]): string[] {
  return [...byThickness(pieces).values()]
    .map((group) => [...new Set(group.flatMap(({ material }) => material || []))])
    .filter((decors) => decors.length > 1)
    .map((decors) => `Različiti dekori kroje se iz istih ploča: ${decors.join(", ")}`);
}

function byThickness<Piece extends ImportedPiece>(pieces: readonly Piece[]): Map<string, Piece[]> {
  const groups = new Map<string, Piece[]>();
  for (const piece of pieces) {
    const material = importedMaterial(piece.thickness);
    const group = groups.get(material) ?? [];
    group.push(piece);
    groups.set(material, group);
  }
  return groups;
}

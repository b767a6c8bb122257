import { sum } from "../../shell/arithmetic";
import { isRecord } from "../../shell/isRecord";
import type { ProjectRecord } from "../../shell/project/projectRecord";
import type { CuttingLayout, CuttingPiece, MaterialGroup } from "./cuttingRecords";
import type { OptimizerPrefs, PieceMeaning } from "./optimizerRecords";

export function optimizerGroupKey(
  group: Pick<MaterialGroup, "material" | "sheetWidth" | "sheetHeight" | "whiteBack" | "supplier">,
): string {
  const { material, sheetWidth, sheetHeight, whiteBack, supplier } = group;
  const seller = whiteBack && supplier !== "Elgrad" ? `::${supplier}` : "";
  return `${material}::${sheetWidth}x${sheetHeight}${seller}`;
}

/** Equal copies share it: it names their element or imported row, part, material and size. */
function pieceKind({ material }: Pick<MaterialGroup, "material">, piece: PieceIdentity): string {
  const { id, itemId = id, first, second } = piece;
  return `${itemId}::${keyNameOf(piece)}::${material}::${first}x${second}`;
}

type PieceIdentity = Pick<
  CuttingPiece,
  "id" | "itemId" | "name" | "partName" | "partKeyName" | "first" | "second"
>;

const keyNameOf = ({ name, partName = name, partKeyName = partName }: PieceIdentity) => partKeyName;

const kindOfKey = (key: string) => key.slice(0, key.lastIndexOf("::"));

/** The project's exclusions; a project without them gets empty lists. */
export function ensureOptimizerPrefs(project: ProjectRecord): OptimizerPrefs {
  const stored = project.optimizerPrefs;
  const prefs = isRecord(stored) ? stored : ({} as OptimizerPrefs);
  prefs.disabledGroups ??= [];
  prefs.excludedPieces ??= [];
  project.optimizerPrefs = prefs;
  return prefs;
}

export function setGroupExcluded(prefs: OptimizerPrefs, key: string, isExcluded: boolean): void {
  prefs.disabledGroups = prefs.disabledGroups.filter((known) => known !== key);
  if (isExcluded) prefs.disabledGroups.push(key);
}

export function excludePiece(
  { excludedPieces }: OptimizerPrefs,
  { optimizerKey }: Pick<CuttingPiece, "optimizerKey">,
): void {
  if (optimizerKey && !excludedPieces.includes(optimizerKey)) excludedPieces.push(optimizerKey);
}

export function includePiece(prefs: OptimizerPrefs, key: string): void {
  const { excludedPieces } = prefs;
  // A copy may count as left out for an equal one that is no longer needed: that one is stored.
  const stored = excludedPieces.includes(key)
    ? key
    : excludedPieces.find((other) => kindOfKey(other) === kindOfKey(key));
  prefs.excludedPieces = excludedPieces.filter((other) => other !== stored);
}

/**
 * The single copies that the user left out. If the third of three equal ones was, and two are needed
 * now, one of these counts as left out: it exists already.
 */
export function excludedCopies(
  groups: readonly MaterialGroup[],
  { excludedPieces }: OptimizerPrefs,
): CuttingPiece[] {
  const copies = groups.flatMap(singleCopies);
  const keys = new Set(copies.map(({ optimizerKey }) => optimizerKey));
  const excluded = new Set(excludedPieces);
  const missing = excludedPieces.filter((key) => !keys.has(key)).map(kindOfKey);
  return copies.filter(({ optimizerKey = "" }) => {
    if (excluded.has(optimizerKey)) return true;
    const substituted = missing.indexOf(kindOfKey(optimizerKey));
    if (substituted >= 0) missing.splice(substituted, 1);
    return substituted >= 0;
  });
}

/** Every copy as a piece of its own, without what the user left out. */
export function expandOptimizerPieces(
  groups: readonly MaterialGroup[],
  prefs: OptimizerPrefs,
): MaterialGroup[] {
  const excluded = new Set(excludedCopies(groups, prefs).map(({ optimizerKey }) => optimizerKey));
  return groups
    .filter((group) => !prefs.disabledGroups.includes(optimizerGroupKey(group)))
    .map((group) => ({
      ...group,
      parts: singleCopies(group).filter(({ optimizerKey }) => !excluded.has(optimizerKey)),
    }))
    .filter(({ parts }) => parts.length > 0);
}

export const pieceCount = (groups: readonly MaterialGroup[]): number =>
  sum(groups.flatMap(({ parts }) => parts.map(({ qty }) => qty)));

/** The line of the plan and its print; empty when every piece is cut. */
export function leftOutNote({
  groups,
  piecesLeftOut,
}: Pick<CuttingLayout, "groups" | "piecesLeftOut">): string {
  const all = pieceCount(groups) + piecesLeftOut;
  return piecesLeftOut > 0 ? `Isključeno iz optimizacije: ${piecesLeftOut} od ${all} komada.` : "";
}

/** Every copy of a group's pieces, with its number and key. */
function singleCopies(group: MaterialGroup): CuttingPiece[] {
  const counts = new Map<string, number>();
  return group.parts.flatMap((piece) => {
    const kind = pieceKind(group, piece);
    return Array.from({ length: Math.max(0, piece.qty || 0) }, (_, index) => {
      const count = (counts.get(kind) ?? 0) + 1;
      counts.set(kind, count);
      return { ...piece, qty: 1, copy: index + 1, optimizerKey: `${kind}::${count}` };
    });
  });
}

/**
 * Earlier versions stored the place of a piece in the part lists, and later which part it was. Takes
 * the groups of the project as it was stored: its next change may move every place.
 */
export function convertExclusions(project: ProjectRecord, groups: readonly MaterialGroup[]): void {
  const prefs = ensureOptimizerPrefs(project);
  const { disabledPieces = [], pieceMeanings = {} } = prefs;
  const copies = groups.flatMap((group) =>
    singleCopies(group).map((piece) => ({
      piece,
      place: `${optimizerGroupKey(group)}::${piece.id}::${piece.copy}`,
    })),
  );
  for (const key of disabledPieces) {
    const meant = pieceMeanings[key];
    const isMeant = ({ piece, place }: (typeof copies)[0]) =>
      meant
        ? piece.itemId === meant.itemId &&
          keyNameOf(piece) === meant.name &&
          placeInElement(place) === placeInElement(key)
        : place === key;
    const found = copies.find(isMeant)?.piece;
    if (found && hasStoredLength(found, project)) excludePiece(prefs, found);
    else if (meant && !meant.itemId) excludePiece(prefs, { optimizerKey: importedKey(key, meant) });
  }
  delete prefs.disabledPieces;
  delete prefs.pieceMeanings;
}

/** Worktops and plinths may be divided differently now than when the user left a piece out. */
function hasStoredLength({ itemId, first, second }: CuttingPiece, { items }: ProjectRecord) {
  const run = items.find(({ id }) => id === itemId);
  if (!run || !("segments" in run) || !run.segments?.length) return true;
  if (Object.keys(run.partOverrides ?? {}).length > 0) return true; // a piece can have a typed length
  return run.segments.some(({ length }) =>
    [first, second].some((size) => Math.abs(size - length) < 1),
  );
}

/** Without the number of the element's list, which changes when another element is deleted. */
const placeInElement = (place: string) => place.replace(/::\d+-(?=\d+::\d+$)/, "::");

/** The rows of an imported list aren't stored with the project. */
function importedKey(place: string, { name, first = 0, second = 0 }: PieceMeaning): string {
  const fields = place.split("::");
  const [id = "", copy] = fields.slice(-2);
  return `${pieceKind({ material: fields[0]! }, { id, name, first, second })}::${copy}`;
}

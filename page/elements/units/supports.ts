import { forestHardwareCatalog } from "../../hardware/catalogs/forestHardwareCatalog";
import type { SupplierRow } from "../../materials/database/supplierRow";
import { parsePrice } from "../../materials/sizeNumber";
import type { ItemType } from "../../shell/project/projectRecord";
import type { ElementPartList, HardwareLine } from "../partListRecords";

/** Which legs or casters an element stands on, when the user chose them among the priced articles. */

type SupportMode = "legs" | "casters";

export interface SupportRow {
  /** "__default" and the empty code occur only in rows of the form. */
  code: string;
  qty: number;
}

export interface SupportSelection {
  mode: SupportMode;
  rows: SupportRow[];
  /** Leg height before the first choice. */
  previousHeight: number;
}

export interface SupportOption {
  code: string;
  name: string;
  /** The element's leg height with this article. */
  height: number;
  unit: string;
  piecesPerUnit: number;
  /** Euro per unit. */
  price: number | null;
}

interface SupportedItem {
  type: ItemType;
  model?: string;
  legHeight?: number | string;
  pedestalBase?: string;
  supportSelection?: SupportSelection;
}

const fourLegSetCodes = new Set(["10014101800", "10014101820", "10014101840"]);
const screwFixedLegCodes = new Set([
  "10014101040",
  "10014101050",
  "10114100200",
  "10114100204",
  "10114100202",
]);
/** A levelling foot that is chosen by its nominal height. */
const nominalHeights: Readonly<Record<string, number>> = { "10010402500": 20 };

export const isSupportLine = ({ selectedSupport, name }: HardwareLine): boolean =>
  selectedSupport === true || /^(noga(\s|$)|nogica namještaja|kotač(\s|$))/i.test(name);
const isLegScrewLine = ({ name }: HardwareLine) => /^SPAX 4 × 20 za noge$/i.test(name);

/** Null for an element without supports to choose. */
export function supportMode(
  item: SupportedItem,
  list: Pick<ElementPartList, "hardware"> | null,
): SupportMode | null {
  const { type, model, pedestalBase, legHeight } = item;
  const hasPedestal =
    type === "tableWithPedestal" ||
    model === "WARDROBE_PEDESTAL" ||
    model === "WARDROBE_DRAWER_DOOR";
  const offersChoice =
    (type === "cabinet" || type === "tableWithPedestal") &&
    !(hasPedestal && pedestalBase === "plinth") &&
    Number(legHeight) > 0 &&
    list?.hardware.some(isSupportLine) === true;
  if (!offersChoice) return null;
  return model === "WARDROBE_PEDESTAL" && pedestalBase === "casters" ? "casters" : "legs";
}

/** The articles that the workshop's price book lists; `rows` are those of "okovi::Ostali". */
export function supportOptions(
  mode: SupportMode,
  rows: readonly Readonly<SupplierRow>[],
): SupportOption[] {
  const category = mode === "casters" ? "Kotači" : "Nogice i dijelovi";
  const rowByCode = new Map(rows.map((row) => [(row.Šifra ?? "").trim(), row]));
  return forestHardwareCatalog.flatMap((article) => {
    const { code, unit, height = 0 } = article;
    const row = rowByCode.get(code);
    if (!row || article.category !== category || !(height > 0)) return [];
    return {
      code,
      name: row.Naziv || article.name,
      height: nominalHeights[code] ?? height,
      unit,
      piecesPerUnit: fourLegSetCodes.has(code) ? 4 : 1,
      price: parsePrice(row["Cijena EUR"]),
    };
  });
}

/** The rows that the form shows: the stored choice, else the element's default. */
export function currentSupportRows(
  item: SupportedItem,
  list: ElementPartList,
  options: readonly SupportOption[],
): SupportRow[] {
  const mode = supportMode(item, list);
  const { supportSelection: stored } = item;
  if (stored && stored.mode === mode && Array.isArray(stored.rows)) {
    return stored.rows.map((row) => ({ ...row }));
  }
  const lines = list.hardware.filter(isSupportLine);
  const isOption = (line: HardwareLine) => options.some(({ code }) => code === line.code);
  const rowOf = ({ code, qty }: HardwareLine) => ({ code, qty });
  const unknown = { code: "__default", qty: lines[0]?.qty || 4 };
  if (mode !== "casters") {
    const [first] = lines;
    return [first && isOption(first) ? rowOf(first) : unknown];
  }
  const [front, rear] = lines.filter(isOption).map(rowOf);
  return [front ?? unknown, rear ?? { code: "", qty: 0 }];
}

/** Checks the rows; the result is empty when they are valid. */
export function validateSupportRows(
  rows: readonly SupportRow[],
  options: readonly SupportOption[],
): string {
  const isCount = ({ qty }: SupportRow) =>
    Number.isInteger(Number(qty)) && Number(qty) >= 0 && Number(qty) <= 100;
  if (!Array.isArray(rows) || !rows.every(isCount)) return "Upiši cijelu količinu od 0 do 100.";
  const chosen = rows.filter(({ qty }) => Number(qty) > 0);
  if (chosen.length === 0) return "Odaberi barem jednu nogicu ili kotač.";
  const heights = chosen.map(({ code }) => options.find((option) => option.code === code)?.height);
  if (heights.includes(undefined)) return "Odaberi model i cijelu količinu od 1 do 100.";
  return heights.some((height) => height !== heights[0])
    ? "Odabrani kotači moraju imati jednaku ugradbenu visinu."
    : "";
}

/** The list with the chosen supports; a choice that no longer fits leaves it as it is. */
export function applySupportSelection(
  list: ElementPartList,
  item: SupportedItem,
  options: readonly SupportOption[],
): ElementPartList {
  const { supportSelection: selection } = item;
  if (!selection || selection.mode !== supportMode(item, list)) return list;
  if (validateSupportRows(selection.rows, options) !== "") return list;

  const counts = new Map<string, number>();
  for (const { code, qty } of selection.rows) {
    if (Number(qty) > 0) counts.set(code, (counts.get(code) ?? 0) + Number(qty));
  }
  const chosen: HardwareLine[] = [...counts].map(([code, qty]) => {
    const { name, unit } = options.find((option) => option.code === code)!;
    return {
      supplier: "Forest Agram",
      code,
      name,
      qty,
      unit,
      catalogConfirmed: true,
      selectedSupport: true,
    };
  });

  let kept = list.hardware.filter((line) => !isSupportLine(line));
  if (selection.mode === "legs") {
    const legs = chosen.reduce((total, { qty }) => total + qty, 0);
    kept = chosen.every(({ code }) => screwFixedLegCodes.has(code))
      ? kept.map((line) => (isLegScrewLine(line) ? { ...line, qty: 4 * legs } : line))
      : kept.filter((line) => !isLegScrewLine(line));
  }
  return { ...list, hardware: [...kept, ...chosen] };
}

import sets from "../../../data/hardware/metalTableBases.json";
import { createCodeIndex } from "../../materials/database/createRowIndex";
import { rowUnit, type SupplierRow } from "../../materials/database/supplierRow";
import { parsePrice } from "../../materials/sizeNumber";

/** Metal table bases of Blažič: a pair of legs and a pair of connectors, each bought by its own code. */

export type TableBaseColor = "black" | "grey";

export interface MetalBaseSet {
  id: string;
  supplier: string;
  name: string;
  family: string;
  width: number;
  /** Width of a leg. */
  depth: number;
  height: number;
  legCodes: Readonly<Record<TableBaseColor, string>>;
  /** Connector code by length in mm. */
  connectors: Readonly<Record<string, string | undefined>>;
  // the part of its set that a table base stores in the project
  codeVerification: Readonly<Record<TableBaseColor, string>>;
  includedParts: readonly string[];
  connectorCode: string;
  defaultConnectorCode: string;
  connectorCodeVerification: string;
  componentCodes: Readonly<Record<string, string>>;
  internalAssemblyCode: string;
  supplierPartsCodeSchema: string;
}

export const blazicTableLegSets: readonly MetalBaseSet[] = sets;

const metalBaseSupplier = "Blažič";

/** Codes with the prefix "VT-" are the program's own; suppliers don't know them. */
const isSupplierOrderCode = (code: string): boolean => code !== "" && !code.startsWith("VT-");

const legPairName = ({ name }: MetalBaseSet, color: string) =>
  `Par nogu ${name} ${color === "grey" ? "siva" : "crna"}`;

/**
 * Looked up in the set's own connectors: a length that is not made has no code that identifies the
 * family.
 */
const connectorName = ({ connectorCode }: MetalBaseSet, length: string) =>
  `Par veznika ${connectorCode.startsWith("VEZLEA") ? "LEA" : "MIHA"} ${length}`;

/** One row for each code, so that the workshop can enter its prices. */
export function metalBaseSupplierRows(of: readonly MetalBaseSet[]): SupplierRow[] {
  const names = new Map<string, string>();
  const add = (code: string, name: string) => {
    if (isSupplierOrderCode(code) && !names.has(code)) names.set(code, name);
  };
  for (const set of of) {
    add(set.legCodes.black, legPairName(set, "black"));
    add(set.legCodes.grey, legPairName(set, "grey"));
    for (const [length, code = ""] of Object.entries(set.connectors)) {
      add(code, connectorName(set, length));
    }
  }
  return [...names].map(([code, name]) => ({
    Šifra: code,
    Naziv: name,
    Proizvođač: metalBaseSupplier,
    Kategorija: "Metalna postolja",
    Jedinica: "par",
    "Cijena EUR": "",
    Napomena: "Šifra i jedinica odnose se na par. Cijena nije unesena.",
  }));
}

export interface TableBaseFields {
  type: string;
  depth?: number;
  baseFamily?: string;
  baseColor?: string;
  connectorNominal?: number | string;
  /** Of a round base, which has no `baseFamily`. */
  pedestalDiameter?: number;
}

export interface MetalBaseCostEntry {
  key: string;
  label: string;
  qty: 1;
  unit: "par" | "kom";
  supplier: string;
  /** Empty when the supplier's code is not known. */
  supplierCode: string;
  /** Euro per unit. */
  unitPrice: number | null;
}

const rowOfCode = createCodeIndex("okovi::Ostali");

/** Legs of 800 mm, and 600 mm for every other depth. */
export function findMetalBaseSet(
  { baseFamily, depth }: Pick<TableBaseFields, "baseFamily" | "depth">,
  among: readonly MetalBaseSet[] = blazicTableLegSets,
): MetalBaseSet | undefined {
  const legWidth = depth === 800 ? 800 : 600;
  return among.find((set) => set.family === baseFamily && set.depth === legWidth);
}

/** A column on a disc. Its code is that of the black one: that of the grey one is not known. */
export function roundBase({ pedestalDiameter }: Pick<TableBaseFields, "pedestalDiameter">) {
  const diameter = pedestalDiameter === 400 ? 400 : 300;
  return { diameter, name: `Blažič MAX Ø${diameter}`, code: `SMAX${diameter}C` };
}

/** The articles to buy for a table base; `rows` are those of "okovi::Ostali". */
export function metalBaseCostEntries(
  item: TableBaseFields,
  among: readonly MetalBaseSet[],
  rows: readonly Readonly<SupplierRow>[],
): MetalBaseCostEntry[] {
  if (item.type !== "tableBase") return [];
  const color = item.baseColor || "black";
  const nominal = String(item.connectorNominal || 1400);
  const entry = (
    code: string,
    label: string,
    uncoded: string,
    unit: MetalBaseCostEntry["unit"] = "par",
  ): MetalBaseCostEntry => {
    const isKnown = isSupplierOrderCode(code);
    const row = isKnown ? rowOfCode(rows, code) : undefined;
    return {
      key: `metalBase:${metalBaseSupplier}:${code || uncoded}`,
      label,
      qty: 1,
      unit,
      supplier: metalBaseSupplier,
      supplierCode: isKnown ? code : "",
      unitPrice: row && rowUnit(row) === unit ? parsePrice(row["Cijena EUR"]) : null,
    };
  };
  if (!item.baseFamily) {
    const { name, code } = roundBase(item);
    return [
      color === "grey"
        ? entry("", `${name} siva`, `${code}:grey`, "kom")
        : entry(code, name, "", "kom"),
    ];
  }
  const set = findMetalBaseSet(item, among);
  if (!set) return [];
  const legCode = color === "black" || color === "grey" ? set.legCodes[color] : "";
  const connectorCode = set.connectors[nominal] ?? set.connectors.custom ?? "";
  return [
    entry(legCode, legPairName(set, color), `${set.id}:legs:${nominal}`),
    entry(connectorCode, connectorName(set, nominal), `${set.id}:connectors:${nominal}`),
  ];
}

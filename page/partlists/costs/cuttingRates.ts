import rates from "../../../data/partlists/cuttingRates.json";
import bandingTables from "../../../data/partlists/edgeBandingRates.json";
import { writtenThicknessMm } from "../../materials/materialText";
import type { OptimizedGroup } from "../../production/cutting/cuttingRecords";
import { threeDecimals } from "../../shell/arithmetic";
import { toCents } from "../../shell/toCents";
import { measureSawCuts } from "./measureSawCuts";

/** The board suppliers' rates for sawing and edge banding, in euro per metre. */

type Service = keyof typeof rates;

/** The service that a text names, such as "Conty" or "Elgrad Zagreb"; null for any other. */
function readService(text: string): Service | null {
  const services = ["conty", "iverpan", "elgrad"] as const;
  return services.find((service) => text.toLowerCase().includes(service)) ?? null;
}

const worktopWords = /radna plo[čc]a|zidn[ia] (?:panel|obloga)/i;
const compactWords = /compact|kompakt/i;

/** Per metre of saw cut; null where the service has no rate. */
export function cuttingRate(thicknessMm: number, material = "", service = "Elgrad"): number | null {
  const thickness = Math.max(0, thicknessMm);
  switch (readService(service)) {
    case "conty":
      return contyCuttingRate(thickness, material);
    case "iverpan":
      return iverpanCuttingRate(thickness, material);
    case "elgrad":
      return elgradCuttingRate(thickness, material.toUpperCase());
    default:
      return null;
  }
}

function contyCuttingRate(thickness: number, material: string): number | null {
  if (/radna plo[čc]a/i.test(material) || compactWords.test(material)) return rates.conty.worktop;
  const isRawMdf = /sirovi?\s*mdf|mdf sirov/i.test(material);
  if (isRawMdf || thickness === 0 || thickness > 38) return null;
  if (/sjaj|gloss|acryl|akril|mat.lak/i.test(material)) return rates.conty.gloss;
  if (thickness > 18) return rates.conty.thick38;
  const isPlain = /lesonit|lesomal|\b(?:HDF|MDF|103|121|U11102)\b/i.test(material);
  return isPlain ? rates.conty.plain18 : rates.conty.standard18;
}

function iverpanCuttingRate(thickness: number, material: string): number | null {
  if (thickness === 0 || thickness > 60) return null;
  if (worktopWords.test(material) || compactWords.test(material)) return null;
  const isDelicate = /optiface|pvc|furnir|sjaj|gloss/i.test(material);
  return isDelicate ? rates.iverpan.delicate : rates.iverpan.standard;
}

function elgradCuttingRate(thickness: number, material: string): number | null {
  const { elgrad } = rates;
  if (/KUH\.?\s*RADN|RP\./.test(material) || worktopWords.test(material)) return elgrad.worktop;
  if (/GETACORE|COMPACT/.test(material)) return elgrad.compact;
  if (/LAMINAT/.test(material)) return elgrad.laminate;
  if (thickness === 0 || thickness > 50) return null;
  if (thickness <= 8) return elgrad.thin8;
  if (thickness >= 38) return elgrad.from38;
  if (thickness > 18 && thickness < 25) return null;
  const isWhite = /(?:WSM|W908|116)\b/.test(material);
  if (thickness >= 25) return isWhite ? elgrad.white25 : elgrad.standard25;
  if (/ACRYL|AKRIL/.test(material)) return elgrad.acrylic18;
  if (/SJAJ|GLOSS|(?:HG|PG)\b/.test(material)) return elgrad.gloss18;
  return isWhite ? elgrad.white18 : elgrad.standard18;
}

interface BandingRow {
  families: readonly string[];
  /** Rows are in ascending order; the first that is thick enough applies. */
  boardUpToMm: number;
  /** Rate by tape thickness. */
  tapes: Readonly<Record<string, number | undefined>>;
}

const thinnestBandedMm = 8;

/** Per metre of banded edge; null where the service has no rate. */
export function edgeBandingRate(
  boardMm: number,
  family: string,
  tapeMm: number | null = 1,
  service = "Elgrad",
): number | null {
  const name = readService(service);
  if (!name || !(boardMm >= thinnestBandedMm)) return null;
  const tables: Record<Service, readonly BandingRow[]> = bandingTables;
  const row = tables[name].find(
    ({ families, boardUpToMm }) => families.includes(family) && boardMm <= boardUpToMm,
  );
  const tape = tapeMm ?? 0;
  return row?.tapes[name === "elgrad" ? elgradTapeClass(tape) : tape] ?? null;
}

const elgradTapeClass = (tapeMm: number) => (tapeMm <= 0.5 ? 0.5 : Math.max(1, tapeMm));

/** Sawing of all boards of one thickness and rate. */
export interface CuttingEstimateLine {
  name: string;
  boardThicknessBand: string;
  /** Metres of saw passes. */
  qty: number;
  unit: "m reza";
  unitPrice: number;
  total: number;
}

/** The cost of sawing a layout, as far as every sheet of a material can be measured and has a rate. */
export function cuttingEstimateLines(groups: readonly OptimizedGroup[]): CuttingEstimateLine[] {
  const lines = new Map<string, CuttingEstimateLine>();
  for (const { material, supplier, result } of groups) {
    const thickness = writtenThicknessMm(material) ?? 0;
    const unitPrice = cuttingRate(thickness, material, supplier);
    const metres = measureSheets(result);
    if (unitPrice === null || !metres) continue;
    const boardThicknessBand = thicknessBand(thickness);
    const key = `${boardThicknessBand}|${unitPrice}`;
    const line = lines.get(key) ?? {
      name: `Procjena krojenja (prolazi pile; bez krajcanja) · ploča ${boardThicknessBand}`,
      boardThicknessBand,
      qty: 0,
      unit: "m reza",
      unitPrice,
      total: 0,
    };
    line.qty += metres;
    line.total += metres * unitPrice;
    lines.set(key, line);
  }
  return [...lines.values()].map((line) => ({
    ...line,
    qty: threeDecimals(line.qty),
    total: toCents(line.total) / 100,
  }));
}

/** Saw metres of all sheets of a material; null when one of them can't be measured. */
export function measureSheets({
  sheets,
  kerf,
}: Pick<OptimizedGroup["result"], "sheets" | "kerf">): number | null {
  let sum = 0;
  for (const sheet of sheets) {
    const cuts = measureSawCuts(sheet, kerf);
    if (!cuts) return null;
    sum += cuts.metres;
  }
  return sum;
}

function thicknessBand(thickness: number): string {
  if (thickness <= 8) return "do 8 mm";
  if (thickness <= 18) return "10–18 mm";
  return thickness < 38 ? "25 mm" : "38+ mm";
}

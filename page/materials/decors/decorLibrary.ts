import decorColors from "../../../data/decorColors.json";
import type { SupplierRow } from "../database/supplierRow";
import { elgradBoard18Prices, elgradBoardPrice } from "../elgradPrices";
import { lookupIverpanBoardByArea, lookupIverpanBoardByLength } from "../supplierPrices";
import {
  type ContyDecor,
  contyCatalogImageMap,
  contyLocalImageMap,
  contyRetailPriceList,
  eggerDecorCatalog,
  featuredDecors,
  nettFrontDecorCatalog,
  vendorTextureCorpus,
} from "./decorCatalogs";
import type { MillimetrePair } from "./decorTile";

/** One board decor that the program knows. Projects keep its code only. */
export interface DecorRecord {
  code: string;
  name: string;
  category?: string;
  supplier?: string;
  /** Request path of the picture. */
  url?: string;
  /** "#rrggbb"; shown where there is no picture, and in documents. */
  color?: string;
  roughness: number;
  /** Euro per `priceUnit`, null when no price is linked. */
  price: number | null;
  /** Without it the price is per m². */
  priceUnit?: "€/m²" | "€/m";
  priceSupplier?: string;
  priceThicknessMm?: number;
  priceSource?: string;
  pricesByThickness?: Readonly<Record<number, number | null>>;
  /** The picture is cropped to its middle square and covers 1000 × 1000 mm. */
  nettFront?: true;
  /** The cropped picture is turned by a quarter. */
  horizontalGrain?: boolean;

  // further catalogue data
  source?: string;
  articleCode?: string;
  structure?: string;
  dimensions?: string;
  prices?: ContyDecor["prices"];
  sourceCode?: string;
  thicknesses?: readonly string[];
  corpusTileMm?: MillimetrePair;
  sourceTextureMm?: MillimetrePair;
}

const grainedFronts = /hrast|kesten|akacija|drvo|sanremo|bukva|trešnja/i;

/** A new list from the catalogues. Their order decides which record a code finds: the first. */
export function listBoardDecors(): DecorRecord[] {
  const eggerImages = new Map(eggerDecorCatalog.map(({ code, url }) => [code, url]));
  const taken = new Set(featuredDecors.map(({ code }) => code));
  const egger = eggerDecorCatalog.filter(({ code }) => !taken.has(code));
  for (const { code } of egger) taken.add(code);

  return [
    ...featuredDecors.map((decor) => ({ ...decor, url: decor.url ?? eggerImages.get(decor.code) })),
    ...egger.map((decor) => ({
      ...decor,
      roughness: decor.category === "PerfectSense" ? 0.3 : 0.7,
      price: null,
    })),
    ...contyRetailPriceList
      .filter(({ code }) => !taken.has(code))
      .map((decor) => ({
        ...decor,
        url:
          contyLocalImageMap.get(decor.code) ??
          contyCatalogImageMap.get(`${decor.category}|${decor.code}`),
        roughness: 0.7,
        price: decor.prices["ploča 18 mm €/m²"] ?? decor.prices["ploča 18 mm P2 €/m²"] ?? null,
      })),
    ...vendorTextureCorpus.map((decor) => ({ ...decor })),
    ...nettFrontDecorCatalog.map((decor) => ({
      ...decor,
      nettFront: true as const,
      horizontalGrain: grainedFronts.test(decor.name),
    })),
  ];
}

const contyCodes = new Set(contyRetailPriceList.map(({ code }) => code));

/** Links prices to the decors: of Iverpan's from the user's rows, of EGGER's from Elgrad's list. */
export function attachDecorPrices(
  library: readonly DecorRecord[],
  iverpanRows: readonly Readonly<SupplierRow>[],
): void {
  for (const decor of library) {
    if (decor.supplier === "Iverpan" && decor.thicknesses?.[0] !== undefined) {
      const material = `${decor.code} ${Number(decor.thicknesses[0])} mm`;
      const match =
        lookupIverpanBoardByArea(material, iverpanRows) ??
        lookupIverpanBoardByLength(material, iverpanRows);
      if (match && match.unitPrice !== null) {
        decor.price = match.unitPrice;
        decor.priceUnit = `€/${match.unit}`;
      }
    }
    const elgradPrice = elgradBoard18Prices.get(decor.code);
    if (elgradPrice !== undefined && !contyCodes.has(decor.code)) {
      decor.price = elgradPrice;
      decor.priceUnit = "€/m²";
      decor.priceSupplier = "Elgrad";
      decor.priceThicknessMm = 18;
      decor.priceSource = "MPC 2026-09-21";
      decor.pricesByThickness = Object.fromEntries(
        [10, 12, 16, 18, 25, 38].map((mm) => [mm, elgradBoardPrice(decor.code, mm)]),
      );
    }
  }
}

/** The material library. Its records never change after the start has priced them. */
export const decorLibrary: readonly DecorRecord[] = listBoardDecors();

const byCode = new Map<string, DecorRecord>();
const byUpperCode = new Map<string, DecorRecord>();
for (const decor of decorLibrary) {
  if (!byCode.has(decor.code)) byCode.set(decor.code, decor);
  const upper = decor.code.toUpperCase();
  if (!byUpperCode.has(upper)) byUpperCode.set(upper, decor);
}

/** The decor with exactly this code. */
export function findDecor(code: string): DecorRecord | undefined {
  return byCode.get(code);
}

export function findDecorIgnoringCase(code: string): DecorRecord | undefined {
  return byUpperCode.get(code.toUpperCase());
}

interface DecorOption {
  value: string;
  label: string;
}

/** The options of the decor fields, with the linked price. */
export function decorOptions(library: readonly DecorRecord[] = decorLibrary): DecorOption[] {
  return library.map(({ code, category, price, priceUnit }) => ({
    value: code,
    label:
      (category ?? "Materijal") +
      (price === null
        ? " · cijena nije povezana"
        : ` · ${price.toFixed(2)} ${priceUnit ?? "€/m²"}`),
  }));
}

const pictureColors = new Map(Object.entries(decorColors));

/** Colour of a decor in documents: red, green and blue from 0 to 255. */
export function decorColorRgb(code: string): [number, number, number] {
  const { color, url = "" } = findDecor(code) ?? {};
  const digits = (color ?? pictureColors.get(url) ?? "#d9d9d9").slice(1).padEnd(6, "0");
  const channel = (at: number) => {
    const value = Number.parseInt(digits.slice(at, at + 2), 16);
    return Number.isNaN(value) ? 217 : value;
  };
  return [channel(0), channel(2), channel(4)];
}

import contyCatalogImages from "../../../data/materials/contyCatalogImages.json";
import contyLocalImages from "../../../data/materials/contyLocalImages.json";
import contyRetail from "../../../data/materials/contyRetailPriceList.json";
import egger from "../../../data/materials/eggerDecors.json";
import featured from "../../../data/materials/featuredDecors.json";
import nettFront from "../../../data/materials/nettFrontDecors.json";
import vendorTextures from "../../../data/materials/vendorTextureCorpus.json";
import type { MillimetrePair } from "./decorTile";

/** The built-in decor catalogues. Each is a data file that a workshop's own full list can replace. */

interface FeaturedDecor {
  code: string;
  name: string;
  /** Absent: the picture of the EGGER decor with the same code. */
  url?: string;
  color?: string;
  roughness: number;
  price: number | null;
  /** Sheet size of the maker's boards. */
  dimensions?: string;
}

interface EggerDecor {
  code: string;
  name: string;
  category: string;
  url: string;
  source: string;
  /** Sheet size of the maker's boards. */
  dimensions?: string;
}

export interface ContyDecor {
  code: string;
  articleCode: string;
  structure: string;
  name: string;
  category: string;
  supplier: string;
  dimensions: string;
  /** Price label, such as "ploča 18 mm €/m²", to euro. */
  prices: Readonly<Record<string, number | undefined>>;
  source: string;
}

interface VendorDecor {
  code: string;
  sourceCode: string;
  name: string;
  category: string;
  supplier: string;
  url: string;
  price: null;
  roughness: number;
  thicknesses: readonly string[];
  corpusTileMm: MillimetrePair;
  sourceTextureMm: MillimetrePair;
}

interface NettFrontDecor {
  code: string;
  name: string;
  supplier: string;
  category: string;
  url: string;
  roughness: number;
  price: null;
}

export const featuredDecors: readonly FeaturedDecor[] = featured;
export const eggerDecorCatalog: readonly EggerDecor[] = egger;
export const contyRetailPriceList: readonly ContyDecor[] = contyRetail;
export const vendorTextureCorpus: readonly VendorDecor[] = vendorTextures;
export const nettFrontDecorCatalog: readonly NettFrontDecor[] = nettFront;

/** Pictures that a code has whatever its category. */
export const contyLocalImageMap: ReadonlyMap<string, string> = new Map(
  Object.entries(contyLocalImages),
);
/** Pictures by category, a vertical bar and the code: one code can be a board and a worktop. */
export const contyCatalogImageMap: ReadonlyMap<string, string> = new Map(
  Object.entries(contyCatalogImages),
);

const eggerCodes = new Set(eggerDecorCatalog.map(({ code }) => code));

/** Whether an upper-case code belongs to the EGGER collection. */
export function isEggerDecor(code: string): boolean {
  return eggerCodes.has(code);
}

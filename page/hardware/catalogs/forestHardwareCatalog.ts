import articles from "../../../data/hardware/forestArticles.json";
import type { HardwareLine } from "../../elements/partListRecords";
import { shopLink } from "../prices/shopLink";

/** One article of Forest Agram's printed catalogue or web shop. */
export interface ForestArticle {
  code: string;
  name: string;
  category: string;
  /** Chapter and page such as "15.19", "webshop", or empty when unknown. */
  page: string;
  /** Page of the catalogue's PDF file. */
  pdfPage: number | null;
  details: string;
  manufacturer: string;
  unit: string;
  /** Height of a leg, mounting height of a caster. */
  height?: number;
  diameter?: number;
  /** Kilograms on one caster. */
  capacity?: number;
  brake?: boolean;
  // FDS SLIM runner sets
  system?: string;
  type?: string;
  length?: number;
  color?: string;
  /** Path of the article's page in the web shop. */
  sourceUrl?: string;
  /** Length of one rail or profile as sold. */
  stockLengthMm?: number;
}

/** In the catalogue's order: where several articles fit, the first one is taken. */
export const forestHardwareCatalog: readonly ForestArticle[] = articles;

const articleByCode = new Map(forestHardwareCatalog.map((article) => [article.code, article]));

export function forestCatalogByCode(code: string): ForestArticle | undefined {
  return articleByCode.get(code);
}

export function findSlimRunnerSet(
  type: string,
  length: number,
  color: string,
): ForestArticle | undefined {
  return forestHardwareCatalog.find(
    (article) =>
      article.system === "slim" &&
      article.type === type &&
      article.length === length &&
      article.color === color,
  );
}

/** The source of an article: its page in the web shop or in the printed catalogue. */
export function forestCatalogSource({ page, sourceUrl }: ForestArticle): string {
  if (page === "webshop") return shopLink("Forest Agram", sourceUrl) || "Forest webshop";
  return page ? `Forest Katalog 2025, ${page}` : "Forest Katalog 2025";
}

/** The casters of a drawer pedestal: two with a brake, two without. Null unless 65 mm. */
export function casterPairFor65(height: number | string | undefined): HardwareLine[] | null {
  if (Number(height) !== 65) return null;
  return ["10002305220", "10002305230"].map((code) => {
    const article = articleByCode.get(code);
    if (!article) throw new Error(`Kotač ${code} nije u Forest katalogu.`);
    return {
      supplier: "Forest Agram",
      code,
      name: article.name,
      qty: 2,
      unit: "kom",
      catalogSource: forestCatalogSource(article),
      catalogConfirmed: true,
      status: "Kataloška šifra potvrđena; cijena nije navedena u katalogu",
    };
  });
}

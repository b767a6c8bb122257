import priceBook from "../../data/hardware/forestPriceBook.json";
import type { SupplierRow } from "../materials/database/supplierRow";
import { type ForestArticle, forestHardwareCatalog } from "./catalogs/forestHardwareCatalog";
import { shopLink } from "./prices/shopLink";

interface ForestPrice {
  /** Euro with VAT. */
  mpc: number;
  /** The web shop's unit; the catalogue and its rows may count in another one. */
  salesUnit: string;
  detailId: string;
  checkedAt?: string;
}

const forestPriceBook: {
  checkedAt: string;
  priceBasis: string;
  prices: Readonly<Record<string, ForestPrice | undefined>>;
} = priceBook;

/** The catalogue as rows of the supplier database, with what is known of its prices. */
export function forestSupplierRows(withPrices = true): SupplierRow[] {
  return forestHardwareCatalog.map((article) => {
    const price = withPrices ? forestPriceBook.prices[article.code] : undefined;
    return {
      Šifra: article.code,
      Naziv: article.name,
      Proizvođač: article.manufacturer,
      Kategorija: article.category,
      Jedinica: article.unit,
      "Cijena EUR": price ? String(price.mpc) : "",
      Napomena: sourceNote(article) + (price ? priceNote(price) : unpricedNote),
    };
  });
}

const unpricedNote = "Cijena nije navedena u katalogu.";

/** Untouched rows are recognised by their notes, so these must stay the same to the last blank. */
function sourceNote({ page, pdfPage, details }: ForestArticle): string {
  const pdf = pdfPage === null ? "" : ` (PDF ${pdfPage})`;
  const source =
    page === "webshop" ? "Forest webshop" : `Forest Katalog 2025${page && `, ${page}`}${pdf}`;
  return `${source}. ${details && `${details} `}`;
}

function priceNote({ checkedAt, salesUnit, detailId }: ForestPrice): string {
  const checked = checkedAt ?? forestPriceBook.checkedAt;
  const link = shopLink("Forest Agram", `/Katalog/Detalj/${detailId}`);
  const basis = `${forestPriceBook.priceBasis}; provjera ${checked}.`;
  return `${basis} Webshop jedinica: ${salesUnit}. ${link}`.trimEnd();
}

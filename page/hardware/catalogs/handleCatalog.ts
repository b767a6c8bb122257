import articles from "../../../data/hardware/handles.json";
import type { SupplierRow } from "../../materials/database/supplierRow";
import { shopLink } from "../prices/shopLink";

/** A handle as Forest Agram sells it. */
export interface HandleArticle {
  model: string;
  /** Empty while the article's code is not known: such a handle can be chosen, but has no price. */
  code: string;
  name: string;
  color: string;
  /** Between the fixing holes; the length of an edge profile; 0 for knobs and most recessed handles. */
  spacing: number;
  /** Euro for a piece, VAT included. */
  mpc: number | null;
  unit: string;
  /** Number of the article's page in the web catalogue. */
  detailId: string;
  checkedAt: string;
}

/** Offered colours follow this order. */
export const handleCatalog: readonly HandleArticle[] = articles;

/** Handles whose code is known, as rows of the supplier database. */
export function handleSupplierRows(): SupplierRow[] {
  return handleCatalog
    .filter(({ code }) => code !== "")
    .map(({ code, name, unit, mpc, model, detailId, checkedAt }) => {
      const price =
        mpc === null ? "" : `MPC s PDV-om 25%, redovna cijena bez rabata; provjera ${checkedAt}. `;
      const link = detailId && shopLink("Forest Agram", `/Katalog/Detalj/${detailId}`);
      return {
        Šifra: code,
        Naziv: name,
        Proizvođač: "Forest Agram",
        Kategorija: "Ručkice",
        Jedinica: unit,
        "Cijena EUR": mpc === null ? "" : String(mpc),
        Napomena: `${price}3D: /models/handles/${model}.glb. ${link}`.trimEnd(),
      };
    });
}

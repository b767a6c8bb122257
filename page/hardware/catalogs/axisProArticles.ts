import articles from "../../../data/hardware/axisProArticles.json";
import type { SupplierRow } from "../../materials/database/supplierRow";
import { shopLink } from "../prices/shopLink";

/** One GTV AXIS PRO drawer set as Eurolam sells it. */
export interface AxisProArticle {
  code: string;
  name: string;
  /** Height of the sides. */
  height: number;
  length: number;
  color: string;
  motion: string;
  /** Euro for a set, VAT included; null when the price is unknown. */
  mpc: number | null;
  /** Path of the article's page in the web shop. */
  sourceUrl: string;
  unit: string;
  /** The shop's own name of the unit. */
  sourceUnit: string;
  supplier: string;
  manufacturer: string;
  checkedAt: string;
}

export const axisProDrawerCatalog: readonly AxisProArticle[] = articles;

export const isAxisProSystem = (drawerSystem: string | undefined): boolean =>
  drawerSystem === "axis-pro" || drawerSystem === "axis-pro-tipon";

export function axisProSupplierRows(): SupplierRow[] {
  return axisProDrawerCatalog.map((article) => {
    const { code, name, manufacturer, unit, mpc, sourceUnit, checkedAt, sourceUrl } = article;
    const note =
      mpc === null
        ? `Eurolam webshop. Webshop jedinica ${sourceUnit}. `
        : `Eurolam webshop MPC s PDV-om, bez dodavanja PDV-a ili B2B rabata. Webshop jedinica ${sourceUnit}. Provjereno ${checkedAt}. `;
    return {
      Šifra: code,
      Naziv: name,
      Proizvođač: manufacturer,
      Kategorija: "Sustavi ladica",
      Jedinica: unit,
      "Cijena EUR": mpc === null ? "" : String(mpc),
      Napomena: (note + shopLink("Eurolam", sourceUrl)).trimEnd(),
    };
  });
}

/** Sides of a drawer are as high as its back. */
export function axisProBackHeight(drawerClass: string): number {
  return { B: 116, C: 167, D: 199 }[drawerClass] ?? 84;
}

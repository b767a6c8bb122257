import articles from "../../data/hardware/axisProArticles.json";

/** One GTV AXIS PRO drawer set as Eurolam sells it. */
export interface AxisProArticle {
  code: string;
  name: string;
  /** Height of the sides. */
  height: number;
  length: number;
  color: string;
  motion: string;
  /** Euro for a set, VAT included; null while nobody has told it. */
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

import articles from "../../data/hardware/handles.json";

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

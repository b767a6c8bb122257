/** One article of Forest Agram's printed catalogue or web shop. */
export interface ForestArticle {
  code: string;
  name: string;
  category: string;
  unit: string;
  /** Height of a leg, mounting height of a caster. */
  height?: number;
}

/** In the catalogue's order. */
export const forestHardwareCatalog: readonly ForestArticle[] = [];

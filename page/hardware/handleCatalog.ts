export interface HandleArticle {
  model: string;
  code: string;
  name: string;
  color: string;
  spacing: number;
  mpc: number;
  unit: "kom";
  detailId: string;
  checkedAt: string;
}

export const handleCatalog: readonly HandleArticle[] = [];

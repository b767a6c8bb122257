/*
 * Declares the types for basket models and their placement, beside an empty catalogue. Both
 * functions ignore their item and return null, so a caller gets neither a frame layout nor a part
 * list from here.
 */
import type { Point3 } from "../elements/geometry";
import type { ElementPartList } from "../partlists/partListRecords";
import type { CatalogAccessoryItem } from "../shell/projectRecord";

export interface BasketModel {
  kind: string;
  name: string;
  category: "kitchen" | "wardrobe";
  url: string;
  width: number;
  height: number;
  depth: number;
  libraryOnly?: boolean;
}

export const basketModelCatalog: readonly BasketModel[] = [];

export interface HomeboxPlacement {
  model: BasketModel;
  size: Point3;
  center: Point3;
}

export function homeboxFrameLayout(_item: CatalogAccessoryItem): HomeboxPlacement[] | null {
  return null;
}

export function buildCatalogAccessoryPartList(_item: CatalogAccessoryItem): ElementPartList | null {
  return null;
}

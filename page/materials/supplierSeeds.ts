import { hardwareSeeds } from "../hardware/hardwareSeeds";
import { contySheetRows } from "./contySheetRows";
import { iverpanCatalogSupplierRows } from "./iverpanCatalog";
import type { SupplierSeed } from "./supplierSeed";

/** What the supplier database brings along, in the order in which it is merged. */
export const supplierSeeds: readonly SupplierSeed[] = [
  ...hardwareSeeds.filter(({ appendOnly }) => appendOnly),
  { group: "iverali::Conty", rows: contySheetRows },
  ...hardwareSeeds.filter(({ appendOnly }) => !appendOnly),
  { group: "iverali::Iverpan", rows: () => iverpanCatalogSupplierRows() },
];

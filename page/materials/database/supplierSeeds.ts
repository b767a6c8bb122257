import { hardwareSeeds } from "../../hardware/hardwareSeeds";
import { contySheetRows } from "../contySheetRows";
import { iverpanCatalogSupplierRows } from "../iverpanCatalog";
import type { SupplierSeed } from "./supplierSeed";

/** The built-in rows of the supplier database, in the order in which they are merged. */
export const supplierSeeds: readonly SupplierSeed[] = [
  ...hardwareSeeds.filter(({ appendOnly }) => appendOnly),
  { group: "iverali::Conty", rows: contySheetRows },
  ...hardwareSeeds.filter(({ appendOnly }) => !appendOnly),
  { group: "iverali::Iverpan", rows: () => iverpanCatalogSupplierRows() },
];

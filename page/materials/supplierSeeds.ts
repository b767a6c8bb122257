import contyRows from "../../data/materials/contySupplierRows.json";
import { hardwareSeeds } from "../hardware/hardwareSeeds";
import { iverpanCatalogSupplierRows } from "./iverpanCatalog";
import type { SupplierSeed } from "./supplierSeed";

/** What the supplier database brings along, in the order in which it is merged. */
export const supplierSeeds: readonly SupplierSeed[] = [
  ...hardwareSeeds.filter(({ appendOnly }) => appendOnly),
  { group: "iverali::Conty", rows: () => contyRows },
  ...hardwareSeeds.filter(({ appendOnly }) => !appendOnly),
  { group: "iverali::Iverpan", rows: () => iverpanCatalogSupplierRows() },
];

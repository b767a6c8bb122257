import type { SupplierSeed } from "../materials/supplierSeed";
import { builtInExtraPriceRows } from "./extraPrices";

/** Built-in hardware rows of the supplier database. Each catalogue adds its line. */
export const hardwareSeeds: readonly SupplierSeed[] = [
  {
    group: "okovi::Ostali",
    rows: () => builtInExtraPriceRows,
    appendOnly: true,
    retired: ["VT-RUC-GUMB", "VT-RUC-RELING", "VT-RUC-SIRA", "VT-RUC-UKOPNA", "VT-RUC-LPROFIL"],
  },
];

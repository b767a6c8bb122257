import contyRows from "../../data/materials/contySupplierRows.json";
import type { SupplierRow } from "./database/supplierRow";
import { contyRetailPriceList } from "./decors/decorCatalogs";

/** Conty's categories that have an 18 mm board and come in one sheet size. */
const oneSheetCategories = new Set([
  "Falco LOVE iveral",
  "Falco Mirror gloss MDF",
  "Falco Mirror mat MDF",
  "Skin dekorativni iveral",
  "Pfleiderer visoki sjaj",
  "Pfleiderer PrimeBoard",
  "Akril MDF",
  "AGT Soft Touch MDF",
]);

/** Conty's built-in rows, and an 18 mm board without a price for each further decor whose sheet is known. */
export function contySheetRows(): SupplierRow[] {
  const listed = new Set(
    contyRows.filter((row) => row["Debljina mm"] === "18").map(({ Dekor }) => Dekor),
  );
  const boards = contyRetailPriceList
    .filter(({ code, category }) => oneSheetCategories.has(category) && !listed.has(code))
    .map(({ code, name, category, dimensions }) => {
      const [length, width] = dimensions.split(/\D+/);
      return {
        Šifra: `${category} ${code} | 18 mm`,
        Naziv: `${category} ${name} – 18 mm`,
        Dekor: code,
        "Debljina mm": "18",
        "Dužina mm": length,
        "Širina mm": width,
        Jedinica: "m²",
      };
    });
  return [...contyRows, ...boards];
}

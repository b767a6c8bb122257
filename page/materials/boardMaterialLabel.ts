/*
 * Splits a material text into decor code and thickness, drops a leading maker's name and derives
 * the maker from the decor instead.
 */
import { isEggerDecor } from "./decors/decorCatalogs";
import { findDecorIgnoringCase } from "./decors/decorLibrary";

/** A board as production documents name it: "W960 ST7 18mm - Egger". */
export function boardMaterialLabel(material: string, thicknessMm: number | string = 18): string {
  const text = material.trim();
  if (text === "") return "";
  // A thickness in the text beats the argument: "W960 25 mm" with 18 gives 25.
  const thickness = /(\d+(?:[.,]\d+)?)\s*mm\b/i.exec(text)?.[1] ?? thicknessMm;
  const code = text
    .replace(/\s*\d+(?:[.,]\d+)?\s*mm\b/gi, "")
    .replace(/^(Egger|Falco)\s+/i, "")
    .trim();
  const maker = findDecorIgnoringCase(code)?.category?.includes("Falco")
    ? "Falco"
    : isEggerDecor(code)
      ? "Egger"
      : null;
  return `${code} ${`${thickness}`.replace(".", ",")}mm${maker ? ` - ${maker}` : ""}`;
}

import type { ElementPartList, PartLine } from "../partListRecords";

/**
 * "W960 ST7" and "W960" are placeholders for the carcass decor, "U702 PM" and "U702" for that of the
 * fronts.
 */
const placeholders = /U702 PM|W960 ST7|\b(?:U702|W960)\b(?!\s+(?:PM|ST\d))/g;

/**
 * Puts an element's own decors in place of the generators' placeholders, all in one pass: both
 * placeholders are also real decors that many kitchens are made of.
 */
export function applyItemDecors(
  list: ElementPartList,
  corpusDecor: string,
  frontDecor: string,
): ElementPartList {
  const inOwnDecors = (text: string) =>
    text.replace(
      placeholders,
      (placeholder) => (placeholder.startsWith("U702") ? frontDecor : corpusDecor) || placeholder,
    );
  const finish = ({ finalTexts = [], ...line }: PartLine): PartLine => ({
    ...line,
    material: finalTexts.includes("material") ? line.material : inOwnDecors(line.material),
    edges: finalTexts.includes("edges") ? line.edges : inOwnDecors(line.edges),
  });
  return { ...list, parts: list.parts.map(finish) };
}

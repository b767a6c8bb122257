/*
 * Draws up to three coloured boxes with their decor codes: corpus, front and worktop.
 */
import type { jsPDF } from "jspdf";
import { decorColorRgb } from "../../materials/decors/decorLibrary";
import type { ProjectRecord } from "../../shell/project/projectRecord";
import { setFont, setPen } from "../pdf/paper";

/** The project's main decors in one row; returns the y below it. */
export function drawMaterialSwatches(
  document: jsPDF,
  y: number,
  { items, defaults }: ProjectRecord,
): number {
  // Only the first cabinet counts. An empty material falls back to the project's defaults, as a
  // missing one does.
  const cabinet = items.find((item) => item.type === "cabinet");
  const swatches = [
    ["Korpus", cabinet?.corpusMaterial || defaults?.corpusMaterial],
    ["Fronta", cabinet?.frontMaterial || defaults?.frontMaterial],
    ["Radna ploča", items.find((item) => item.type === "worktop")?.material],
  ].flatMap(([label, code]) => (code ? { label, code } : []));
  setPen(document, 0.2);
  setFont(document, 7);
  for (const [index, { label, code }] of swatches.entries()) {
    // Decors without a code are already gone, so the boxes stand at 10, 96 and 182 without a gap.
    const x = 10 + 86 * index;
    document.setFillColor(...decorColorRgb(code)).rect(x, y, 14, 8, "FD");
    document.text(`${label}: ${code}`, x + 18, y + 5.5);
  }
  return swatches.length > 0 ? y + 12 : y;
}

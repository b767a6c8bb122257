import { findProgram, installOnDebian } from "./browser.mjs";

/** The programs with which the tests read PDFs. */
export const hasPaperTools = () => ["qpdf", "pdftotext"].every((name) => findProgram([name]));

export function installPaperTools() {
  if (!hasPaperTools()) installOnDebian("qpdf", "poppler-utils");
  // It reads the barcodes of printed offers and invoices.
  if (!findProgram(["ZXingReader"])) installOnDebian("zxing-cpp-tools");
}

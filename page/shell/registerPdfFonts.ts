import type { jsPDF } from "jspdf";
import { pdfFontBold, pdfFontRegular } from "./pdfFonts";

/** Gives a new PDF document the program's font: the built-in ones have no Croatian letters. */
export function registerPdfFonts(document: jsPDF): jsPDF {
  for (const [style, file, font] of [
    ["normal", "VTCro-Regular.ttf", pdfFontRegular],
    ["bold", "VTCro-Bold.ttf", pdfFontBold],
  ] as const) {
    document.addFileToVFS(file, font);
    document.addFont(file, "VTCro", style);
  }
  return document.setFont("VTCro", "normal");
}

/*
 * Makes an empty jsPDF document that is measured in millimetres and has the fonts registered
 * before anything is drawn.
 */
import { jsPDF } from "jspdf";
import { registerPdfFonts } from "../../shell/registerPdfFonts";

export const createPdf = (format: "a4" | "a3", orientation: "portrait" | "landscape"): jsPDF =>
  registerPdfFonts(
    new jsPDF({
      format,
      orientation,
      unit: "mm",
      compress: true,
      floatPrecision: 4,
      putOnlyUsedFonts: true,
    }),
  );

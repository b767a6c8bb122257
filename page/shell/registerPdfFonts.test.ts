/*
 * Checks that the font registered for PDF documents has a glyph for each Croatian letter, the euro
 * sign and the superscript two, in both styles.
 */
import { jsPDF } from "jspdf";
import { expect, test } from "vitest";
import { registerPdfFonts } from "./registerPdfFonts";

test("documents print every Croatian letter, plain and bold", () => {
  const document = registerPdfFonts(new jsPDF());
  for (const style of ["normal", "bold"]) {
    document.setFont("VTCro", style);
    const { metadata } = document.getFont() as unknown as {
      metadata: { characterToGlyph(code: number): number };
    };
    // Glyph 0 stands for a character that the font lacks.
    const missing = [..."ČĆŽŠĐčćžšđ€²"].filter(
      (letter) => !metadata.characterToGlyph(letter.codePointAt(0)!),
    );
    expect(missing, style).toEqual([]);
  }
});

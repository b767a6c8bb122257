/*
 * Draws the tops of PDF pages in two forms, one for general pages with a title and subtitle and
 * one for a single project item. Both first paint a white band with a rule, then the company's
 * logo and name on the left and a short text on the right, and last their own title. The width the
 * logo took decides where the company name starts.
 */
import type { jsPDF } from "jspdf";
import { clamp } from "../../shell/arithmetic";
import type { ProjectItem } from "../../shell/project/projectRecord";
import type { BusinessProfile } from "../../shell/settingsRecords";
import { drawCentredLine, pdfText, setFont, setPen, splitText } from "./paper";

/** The contents of a document's headers and footers. */
export interface Letterhead {
  business: BusinessProfile;
  projectName: string;
  /** PNG data URL. */
  programLogo: string;
  today: Date;
}

export const projectTitle = (projectName: string): string => projectName || "Novi projekt";

export function drawPdfPageHeader(
  document: jsPDF,
  title: string,
  subtitle: string,
  pageWidth: number,
  { business, projectName }: Letterhead,
): void {
  drawHeaderBand(document, pageWidth, 17, 17);
  drawPdfCompanyHeader(document, pageWidth, projectTitle(projectName), business);
  setFont(document, 11);
  document.text(title, 10, 25);
  setFont(document, 8);
  document.text(subtitle, 10, 31);
}

/** `index` counts from 0. */
export function drawElementPageHeader(
  document: jsPDF,
  item: ProjectItem,
  index: number,
  count: number,
  pageWidth: number,
  { business }: Letterhead,
): void {
  drawHeaderBand(document, pageWidth, 40, 36);
  drawPdfCompanyHeader(document, pageWidth, `Element ${index + 1} od ${count}`, business);
  setFont(document, 15, "bold");
  const title = `${index + 1}. ${pdfText(item.name)}`;
  drawCentredLine(document, title, { x: pageWidth / 2, y: 29 }, pageWidth - 20);
}

/**
 * The white fill hides whatever the page already has in its top `height` mm, so the header's texts
 * must come after it.
 */
function drawHeaderBand(document: jsPDF, pageWidth: number, height: number, ruleY: number): void {
  document.setFillColor(255, 255, 255).rect(0, 0, pageWidth, height, "F");
  setPen(document, 0.35);
  document.line(10, ruleY, pageWidth - 10, ruleY);
}

function drawPdfCompanyHeader(
  document: jsPDF,
  pageWidth: number,
  subtitle: string,
  business: BusinessProfile,
): void {
  const logoWidth = drawCompanyLogo(document, 10, 2, 32, business);
  // The name starts 6 mm after the logo, or at the 10 mm margin when no logo was drawn.
  const x = logoWidth > 0 ? 16 + logoWidth : 10;
  let lines: string[] = [];
  // Tries smaller type until the lines are low enough: four lines at 9 points give 12.96, and if
  // there are still four at 7.5 they give 10.8 and are taken. If nothing fits, the split for 6.5
  // points is drawn all the same.
  for (let size = 9; size >= 6.5; size -= 0.5) {
    setFont(document, size, "bold");
    // The split depends on the current font, so the size is set first. On a page 210 mm wide the
    // name ends by 113.4 mm, and the text on the right starts no earlier than 116.
    lines = splitText(document, pdfText(business.name), Math.max(25, 0.54 * pageWidth - x));
    if (lines.length * size * 0.36 <= 11) break;
  }
  document.text(lines, x, 5.5);
  setFont(document, 8);
  document.text(splitText(document, subtitle, 0.4 * pageWidth), pageWidth - 10, 5.5, {
    align: "right",
  });
}

/** Returns the width drawn. */
function drawCompanyLogo(
  document: jsPDF,
  x: number,
  y: number,
  maxWidth: number,
  { logo, logoAspect }: BusinessProfile,
): number {
  if (!logo) return 0;
  const aspect = clamp(logoAspect || 3, 0.4, 8);
  // At most 12 mm high and `maxWidth` wide: with 32 mm, an aspect of 2 gives 24 x 12 and an aspect
  // of 8 gives 32 x 4.
  const height = Math.min(12, maxWidth / aspect);
  const width = height * aspect;
  try {
    document.addImage({
      imageData: logo,
      x,
      y,
      width,
      height,
      alias: "vt-business-logo",
      compression: "FAST",
    });
    return width;
  } catch (error) {
    // An image that jsPDF cannot read costs only the logo; the 0 moves the name to the margin and
    // the export goes on.
    console.warn("Logo tvrtke nije ispisan:", error);
    return 0;
  }
}

/*
 * Goes over the pages of a finished jsPDF document twice: first to lay a faint, slanted logo on
 * each page, then to draw a footer between two rules. Both passes share one page walker, which
 * makes a page current before it hands that page's size to the drawing callback. The logo is drawn
 * after the page's contents and so lies over them, and the footers in turn lie over the logo.
 */
import { GState, type jsPDF } from "jspdf";
import { programFooterText } from "../../sales/documentBranding";
import { toRadians } from "../../shell/arithmetic";
import type { Letterhead } from "./pageHeaders";
import { grey, pdfText, setFont, setPen } from "./paper";

const watermarkAngle = 25;

/** Adds watermarks and footers. Call it after the last page, when the page count is final. */
export function finishPdfPages(
  document: jsPDF,
  { business, programLogo, today }: Letterhead,
): void {
  stampPdfWatermark(document, programLogo);
  const origin = `${pdfText(business.name)} · ${today.toLocaleDateString("hr-HR")}`;
  forEachPage(document, (width, height, number) => {
    // In PDF the pen belongs to a page's own content, so it is set anew for each page.
    setPen(document, 0.15, grey(170));
    // On a page 297 mm high the rules lie at 285 and 295, with the two lines of text at 288.8 and
    // 292.6 between them.
    for (const y of [height - 12, height - 2]) document.line(10, y, width - 10, y);
    setFont(document, 6.5, "normal", grey(90));
    document.text(
      `${origin} · stranica ${number}/${document.getNumberOfPages()}`,
      10,
      height - 8.2,
    );
    document.text(programFooterText, width / 2, height - 4.4, { align: "center" });
  });
}

function stampPdfWatermark(document: jsPDF, logo: string): void {
  const pixels = document.getImageProperties(logo);
  const angleRad = toRadians(watermarkAngle);
  const [sin, cos] = [Math.sin(angleRad), Math.cos(angleRad)];
  const faint = new GState({ opacity: 0.035 });
  forEachPage(document, (pageWidth, pageHeight) => {
    const width = 0.94 * pageWidth;
    const height = (width * pixels.height) / pixels.width;
    // The image is turned about its lower left corner; this puts its centre on the page's.
    const x = (pageWidth - width * cos + height * sin) / 2;
    const y = (pageHeight + width * sin + height * cos) / 2 - height;
    // Without the saved state, the opacity of 0.035 would also fade the footer drawn later on the
    // same page.
    document.saveGraphicsState().setGState(faint);
    document.addImage(
      logo,
      "PNG",
      x,
      y,
      width,
      height,
      "vt-document-watermark",
      "FAST",
      watermarkAngle,
    );
    document.restoreGraphicsState();
  });
}

/** The pages of one document may differ in orientation. */
function forEachPage(
  document: jsPDF,
  draw: (width: number, height: number, number: number) => void,
): void {
  for (let number = 1; number <= document.getNumberOfPages(); number++) {
    const { pageSize } = document.setPage(number).internal;
    draw(pageSize.getWidth(), pageSize.getHeight(), number);
  }
}

/*
 * Draws the two pictures that a printed page carries: a page-sized header with watermark, logo and
 * business name, and a narrow footer with text between two lines. Layout is given in millimetres
 * and converted to pixels for the canvas; the size in points goes back to the caller for the
 * drawing. Logos are fully decoded before anything is drawn from them.
 */
import { programFooterText } from "../../../sales/documentBranding";
import { toRadians } from "../../../shell/arithmetic";
import type { BusinessProfile } from "../../../shell/settingsRecords";
import { el } from "../../../shell/view/dom";
import { footerHeight, toPoints } from "../printDrawingParts";

export interface PrintBrandImages {
  /** The header as PNG. It is as large as the printable page, so its watermark lies behind the cells. */
  bytes: Uint8Array<ArrayBuffer>;
  footerBytes: Uint8Array<ArrayBuffer>;
  /**
   * Size of the header picture only; the footer has the same width and takes its height from
   * `footerHeight`.
   */
  widthPt: number;
  heightPt: number;
}

/**
 * 144 pixels per inch, twice the value in `toPoints`, so each printed point gets two pixels.
 */
const toPixels = (millimetres: number) => (millimetres * 144) / 25.4;

export async function renderPrintBrandImages(
  paperWidth: number,
  paperHeight: number,
  business: BusinessProfile & { businessName?: string },
  programLogo: string,
): Promise<PrintBrandImages> {
  // Paper of 210 × 297 mm gives a picture of 190 × 287 mm: 10 mm stay free at each side, 5 mm
  // above and below.
  const width = paperWidth - 20;
  const height = paperHeight - 10;
  const header = createCanvas(width, height);
  // Painted first, so that the logo and the name lie on top of the watermark.
  drawWatermark(header, await loadPrintImage(programLogo));
  const nameStart = business.logo ? drawLogo(header, await loadPrintImage(business.logo)) : 0;
  drawName(header, business.name || business.businessName || "", nameStart);
  const footer = createCanvas(width, footerHeight);
  drawFooter(footer);
  return {
    bytes: await pngOf(header),
    footerBytes: await pngOf(footer),
    widthPt: toPoints(width),
    heightPt: toPoints(height),
  };
}

function createCanvas(width: number, height: number): OffscreenCanvasRenderingContext2D {
  // Canvas sizes are whole pixels: 190 mm are 1077.2 and become 1077.
  const canvas = new OffscreenCanvas(Math.round(toPixels(width)), Math.round(toPixels(height)));
  return canvas.getContext("2d")!;
}

async function pngOf({
  canvas,
}: OffscreenCanvasRenderingContext2D): Promise<Uint8Array<ArrayBuffer>> {
  // `convertToBlob` gives a PNG unless told otherwise.
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
}

async function loadPrintImage(src: string): Promise<HTMLImageElement> {
  const image = el("img", { src });
  // Waiting for the decoding makes the natural size and the pixels available to the drawing
  // functions.
  await image.decode().catch((cause) => {
    throw new Error("Logo za ispis nije učitan.", { cause });
  });
  return image;
}

function drawWatermark(pen: OffscreenCanvasRenderingContext2D, logo: HTMLImageElement): void {
  const width = 0.98 * pen.canvas.width;
  const height = (width * logo.naturalHeight) / logo.naturalWidth;
  pen.save();
  pen.globalAlpha = 0.035;
  // The origin moves to the page's centre, so the logo turns around its own middle; a negative
  // angle turns it anticlockwise. `save` and `restore` keep the transparency and the rotation from
  // the later drawing.
  pen.translate(pen.canvas.width / 2, pen.canvas.height / 2);
  pen.rotate(toRadians(-25));
  pen.drawImage(logo, -width / 2, -height / 2, width, height);
  pen.restore();
}

/** Returns the x at which the business's name starts. */
function drawLogo(pen: OffscreenCanvasRenderingContext2D, logo: HTMLImageElement): number {
  const { naturalWidth: width, naturalHeight: height } = logo;
  // The smaller factor fits the logo into 42 × 11 mm without distortion. At 400 × 100 pixels the
  // width decides (0.595 against 0.624), so the name starts at 42 + 5 = 47 mm.
  const scale = Math.min(toPixels(42) / width, toPixels(11) / height);
  pen.drawImage(logo, 0, toPixels(5), width * scale, height * scale);
  return width * scale + toPixels(5);
}

function drawName(pen: OffscreenCanvasRenderingContext2D, name: string, x: number): void {
  // Takes the largest size from 24 down that fits right of the logo; 13 is the floor. The font has
  // to be set before measuring, as the width depends on it.
  for (let size = 24; size >= 13; size--) {
    pen.font = `bold ${size}px Arial, sans-serif`;
    if (pen.measureText(name).width < pen.canvas.width - x) break;
  }
  pen.fillStyle = "#25382f";
  pen.fillText(name, x, toPixels(12));
}

function drawFooter(pen: OffscreenCanvasRenderingContext2D): void {
  const { width, height } = pen.canvas;
  pen.fillStyle = "#9ca5a0";
  // Each line is 0.2 mm thick and centred on its distance from the lower edge: the upper one spans
  // 9.1 to 8.9 mm.
  for (const aboveEdge of [9, 1]) {
    pen.fillRect(0, height - toPixels(aboveEdge + 0.1), width, toPixels(0.2));
  }
  pen.font = "14px Arial, sans-serif";
  pen.fillStyle = "#65706a";
  pen.textAlign = "center";
  pen.fillText(programFooterText, width / 2, height - toPixels(4));
}

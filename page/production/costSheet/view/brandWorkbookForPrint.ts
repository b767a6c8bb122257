/*
 * Takes an unzipped workbook and gives each worksheet a drawing with header and footer pictures
 * sized for its paper. For one sheet the paper is determined first, then the pictures, the
 * drawing, the relationships and finally the sheet's own XML are written. The content types follow
 * once at the end. `parts` is changed in place and the same object is returned.
 */
import { strFromU8, strToU8, type Unzipped } from "fflate";
import { loadProgramLogo } from "../../../sales/view/loadProgramLogo";
import type { BusinessProfile } from "../../../shell/settingsRecords";
import { applyPrintPageSetup, type PrintOptions, paperOf } from "../applyPrintPageSetup";
import {
  printDrawing,
  printDrawingRelationships,
  printRelationshipId,
  withDrawingRelationship,
  withPrintContentTypes,
} from "../printDrawingParts";
import { type PrintBrandImages, renderPrintBrandImages } from "./renderPrintBrandImages";

/** Adds the business's heading, the watermark and the footer to every printed page. Cells stay as they are. */
export async function brandWorkbookForPrint(
  parts: Unzipped,
  business: BusinessProfile,
  options: PrintOptions = {},
): Promise<Unzipped> {
  const programLogo = await loadProgramLogo();
  const worksheets = Object.keys(parts).filter((path) =>
    /^xl\/worksheets\/sheet\d+\.xml$/.test(path),
  );
  if (worksheets.length === 0) throw new Error("Nisu pronađeni radni listovi za ispis.");
  const write = (path: string, xml: string) => {
    parts[path] = strToU8(xml);
  };

  // Sheets on the same paper share one pair of pictures. They are handled one after another, so a
  // later sheet finds what an earlier one rendered.
  const imagesByPaper = new Map<string, PrintBrandImages>();
  for (const [index, path] of worksheets.entries()) {
    const xml = strFromU8(parts[path]);
    const { width, height, landscape } = paperOf(xml, options);
    const paper = `${width}x${height}`;
    const images =
      imagesByPaper.get(paper) ??
      (await renderPrintBrandImages(width, height, business, programLogo));
    imagesByPaper.set(paper, images);
    const header = `media/vt-print-${paper}.png`;
    const footer = `media/vt-footer-${paper}.png`;
    parts[`xl/${header}`] = images.bytes;
    parts[`xl/${footer}`] = images.footerBytes;

    // Numbered by position in the list, not by the sheet's file name: the first sheet found gets
    // "vt-print-1.vml".
    const drawing = `drawings/vt-print-${index + 1}.vml`;
    write(`xl/${drawing}`, printDrawing(images.widthPt, images.heightPt));
    write(relationshipsOf(`xl/${drawing}`), printDrawingRelationships(header, footer));
    const existing = parts[relationshipsOf(path)];
    write(
      relationshipsOf(path),
      withDrawingRelationship(existing ? strFromU8(existing) : null, drawing),
    );
    // `landscape` from `paperOf` overrides the option, so the page setup agrees with the size the
    // pictures were drawn for.
    write(path, applyPrintPageSetup(xml, printRelationshipId, { ...options, landscape }));
  }
  const contentTypes = "[Content_Types].xml";
  write(contentTypes, withPrintContentTypes(strFromU8(parts[contentTypes])));
  return parts;
}

/**
 * "xl/worksheets/sheet1.xml" becomes "xl/worksheets/_rels/sheet1.xml.rels", where the package
 * format looks for a part's relationships.
 */
const relationshipsOf = (path: string) => path.replace(/[^/]+$/, "_rels/$&.rels");

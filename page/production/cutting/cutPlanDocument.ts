/*
 * Builds a printable HTML document as one string. Each group yields a page for each of its sheets
 * and then its totals page, and the same header is put into every section. Drawings, statistics
 * and cut lengths come from the caller's callbacks. Names and other plain texts are escaped here,
 * whereas drawings and statistics are inserted as they come, so those callbacks must return
 * finished markup.
 */
import { documentBrandingCss, documentBrandingMarkup } from "../../sales/documentBranding";
import { escapeHtml } from "../../shell/escapeHtml";
import { formatAmount } from "../../shell/numbers";
import type { CutSheet, OptimizedGroup } from "./cuttingRecords";

interface CutPlanPaper {
  projectName: string;
  businessName: string;
  /** Data URLs; the business may have none. */
  businessLogo: string;
  programLogo: string;
  groups: readonly OptimizedGroup[];
  /** Sentences about pieces of the project that aren't on the sheets. */
  gaps: readonly string[];
  /** The drawing of a sheet and the statistics of a group, as the window shows them. */
  drawingOf(group: OptimizedGroup, sheet: CutSheet): string;
  /**
   * Gets the group's position in `groups`. An empty string makes the totals page say that there
   * are no statistics.
   */
  statisticsOf(groupIndex: number): string;
  /**
   * Null prints a dash in place of the length; zero is printed as a length.
   */
  cutMetresOf(group: OptimizedGroup, sheet: CutSheet): number | null;
}

/** The cut plans as a document of its own: a page for each sheet, then the totals of each material. */
export function cutPlanDocument(paper: CutPlanPaper): string {
  const { projectName, businessName, businessLogo, groups, gaps } = paper;
  // An empty logo stays an empty string, so the header gets no image. The data URL is escaped
  // because a quote in it would end the attribute.
  const logo = businessLogo && `<img src="${escapeHtml(businessLogo)}" alt="">`;
  const head = `<header>${logo}<b>${escapeHtml(businessName)}</b><p>${escapeHtml(gaps.join(" "))}</p></header>`;
  // flatMap keeps the totals of a material right behind its own sheets.
  const sections = groups.flatMap((group, index) => [
    ...group.result.sheets.map((_, sheetIndex) => sheetPage(paper, group, sheetIndex)),
    totalsPage(group, paper.statisticsOf(index)),
  ]);
  return `<!doctype html>
<html lang="hr">
<head>
<meta charset="utf-8">
<title>${escapeHtml(projectName || "Krojna lista")} – krojne sheme i statistika</title>
<style>${paperCss}${documentBrandingCss}</style>
</head>
<body>
${sections.map((content) => `<section>${head}${content}</section>`).join("\n")}
${documentBrandingMarkup(paper.programLogo)}
</body>
</html>`;
}

/**
 * One sheet's page: the facts, the drawing and a foot. `index` counts from 0 and must lie within
 * the group's sheets; readers see it from 1, so index 0 of two sheets reads "1 od 2".
 */
function sheetPage(paper: CutPlanPaper, group: OptimizedGroup, index: number): string {
  const { kerf, trim, sheets } = group.result;
  const sheet = sheets[index]!;
  const metres = paper.cutMetresOf(group, sheet);
  // Each row alternates label and value, and `cells` relies on that order.
  const rows = [
    ["Program", "Veltrano", "Radni nalog", paper.projectName || "Krojna lista"],
    ["Dekor / materijal", group.material, "Ploča", `${index + 1} od ${sheets.length}`],
    ["Dimenzije ploče", `${sheet.width} × ${sheet.height} mm`, "Komada", sheet.placements.length],
    ["Širina reza", `${kerf} mm`, "Obrub ploče", `${trim} mm`],
    [
      "Iskorištenost",
      `${formatAmount(sheet.utilization)} %`,
      "Duljina reza",
      metres === null ? "—" : `${formatAmount(metres)} m`,
    ],
  ];
  // Odd positions are values and get escaped. Even ones are the fixed labels above and go in
  // unescaped, so a label must not be taken from data.
  const cells = (row: readonly unknown[]) =>
    row.map((cell, i) => (i % 2 ? `<td>${escapeHtml(cell)}</td>` : `<th>${cell}</th>`)).join("");
  return (
    `<table class="facts">${rows.map((row) => `<tr>${cells(row)}</tr>`).join("")}</table>` +
    `<div class="drawing">${paper.drawingOf(group, sheet)}</div>` +
    `<footer>Veltrano · ${escapeHtml(group.material)} · ploča ${index + 1}/${sheets.length}</footer>`
  );
}

function totalsPage({ material, result }: OptimizedGroup, statistics: string): string {
  const size = `${result.sheetWidth} × ${result.sheetHeight} mm`;
  return (
    `<h2>Ukupna statistika – ${escapeHtml(material)}</h2>` +
    `<p>Ploča: ${result.sheets.length} · ${size}</p>` +
    `<div class="totals">${statistics || "Statistika nije dostupna."}</div>` +
    "<footer>Veltrano · zbirno po dekoru</footer>"
  );
}

/**
 * A section's 265 mm fit into the 275 mm that A4 leaves between its margins (297 − 2 × 11). Within
 * it the drawing takes the height that header, table and foot don't use; `min-height: 0` lets it
 * shrink below its content, which could otherwise push the foot off the page. The last section
 * asks for no break, since that would start another page.
 */
const paperCss = `
@page {
  size: A4 portrait;
  margin: 11mm;
  /* In place of the browser's own foot, which bears an address too. */
  @bottom-right { content: counter(page) "/" counter(pages); font: 8pt "VT Paper", sans-serif; }
}
* { box-sizing: border-box; }
body { margin: 0; color: #13251f; font: 11px/1.4 "VT Paper", sans-serif; }
section { display: flex; height: 265mm; flex-direction: column; break-after: page; }
section:last-of-type { break-after: auto; }
section > header { display: flex; min-height: 12mm; align-items: center; gap: 4mm; margin-bottom: 3mm; }
section > header img { max-width: 42mm; max-height: 12mm; }
section > header p { margin-left: auto; }
section > footer { padding: 2mm 0 6mm; color: #59635f; }
table { width: 100%; border-collapse: collapse; }
th, td { padding: 1mm 1.5mm; border: 0.2mm solid #9ca5a0; text-align: left; }
.facts th { width: 20%; font-weight: 400; color: #43514b; }
.facts td { width: 30%; font-weight: 600; }
.drawing { display: flex; min-height: 0; flex: 1; justify-content: center; padding-top: 4mm; }
.drawing svg { width: 100%; height: 100%; print-color-adjust: exact; }
h2 { margin: 0 0 1mm; font-size: 16px; }
h4 { margin: 0 0 3mm; font-size: 11px; }
h5 { margin: 4mm 0 1mm; font-size: 11px; color: #43514b; }
p { margin: 0; }
.totals { flex: 1; padding-top: 4mm; }
dl { margin: 0; }
dl div { display: flex; justify-content: space-between; padding: 0.8mm 0; border-bottom: 0.2mm solid #d9dedb; }
dd { margin: 0; font-weight: 600; }
.statistics-tapes :is(td, th):last-child { text-align: right; }
`;

/*
 * Lays out the technical drawing of a project as a PDF, with positions in millimetres.
 * `drawTechnicalDrawing` creates the document, lets the page function of the format fill it, and
 * finishes the pages last, when all of them exist. Both formats share `drawPresentation` for table
 * and picture and `drawView` for the three views; they differ in boxes, headings and how dense the
 * dimensions are. Between views the work yields to the window.
 */
import type { jsPDF } from "jspdf";
import { isUpperUnit } from "../../elements/units/upperUnits";
import type { ProjectItem } from "../../shell/project/projectRecord";
import type { DimensionLayout } from "../dimensions/dimensionCandidates";
import { drawOrthographicView } from "../dimensions/drawOrthographicView";
import {
  type ConstructionPart,
  type ElementSizes,
  sizeOn,
  sizesText,
  type ViewSegments,
} from "../models/modelRecords";
import { perspectiveProjection } from "../models/projections";
import { createPdf } from "../pdf/createPdf";
import { drawProjectedWireframe } from "../pdf/drawProjectedWireframe";
import { finishPdfPages } from "../pdf/finishPdfPages";
import { drawPdfPageHeader, type Letterhead, projectTitle } from "../pdf/pageHeaders";
import { grey, type PaperBox, setFont, setPen, yieldToWindow } from "../pdf/paper";
import { drawSpecificationTable } from "./drawSpecificationTable";
import type { SpecificationRow } from "./technicalSpecificationRows";

export type DrawingFormat = "a4" | "a3";

/** The furniture with its doors and drawers shut. */
export interface TechnicalDrawing {
  items: readonly ProjectItem[];
  edges: ViewSegments;
  constructionParts: readonly ConstructionPart[];
  specification: readonly SpecificationRow[];
  /** PNG data URL; without one a wireframe takes its place. */
  image: string | null;
}

/** Size of the 3D picture, in the proportions of its box. */
export const imagePixels = {
  a4: { width: 1502, height: 1200 },
  a3: { width: 809, height: 767 },
} as const;

/**
 * The picture is stretched to its box, so a change of an image box needs the same proportions in
 * `imagePixels`: on A4 179 / 143 and 1502 / 1200 are both about 1.252. The A3 boxes lie within the
 * lower right panel, which `views` leaves free.
 */
const presentationBoxes = {
  a4: {
    table: { x: 13, y: 45, width: 87, height: 143 },
    image: { x: 105, y: 45, width: 179, height: 143 },
  },
  a3: {
    table: { x: 214.5, y: 165.5, width: 73, height: 113.5 },
    image: { x: 289.5, y: 167.5, width: 115.5, height: 109.5 },
  },
} satisfies Record<DrawingFormat, Record<string, PaperBox>>;

/**
 * The views are drawn in this order, which on A4 is also the order of the pages. `panel` is the
 * upper left corner of the view's frame on A3.
 */
const views = [
  { layout: "front", pageName: "POGLED SPRIJEDA", panelName: "NACRT", panel: { x: 11, y: 38 } },
  { layout: "plan", pageName: "TLOCRT", panelName: "TLOCRT", panel: { x: 11, y: 162.5 } },
  { layout: "side", pageName: "BOČNI POGLED", panelName: "BOKOCRT", panel: { x: 212.5, y: 38 } },
] as const;

/** A4 has a page for the picture and one for each view; A3 has all four on one page. */
export async function drawTechnicalDrawing(
  drawing: TechnicalDrawing,
  format: DrawingFormat,
  letterhead: Letterhead,
): Promise<jsPDF> {
  await yieldToWindow();
  const document = createPdf(format, "landscape");
  await (format === "a3" ? drawA3Page : drawA4Pages)(document, drawing, letterhead);
  finishPdfPages(document, letterhead);
  return document;
}

async function drawA3Page(document: jsPDF, drawing: TechnicalDrawing, letterhead: Letterhead) {
  drawPdfPageHeader(document, "TEHNIČKI NACRT PROJEKTA", "", 420, letterhead);
  setPen(document, 0.2, grey(115));
  // Two by two panels with gaps of 5: 11 + 196.5 + 5 = 212.5 across and 38 + 119.5 + 5 = 162.5
  // down.
  for (const x of [11, 212.5]) for (const y of [38, 162.5]) document.rect(x, y, 196.5, 119.5);
  drawPresentation(document, drawing, "a3", letterhead);
  for (const { layout, panelName, panel } of views) {
    await yieldToWindow();
    setFont(document, 9, "bold");
    document.text(panelName, panel.x + 4, panel.y + 7);
    // Stays 2 inside the panel at the sides and 3 at the bottom; the 10 at the top hold the
    // panel's name.
    const box = { x: panel.x + 2, y: panel.y + 10, width: 192.5, height: 106.5 };
    drawView(document, drawing, box, { layout, compact: true });
  }
}

/** Edges have no legs, so units on legs count from where these stand. */
function overallSizes({ items, edges: { bounds } }: TechnicalDrawing): ElementSizes {
  // Upper units and items without legs add no foot. A cabinet on legs without a `y` stands at 0.
  const feet = items.flatMap((item) =>
    item.type === "cabinet" && item.legHeight && !isUpperUnit(item) ? (item.y ?? 0) : [],
  );
  // Edges from 100 to 820 with a foot at 0 give a height of 820, not 720. Without feet the lowest
  // edge counts.
  return {
    width: sizeOn(bounds, "x"),
    height: bounds.max.y - Math.min(bounds.min.y, ...feet),
    depth: sizeOn(bounds, "z"),
  };
}

async function drawA4Pages(document: jsPDF, drawing: TechnicalDrawing, letterhead: Letterhead) {
  const overall = sizesText(overallSizes(drawing));
  // Draws on the current page, so it has to follow `addPage`. Pen and font are set anew for each
  // page, because drawing a view may have changed them.
  const drawFrame = (pageName: string) => {
    drawPdfPageHeader(document, `TEHNIČKI NACRT · ${pageName}`, "", 297, letterhead);
    setPen(document, 0.15);
    document.rect(10, 37, 277, 157);
    setFont(document, 7);
    document.text(`Ukupni gabarit S/V/D: ${overall} mm`, 12, 210 - 13.2);
  };
  // The first page comes with the new document; only the views add pages.
  drawFrame("3D PERSPEKTIVA");
  drawPresentation(document, drawing, "a4", letterhead);
  for (const { layout, pageName } of views) {
    await yieldToWindow();
    document.addPage("a4", "landscape");
    drawFrame(pageName);
    drawView(
      document,
      drawing,
      { x: 11, y: 48, width: 275, height: 137 },
      { layout, compact: false },
    );
  }
}

/** The specification table and the 3D picture. */
function drawPresentation(
  document: jsPDF,
  { items, edges, specification, image }: TechnicalDrawing,
  format: DrawingFormat,
  { business, projectName }: Letterhead,
): void {
  const boxes = presentationBoxes[format];
  // Business and project come before the specification and take up room in the same box, so they
  // too can make the font smaller.
  const rows: SpecificationRow[] = [
    ["TVRTKA", business.name || "VELTRANO"],
    ["PROJEKT", projectTitle(projectName)],
    ...specification,
  ];
  drawSpecificationTable(document, items, rows, boxes.table);
  if (image)
    document.addImage({
      imageData: image,
      ...boxes.image,
      alias: "vt-furniture",
      compression: "FAST",
    });
  else drawProjectedWireframe(document, edges, boxes.image, perspectiveProjection());
}

function drawView(
  document: jsPDF,
  { items, edges, constructionParts }: TechnicalDrawing,
  { x, y, width, height }: PaperBox,
  { layout, compact }: { layout: DimensionLayout; compact: boolean },
): void {
  // The side view runs along z and the plan has z as its upright axis; the front view uses x and
  // y. The box is passed as x, width, y, height, not in the order of `PaperBox`.
  drawOrthographicView(
    document,
    edges,
    x,
    width,
    y,
    height,
    layout === "side" ? "z" : "x",
    layout === "plan" ? "z" : "y",
    {
      dimensionLayout: layout,
      items,
      constructionParts,
      compactDimensions: compact,
    },
  );
}

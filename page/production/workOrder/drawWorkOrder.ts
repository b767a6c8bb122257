/*
 * Lays out the work order: an optional landscape page with the whole room, then for each element a
 * portrait page with its wireframe, sizes, hinge marks and tables. One PDF document is passed
 * through all the steps, and each draws on the page added last, so the order of the calls decides
 * what lands where. The placement returned by the wireframe positions the dimension lines and the
 * hinge marks. The pages are finished last, when all of them exist.
 */
import type { jsPDF } from "jspdf";
import type { ProjectItem, ProjectRecord } from "../../shell/project/projectRecord";
import {
  type ElementSizes,
  type HungDoor,
  sizesText,
  type ViewSegments,
} from "../models/modelRecords";
import { createPdf } from "../pdf/createPdf";
import { drawDimensionLine } from "../pdf/drawDimensionLine";
import { drawProjectedWireframe, type WireframePlacement } from "../pdf/drawProjectedWireframe";
import { finishPdfPages } from "../pdf/finishPdfPages";
import { drawElementPageHeader, drawPdfPageHeader, type Letterhead } from "../pdf/pageHeaders";
import { drawCentredLine, pdfText, setFont, setPen, yieldToWindow } from "../pdf/paper";
import { drawMaterialSwatches } from "./drawMaterialSwatches";
import { drawHingeMarks } from "./hingeMarks";
import { drawWorkOrderTables, type WorkOrderList } from "./workOrderTables";

export interface WorkOrder {
  /** The whole room on a landscape page before the elements' pages. */
  overview: Overview | null;
  elements: readonly WorkOrderElement[];
}

interface Overview {
  project: ProjectRecord;
  edges: ViewSegments | null;
}

interface WorkOrderElement {
  item: ProjectItem;
  sizes: ElementSizes;
  /** Seen from the element's front, like the doors. */
  edges: ViewSegments | null;
  /**
   * In the same coordinates as `edges`, because the marks go through the wireframe's `toPaper`.
   */
  doors: readonly HungDoor[];
  list: WorkOrderList;
}

const pageWidth = 210;
/** Where the tables go on below the header of a further page. */
const continuedTablesY = 42;

export async function drawWorkOrder(
  { overview, elements }: WorkOrder,
  letterhead: Letterhead,
): Promise<jsPDF> {
  const document = createPdf("a4", overview ? "landscape" : "portrait");
  if (overview) drawOverview(document, overview, letterhead);
  for (const [index, element] of elements.entries()) {
    // Other code can run here between two elements, so the data passed in must not depend on later
    // changes to the project.
    await yieldToWindow();
    // Also called for further pages, so tables that run on stand under the same element's header.
    const drawHeader = () =>
      drawElementPageHeader(document, element.item, index, elements.length, pageWidth, letterhead);
    // The new document already has its first page. Only the first element of an order without an
    // overview may use it.
    if (overview || index > 0) document.addPage("a4", "portrait");
    drawHeader();
    drawElement(document, element);
    // The tables start at 198 and end at 277. The lower end also holds on further pages, where
    // they start at 42 and so have much more room.
    drawWorkOrderTables(document, element.list, 10, 198, pageWidth - 20, 79, () => {
      document.addPage("a4", "portrait");
      drawHeader();
      return continuedTablesY;
    });
  }
  finishPdfPages(document, letterhead);
  return document;
}

function drawOverview(document: jsPDF, { project, edges }: Overview, letterhead: Letterhead): void {
  drawPdfPageHeader(document, "RADNI NALOG", "Perspektiva cijelog projekta", 297, letterhead);
  // With swatches `top` is 35 + 12 + 3 = 50, without them 38. The height below is taken from what
  // remains, so the wireframe's box ends at 185 either way.
  const top = drawMaterialSwatches(document, 35, project) + 3;
  drawProjectedWireframe(document, edges, { x: 18, y: top + 5, width: 261, height: 180 - top });
}

function drawElement(document: jsPDF, { item, sizes, edges, doors }: WorkOrderElement): void {
  const placement = drawProjectedWireframe(document, edges, {
    x: 42,
    y: 55,
    width: 126,
    height: 105,
  });
  if (placement) {
    drawElementDimensions(document, placement, sizes);
    drawHingeMarks(document, placement, doors);
  } else {
    setFont(document, 9);
    document.text("Žičani pogled nije dostupan.", 18, 52);
  }
  setPen(document, 0.25);
  // The caption's band fills 188 to 196, between the wireframe's box, which ends at 160, and the
  // tables at 198.
  document.rect(10, 188, pageWidth - 20, 8);
  setFont(document, 8, "bold");
  const caption = `${pdfText(item.name)}   S/V/D ${sizesText(sizes)} mm`;
  drawCentredLine(document, caption, { x: pageWidth / 2, y: 193.5 }, pageWidth - 24);
}

/** The lines label the element's sizes; they don't measure the wireframe. */
function drawElementDimensions(
  document: jsPDF,
  { left, top, width, height }: WireframePlacement,
  sizes: ElementSizes,
): void {
  const [right, bottom] = [left + width, top + height];
  // A drawing that fills its box ends at 160, which puts this line at 167. The limit keeps it
  // above the caption's band.
  const below = Math.min(182, bottom + 7);
  drawDimensionLine(document, left + 4, below, right - 4, below, `S ${Math.round(sizes.width)}`);
  const beside = left - 12;
  drawDimensionLine(
    document,
    beside,
    top + 6,
    beside,
    bottom - 6,
    `V ${Math.round(sizes.height)}`,
    true,
  );
  const above = Math.max(42, top - 5);
  drawDimensionLine(document, left + 24, above, right - 24, above, `D ${Math.round(sizes.depth)}`);
}

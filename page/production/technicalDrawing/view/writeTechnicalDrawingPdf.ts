/*
 * Writes the current project as a technical drawing PDF. `savePdf` gets the file name and a
 * callback, which reads the drawing data from the room and hands it to `drawTechnicalDrawing` with
 * the letterhead. Reading is one synchronous step, apart from the picture, whose pixels arrive
 * later.
 */
import { elementContext } from "../../../elements/view/elementContext";
import { withFrontsShut } from "../../../elements/view/withFrontsShut";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { furnitureItems } from "../../../shell/project/projectSummary";
import { safeFileName } from "../../../shell/safeFileName";
import { workspace } from "../../../shell/view/workspaceState";
import { collectConstructionParts } from "../../models/view/collectConstructionParts";
import { modelsOf } from "../../models/view/modelMeshes";
import { technicalViewSegments } from "../../models/view/viewSegments";
import { savePdf } from "../../pdf/view/savePdf";
import {
  type DrawingFormat,
  drawTechnicalDrawing,
  imagePixels,
  type TechnicalDrawing,
} from "../drawTechnicalDrawing";
import { technicalSpecificationRows } from "../technicalSpecificationRows";
import { renderTechnicalImage } from "./renderTechnicalImage";

export function writeTechnicalDrawingPdf(format: DrawingFormat): Promise<void> {
  const stem = safeFileName(workspace.currentProject.name, { keepBlanks: true });
  return savePdf(`${stem}-tehnicki-nacrt-${format.toUpperCase()}.pdf`, async (letterhead) =>
    drawTechnicalDrawing(await readDrawing(format), format, letterhead),
  );
}

/** Reads everything at once, so that the room is as it was before the next frame shows it. */
async function readDrawing(format: DrawingFormat): Promise<TechnicalDrawing> {
  const context = elementContext();
  // Items without sizes are left out of the views, specification and picture alike.
  const items = furnitureItems(context.project).filter(hasSizes);
  const models = modelsOf(items);
  // The callback must not wait. `renderTechnicalImage` copies the models before its first wait, so
  // its promise may settle after the callback has returned.
  const drawing = withFrontsShut(models, () => {
    const edges = technicalViewSegments(items);
    if (!edges) throw new Error("Projekt nema elemenata za tehnički nacrt.");
    return {
      items,
      edges,
      constructionParts: collectConstructionParts(models, items),
      specification: technicalSpecificationRows(items, context),
      image: renderTechnicalImage(items, imagePixels[format].width, imagePixels[format].height),
    };
  });
  // A failed picture arrives as null, not as an error.
  return { ...drawing, image: await drawing.image };
}

/**
 * A single panel may lack width and height and then needs all three panel sizes. Zero counts as
 * missing.
 */
const hasSizes = (item: ProjectItem): boolean =>
  Boolean(
    (item.width && item.height) ||
      (item.type === "singlePanel" && item.panelLength && item.panelWidth && item.panelThickness),
  );

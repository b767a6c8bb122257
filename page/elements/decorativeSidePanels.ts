/*
 * Adds nothing to the drawing: the result is a new empty list, whatever cabinet, context or
 * material is passed in.
 */
import type { CabinetItem } from "../shell/projectRecord";
import type { DrawingNode, PanelMaterial } from "./elementDrawing";
import type { ElementContext } from "./elementFamily";

/** Decorative panels beside a cabinet. */
export function decorativeSidePanelNodes(
  _item: CabinetItem,
  _context: ElementContext,
  _material: PanelMaterial,
): DrawingNode[] {
  return [];
}

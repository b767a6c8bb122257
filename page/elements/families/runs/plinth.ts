/*
 * Joins the plinth's layout, part list and drawing into one element family. Both `parts` and
 * `plinthPanels` call `layoutPlinth` again on each use, so they follow the units as they stand
 * now. The part list works on a copy of the item, while the drawing writes the layout into the
 * item itself.
 */
import type { PlinthItem } from "../../../shell/project/projectRecord";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import { type ElementContext, type ElementFamily, runTraits } from "../../elementFamily";
import { point } from "../../geometry";
import { layoutPlinth, plinthMaterial, plinthThickness } from "./plinthLayout";
import { plinthFields } from "./runFields";
import { buildPlinth, plinthPieces } from "./runLists";
import { storedPlinth } from "./storedRuns";

/** One plinth stands before the legs of all base and tall units of a project. */
export const plinth = {
  type: "plinth",
  ...runTraits,
  isSnappable: true,
  stored: storedPlinth,
  panels: plinthPanels,
  parts(item, context) {
    const fields = layoutPlinth(item, context);
    return fields && buildPlinth({ ...item, material: plinthMaterial(item, context), ...fields });
  },
  splitBoardThickness: () => 18,
  fields: plinthFields,
} satisfies ElementFamily<PlinthItem>;

function plinthPanels(item: PlinthItem, context: ElementContext): ElementDrawing {
  const fields = layoutPlinth(item, context);
  if (!fields) return { nodes: [] };
  // This must come before the segments are read: `plinthPieces` and the groups below both take
  // them from the item.
  Object.assign(item, fields);
  const { height = 95, y = 0, autoLayout, segments = [] } = item;
  const boards = plinthPieces(item).map(
    ({ name, length }): DrawingNode => ({
      type: "box",
      size: point(Math.max(1, length), height, plinthThickness),
      centre: point(0, height / 2, 0),
      material: { decor: plinthMaterial(item, context) },
      line: name,
    }),
  );
  // A plinth cut by hand is one board around its own origin. Otherwise `boards[index]` belongs to
  // `segments[index]`, because `plinthPieces` gives one piece for each segment in the same order.
  if (autoLayout === false) return { nodes: boards };
  return {
    inRoom: true,
    nodes: segments.map(({ x, z, rotation }, index) => ({
      type: "group",
      at: point(x, y, z),
      turn: rotation,
      children: [boards[index]],
    })),
  };
}

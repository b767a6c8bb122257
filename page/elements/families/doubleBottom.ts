/*
 * Registers the double bottom as an element family: its layout under the wall units is worked out
 * anew from the project for the part list and for the drawing, where each segment becomes one box
 * placed in room coordinates.
 */
import { doubleBottomFields } from "../../editor/runFields";
import { buildDoubleBottom, doubleBottomName } from "../../partlists/runLists";
import { type DoubleBottomItem, defaultDecor } from "../../shell/projectRecord";
import { doubleBottomThickness, layoutDoubleBottom } from "../doubleBottomLayout";
import type { ElementDrawing } from "../elementDrawing";
import type { ElementContext, ElementFamily } from "../elementFamily";
import { point } from "../geometry";

/** One continuous board along the bottoms of all wall units of a project. */
export const doubleBottom = {
  type: "doubleBottom",
  panels: doubleBottomPanels,
  // Works on a merged copy, so listing the parts leaves the item unchanged, unlike drawing it.
  parts: (item, context) => buildDoubleBottom({ ...item, ...layoutDoubleBottom(item, context) }),
  fields: doubleBottomFields,
} satisfies ElementFamily<DoubleBottomItem>;

function doubleBottomPanels(item: DoubleBottomItem, context: ElementContext): ElementDrawing {
  const fields = layoutDoubleBottom(item, context);
  if (!fields) return { nodes: [] };
  // The layout is stored in the item itself. This must come before the thickness and the segments
  // are read, or the board would be drawn from the previous layout.
  Object.assign(item, fields);
  const thickness = doubleBottomThickness(item);
  return {
    inRoom: true,
    nodes: (item.segments ?? []).map(({ x, z, elevation = 0, rotation, length, depth = 1 }) => ({
      type: "group",
      at: point(x, elevation, z),
      turn: rotation,
      children: [
        {
          type: "box",
          size: point(length, thickness, depth),
          centre: point(0, thickness / 2, 0),
          material: { decor: item.material ?? defaultDecor },
          line: doubleBottomName,
        },
      ],
    })),
  };
}

/*
 * Connects the double bottom to the drawing and to the part list. Both start from
 * layoutDoubleBottom, which works out the segments from the wall units in the context, so neither
 * relies on segments stored earlier. The drawing keeps the result on the item; the part list uses
 * it in a copy.
 */
import {
  type DoubleBottomItem,
  defaultDecor,
  type RunSegment,
} from "../../../shell/project/projectRecord";
import type { ElementDrawing } from "../../elementDrawing";
import { type ElementContext, type ElementFamily, runTraits } from "../../elementFamily";
import { point } from "../../geometry";
import { doubleBottomThickness, layoutDoubleBottom } from "./doubleBottomLayout";
import { doubleBottomFields } from "./runFields";
import { buildDoubleBottom, doubleBottomName } from "./runLists";
import { storedDoubleBottom } from "./storedRuns";

/** One continuous board along the bottoms of all wall units of a project. */
export const doubleBottom = {
  type: "doubleBottom",
  ...runTraits,
  stored: storedDoubleBottom,
  panels: doubleBottomPanels,
  // The item itself stays unchanged here, and a null layout is passed on as the result.
  parts(item, context) {
    const fields = layoutDoubleBottom(item, context);
    return fields && buildDoubleBottom({ ...item, ...fields });
  },
  splitBoardThickness: doubleBottomThickness,
  fields: doubleBottomFields,
} satisfies ElementFamily<DoubleBottomItem>;

function doubleBottomPanels(item: DoubleBottomItem, context: ElementContext): ElementDrawing {
  const fields = layoutDoubleBottom(item, context);
  if (!fields) return { nodes: [] };
  // Writes segments, sizes and warnings into the item, which is where the nodes below read them.
  // Without wall units the return above leaves the old values in place.
  Object.assign(item, fields);
  const thickness = doubleBottomThickness(item);
  // Segments already have room coordinates and a turn of their own, so each becomes a group at its
  // place.
  return {
    inRoom: true,
    nodes: (item.segments ?? []).map((segment) => ({
      type: "group",
      at: point(segment.x, segment.elevation ?? 0, segment.z),
      turn: segment.rotation,
      children: [
        {
          ...boardShape(segment, thickness),
          material: { decor: item.material ?? defaultDecor },
          line: doubleBottomName,
        },
      ],
    })),
  };
}

/**
 * Only a segment under a diagonal unit has arms and becomes a corner board. Both shapes have their
 * lower face at 0, since the group around them carries the elevation.
 */
function boardShape({ length, depth = 1, arms }: RunSegment, thickness: number) {
  if (!arms) {
    const size = point(length, thickness, depth);
    return { type: "box", size, centre: point(0, thickness / 2, 0) } as const;
  }
  return {
    type: "corner",
    outline: "diagonal",
    width: length,
    depth,
    legDepth: arms.left,
    legWidth: arms.right,
    thickness,
    baseY: 0,
  } as const;
}

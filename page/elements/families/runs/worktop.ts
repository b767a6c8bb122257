/*
 * Turns the layout of a worktop into a parts list or into drawing nodes. Both start with
 * layoutWorktop for the given item and context, so list and drawing follow one layout. The listing
 * merges the laid out fields into a copy, while the drawing writes them into the item itself and
 * reads them from there. A diagonal corner is drawn from outlines, other worktops as boxes.
 */
import { toDegrees } from "../../../shell/arithmetic";
import type { WorktopItem } from "../../../shell/project/projectRecord";
import { worktopSegments } from "../../../shell/project/worktopSegments";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import { type ElementContext, type ElementFamily, runTraits } from "../../elementFamily";
import { point } from "../../geometry";
import { worktopFields } from "./runFields";
import { buildWorktop, worktopNames } from "./runLists";
import { storedWorktop } from "./storedRuns";
import { layoutWorktop, type WorktopLayout, worktopBoard, worktopThickness } from "./worktopLayout";

/** One worktop lies over all base units of a project. */
export const worktop = {
  type: "worktop",
  ...runTraits,
  isSnappable: true,
  isImmovable: true,
  stored: storedWorktop,
  panels: worktopPanels,
  parts(item, context) {
    const layout = layoutWorktop(item, context);
    // Tall units may stand through every piece.
    if (!layout || layout.fields.width === 0) return null;
    return buildWorktop({ ...item, ...layout.fields });
  },
  // A worktop that was cut by hand keeps the changes of its first piece.
  keyNames: (item) => worktopNames(worktopThickness(item), item.segments),
  stockSheet: worktopBoard,
  fields: worktopFields,
} satisfies ElementFamily<WorktopItem>;

function worktopPanels(item: WorktopItem, context: ElementContext): ElementDrawing {
  const layout = layoutWorktop(item, context);
  if (!layout) return { nodes: [] };
  // Has to come before the reads of thickness, material, segments and size below, which take their
  // values from the item.
  Object.assign(item, layout.fields);
  const { diagonal, underside } = layout;
  if (diagonal) return { inRoom: true, nodes: [diagonalNodes(item, diagonal, underside)] };

  const thickness = worktopThickness(item);
  const material = { decor: item.material ?? "F206 ST9" };
  const segments = worktopSegments(item);
  const names = worktopNames(thickness, segments);
  // A slab is centred on its group's origin, and the group moves and turns it. With its lower face
  // at 820, a 38 thick one has its centre at 839.
  const slab = (name: string, length = 1, depth = 1, lowerFace = underside): DrawingNode => ({
    type: "box",
    size: point(Math.max(1, length), thickness, Math.max(1, depth)),
    centre: point(0, lowerFace + thickness / 2, 0),
    material,
    line: name,
  });
  if (segments.length === 0) {
    const whole = slab(names[0], item.width, item.depth);
    if (item.autoLayout === false) return { nodes: [whole] };
    // Older worktops of one slab lie straight, whatever turn is stored.
    const at = point(item.x ?? 0, 0, item.z ?? 0);
    // An empty list of stored segments draws nothing; without the field, the whole slab stands in
    // for it.
    return { inRoom: true, nodes: item.segments ? [] : [{ type: "group", at, children: [whole] }] };
  }
  return {
    inRoom: true,
    nodes: segments.map(({ x, z, rotation, length, depth = item.depth, elevation }, index) => ({
      type: "group",
      at: point(x, 0, z),
      turn: rotation,
      children: [slab(names[index], length, depth, elevation)],
    })),
  };
}

function diagonalNodes(
  item: WorktopItem,
  { unit, cut }: NonNullable<WorktopLayout["diagonal"]>,
  underside: number,
): DrawingNode {
  // The filter below drops an outline of fewer than three points, so an empty patch adds no shape.
  const pieces = [
    { outline: cut.main, worktopCutPart: "Glavni komad" },
    { outline: cut.patch, worktopCutPart: "Dodatni trokut" },
  ];
  // The board's finished edge, and with it its grain, lies along the door.
  const [start, end] = cut.front;
  // The difference in z is taken the other way round, because a positive turn leads from +x
  // towards -z: an edge from (0, 0) to (100, -100) gives 45.
  const decorTurn = toDegrees(Math.atan2(start.z - end.z, end.x - start.x));
  return {
    type: "group",
    at: point(unit.x, 0, unit.z),
    turn: unit.rotation,
    children: pieces
      .filter(({ outline }) => outline.length >= 3)
      .map(({ outline, worktopCutPart }) => ({
        type: "shape",
        plane: "floor",
        outline: outline.map(({ x, z }) => [x, z] as const),
        thickness: worktopThickness(item),
        from: underside,
        decorTurn,
        material: { decor: item.material ?? "F206 ST9" },
        worktopCutPart,
        untagged: true,
      })),
  };
}

import type { BoxPanel, NotchedSidePanel, PanelMarks, PanelMaterial } from "./elementDrawing";
import { type Axis, type Point3, point } from "./geometry";

/** A rectangular panel in the element's frame. The drawn box and the cut piece are both taken from it. */
export interface Board {
  size: Point3;
  centre: Point3;
}

export function board(w: number, h: number, d: number, x: number, y: number, z: number): Board {
  return { size: point(w, h, d), centre: point(x, y, z) };
}

export function drawBoard(
  { size, centre }: Board,
  material: PanelMaterial,
  marks: PanelMarks = {},
): BoxPanel {
  return { type: "box", size, centre, material, ...marks };
}

/** A side with cut-outs in its front edge, measured from its lower edge. */
export function drawNotchedSide(
  { size, centre }: Board,
  notches: readonly { lo: number; hi: number }[],
  material: PanelMaterial,
  marks: PanelMarks = {},
): NotchedSidePanel {
  const baseY = centre.y - size.y / 2;
  const { y: height, z: depth } = size;
  return { type: "notchedSide", x: centre.x, baseY, height, depth, notches, material, ...marks };
}

/** The two sizes of a part-list line: `cutSizes(side, "z", "y")` gives a side's depth and height. */
export function cutSizes({ size }: Board, w: Axis, h: Axis): { w: number; h: number } {
  return { w: size[w], h: size[h] };
}

/** The same panel, reaching further back by `reach`. */
export function reachBack({ size, centre }: Board, reach: number): Board {
  return {
    size: { ...size, z: size.z + reach },
    centre: { ...centre, z: centre.z + reach / 2 },
  };
}

/** The same panel, moved further back, as backs are behind LAMA hangers. */
export function moveBack({ size, centre }: Board, distance: number): Board {
  return { size, centre: { ...centre, z: centre.z + distance } };
}

/** Whether two boards share some of their extent along every one of these axes; touching is not enough. */
export function boardsOverlap(
  a: Board,
  b: Board,
  axes: readonly Axis[] = ["x", "y", "z"],
): boolean {
  return axes.every(
    (axis) => Math.abs(a.centre[axis] - b.centre[axis]) < (a.size[axis] + b.size[axis]) / 2,
  );
}

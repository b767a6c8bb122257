import { partGrainAxes } from "../hardware/partText";
import type { Grain } from "../shell/project/projectRecord";
import { type Board, cutSizes, drawBoard, drawNotchedSide } from "./boards";
import type {
  BoxPanel,
  DrawingGroup,
  DrawingNode,
  NotchedSidePanel,
  Panel,
  PanelMarks,
  PanelMaterial,
  ShapedPanel,
} from "./elementDrawing";
import type { Axis } from "./geometry";
import type { PartLine } from "./partListRecords";

/** A board written once: its size and place in the model together with its line in the part list. */
export interface ListedBoard extends Board {
  line: Omit<PartLine, "qty" | "w" | "h">;
  /** The axes of `size` that the line lists as `w` and as `h`. */
  axes: readonly [w: Axis, h: Axis];
  /** Lines are listed by ascending rank, and in drawing order within a rank. Part keys depend on it. */
  rank: number;
  surface: PanelMaterial;
  marks?: Omit<PanelMarks, "line">;
  /** The body in the model where finishing the list changes the size, as LAMA hangers do. */
  drawn?: Board;
  /** The board seen from the front (x, y) where it follows a slope; `size` is then its blank. */
  outline?: ShapedPanel["outline"];
  /** Cut-outs for GOLA profiles in the front edge of a side, measured from its lower edge. */
  notches?: NotchedSidePanel["notches"];
}

/** A family's drawing with a `ListedBoard` in place of every panel that is cut. */
export type LayoutNode = ListedBoard | LayoutGroup | Exclude<DrawingNode, DrawingGroup>;

export interface LayoutGroup extends Omit<DrawingGroup, "children"> {
  children: LayoutNode[];
}

const isListed = (node: LayoutNode): node is ListedBoard => "rank" in node;

export function drawLayout(nodes: readonly LayoutNode[]): DrawingNode[] {
  return nodes.map((node) => {
    if (isListed(node)) return bodyOf(node);
    return node.type === "group" ? { ...node, children: drawLayout(node.children) } : node;
  });
}

export function boardsOf(nodes: readonly LayoutNode[]): ListedBoard[] {
  return nodes.flatMap((node) => {
    if (isListed(node)) return node;
    return node.type === "group" ? boardsOf(node.children) : [];
  });
}

function bodyOf(board: ListedBoard): Panel {
  if (board.outline) return shapeOf(board, board.outline);
  const box = panelOf(board);
  if (!board.notches) return box;
  const { type, size, centre, material, ...marks } = box;
  return { ...drawNotchedSide(box, board.notches, material, marks), z: centre.z };
}

function shapeOf(board: ListedBoard, outline: ShapedPanel["outline"]): ShapedPanel {
  const { size, centre, ...panel } = panelOf(board);
  const from = centre.z - size.z / 2;
  return { ...panel, type: "shape", plane: "front", outline, thickness: size.z, from };
}

/** The board in the 3D model. A decor shows the grain as the board is cut. */
export function panelOf(board: ListedBoard): BoxPanel {
  const { line, surface, marks } = board;
  const material = "decor" in surface ? { ...surface, grain: shownGrain(board) } : surface;
  return drawBoard(board.drawn ?? board, material, { ...marks, line: line.name });
}

/** A decor's "vertical" grain runs along y on upright boards and along z on lying ones. */
function shownGrain(board: ListedBoard): Grain {
  const [w, h] = board.axes;
  const { firstAxis } = partGrainAxes({ ...board.line, ...cutSizes(board, w, h) });
  const vertical = board.axes.includes("y") ? "y" : "z";
  return (firstAxis === "w" ? w : h) === vertical ? "vertical" : "horizontal";
}

/** The boards in the part list. Boards that are cut alike share one line. */
export function partLinesOf(boards: readonly ListedBoard[]): PartLine[] {
  const lines = new Map<string, PartLine>();
  for (const board of boards.toSorted((a, b) => a.rank - b.rank)) {
    const piece = { ...board.line, ...cutSizes(board, ...board.axes) };
    const key = JSON.stringify(piece);
    lines.set(key, { ...piece, qty: (lines.get(key)?.qty ?? 0) + 1 });
  }
  return [...lines.values()];
}

import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, board, drawBoard, moveBack, reachBack } from "../../boards";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import type { ElementContext } from "../../elementFamily";
import { boardThickness, corpusDecor, isGola } from "../../units/baseUnit";
import { corpusBDimensions, lamaReach, supportsCorpusB } from "../../units/corpusB";
import { decorativeSidePanelNodes } from "../../units/decorativeSidePanels";
import { ledNodes } from "../../units/ledNodes";
import { shelfLevels } from "../../units/shelfLevels";
import { extraFloorOf, upperDepthSpan } from "../../units/upperUnits";
import { flapLayout } from "./upperFronts";

/** The body of a handle-less wall unit begins this much higher: fingers reach behind its fronts there. */
export const golaRaise = 20;

const bodyBase = (item: CabinetItem) => (isGola(item) ? golaRaise : 0);

/** Carcass of a wall unit that hangs on one wall. It stands at y 0. */
export interface UpperCarcass {
  sides: [Board, Board];
  bottom: Board;
  top: Board;
  /** Fixed shelf at which two flaps meet. */
  middle: Board | null;
  back: Board;
  /** Defined even without shelves, because the part list still names its size. */
  shelf: Board;
  shelves: Board[];
}

/** `extraFloor`: thickness of the double bottom under the body. */
export function upperCarcass(item: CabinetItem, extraFloor = 0): UpperCarcass {
  const { width } = item;
  const t = boardThickness;
  const inner = width - 2 * t;
  const height = item.height - extraFloor;
  const base = bodyBase(item);
  const { bodyDepth } = upperDepthSpan(item.depth);
  const capDepth = Math.max(80, bodyDepth - 20);
  const caps =
    item.corpusConstruction === "B" && supportsCorpusB(item.model)
      ? corpusBDimensions(width, height - base, base > 0 ? capDepth : bodyDepth)
      : { capWidth: inner, capDepth, sideHeight: height - base, backHeight: height - base - 5 };

  const middleY = (base + height) / 2;
  // A back ends 2.5 mm inside both ends of the body; that of a raised one starts level with its bottom.
  const backY = base > 0 ? middleY - 2.5 : middleY;
  const side = (x: number) => board(t, caps.sideHeight, bodyDepth, x, middleY, 0);
  // Bottom and top end flush with the sides' front.
  const cap = (w: number, d: number, y: number) => board(w, t, d, 0, y, (d - bodyDepth) / 2);
  const hasMiddle = flapLayout(item)?.hasMiddleShelf ?? false;
  const shelfThickness = item.shelfType === "glass" ? 6 : t;
  const shelfAt = (y: number) =>
    board(inner - 1, shelfThickness, shelfDepth(item, capDepth), 0, y, 0);
  return {
    sides: [side((t - width) / 2), side((width - t) / 2)],
    bottom: cap(caps.capWidth, caps.capDepth, base + t / 2),
    top: cap(caps.capWidth, caps.capDepth, height - t / 2),
    middle: hasMiddle ? cap(inner, capDepth, height / 2) : null,
    back: board(width - 15, caps.backHeight, 3, 0, backY, bodyDepth / 2 - 20),
    shelf: shelfAt(0),
    shelves: shelfHeights(item.shelfCount ?? 2, height, hasMiddle).map(shelfAt),
  };
}

function shelfDepth(item: CabinetItem, capDepth: number): number {
  const depth = Math.max(60, capDepth - 20);
  if (!flapLayout(item) || item.liftSystem !== "HF") return depth;
  // The arms of the folding flap swing into the unit.
  return Math.max(60, depth - Math.max(0, item.hfArmClearance || 60));
}

/** At equal distances; above and below a fixed shelf each half has its own. */
function shelfHeights(count: number, height: number, hasMiddle: boolean): number[] {
  if (!hasMiddle) return shelfLevels(0, height, count);
  const [half, below] = [height / 2, Math.ceil(count / 2)];
  return [...shelfLevels(0, half, below), ...shelfLevels(half, half, count - below)];
}

/** Carcass panels in their fixed order; the fixed middle shelf comes after the flaps. */
export function drawUpperCarcass(item: CabinetItem, carcass: UpperCarcass): DrawingNode[] {
  const corpus = corpusDecor(item);
  const { caps, shelves } = lamaReach(item);
  const back = moveBack(carcass.back, caps);
  return [
    ...carcass.sides.map((side) => drawBoard(side, corpus, { line: "Bočna stranica" })),
    drawBoard(reachBack(carcass.bottom, caps), { base: "cabinetBottom" }, { line: "Pod" }),
    drawBoard(reachBack(carcass.top, caps), corpus, { line: "Strop" }),
    drawBoard(back, { base: "back" }, { line: "Leđa elementa", partName: "Leđa elementa" }),
    ...carcass.shelves.map((shelf, index) =>
      drawBoard(reachBack(shelf, shelves), upperShelfMaterial(item), {
        line: "Pomična polica",
        partName: `Pomična polica ${index + 1}`,
      }),
    ),
  ];
}

export const upperShelfMaterial = (item: CabinetItem) =>
  item.shelfType === "glass" ? ({ base: "glass" } as const) : corpusDecor(item);

/** Adds the nodes that every wall unit has beside its own panels, and the height at which it hangs. */
export function upperDrawing(
  item: CabinetItem,
  context: ElementContext,
  nodes: DrawingNode[],
): ElementDrawing {
  const extraFloor = extraFloorOf(item, context.project);
  const base = bodyBase(item);
  return {
    lift: (item.elevation ?? 1400) + extraFloor,
    extraFloor,
    nodes: [
      ...nodes,
      ...decorativeSidePanelNodes(item, context),
      ...ledNodes(item, item.width, item.height - extraFloor - base, item.depth, base),
    ],
  };
}

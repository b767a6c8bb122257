/*
 * Supplies the boards, decors, starting sizes and part list that chipboard tables have in common.
 * Leg, rail and top are placed from a `ChipboardTableGeometry`, with the floor at y 0 and the
 * middle of the top at x 0 and z 0, and pass through `tableBoard`, which adds material, grain and
 * marks. The sizes are taken as given, so callers that build a table should have them checked by
 * `chipboardTableGeometry` first.
 */
import { defaultDecor, type ProjectRecord } from "../../../shell/project/projectRecord";
import { type Board, board } from "../../boards";
import type { FamilyTraits } from "../../elementFamily";
import type { Axis } from "../../geometry";
import { boardsOf, type LayoutNode, type ListedBoard, partLinesOf } from "../../listedBoards";
import type { ElementPartList, HardwareLine } from "../../partListRecords";
import type { ChipboardTableGeometry, TableFields } from "./chipboardTableGeometry";

export const tableTraits = {
  isCut: true,
  isAssembly: true,
  hasNoTemplate: true,
  isMeasured: true,
} satisfies FamilyTraits;

/** The defaults of every new table, besides its width and depth. */
export const newTable = {
  height: 750,
  topThickness: 25,
  legThickness: 18,
  sideOverhang: 30,
  frontOverhang: 50,
  backWidth: 100,
} satisfies Partial<TableFields>;

/**
 * Legs, rail and top start in the same decor, the project's corpus material. An empty value counts
 * as missing and gives `defaultDecor`.
 */
export function projectTableDecors({ defaults }: ProjectRecord): Partial<TableFields> {
  const decor = defaults?.corpusMaterial || defaultDecor;
  return { corpusMaterial: decor, topMaterial: decor };
}

export const tableDecor = ({ corpusMaterial }: TableFields): string =>
  corpusMaterial || defaultDecor;
/**
 * Falls back in two steps: the top's own decor, then that of the legs, then `defaultDecor`.
 */
export const topDecor = (item: TableFields): string => item.topMaterial || tableDecor(item);

/**
 * The texts in which callers differ; they go into the board's line unchanged.
 */
interface Named {
  name: string;
  edges: string;
}

/** The grain of legs, rail and top runs along the size that is listed first. */
function tableBoard(
  body: Board,
  axes: readonly [Axis, Axis],
  decor: string,
  thickness: number,
  named: Named,
): ListedBoard {
  // The thickness is part of the material's name, so the same decor at 18 and 25 mm gives two
  // materials.
  return {
    ...body,
    line: { group: "STOL", material: `${decor} ${thickness} mm`, grain: "Vodoravno", ...named },
    axes,
    rank: 0,
    surface: { decor },
    marks: { technicalRole: "structural" },
  };
}

/** x of the middle of the leg on that side. */
export const legX = ({ legSpan, legThickness }: ChipboardTableGeometry, side: number): number =>
  (side * (legSpan - legThickness)) / 2;

/** A leg ends flush with the top's rear edge. */
export function tableLeg(
  item: TableFields,
  table: ChipboardTableGeometry,
  side: number,
  named: Named,
): ListedBoard {
  const { legThickness, legHeight, legDepth, footHeight, frontOverhang } = table;
  // Without feet, a height of 750 and a top of 25 leave a leg of 725 with its middle at 362.5. Its
  // depth of 550, centred at z 25, runs from -250 to 300: flush at the rear and 50 short of the
  // top's front edge.
  const y = footHeight + legHeight / 2;
  const leg = board(legThickness, legHeight, legDepth, legX(table, side), y, frontOverhang / 2);
  return tableBoard(leg, ["y", "z"], tableDecor(item), legThickness, named);
}

/** It runs under the top, from one leg to the other unless its ends are given. */
export function rearRail(
  item: TableFields,
  table: ChipboardTableGeometry,
  edges: string,
  [from, to] = [-1, 1].map((side) => side * (table.legSpan / 2 - table.legThickness)),
): ListedBoard {
  const { height, depth, topThickness, legThickness, backHeight, backRecess } = table;
  // Measured down from the top, so feet don't move the rail: at a height of 750, a top of 25 and a
  // rail of 100 it fills 625 to 725.
  const y = height - topThickness - backHeight / 2;
  // The recess counts to the rail's rear face. At a depth of 600 and 18 mm board the middle is at
  // 241, and the rail fills 232 to 250.
  const z = depth / 2 - backRecess - legThickness / 2;
  // The absolute length and the mean of both ends make their order irrelevant, which the desk
  // relies on for a pedestal on the right.
  const rail = board(Math.abs(to - from), backHeight, legThickness, (from + to) / 2, y, z);
  return tableBoard(rail, ["x", "y"], tableDecor(item), legThickness, {
    name: "Zadnji veznik",
    edges,
  });
}

export function tableTop(
  item: TableFields,
  table: ChipboardTableGeometry,
  named: Named,
): ListedBoard {
  const { width, height, depth, topThickness } = table;
  // The upper face lies exactly at `height`: 25 mm of top under 750 has its middle at 737.5.
  const top = board(width, topThickness, depth, 0, height - topThickness / 2, 0);
  return tableBoard(top, ["x", "z"], topDecor(item), topThickness, named);
}

/**
 * The parts are gathered from the listed boards among the nodes. Anything that is merely drawn,
 * such as the metal feet, has to come in through `hardware`.
 */
export function tablePartList(
  code: string,
  { width, height, depth }: ChipboardTableGeometry,
  nodes: readonly LayoutNode[],
  hardware: HardwareLine[],
): ElementPartList {
  return { code, width, height, depth, parts: partLinesOf(boardsOf(nodes)), hardware };
}

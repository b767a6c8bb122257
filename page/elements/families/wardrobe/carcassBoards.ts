import { type CabinetItem, defaultDecor } from "../../../shell/project/projectRecord";
import { type Board, board, reachBack } from "../../boards";
import { boards, frontGrain, noEdges } from "../../lines/kitchenBoards";
import type { ListedBoard } from "../../listedBoards";
import { requireRoom } from "../../parts/checkPartSizes";
import { corpusDecor, frontDecor } from "../../units/baseUnit";
import { corpusBDimensions, lamaReach } from "../../units/corpusB";
import { shelfLevels } from "../../units/shelfLevels";

/** The boards that wardrobes, drawer pedestals and drawer-door units have in common. */

/** The order of their part lists. Stored part keys depend on it. */
export const ranks = {
  sides: 1,
  bottom: 2,
  ceiling: 3,
  shelves: 4,
  back: 5,
  doors: 6,
  pedestalRails: 7,
  pedestalBack: 8,
  floorUnderDrawer: 9,
  drawers: 10,
  floorAboveDrawers: 11,
  rearRail: 12,
  top: 13,
  lockStrip: 14,
  plinth: 15,
} as const;

/** The body without legs and TOP board. Its fronts take the first 20 mm of its depth. */
export interface Carcass {
  item: CabinetItem;
  width: number;
  height: number;
  depth: number;
  legHeight: number;
  /** Width between the sides. */
  inner: number;
  /** Construction B: bottom and ceiling lie under and over the sides. */
  hasCaps: boolean;
  onPlinth: boolean;
  /** Carcass board instead of hardboard. */
  hasFullBack: boolean;
}

export function carcassOf(
  item: CabinetItem,
  own: Pick<Carcass, "height" | "onPlinth" | "hasFullBack">,
): Carcass {
  const { width, depth, legHeight = 0 } = item;
  const hasCaps = item.corpusConstruction === "B";
  if (hasCaps) corpusBDimensions(width, own.height, depth - 23);
  requireRoom(width > 37 && own.height > 36 && depth > 60);
  return { item, width, depth, legHeight, inner: width - 36, hasCaps, ...own };
}

export const frontEdge = "Prednja duža W960 0,4 mm";

/** A TOP board overhangs each side by this much. */
export const topOverhang = 1.5;

/** Middle of the fronts' boards: 2 mm of air between carcass and front. */
export const frontZ = ({ depth }: Carcass): number => -depth / 2 + 9;

type Line = Pick<ListedBoard["line"], "name" | "edges"> & Partial<ListedBoard["line"]>;

/** A lying board in the carcass decor; `more` states what differs. */
export function corpusBoard(
  { item }: Carcass,
  body: Board,
  line: Line,
  more: Pick<ListedBoard, "rank"> & Partial<ListedBoard>,
): ListedBoard {
  return {
    ...body,
    line: { group: "Korpus", material: boards.carcass, ...line },
    axes: ["x", "z"],
    surface: corpusDecor(item),
    ...more,
  };
}

/** The side at -x, then the one at +x. On a plinth they reach the floor. */
export function sideBoards(carcass: Carcass): ListedBoard[] {
  const { item, width, height, depth, legHeight, hasCaps, onPlinth } = carcass;
  const low = hasCaps ? legHeight + 18 : onPlinth ? 0 : legHeight;
  const high = legHeight + height - (hasCaps ? 18 : 0);
  // A tape that names no decor is ordered in that of its board. "U702" stands for the fronts' decor.
  const tapeDecor = item.frontMaterial === item.corpusMaterial ? "" : " U702";
  const edges = `Prednja duža ABS 1 mm u dekoru fronte${tapeDecor}; ostale W960 0,4 mm`;
  return [-1, 1].map((side) =>
    corpusBoard(
      carcass,
      board(18, high - low, depth - 20, side * (width / 2 - 9), (low + high) / 2, 10),
      { name: "Bočna stranica", edges },
      { rank: ranks.sides, axes: ["z", "y"] },
    ),
  );
}

const capWidth = ({ hasCaps, width, inner }: Carcass) => (hasCaps ? width : inner);

const capAt = (carcass: Carcass, y: number) =>
  board(capWidth(carcass), 18, carcass.depth - 23, 0, y, 8.5);

export function bottomBoard(carcass: Carcass): ListedBoard {
  return corpusBoard(
    carcass,
    capAt(carcass, carcass.legHeight + 9),
    { name: "Pod", edges: frontEdge },
    { rank: ranks.bottom, surface: { base: "cabinetBottom" } },
  );
}

export function ceilingBoard(carcass: Carcass): ListedBoard {
  return corpusBoard(
    carcass,
    capAt(carcass, carcass.legHeight + carcass.height - 9),
    { name: "Plafon", edges: frontEdge, grain: "Vodoravno" },
    { rank: ranks.ceiling },
  );
}

/** The front and the rear rail that replace the ceiling; the rear one ends at `rearZ`. */
export function topRails(carcass: Carcass, railDepth: number, rearZ: number): [Board, Board] {
  const { inner, height, depth, legHeight } = carcass;
  const front = -depth / 2 + 20;
  requireRoom(rearZ - front >= 2 * railDepth);
  const railAt = (z: number) => board(inner, 18, railDepth, 0, legHeight + height - 9, z);
  return [railAt(front + railDepth / 2), railAt(rearZ - railDepth / 2)];
}

/** The floor between drawers and doors. */
export function fixedFloorAt({ inner, depth, hasFullBack }: Carcass, y: number): Board {
  return hasFullBack
    ? board(inner, 18, depth - 43, 0, y, -1.5)
    : board(inner, 18, depth - 23, 0, y, 8.5);
}

/** A hardboard back covers bottom and ceiling up to this distance from their outer faces. */
export const hardboardInset = 2.5;

export function hardboardBack({ width, height, depth, legHeight }: Carcass): ListedBoard {
  const backHeight = height - 2 * hardboardInset;
  return {
    ...board(width - 15, backHeight, 3, 0, legHeight + height / 2, depth / 2 - 1.5),
    line: { group: "Leđa", name: "Leđa elementa", material: boards.hardboard, edges: noEdges },
    axes: ["x", "y"],
    rank: ranks.back,
    surface: { base: "back" },
  };
}

/** Shelves spread evenly between two heights, from the carcass' front edge backwards. */
export function shelfBoards(
  carcass: Carcass,
  { count, from, to, depth }: Record<"count" | "from" | "to" | "depth", number>,
): ListedBoard[] {
  const z = -carcass.depth / 2 + 20 + depth / 2;
  return shelfLevels(from, to - from, count).map((y) => {
    const shelf = board(carcass.inner - 1, 18, depth, 0, y, z);
    return corpusBoard(
      carcass,
      shelf,
      { name: "Pomična polica", edges: frontEdge },
      {
        rank: ranks.shelves,
        marks: { technicalRole: "movableShelf" },
        // The line gets the hanger's reach when the list is finished.
        drawn: reachBack(shelf, lamaReach(carcass.item).shelves),
      },
    );
  });
}

/** The board on top of the body. It is flush at the rear and overhangs the fronts. */
export function topBoard(
  carcass: Carcass,
  name: string,
  thickness: number,
  frontOverhang: number,
): ListedBoard {
  const { width, height, depth, legHeight } = carcass;
  const y = legHeight + height + thickness / 2;
  return corpusBoard(
    carcass,
    board(width + 2 * topOverhang, thickness, depth + frontOverhang, 0, y, -frontOverhang / 2),
    {
      name,
      material: `${defaultDecor} ${thickness} mm`,
      thickness,
      edges: "Sve 4 strane ABS u dekoru",
      grain: "Vodoravno",
    },
    { rank: ranks.top },
  );
}

export function plinthBoard(carcass: Carcass, line: Line): ListedBoard {
  const { legHeight, depth } = carcass;
  const plinth = board(capWidth(carcass), legHeight, 18, 0, legHeight / 2, -depth / 2 + 34);
  return corpusBoard(carcass, plinth, line, { rank: ranks.plinth, axes: ["x", "y"] });
}

export function doorBoard(item: CabinetItem, door: Board): ListedBoard {
  return {
    ...door,
    line: {
      group: "Fronte",
      name: "Vrata",
      material: boards.front,
      edges: "Sve strane U702 1 mm",
      grain: frontGrain(item),
    },
    axes: ["x", "y"],
    rank: ranks.doors,
    surface: frontDecor(item),
    marks: { role: "front" },
  };
}

/** A front over the whole width whose lower edge is at `baseY`. */
export function drawerFrontBoard(
  carcass: Carcass,
  name: string,
  height: number,
  baseY: number,
): ListedBoard {
  const { item, width } = carcass;
  const front = doorBoard(
    item,
    board(width - 4, height, 18, 0, baseY + height / 2, frontZ(carcass)),
  );
  return {
    ...front,
    line: {
      ...front.line,
      name,
      material: `${item.frontMaterial ?? defaultDecor} 18 mm`,
      edges: "Sve 4 strane ABS 1 mm",
      finalTexts: ["material"],
    },
    rank: ranks.drawers,
    marks: { role: "front", partName: name },
  };
}

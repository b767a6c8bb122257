/*
 * Builds the boards, profiles, legs and support lines that both kinds of chest share. The
 * functions read positions from a finished layout and decide little themselves: whether caps or
 * sides run through, and how far parts stand back, is already settled in its numbers.
 * `carcassBoard` and `frontBoard` pair a board's geometry with its part list line, and the
 * builders use them for shelves, doors and drawers too.
 */
import { chestLevelingLeg } from "../../../hardware/catalogs/furnitureLegCatalog";
import { type Board, board } from "../../boards";
import type { FittedModel, GolaProfile } from "../../elementDrawing";
import { type Axis, point } from "../../geometry";
import { hangerLines } from "../../lines/hangerLines";
import { boards, frontGrain, noEdges } from "../../lines/kitchenBoards";
import type { ListedBoard } from "../../listedBoards";
import type { HardwareLine, PartLine } from "../../partListRecords";
import { corpusDecor, frontDecor, boardThickness as t } from "../../units/baseUnit";
import { golaSection } from "../../units/golaSection";
import type { ChestItem } from "./chestItem";
import { type ChestBodyLayout, railSize } from "./chestLayout";

/** The carcass of door chests and drawer chests. Their lines are listed in drawing order. */

export const confirmFitting = "Potvrditi katalošku šifru i montažne mjere";

export function carcassBoard(
  item: ChestItem,
  name: string,
  body: Board,
  axes: readonly [Axis, Axis],
  line: Partial<PartLine> = {},
): ListedBoard {
  const edges = "Prednja duža W960 0,4 mm";
  // `line` is spread last, so a caller can override any default, the group and material included.
  return {
    ...body,
    line: { group: "Korpus", name, material: boards.carcass, edges, ...line },
    axes,
    rank: 0,
    surface: corpusDecor(item),
  };
}

export function frontBoard(item: ChestItem, name: string, body: Board): ListedBoard {
  const edges = "Sve strane ABS 1 mm";
  return {
    ...body,
    line: { group: "Fronte", name, material: boards.front, edges, grain: frontGrain(item) },
    axes: ["x", "y"],
    rank: 0,
    surface: frontDecor(item),
    marks: { role: "front", partName: name },
  };
}

/** z of the carcass' front edge and of the middle of its depth. */
export const carcassFront = ({ depth, bodyDepth }: ChestBodyLayout): number =>
  depth / 2 - bodyDepth;
/**
 * With depth 500 and `bodyDepth` 480 the carcass runs from z -230 to 250 and its middle lies at
 * 10, not 0, because the fronts take up the space before it.
 */
export const carcassMiddle = ({ depth, bodyDepth }: ChestBodyLayout): number =>
  (depth - bodyDepth) / 2;

export function chestCarcass(item: ChestItem, layout: ChestBodyLayout): ListedBoard[] {
  const { capWidth, capDepth, bodyBase } = layout;
  // Measured from the front edge and not from `carcassMiddle`: in a hanging chest the bottom can
  // end 20 mm before the rear edge of the sides, and centring it would move it off the front.
  const bottomZ = carcassFront(layout) + capDepth / 2;
  const bottom = board(capWidth, t, capDepth, 0, bodyBase + t / 2, bottomZ);
  return [
    ...[-1, 1].map((side) => sideBoard(item, layout, side)),
    carcassBoard(item, "Pod", bottom, ["x", "z"]),
    ...(layout.bathroom ? rails(item, layout) : topAndBack(item, layout)),
  ];
}

function sideBoard(item: ChestItem, layout: ChestBodyLayout, side: number): ListedBoard {
  const { width, sideBase, sideHeight, bodyDepth, profiles } = layout;
  const [x, z] = [(side * (width - t)) / 2, carcassMiddle(layout)];
  // Both remarks can apply at once, as in a hanging drawer chest with profiles. A bathroom base
  // has no back, so it gets no groove even when `rearInset` is set.
  const note = [
    profiles.length > 0 && "Urezi za GOLA profile prema 3D modelu",
    layout.rearInset > 0 &&
      !layout.bathroom &&
      "Kanal za leđa: širina 4 mm, dubina 11 mm, os 20 mm od stražnjeg ruba",
  ]
    .filter(Boolean)
    .join(" · ");
  const body = board(t, sideHeight, bodyDepth, x, sideBase + sideHeight / 2, z);
  const plain = carcassBoard(item, "Bočna stranica", body, ["z", "y"], note ? { note } : {});
  if (profiles.length === 0) return plain;
  // Notches count from the lower edge of the side board, not from the floor: a profile 60 high
  // with its middle at 450 and `sideBase` 100 gives 320 to 380.
  const notches = profiles.map(({ type, y }) => {
    const half = golaSection(type).height / 2;
    return { lo: y - half - sideBase, hi: y + half - sideBase };
  });
  return { ...plain, notches };
}

function topAndBack(item: ChestItem, layout: ChestBodyLayout): ListedBoard[] {
  const { width, height, depth, bodyBase, bodyHeight, capWidth, frontInset, rearInset } = layout;
  // Only the front edge of the top moves back by `frontInset`, leaving room for the profile; its
  // rear edge stays in line with the bottom's.
  const topDepth = layout.capDepth - frontInset;
  const topZ = carcassFront(layout) + frontInset + topDepth / 2;
  // An inset of 0 falls back to 1.5, half the back's thickness, which sets it flush with the rear
  // edge. An inset of 20 puts its middle on the groove axis named in the side board's note.
  const backZ = depth / 2 - (rearInset || 1.5);
  return [
    carcassBoard(item, "Strop", board(capWidth, t, topDepth, 0, height - t / 2, topZ), ["x", "z"]),
    {
      ...board(width - 15, bodyHeight - 5, 3, 0, bodyBase + bodyHeight / 2, backZ),
      line: { group: "Leđa", name: "Leđa elementa", material: boards.hardboard, edges: noEdges },
      axes: ["x", "y"],
      rank: 0,
      surface: { base: "back" },
    },
  ];
}

/** A bathroom base is open at the top and the rear, for the basin and its pipes. */
function rails(item: ChestItem, layout: ChestBodyLayout): ListedBoard[] {
  const { inside, height, bodyBase } = layout;
  const [front, rear, half] = [carcassFront(layout), layout.depth / 2, railSize / 2];
  const bare = { edges: "Bez kantiranja" };
  const lying = (name: string, z: number, line: Partial<PartLine> = {}) =>
    carcassBoard(item, name, board(inside, t, railSize, 0, height - t / 2, z), ["x", "z"], {
      ...line,
      note: "Vodoravno",
    });
  const upright = (name: string, y: number) =>
    carcassBoard(item, name, board(inside, railSize, t, 0, y, rear - t / 2), ["x", "y"], {
      ...bare,
      note: "Okomito",
    });
  // Bottom board, two upright rails and the lying rail stack up at the rear, which takes twice
  // `railSize` plus twice the board thickness. `canBuildChest` refuses a lower carcass, since the
  // uprights would overlap. The front rail names no edges and so keeps the default edging.
  return [
    lying("Gornji prednji veznik", front + layout.frontInset + half),
    lying("Gornji stražnji veznik", rear - half, bare),
    upright("Stražnji donji veznik", bodyBase + t + half),
    upright("Stražnji gornji veznik", height - t - half),
  ];
}

/**
 * Each profile takes its `y` from the same list as the notches in the sides and runs the full
 * width, so it lies in those notches.
 */
export function chestProfiles(layout: ChestBodyLayout): GolaProfile[] {
  return layout.profiles.map(({ type, y }) => ({
    type: "golaProfile",
    profile: type,
    length: layout.width,
    y,
    z: carcassFront(layout),
    partName: `GOLA ${type} profil`,
  }));
}

/**
 * Four legs stand on y 0, each 55 mm in from the sides and from the carcass' front and rear edges:
 * at width 800 they are at x -345 and 345. The quantity in `chestSupportLines` is written
 * separately and has to match.
 */
export function chestLegs(layout: ChestBodyLayout): FittedModel[] {
  if (layout.hanging) return [];
  const { model, width, height, depth } = chestLevelingLeg;
  const inset = 55;
  return [-1, 1].flatMap((side) =>
    [carcassFront(layout) + inset, layout.depth / 2 - inset].map((z) => ({
      type: "model" as const,
      url: model,
      size: point(width, height, depth),
      centre: point(side * (layout.width / 2 - inset), height / 2, z),
    })),
  );
}

/** A line for an article whose supplier and code are still open. */
export const openLine = (name: string, qty: number, more: Partial<HardwareLine>): HardwareLine => ({
  ...{ supplier: "", code: "", name, qty, unit: "kom" },
  ...more,
});

/** The legs or hangers that carry it; a standing chest may be held by hangers too. */
export function chestSupportLines(
  { cncSettings }: ChestItem,
  { geberit, hanging }: ChestBodyLayout,
): HardwareLine[] {
  // A hanging chest gets one fixed kind of hanger and ignores the hanger chosen in its settings.
  // That choice counts for standing chests, in addition to the legs, and for `geberit` layouts, in
  // place of them.
  if (hanging && !geberit) return hangerLines("camar807");
  const { name, supplierCode: code } = chestLevelingLeg;
  const legs = { supplier: "Forest Agram", code, name: `Noga ${name}`, qty: 4, unit: "kom" };
  return [...(geberit ? [] : [legs]), ...hangerLines(cncSettings?.hanger)];
}

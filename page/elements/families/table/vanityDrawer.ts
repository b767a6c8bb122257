/*
 * Plans, draws and lists the drawer under a vanity table's top. `planVanityDrawer` turns the item
 * and the table's geometry into one plan with sizes, positions and the runner set, or refuses the
 * drawer by throwing. The layout and the hardware line are then both made from that plan, so the
 * boards that are drawn, the boards that are cut and the runners that are ordered agree. Positions
 * are in the table's coordinates, with y rising from the floor and z running from front to back.
 */
import {
  type ForestArticle,
  findSlimRunnerSet,
} from "../../../hardware/catalogs/forestHardwareCatalog";
import { clamp } from "../../../shell/arithmetic";
import { formatNumber } from "../../../shell/numbers";
import { type Board, board } from "../../boards";
import { type Axis, point } from "../../geometry";
import { frontGrain } from "../../lines/kitchenBoards";
import { moving } from "../../lines/moving";
import type { LayoutNode, ListedBoard } from "../../listedBoards";
import type { HardwareLine } from "../../partListRecords";
import { requireRoom } from "../../parts/checkPartSizes";
import { boardThickness as t } from "../../units/baseUnit";
import { drawerBoxNodes } from "../../units/drawers/drawerBox";
import { slimRunnerLengths } from "../../units/drawers/drawerLayout";
import type { ChipboardTableGeometry } from "./chipboardTableGeometry";
import { tableDecor } from "./tableBoards";
import type { VanityTableItem } from "./vanityTable";

/** The drawer of a vanity table runs in a shell of two sides and a bottom, hung under the top. */
export interface VanityDrawerPlan {
  /**
   * Outer width of the shell; the front is 4 mm narrower.
   */
  width: number;
  /** Of the shell and of the front. */
  height: number;
  /** y of the shell's lower edge. */
  bottom: number;
  /** z of the shell's front edge. */
  shellFront: number;
  /**
   * Without the front: 20 mm less than the depth that the user enters, for the 18 mm front and its
   * 2 mm gap.
   */
  shellDepth: number;
  /** Runner length. */
  nominal: number;
  type: string;
  sideHeight: number;
  backHeight: number;
  color: "white" | "anthracite";
  article: ForestArticle;
}

/** The back stands on the bottom, so it is lower than that of other FDS Slim drawers. */
const slimTypes = [
  { type: "C", sideHeight: 225, backHeight: 183 },
  { type: "B", sideHeight: 193, backHeight: 151 },
  { type: "A+", sideHeight: 142, backHeight: 100 },
  { type: "A", sideHeight: 110, backHeight: 68 },
];

/** The shell's bottom and the lowest drawer side. */
export const minVanityDrawerHeight = t + 110;
/** The shortest runner, 30 mm behind it and the front with its gap. */
export const minVanityDrawerDepth = 350;

/**
 * An empty decor counts as none. The form, new items and the drawn front all take their fallback
 * from here, so they show the same one.
 */
export const vanityFrontDecor = ({ frontMaterial }: VanityTableItem): string =>
  frontMaterial || "U702 PM";

/** Null without a drawer. Throws when the drawer doesn't fit; the message is shown to the user. */
export function planVanityDrawer(
  item: VanityTableItem,
  table: ChipboardTableGeometry,
): VanityDrawerPlan | null {
  if (!item.vanityDrawer) return null;
  const { depth, legSpan, legThickness, legHeight } = table;
  // A width that is too large is narrowed to the room between the legs, less 2 mm on each side,
  // whereas a depth that is too large is refused below. Zero or no width means 500.
  const width = clamp(item.vanityDrawerWidth || 500, 200, legSpan - 2 * legThickness - 4);
  const height = Math.max(
    minVanityDrawerHeight,
    Math.min(legHeight - 40, item.vanityDrawerHeight ?? 0),
  );
  const totalDepth = Math.max(minVanityDrawerDepth, item.vanityDrawerDepth ?? 0);
  // The shell starts 25 mm behind the front edge of the legs. A table 500 deep with a front
  // overhang of 50 gives 50 − 250 + 25 = −175.
  const shellFront = table.frontOverhang - depth / 2 + 25;
  const shellDepth = totalDepth - 20;
  // The shell has to end before the rear rail. The small tolerance lets an exact fit pass in spite
  // of floating-point error.
  if (shellFront + shellDepth > depth / 2 - table.backRecess - legThickness + 1e-7) {
    throw new Error(
      `Ormarić s frontom dubine ${formatNumber(totalDepth)} mm ne stane ispred stražnjeg veznika stolića.`,
    );
  }
  // The limit above keeps 40 mm free under the drawer, but the least height wins over it, so on
  // very short legs the shell could still reach the floor.
  requireRoom(height < legHeight);
  // The least height and depth are those of the smallest drawer, so one always fits.
  const nominal = slimRunnerLengths.findLast((length) => length + 30 <= shellDepth)!;
  // The types run from the highest side to the lowest, so the first match is the highest that fits
  // above the shell's bottom. The runner search above likewise needs its lengths in rising order
  // to find the longest.
  const slim = slimTypes.find(({ sideHeight }) => sideHeight <= height - t)!;
  const color = item.drawerColor === "anthracite" ? "anthracite" : "white";
  const article = findSlimRunnerSet(slim.type, nominal, color);
  if (!article) throw new Error("Odabrana FDS Slim izvedba nije u bazi.");
  const bottom = legHeight - height;
  return { width, height, bottom, shellFront, shellDepth, nominal, ...slim, color, article };
}

export function vanityDrawerLayout(item: VanityTableItem, plan: VanityDrawerPlan): LayoutNode[] {
  const { width, height, bottom, shellFront, shellDepth, nominal, backHeight } = plan;
  // Adds to a bare board what the part list needs. `axes` names the two directions that are
  // measured for the cut size, so they must leave out the board's thickness.
  const listed = (
    name: string,
    body: Board,
    axes: readonly [Axis, Axis],
    thickness: number,
    edges = "",
  ): ListedBoard => ({
    ...body,
    line: { group: "LADICA", name, material: `${tableDecor(item)} ${thickness} mm`, edges },
    axes,
    rank: 0,
    surface: { decor: tableDecor(item) },
    marks: { technicalRole: "structural" },
  });
  const inner = width - 2 * t;
  const shellZ = shellFront + shellDepth / 2;
  const shellSide = (side: number) =>
    board(t, height, shellDepth, (side * (width - t)) / 2, bottom + height / 2, shellZ);
  const shellBottom = board(inner, t, shellDepth, 0, bottom + t / 2, shellZ);
  // The drawer's bottom clears the runners.
  const boxY = bottom + t + 24;
  const boxDepth = nominal - 10;
  const boxBottom = board(inner - 75, 16, boxDepth, 0, boxY + 8, shellFront + boxDepth / 2);
  // Stands on the 16 mm bottom with its rear face flush with the bottom's rear edge, hence the 8
  // mm, half its thickness.
  const boxBack = board(
    inner - 87,
    backHeight,
    16,
    0,
    boxY + 16 + backHeight / 2,
    shellFront + boxDepth - 8,
  );
  // The metal is laid out around its own middle, with its front at −nominal / 2. The group below
  // moves it by shellFront + nominal / 2, which brings that front to the shell's front edge.
  const metal = drawerBoxNodes({
    inside: inner,
    length: nominal,
    frontHeight: plan.sideHeight + 25,
    ...{ baseY: 0, z: 0, baseUnderside: 0, frontZ: -nominal / 2 },
    drawerSystem: "fds-slim",
    drawerColor: plan.color,
  });
  // The shell stays outside the moving group, so it stands still while the front, the box and its
  // metal slide out together.
  return [
    ...[-1, 1].map((side) =>
      listed("Stranica kućišta ladice", shellSide(side), ["y", "z"], t, "Prednji rub ABS"),
    ),
    listed("Dno kućišta ladice", shellBottom, ["x", "z"], t, "Prednji rub ABS"),
    {
      type: "group",
      at: point(0, 0, 0),
      movement: { kind: "drawer" },
      children: [
        drawerFront(item, plan),
        listed("Dno FDS SLIM 1", boxBottom, ["x", "z"], 16),
        listed(`Leđa FDS SLIM ${plan.type} 1`, boxBack, ["x", "y"], 16),
        { type: "group", at: point(0, boxY, shellFront + nominal / 2), children: metal },
      ],
    },
  ];
}

function drawerFront(item: VanityTableItem, plan: VanityDrawerPlan): ListedBoard {
  const { width, height, bottom, shellFront } = plan;
  const decor = vanityFrontDecor(item);
  // The front sits 2 mm lower than the shell, which leaves a gap under the table top, and 2 mm
  // ahead of it. A shell 500 wide gets a front of 496.
  return {
    ...board(width - 4, height, t, 0, bottom + height / 2 - 2, shellFront - 2 - t / 2),
    line: {
      group: "LADICA",
      name: "Fronta ladice",
      material: `${decor} ${t} mm`,
      edges: "Sve 4 strane ABS",
      grain: frontGrain(item),
    },
    axes: ["x", "y"],
    rank: 0,
    surface: { decor },
    marks: { role: "front", technicalRole: "structural" },
  };
}

export function vanityDrawerHardware({
  article: { code, name, unit },
}: VanityDrawerPlan): HardwareLine[] {
  // The name has to stay that of the front in `drawerFront`, the part that these runners move.
  return moving("Fronta ladice", [
    { supplier: "Forest Agram", code, name, qty: 1, unit, catalogConfirmed: true },
  ]);
}

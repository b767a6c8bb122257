/*
 * Turns a chest with drawers into drawing nodes and hardware lines, all from one layout. Drawers
 * count upwards from index 0 at the bottom, and each one is drawn in two passes, first its boards
 * and then its metal parts. Both passes take their position from `frontBaseY` and `boxFrontZ`,
 * which keeps the box, the runners and the front together.
 */
import { board } from "../../boards";
import { point } from "../../geometry";
import { golaLProfileLines } from "../../lines/golaProfileLines";
import { boards } from "../../lines/kitchenBoards";
import type { LayoutNode, ListedBoard } from "../../listedBoards";
import type { HardwareLine } from "../../partListRecords";
import { boardThickness as t } from "../../units/baseUnit";
import { drawerBoxNodes } from "../../units/drawers/drawerBox";
import { drawerLift } from "../../units/drawers/drawerLayout";
import {
  carcassBoard,
  carcassFront,
  chestCarcass,
  chestLegs,
  chestProfiles,
  chestSupportLines,
  frontBoard,
  openLine,
} from "./chestCarcass";
import type { ChestItem } from "./chestItem";
import { canBuildChest, type DrawerChestLayout, drawerChestLayout, reveal } from "./chestLayout";

/** A drawer chest or a bathroom base. Throws when its sizes leave no room. */
export function buildDrawerChest(item: ChestItem): {
  nodes: LayoutNode[];
  hardware: HardwareLine[];
} {
  // Passing this test means at least one drawer, a runner length above 0 and a back of positive
  // width, which the code below takes for granted.
  if (!canBuildChest(item)) {
    throw new Error("Mjera mora ostaviti prostor za korpus i vodilice ladice.");
  }
  const layout = drawerChestLayout(item);
  // Called twice, so a drawer consists of two separate groups. Their shared `drawerIndex` is what
  // ties them together, and the origin at 0 lets the children keep the coordinates of the chest.
  const eachDrawer = (content: (index: number) => LayoutNode[]): LayoutNode[] =>
    Array.from({ length: layout.count }, (_, drawerIndex) => ({
      type: "group",
      at: point(0, 0, 0),
      movement: { kind: "drawer", drawerIndex },
      children: content(drawerIndex),
    }));
  return {
    nodes: [
      ...chestCarcass(item, layout),
      // Part keys follow the drawing order, in which all boards come before the first runner.
      ...eachDrawer((index) => drawerBoards(item, layout, index)),
      ...eachDrawer((index) => drawerMetal(item, layout, index)),
      ...chestProfiles(layout),
      ...chestLegs(layout),
    ],
    hardware: [...chestSupportLines(item, layout), runnerLine(layout), ...profileLines(layout)],
  };
}

/**
 * Lower edge of a drawer's front. With `bodyBase` 100, fronts of 200 and gaps of 3, the fronts
 * start at 102, 305 and 508.
 */
const frontBaseY = ({ bodyBase, frontHeight, frontGap }: DrawerChestLayout, index: number) =>
  bodyBase + reveal + index * (frontHeight + frontGap);

const boxFrontZ = (layout: DrawerChestLayout) => carcassFront(layout) + layout.frontInset;

/** The bottom starts at the front of the box, and the back stands behind the bottom. */
function drawerBoards(item: ChestItem, layout: DrawerChestLayout, index: number): ListedBoard[] {
  const { frontWidth, frontHeight, drawerBackHeight: backHeight } = layout;
  const baseY = frontBaseY(layout, index);
  // The bottom is 24 mm shorter than the runner and the 16 mm back stands behind it, so a 450
  // runner carries a bottom of 426 and a box 442 long. Bottom and back share the lower edge `y`.
  const [y, z, length, thickness] = [
    baseY + drawerLift,
    boxFrontZ(layout),
    layout.nominal - 24,
    16,
  ];
  const front = board(
    frontWidth,
    frontHeight,
    t,
    0,
    baseY + frontHeight / 2,
    (t - layout.depth) / 2,
  );
  const bottom = {
    size: point(layout.drawerBottomWidth, thickness, length),
    centre: point(0, y + thickness / 2, z + length / 2),
  };
  const back = {
    size: point(layout.drawerBackWidth, backHeight, thickness),
    centre: point(0, y + backHeight / 2, z + length + thickness / 2),
  };
  // These values replace the carcass defaults in `carcassBoard`, which would otherwise list the
  // drawer boards under the carcass with its material and edging.
  const line = { group: "Ladice", material: boards.drawerBox, edges: "Jedna duža W960 0,4 mm" };
  return [
    frontBoard(item, `Fronta ladice ${index + 1}`, front),
    carcassBoard(item, `Dno ladice ${index + 1}`, bottom, ["x", "z"], line),
    carcassBoard(item, `Leđa ladice ${index + 1}`, back, ["x", "y"], line),
  ];
}

function drawerMetal({ drawerColor }: ChestItem, layout: DrawerChestLayout, index: number) {
  const frontZ = boxFrontZ(layout);
  // `frontHeight` receives the typical height of the drawer's class, not the real front height, so
  // the metal parts follow the same class that gave the back its height and the runner line its
  // `type`.
  return drawerBoxNodes({
    inside: layout.inside,
    length: layout.nominal,
    frontHeight: layout.classHeight,
    baseY: frontBaseY(layout, index),
    z: frontZ + layout.nominal / 2,
    frontZ,
    drawerSystem: layout.system,
    drawerColor,
  });
}

/** The finished list finds the article by this name. */
function runnerLine({ axis, type, nominal, count }: DrawerChestLayout): HardwareLine {
  const series = axis ? "GTV AXIS PRO Push to Open" : "FDS SLIM";
  return openLine(`${series} ${type} ${nominal} mm`, count, {
    supplier: axis ? "GTV" : "Forest Agram",
    unit: "set",
    moves: "Fronta ladice",
    status: "Potvrditi nabavnu šifru i izvedbu vodilice",
  });
}

function profileLines({ profiles, width }: DrawerChestLayout): HardwareLine[] {
  const bastler = { supplier: "Bastler", status: "Potvrditi nabavnu šifru" };
  // Three drawers have one L profile at the top and a C profile in each of the two gaps. Each C
  // profile adds its own pair of lines: the chest's width in mm and two holders. Without profiles
  // the result is empty.
  return profiles.flatMap(({ type }) =>
    type === "L"
      ? golaLProfileLines(width)
      : [
          openLine("GOLA CLAP'N'FIT C profil", width, { ...bastler, unit: "mm" }),
          openLine("Nosač GOLA C profila", 2, bastler),
        ],
  );
}

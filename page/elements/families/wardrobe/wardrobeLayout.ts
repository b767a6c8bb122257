import type { ProjectRecord } from "../../../shell/project/projectRecord";
import { board } from "../../boards";
import type { FittedModel } from "../../elementDrawing";
import { noEdges } from "../../lines/kitchenBoards";
import type { LayoutNode, ListedBoard } from "../../listedBoards";
import { requireRoom } from "../../parts/checkPartSizes";
import { sideName } from "../../sides";
import { drawerFrontLayout } from "../../units/drawers/drawerLayout";
import { legNodes } from "../../units/legNodes";
import {
  bottomBoard,
  type Carcass,
  carcassOf,
  ceilingBoard,
  corpusBoard,
  fixedFloorAt,
  frontEdge,
  hardboardBack,
  hardboardInset,
  plinthBoard,
  ranks,
  shelfBoards,
  sideBoards,
  topBoard,
  topRails,
} from "./carcassBoards";
import { type Drawer, drawerStack } from "./drawerStack";
import { slimDrawer } from "./drawerSystems";
import { cutToSlope, layAlongSlope } from "./slopedBoards";
import { doorGroups, wardrobeDoors } from "./wardrobeDoors";
import {
  effectiveWardrobeTopThickness,
  hasWardrobePlinth,
  type WardrobeSlope,
  wardrobeSlopeProfile,
} from "./wardrobeHeights";
import type { WardrobeItem } from "./wardrobeItem";
import { drawerFloorLevel, wardrobeLift, wardrobeShelves } from "./wardrobeLift";

interface WardrobeCarcass extends Carcass {
  slope: WardrobeSlope | null;
  /** 0 without a TOP board. */
  topThickness: number;
  /** Under a TOP board two rails replace the ceiling. */
  hasRails: boolean;
  /** Height of the middle of the floor above the drawers; null without drawers. */
  fixedFloorY: number | null;
}

export const wardrobeDrawers = (item: WardrobeItem): Drawer[] =>
  drawerFrontLayout(item).map((spec) => ({ ...spec, metal: slimDrawer(item, spec) }));

/** A lower wardrobe or top unit, in the order of its part slots. */
export function wardrobeLayout(item: WardrobeItem, project: ProjectRecord): LayoutNode[] {
  const drawers = wardrobeDrawers(item);
  const carcass = wardrobeCarcass(item);
  const { width, depth, legHeight, onPlinth, fixedFloorY } = carcass;
  const [ceiling, ...rearRail] = ceilingBoards(carcass);
  const plinth = { name: "Cokl ormara", edges: "Jedna duža W960 0,4 mm" };
  const drawerSpace = { baseY: legHeight + 2, floorY: legHeight + 18 };
  return [
    ...sides(carcass),
    bottomBoard(carcass),
    ceiling,
    back(carcass),
    ...shelves(carcass),
    ...(onPlinth ? [] : legNodes(width, depth, legHeight, 50)),
    ...(fixedFloorY === null ? [] : [fixedFloor(carcass, fixedFloorY)]),
    ...doorGroups(carcass, wardrobeDoors(item, project)),
    ...drawerStack(carcass, drawers, drawerSpace).flat(),
    ...accessory(carcass),
    ...rearRail,
    ...top(carcass),
    ...(onPlinth ? [plinthBoard(carcass, plinth)] : []),
  ];
}

function wardrobeCarcass(item: WardrobeItem): WardrobeCarcass {
  const carcass = carcassOf(item, {
    height: item.height,
    onPlinth: hasWardrobePlinth(item),
    hasFullBack: item.wardrobeFullBack === true,
  });
  const topThickness = effectiveWardrobeTopThickness(item);
  const floorLevel = drawerFloorLevel(item);
  return {
    ...carcass,
    slope: wardrobeSlopeProfile(item),
    topThickness,
    hasRails: topThickness > 0 && !carcass.hasCaps,
    fixedFloorY: floorLevel === null ? null : carcass.legHeight + floorLevel,
  };
}

/** The line along the slope that lies `below` under the body's top, measured square to the slope. */
const slopeLine =
  ({ legHeight }: Carcass, slope: WardrobeSlope, below: number) =>
  (x: number) =>
    legHeight + slope.at(x) - below * slope.expansion;

function sides(carcass: WardrobeCarcass): ListedBoard[] {
  const { item, slope, hasCaps } = carcass;
  if (!slope) return sideBoards(carcass);
  return sideBoards(carcass).map((side) => {
    const name = sideName(item, side.centre.x, "Lijeva bočna stranica", "Desna bočna stranica");
    const line = { ...side.line, ...name };
    return cutToSlope(item, { ...side, line }, slopeLine(carcass, slope, hasCaps ? 18 : 0));
  });
}

/** The ceiling, or the front rail and the rear rail. */
function ceilingBoards(carcass: WardrobeCarcass): ListedBoard[] {
  const { slope } = carcass;
  const level = carcass.hasRails ? rails(carcass) : [ceilingBoard(carcass)];
  if (!slope) return level;
  return level.map((each) => layAlongSlope(each, slope, slopeLine(carcass, slope, 18)));
}

function rails(carcass: Carcass): ListedBoard[] {
  const { depth, hasFullBack } = carcass;
  const railDepth = Math.min(100, (depth - 23) / 2);
  const [front, rear] = topRails(carcass, railDepth, depth / 2 - (hasFullBack ? 21 : 3));
  const line = (which: string) => ({ name: `${which} gornji veznik ormara`, edges: frontEdge });
  return [
    corpusBoard(carcass, front, line("Prednji"), { rank: ranks.ceiling }),
    corpusBoard(carcass, rear, line("Stražnji"), { rank: ranks.rearRail }),
  ];
}

function back(carcass: WardrobeCarcass): ListedBoard {
  const { item, inner, height, depth, legHeight, slope, hasFullBack, hasRails } = carcass;
  if (!hasFullBack) {
    const level = hardboardBack(carcass);
    return slope?.slope
      ? cutToSlope(item, level, slopeLine(carcass, slope, hardboardInset))
      : level;
  }
  // It rises behind the rails to the TOP board, but ends under a ceiling.
  const below = hasRails ? 0 : 18;
  const middleY = legHeight + (height + 18 - below) / 2;
  const level = corpusBoard(
    carcass,
    board(inner, height - 18 - below, 18, 0, middleY, depth / 2 - 10),
    { name: "Puna leđa ormara", edges: noEdges },
    { rank: ranks.back, axes: ["x", "y"], marks: { technicalRole: "wardrobe-full-back" } },
  );
  return slope ? cutToSlope(item, level, slopeLine(carcass, slope, below)) : level;
}

function shelves(carcass: WardrobeCarcass): LayoutNode[] {
  const { item, height, legHeight, slope, fixedFloorY } = carcass;
  const { built: count, chosen } = wardrobeShelves(item);
  const depth = carcass.depth - (carcass.hasFullBack ? 60 : 40);
  const lift = wardrobeLift(item);
  if (lift) {
    const [from, to] = [legHeight + lift.to, legHeight + lift.shelvesTo];
    return [
      ...shelfBoards(carcass, { count, depth, from, to }),
      { type: "slots", count: chosen - count },
    ];
  }
  if (slope?.slope) {
    const to = legHeight + slope.low - 18 * slope.expansion;
    return shelfBoards(carcass, { count, depth, from: legHeight + 18, to });
  }
  const lowestShelfY = legHeight + height / (count + 1);
  const from = fixedFloorY !== null && lowestShelfY < fixedFloorY + 18 ? fixedFloorY : legHeight;
  return shelfBoards(carcass, { count, depth, from, to: legHeight + height });
}

function fixedFloor(carcass: Carcass, y: number): ListedBoard {
  requireRoom(y + 9 <= carcass.legHeight + carcass.height - 18);
  return corpusBoard(
    carcass,
    fixedFloorAt(carcass, y),
    { name: "Dodatni pod iznad gornje ladice", edges: frontEdge },
    { rank: ranks.floorAboveDrawers, marks: { cncStructuralRole: "wardrobe-drawer-fixed-floor" } },
  );
}

function accessory({
  item,
  inner,
  height,
  depth,
  legHeight,
  slope,
}: WardrobeCarcass): FittedModel[] {
  const low = slope?.low ?? height;
  switch (item.accessory) {
    case "rod": {
      const rod = board(inner - 70, 45, 45, 0, legHeight + low - 190, 0);
      return [{ type: "model", url: "/models/wardrobe-rod.glb", ...rod }];
    }
    case "lift": {
      const lift = wardrobeLift(item);
      if (!lift) return [];
      const middleY = legHeight + (lift.from + lift.to) / 2;
      const body = board(inner - 60, lift.to - lift.from, depth - 120, 0, middleY, 0);
      return [{ type: "model", url: "/models/wardrobe-lift.glb", ...body }];
    }
    default:
      return [];
  }
}

function top(carcass: WardrobeCarcass): ListedBoard[] {
  const { topThickness, slope } = carcass;
  if (topThickness === 0) return [];
  const level = topBoard(carcass, "TOP ormara", topThickness, 5);
  return [slope ? layAlongSlope(level, slope, slopeLine(carcass, slope, 0)) : level];
}

/*
 * Defines the desk: a chipboard table in which a drawer pedestal replaces one leg. `deskLayout` is
 * the common source of drawing and part list; it checks the table's sizes, derives a pedestal
 * record from the desk and places the remaining leg, the rail and the top around it. The
 * pedestal's own functions then draw and list it without a top, and the results are joined with
 * the table's boards. The form and the drawer counts use a more lenient path, so they work for
 * sizes that can't be built as well.
 */
import { defaultDecor, type HandleChoice, type Side } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { drawLayout } from "../../listedBoards";
import { requireRoom } from "../../parts/checkPartSizes";
import { finishCabinet } from "../../parts/finishCabinet";
import { storedCabinet, storedHandle, storedSupports } from "../../storedFields";
import { chosenDrawerCount } from "../../units/drawers/drawerLayout";
import { type PedestalChoice, storedPedestalChoice } from "../pedestal/pedestalItem";
import { pedestalLayout } from "../pedestal/pedestalLayout";
import { pedestalPartList } from "../pedestal/pedestalPartList";
import {
  chipboardTableGeometry,
  legsDoNotFit,
  storedTable,
  type TableFields,
} from "./chipboardTableGeometry";
import { deskFields, shownDrawers } from "./deskFields";
import { deskPedestalItem } from "./deskPedestalItem";
import {
  newTable,
  projectTableDecors,
  rearRail,
  tableLeg,
  tablePartList,
  tableTop,
  tableTraits,
} from "./tableBoards";

/** A table with a drawer pedestal in place of one leg. `legHeight` is that of the pedestal's legs or plinth. */
export interface DeskItem extends TableFields, PedestalChoice, HandleChoice {
  /**
   * Must stay equal to the key in `ItemRecords` and to the family's `type`.
   */
  type: "tableWithPedestal";
  /** "left" is at -x. */
  deskPedestalSide?: Side;
  /**
   * The wish of the user; `deskPedestalItem` keeps the built width at 300 or more and otherwise
   * leaves 180 mm of the leg span free.
   */
  deskPedestalWidth?: number;
  deskPedestalDepth?: number;
  frontMaterial?: string;
  drawerColor?: string;
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    tableWithPedestal: DeskItem;
  }
}

/**
 * Handed to both the pedestal's layout and its part list. Were it missing from one of them, the
 * pedestal's own top would be drawn or listed besides the desk's.
 */
const withoutTop = { withoutTop: true };

export const desk = {
  type: "tableWithPedestal",
  isTable: true,
  ...tableTraits,
  stored: {
    ...storedTable,
    ...storedPedestalChoice,
    ...storedHandle,
    deskPedestalSide: is.oneOf("left", "right"),
    ...{ deskPedestalWidth: is.sizeOrZero, deskPedestalDepth: is.sizeOrZero },
    ...{ legHeight: is.sizeOrZero, supportSelection: storedSupports },
    ...{ frontMaterial: is.text, drawerColor: is.text, dbsSide: storedCabinet.dbsSide },
  } satisfies FieldChecks<DeskItem>,
  // The pedestal is laid out about its own middle and moved as a group, whereas the table's boards
  // already have their final places.
  panels(item) {
    const { pedestal, pedestalAt, boards } = deskLayout(item);
    const children = pedestalLayout(pedestal, withoutTop);
    return { nodes: drawLayout([{ type: "group", at: pedestalAt, children }, ...boards]) };
  },
  // The drawers' parts go through `finishCabinet` with the pedestal's record, not the desk's. The
  // desk's hardware is that of the pedestal; its parts follow those of the table.
  parts(item, context) {
    const { table, pedestal, boards } = deskLayout(item);
    const drawers = finishCabinet(pedestalPartList(pedestal, withoutTop), pedestal, context);
    const list = tablePartList("STOL-LADICAR", table, boards, drawers.hardware);
    return { ...list, parts: [...list.parts, ...drawers.parts] };
  },
  kinds: {
    tableWithPedestal: {
      ...{ name: "Stol sa ladičarom", width: 1400, depth: 600, ...newTable },
      ...{ deskPedestalSide: "left", deskPedestalWidth: 450, deskPedestalDepth: 500 },
      ...{ legHeight: 80, pedestalBase: "legs", pedestalLock: "none" },
      ...{ drawerCount: 3, drawerSystem: "fds-slim", pedestalCustomFronts: false },
      wardrobeDrawerFronts: [170, 170, 170],
      wardrobeDrawerDepths: [450, 450, 450],
    },
  },
  create: (item, project) => ({
    ...item,
    ...projectTableDecors(project),
    frontMaterial: project.defaults?.frontMaterial || defaultDecor,
  }),
  fields: deskFields,
  // A desk has no `model` of its own, so the pedestal's is supplied for the chosen count. The
  // built count comes from `shownDrawers`, which falls back to equal fronts when the pinned ones
  // don't fit.
  drawerCounts: (item) => ({
    built: shownDrawers(item).length,
    chosen: chosenDrawerCount({ ...item, model: "WARDROBE_PEDESTAL" }),
  }),
} satisfies ElementFamily<DeskItem>;

/** The pedestal stands where the leg would, flush with the top's rear edge. */
function deskLayout(item: DeskItem) {
  const table = chipboardTableGeometry(item);
  const pedestal = deskPedestalItem(item, table);
  const { legSpan, legThickness } = table;
  // The pedestal is never narrower than 300, so a small desk can still lack room. A width of 370
  // with overhangs of 30 gives a span of 310; less a leg of 18 that is 292, and this throws.
  requireRoom(legSpan - legThickness > pedestal.width, legsDoNotFit);
  const side = item.deskPedestalSide === "right" ? 1 : -1;
  // The rail runs from the pedestal's inner side to the inner face of the leg. With a span of
  // 1340, a pedestal of 450 on the left and a leg of 18, the ends are -220 and 652. On the right
  // they come in falling order, which `rearRail` accepts.
  const railEnds = [side * (legSpan / 2 - pedestal.width), -side * (legSpan / 2 - legThickness)];
  // In the same example the pedestal's middle is at x -445, so it fills -670 to -220 and meets the
  // rail. At depths of 600 and 500 it moves back by 50, which brings its rear to the top's rear
  // edge at 300.
  return {
    table,
    pedestal,
    pedestalAt: point(
      (side * (legSpan - pedestal.width)) / 2,
      0,
      (table.depth - pedestal.depth) / 2,
    ),
    boards: [
      tableLeg(item, table, -side, { name: "Noga stola", edges: "Tri ruba ABS 2 mm" }),
      rearRail(item, table, "Jedan duži rub ABS 2 mm", railEnds),
      tableTop(item, table, { name: "Ploča stola", edges: "Sve četiri strane ABS 2 mm" }),
    ],
  };
}

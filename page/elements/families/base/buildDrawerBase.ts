/*
 * Lists the boards and fittings of a base unit with drawers. One result of `baseDrawerLayout` goes
 * to the drawer boxes, the runners and the choice of C profile, and is returned with the list, so
 * all of them rest on the same arrangement.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { baseBackLines, baseCarcassLines } from "../../lines/baseCarcassLines";
import { drawerBoxLines, drawerFrontLines, drawerRunnerLines } from "../../lines/drawerLines";
import { golaCProfileLines, golaLProfileLines } from "../../lines/golaProfileLines";
import { hangerLines } from "../../lines/hangerLines";
import { widthInCode } from "../../lines/kitchenBoards";
import { legAndFixingLines } from "../../lines/legLines";
import type { ElementPartList } from "../../partListRecords";
import { baseCarcass } from "../../units/baseCarcass";
import { baseSize, isGola } from "../../units/baseUnit";
import { baseDrawerLayout } from "../../units/drawers/baseDrawers";

/** Base unit with drawers, with handles or behind GOLA profiles. */
export function buildDrawerBase(item: CabinetItem): ElementPartList {
  const { width, height, depth, legHeight } = baseSize(item);
  const carcass = baseCarcass(item);
  const layout = baseDrawerLayout(item);
  const gola = isGola(item);
  // Any other model, or none, is coded as three drawers.
  const twoDrawers = item.model === "D2D" || item.model === "GOLA_D2L";

  const fronts = drawerFrontLines(item);
  // GOLA fronts are listed from the lowest to the highest; others keep the order of
  // `drawerFrontLines`.
  if (gola) fronts.sort((a, b) => a.h - b.h);
  const count = twoDrawers ? (gola ? "2L" : "2D") : "3L";

  // The L profile follows from `gola`, but the C profile depends on the layout: a null `cCenter`
  // means that none is ordered.
  return {
    code: `${gola ? "GOLA " : ""}D${widthInCode(width)} ${count}`,
    width,
    height,
    depth,
    legHeight,
    totalHeight: height + legHeight,
    drawerLayout: layout,
    regularDrawerLayout: true,
    parts: [
      ...baseCarcassLines(carcass, gola ? { side: "GOLA L/C urezi prema 3D geometriji" } : {}),
      ...baseBackLines(carcass),
      ...fronts,
      ...drawerBoxLines(item, width, layout),
    ],
    hardware: [
      ...legAndFixingLines(legHeight),
      ...drawerRunnerLines(item, layout),
      ...(gola ? golaLProfileLines(width) : []),
      ...hangerLines(item.cncSettings?.hanger),
      ...(layout.cCenter === null ? [] : golaCProfileLines(width)),
    ],
  };
}

/*
 * Works out where the shared top or bottom panel of the chests lies and whether the standing
 * chests can still be built on it. The corners of all chests are measured along the axes of the
 * first one, which gives the panel's length, width and middle; its height comes from the tops,
 * legs or undersides of the chests. Bathroom bases and other cabinets don't count.
 */
import { chestLevelingLeg } from "../../../hardware/catalogs/furnitureLegCatalog";
import { sixDecimals, threeDecimals } from "../../../shell/arithmetic";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { type PlanPoint, planAxes } from "../../geometry";
import { dbsThicknessOf } from "../../units/decorativeSidePanels";
import type { PanelItem } from "../panel/singlePanel";
import { type ChestItem, isChest, withChestPodThickness } from "./chestItem";
import { canBuildChest } from "./chestLayout";

export type ChestPanelPlacement = Required<
  Pick<PanelItem, "x" | "y" | "z" | "rotation" | "panelLength" | "panelWidth">
>;

/** The panel is this much longer than the row of chests. */
const overLength = 3;

/** One panel spans all chests of the project, turned like the first. Null without a chest. */
export function chestPanelPlacement(
  panel: PanelItem,
  items: readonly ProjectItem[],
): ChestPanelPlacement | null {
  const chests = items.filter(isChest);
  if (chests.length === 0) return null;
  const rotation = chests[0].rotation ?? 0;
  const axes = planAxes(rotation);
  const corners = chests.flatMap(footprintCorners);
  // Each corner is projected onto the panel's own axes, so a turned row is measured along its
  // length and not along the room. For an unturned row from 0 to 1600 the middle is 800 and the
  // panel 1603 long, 1.5 mm over at each end.
  const [along, across] = [axes.x, axes.z].map((axis) => {
    const places = corners.map(({ x, z }) => x * axis.x + z * axis.z);
    const [min, max] = [Math.min(...places), Math.max(...places)];
    return { middle: (min + max) / 2, extent: threeDecimals(max - min) };
  });
  return {
    x: sixDecimals(axes.x.x * along.middle + axes.z.x * across.middle),
    y: panelBaseY(panel, chests),
    z: sixDecimals(axes.x.z * along.middle + axes.z.z * across.middle),
    rotation,
    panelLength: along.extent + overLength,
    panelWidth: across.extent,
  };
}

/** In the room, side panels included. */
function footprintCorners(chest: ChestItem): PlanPoint[] {
  const axes = planAxes(chest.rotation ?? 0);
  const reach = (side: "left" | "right") =>
    chest.width / 2 +
    (chest.dbsSide === side || chest.dbsSide === "both" ? dbsThicknessOf(chest) : 0);
  // The left side lies at +x and the right at -x, so a side panel on one side moves only that edge
  // outwards.
  return [-reach("right"), reach("left")].flatMap((x) =>
    [-chest.depth / 2, chest.depth / 2].map((z) => ({
      x: chest.x + axes.x.x * x + axes.z.x * z,
      z: chest.z + axes.x.z * x + axes.z.z * z,
    })),
  );
}

function panelBaseY({ chestPanel, panelThickness }: PanelItem, chests: readonly ChestItem[]) {
  if (chestPanel === "top") return Math.max(...chests.map(({ y = 0, height }) => y + height));
  const lowest = (among: readonly ChestItem[]) => Math.min(...among.map(({ y = 0 }) => y));
  const standing = chests.filter(isStanding);
  // Standing chests decide the height as soon as there is one, and the panel then rests on their
  // legs. If all hang, its upper face meets the lowest underside; a missing or zero thickness
  // counts as 18, as in `withChestPodThickness`.
  return standing.length > 0
    ? lowest(standing) + chestLevelingLeg.height
    : lowest(chests) - (panelThickness || 18);
}

const isStanding = ({ chestMount }: ChestItem) => chestMount !== "wall";

/** The panel takes its thickness from the carcass of every standing chest; all must still be built. */
export function chestsFitBottomPanel(panel: PanelItem, items: readonly ProjectItem[]): boolean {
  const standing = items.filter(isChest).filter(isStanding);
  // Only the given panel is passed on, so a new thickness can be tested before the project holds
  // it. Going from 18 to 38 takes 20 mm off each carcass' height. With no standing chest the
  // answer is true.
  return standing.every((chest) => canBuildChest(withChestPodThickness(chest, [panel])));
}

import type { CabinetItem, ProjectItem } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";
import { storedCabinet } from "../../storedFields";
import type { PanelItem } from "../panel/singlePanel";

/**
 * A chest, a bathroom base or the Geberit cabinet. Unlike a kitchen unit's, its `height` includes the
 * legs and its `depth` the fronts.
 */
export interface ChestItem extends CabinetItem {
  chestMount?: "floor" | "wall";
  chestDoorMode?: "single" | "double" | "flap";
  /** The `y` to which the chest returns when it is put back on the floor or on the wall. */
  chestFloorY?: number;
  chestHangingY?: number;
  /** Thickness of the board under the chest. Never stored: `withChestPodThickness` sets it on a copy. */
  chestPodThickness?: number;
}

export const storedChest = {
  ...storedCabinet,
  // The form offers as many drawers as the height holds.
  drawerCount: is.count(10_000),
  chestMount: is.oneOf("floor", "wall"),
  chestDoorMode: is.oneOf("single", "double", "flap"),
  chestFloorY: is.number,
  chestHangingY: is.number,
} satisfies FieldChecks<ChestItem>;

/** True for the chests proper, which share one top and one bottom panel. */
export const isChest = (item: ProjectItem): item is ChestItem =>
  item.type === "cabinet" && (item.model === "KOMODA_LADICE" || item.model === "KOMODA_VRATA");

export const isDoorChestOrGeberit = ({ model }: ProjectItem): boolean =>
  model === "KOMODA_VRATA" || model === "ORMARIC_GEBERITA";

export const findChestPanel = (
  items: readonly ProjectItem[],
  place: "top" | "bottom",
): PanelItem | undefined =>
  items
    .filter((item) => item.type === "singlePanel")
    .find(({ chestPanel }) => chestPanel === place);

/** A copy that knows the thickness of the chests' bottom panel among these items. */
export function withChestPodThickness(item: ChestItem, items: readonly ProjectItem[]): ChestItem {
  const pod = isChest(item) && findChestPanel(items, "bottom");
  return { ...item, chestPodThickness: pod ? pod.panelThickness || 18 : 0 };
}

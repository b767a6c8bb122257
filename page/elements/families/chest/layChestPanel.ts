/*
 * Adds the board that lies over or under the chests of a project. The panel is first described
 * without a position, then measured against the chests, and joins the project only when both
 * checks have passed.
 */
import {
  defaultDecor,
  type ProjectItem,
  type ProjectRecord,
} from "../../../shell/project/projectRecord";
import type { PanelItem } from "../panel/singlePanel";
import { findChestPanel } from "./chestItem";
import { chestPanelPlacement, chestsFitBottomPanel } from "./chestPanelPlacement";

/** Returns the project's panel over or under its chests, adding it if there is none. Throws to refuse it. */
export function layChestPanel(
  { items, defaults }: ProjectRecord,
  chestPanel: "top" | "bottom",
  newId: () => string,
): ProjectItem {
  const existing = findChestPanel(items, chestPanel);
  // An existing panel is returned as it is, without being placed again, so a second call adds no
  // duplicate.
  if (existing) return existing;
  // Complete before it is placed, since the placement and the height check both receive the panel.
  const panel: PanelItem = {
    id: newId(),
    type: "singlePanel",
    chestPanel,
    name: chestPanel === "top" ? "TOP komode" : "Pod komode",
    panelOrientation: "horizontal",
    panelThickness: 18,
    panelEdgeThickness: 1,
    material: defaults?.corpusMaterial || defaultDecor,
  };
  const placement = chestPanelPlacement(panel, items);
  // No placement means that there is no chest to lie on.
  if (!placement) throw new Error("Dodaj komodu prije dodavanja ploče.");
  // Only a bottom panel takes height from the chests. One of 18 under a chest of 160 leaves 125,
  // which is refused.
  if (chestPanel === "bottom" && !chestsFitBottomPanel(panel, items)) {
    throw new Error("Nema dovoljno visine za pod ispod svih podnih komoda.");
  }
  // The last step, so a refusal above leaves the project untouched. Object.assign fills the panel
  // itself, and the caller gets the same object that the project holds.
  items.push(Object.assign(panel, placement));
  return panel;
}

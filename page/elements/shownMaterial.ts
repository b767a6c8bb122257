import type { GolaProfile, Panel, PanelMaterial } from "./elementDrawing";
import { panelBox } from "./parts/partPlacement";

/** A decor that states no grain shows it as carcass boards are cut: upright, or from side to side when lying. */
export function shownMaterial(panel: Exclude<Panel, GolaProfile>): PanelMaterial {
  const { material } = panel;
  if (!("decor" in material) || material.grain) return material;
  const { w, h, d } = panelBox(panel).base;
  return { ...material, grain: h < Math.min(w, d) ? "horizontal" : "vertical" };
}

/*
 * Turns a drawer's colour choice into the metal's hex colour and a double-sided material; a
 * missing or unknown choice gets the default grey.
 */
import type { PanelMaterial } from "../../elementDrawing";

/** Colour of a drawer's metal. */
export function drawerFinishColor({ drawerColor }: { drawerColor?: string }): string {
  switch (drawerColor) {
    case "white":
      return "#f4f4f1";
    case "anthracite":
      return "#45494e";
    default:
      return "#d3d6d8";
  }
}

export const drawerBoxMaterial = (
  item: { drawerColor?: string },
  metalness = 0.36,
  roughness = 0.43,
): PanelMaterial => ({ color: drawerFinishColor(item), metalness, roughness, doubleSided: true });

import type { PartOverride } from "../../shell/project/projectRecord";
import type { Panel } from "../elementDrawing";
import { type Point3, point } from "../geometry";
import { golaSection } from "../units/golaSection";
import type { PartBase, PartTag } from "./partTags";

/** `base` is the box in the tag; `centre` is the middle of the real body. They differ where noted. */
export function panelBox(panel: Panel): { base: PartBase; centre: Point3 } {
  switch (panel.type) {
    case "box": {
      const { size, centre } = panel;
      return { base: { w: size.x, h: size.y, d: size.z, ...centre }, centre };
    }
    case "corner": {
      const { width, thickness, depth, baseY, offset: { x, z } = { x: 0, z: 0 } } = panel;
      // Stored changes count from the upper face.
      const base = { w: width, h: thickness, d: depth, x, y: baseY + thickness, z };
      return { base, centre: point(x, baseY + thickness / 2, z) };
    }
    case "notchedSide": {
      const centre = point(panel.x, panel.baseY + panel.height / 2, panel.z ?? 0);
      return { base: { w: 18, h: panel.height, d: panel.depth, ...centre }, centre };
    }
    case "golaProfile": {
      const { height, depth } = golaSection(panel.profile);
      const base = { w: panel.length, h: height, d: depth, x: 0, y: panel.y, z: panel.z };
      // Its place is its front face.
      return { base, centre: point(0, panel.y, panel.z + depth / 2) };
    }
    case "shape": {
      const [a0, a1] = range(panel.outline.map(([a]) => a));
      const [b0, b1] = range(panel.outline.map(([, b]) => b));
      const [a, b, t] = [(a0 + a1) / 2, (b0 + b1) / 2, panel.from + panel.thickness / 2];
      const [la, lb] = [a1 - a0, b1 - b0];
      const lt = panel.thickness;
      const [size, centre] = {
        floor: [point(la, lt, lb), point(a, t, b)] as const,
        front: [point(la, lb, lt), point(a, b, t)] as const,
        side: [point(lt, lb, la), point(t, b, a)] as const,
      }[panel.plane];
      return { base: { w: size.x, h: size.y, d: size.z, ...centre }, centre };
    }
  }
}

const range = (values: readonly number[]) => [Math.min(...values), Math.max(...values)] as const;

type Anchors = PartTag["partDefaultAnchors"];

/** A resized part keeps the edge that faces the element's middle, and its lower edge. */
export const defaultPartAnchors = ({ x, z }: { x: number; z: number }): Anchors => ({
  x: x < -1 ? "max" : "min",
  y: "min",
  z: z < -1 ? "max" : "min",
});

function anchoredCenter(centre: number, oldSize: number, newSize: number, anchor: string): number {
  const half = (newSize - oldSize) / 2;
  return anchor === "min" ? centre + half : anchor === "max" ? centre - half : centre;
}

/** Middle of a part after its change; `centre` is that of the body before it. */
export function anchoredPartPosition(
  base: PartBase,
  centre: Point3,
  size: Record<"w" | "h" | "d", number>,
  edit: PartOverride,
): Point3 {
  const anchors = defaultPartAnchors(base);
  return point(
    anchoredCenter(centre.x, base.w, size.w, edit.anchorX ?? anchors.x) + (edit.x ?? 0),
    anchoredCenter(centre.y, base.h, size.h, edit.anchorY ?? anchors.y) + (edit.y ?? 0),
    anchoredCenter(centre.z, base.d, size.d, edit.anchorZ ?? anchors.z) + (edit.z ?? 0),
  );
}

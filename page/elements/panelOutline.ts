import { clamp } from "../shell/arithmetic";
import type { CornerPanel, GolaProfile, NotchedSidePanel, ShapedPanel } from "./elementDrawing";
import { golaSection } from "./units/golaSection";

/** A body of one thickness: its outline in a plane, and how far it reaches across that plane. */
export interface PanelOutline {
  plane: ShapedPanel["plane"];
  outline: readonly (readonly [number, number])[];
  holes?: ShapedPanel["holes"];
  thickness: number;
}

const notchDepth = 17;

export function panelOutline(
  panel: CornerPanel | ShapedPanel | NotchedSidePanel | GolaProfile,
): PanelOutline {
  switch (panel.type) {
    case "shape":
      return panel;
    case "corner":
      return { plane: "floor", outline: cornerOutline(panel), thickness: panel.thickness };
    case "notchedSide":
      return { plane: "side", outline: notchedOutline(panel), thickness: 18 };
    case "golaProfile":
      return { plane: "side", outline: golaOutline(panel.profile), thickness: panel.length };
  }
}

/** Seen from above (x, z): arms along the rear and along +x. */
function cornerOutline({ outline, width, depth, legDepth, legWidth }: CornerPanel) {
  const [x, z] = [width / 2, depth / 2];
  const armEnd: [number, number] = [x - legWidth, z];
  const armStart: [number, number] = [-x, -z + legDepth];
  const inner: [number, number][] = outline === "L" ? [[x - legWidth, -z + legDepth]] : [];
  return [[-x, -z], [x, -z], [x, z], armEnd, ...inner, armStart] as [number, number][];
}

/** Seen from the side (z, y) about the panel's middle, with the front edge at -z. */
function notchedOutline({ height, depth, notches }: NotchedSidePanel): [number, number][] {
  const front = -depth / 2;
  const points: [number, number][] = [
    [-front, 0],
    [-front, height],
  ];
  let lastCut = height;
  const withinHeight = (y: number) => clamp(y, 0, height);
  const fromTop = notches
    .map(({ lo, hi }) => ({ lo: withinHeight(lo), hi: withinHeight(hi) }))
    .sort((a, b) => b.hi - a.hi);
  let corner = true;
  for (const { lo, hi } of fromTop) {
    if (hi <= lo || hi > lastCut) continue;
    if (hi < height)
      points.push(...(corner ? [[front, height] as [number, number]] : []), [front, hi]);
    corner = false;
    points.push([front + notchDepth, hi], [front + notchDepth, lo], [front, lo]);
    lastCut = lo;
  }
  if (corner) points.push([front, height]);
  if (lastCut > 0) points.push([front, 0]);
  return points.map(([z, y]) => [z, y - height / 2]);
}

/** Seen from the side (z, y) about the profile's middle: the web behind, the flanges pointing forward. */
function golaOutline(profile: "L" | "C"): [number, number][] {
  const { height, depth, wall } = golaSection(profile);
  const [z, y] = [depth / 2, height / 2];
  const bottom: [number, number][] = [
    [z, -y],
    [-z, -y],
    [-z, -y + wall],
    [z - wall, -y + wall],
  ];
  const top: [number, number][] =
    profile === "L"
      ? [[z - wall, y]]
      : [
          [z - wall, y - wall],
          [-z, y - wall],
          [-z, y],
        ];
  return [...bottom, ...top, [z, y]];
}

import type { BlumModel, DrawingNode } from "../../elementDrawing";
import { point } from "../../geometry";
import { drawerFinishColor } from "./drawerFinish";
import { drawerBackSize, drawerBottomSize } from "./kitchenDrawerBoards";

const galleries: Readonly<Record<number, string>> = {
  270: "ZRG.207RSIC",
  300: "ZRG.237RSIC",
  350: "ZRG.287RSIC",
  400: "ZRG.337RSIC",
  450: "ZRG.387RSIC",
  500: "ZRG.437RSIC",
  550: "ZRG.487RSIC",
};

/** Articles whose models are GLB files; all others are VRML. */
const glbArticles = new Set([
  "378M5002IA-L",
  "378M5002IA-R",
  "578.5001M-L",
  "578.5001M-R",
  "ZSF.3502.02",
  "Z30M000S.04",
  "Z30D000SL",
  "ZRG.437RSIC",
]);

export const blumModelUrl = (article: string): string =>
  glbArticles.has(article)
    ? `/hardware/blum/active-glb/${article}.glb`
    : `/hardware/blum/active/${article}.WRL`;

interface AntaroChoice {
  drawerSystem?: string;
  drawerLength?: number;
  drawerColor?: string;
}

/**
 * The Blum Antaro drawer behind a front: bottom, back and metal. Null where that drawer does not
 * exist or does not fit; the caller then draws another one, so that no front slides out alone.
 * `width` is the unit's outer width, `baseY` the front's lower edge.
 */
export function antaroDrawerNodes(
  item: AntaroChoice,
  drawerType: string,
  width: number,
  depth: number,
  baseY: number,
): DrawingNode[] | null {
  const type = (drawerType || "M").toUpperCase();
  const length = item.drawerLength || 500;
  const gallery = galleries[length];
  const front = -depth / 2 - 3.5;
  const rear = front + length;
  const applies =
    (item.drawerSystem || "antaro") === "antaro" &&
    gallery !== undefined &&
    (type === "M" || type === "D") &&
    rear <= depth / 2 - 12;
  if (!applies) return null;

  const deep = type === "D";
  const base = baseY + 24;
  const half = width / 2 - 18;
  const runnerX = Math.max(25, half - 30);
  const sideX = Math.max(25, half - 17);
  const bottom = drawerBottomSize("antaro", width, length);
  const back = drawerBackSize("antaro", width, type);
  const material = { decor: "W960 ST7" };
  const middle = front + length / 2;

  // The bottom starts at the carcass' front edge, and the back stands behind it.
  const nodes: DrawingNode[] = [
    {
      type: "box",
      size: point(bottom.w, 16, bottom.h),
      centre: point(0, base + 8, (bottom.h - depth) / 2),
      material,
      line: "Dno ladice",
    },
    {
      type: "box",
      size: point(back.w, back.h, 16),
      centre: point(0, base + back.h / 2, bottom.h + 8 - depth / 2),
      material,
      line: `Leđa Blum Antaro ${type}`,
    },
  ];
  for (const side of [-1, 1] as const) {
    const hand = side === -1 ? "R" : "L";
    const metal = (
      article: string,
      x: number,
      y: number,
      z: number,
      mirrorX = false,
    ): BlumModel => ({
      type: "blum",
      article,
      datum: point(side * x, base + y, z),
      mirrorX,
      centerOnDatum: true,
      drawerFinish: drawerFinishColor({ drawerColor: item.drawerColor ?? "white" }),
    });
    // "Right" hardware is at -x: the front faces -z.
    nodes.push(
      metal(`378M${length}2IA-${hand}`, runnerX, 42, middle),
      metal(`578.${length}1M-${hand}`, sideX, 10, middle),
      metal("ZSF.3502.02", sideX, 35, front + 17, side === -1),
      metal(deep ? "Z30D000SL" : "Z30M000S.04", runnerX, 62, rear - 22, side === 1),
    );
    if (deep) nodes.push(metal(gallery, runnerX, 153, middle, side === -1));
  }
  return nodes;
}

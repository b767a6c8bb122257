import { type CabinetItem, defaultDecor } from "../shell/projectRecord";
import type { GolaProfile, PanelMaterial } from "./elementDrawing";

export const boardThickness = 18;

export interface BaseSize {
  width: number;
  height: number;
  depth: number;
  legHeight: number;
}

export const isGola = (item: { model?: string }) => (item.model ?? "").startsWith("GOLA_");

/** Size of a base unit without its legs; units behind a GOLA profile are higher. */
export function baseSize(item: Partial<CabinetItem>): BaseSize {
  return {
    width: item.width ?? 600,
    height: item.height ?? (isGola(item) ? 777 : 720),
    depth: item.depth ?? 560,
    legHeight: item.legHeight ?? 100,
  };
}

/** Height and lower edge of doors: beside a GOLA profile they start at the bottom panel's underside. */
export function baseFront(item: Partial<CabinetItem>): { height: number; baseY: number } {
  const { height, legHeight } = baseSize(item);
  return isGola(item)
    ? { height: Math.max(100, height - 32), baseY: legHeight }
    : { height: height - 4, baseY: legHeight + 2 };
}

/** Middle of the fronts' boards: 2 mm of air between carcass and front. */
export const frontCentreZ = (depth: number) => -depth / 2 - 11;

export function corpusDecor(item: CabinetItem): PanelMaterial {
  return { decor: item.corpusMaterial ?? defaultDecor };
}

export function frontDecor(item: CabinetItem): PanelMaterial {
  return { decor: item.frontMaterial ?? defaultDecor, grain: item.frontGrain ?? "vertical" };
}

/** L profile under the worktop. */
export function golaTopProfile(item: CabinetItem): GolaProfile {
  const { width, height, depth, legHeight } = baseSize(item);
  const y = legHeight + height - 24.35;
  return { type: "golaProfile", profile: "L", length: width, y, z: -depth / 2 - 2 };
}

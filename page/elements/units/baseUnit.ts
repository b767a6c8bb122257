import { type CabinetItem, defaultDecor } from "../../shell/project/projectRecord";
import type { GolaProfile, PanelMaterial } from "../elementDrawing";

export const boardThickness = 18;

/** `height` is that of the carcass, without the legs. */
export interface BaseSize {
  width: number;
  height: number;
  depth: number;
  legHeight: number;
}

export const isGola = (item: { model?: string }) => (item.model ?? "").startsWith("GOLA_");

export function baseSize({ width, height, depth, legHeight = 100 }: CabinetItem): BaseSize {
  return { width, height, depth, legHeight };
}

/** Height and lower edge of doors: beside a GOLA profile they start at the bottom panel's underside. */
export function baseFront(item: CabinetItem): { height: number; baseY: number } {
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

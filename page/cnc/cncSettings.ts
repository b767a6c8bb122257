import type { CncItem } from "./cncItem";

export const cncJointOptions = {
  standard: "Lamello + vijak",
  dowel_glue: "Tipl + ljepilo",
  dowel_cam: "Tipl + ekscentar",
} as const;
export type JointMode = keyof typeof cncJointOptions;

const shelfModes = ["single", "adjustable", "raster", "fixed"] as const;
export type ShelfMode = (typeof shelfModes)[number];

/** "mark" leaves only a spot for the screw. */
export type Fixing = "drill" | "mark";

/** Machining choices of one item. Only the hanger changes what is built and cut. */
export interface CncSettings {
  left?: JointMode;
  right?: JointMode;
  shelfMode?: ShelfMode;
  hingeFixing?: Fixing;
  runnerFixing?: Fixing;
  hanger?: "none" | "lama" | "camar807" | "camar806";
  blindSideJoin?: JointMode;
  blindFloorJoin?: JointMode;
  blindFillerJoin?: JointMode;
  solidBackFloorJoin?: JointMode;
  solidBackSideJoin?: JointMode;
}

export type NormalisedCncSettings = CncSettings &
  Required<Pick<CncSettings, "left" | "right" | "shelfMode" | "hanger">>;

export const isJointMode = (mode: unknown): mode is JointMode =>
  typeof mode === "string" && Object.hasOwn(cncJointOptions, mode);

export function normaliseCncSettings(
  item: Pick<CncItem, "cncSettings" | "chestMount">,
): NormalisedCncSettings {
  const stored = item.cncSettings ?? {};
  return {
    ...stored,
    left: isJointMode(stored.left) ? stored.left : "standard",
    right: isJointMode(stored.right) ? stored.right : "standard",
    shelfMode: shelfModes.find((mode) => mode === stored.shelfMode) ?? "single",
    hanger: item.chestMount === "wall" ? "camar807" : stored.hanger || "none",
  };
}

/** The joint of a blind corner's filler: the one chosen for machining, else the one in the element's form. */
export const blindFillerMode = ({ cncSettings, cornerFillerCarcassJoin }: CncItem): JointMode =>
  cncSettings?.blindFillerJoin ??
  (cornerFillerCarcassJoin === "dowel_minifix" ? "dowel_cam" : "standard");

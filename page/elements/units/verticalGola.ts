import type { CabinetItem, GolaKind } from "../../shell/project/projectRecord";
import { board, drawBoard } from "../boards";
import type { BoxPanel, PanelMaterial } from "../elementDrawing";
import type { BaseSize } from "./baseUnit";
import { golaSection } from "./golaSection";

/** Handle-less tall units have an upright profile beside their fronts. "left" is at -x. */
interface VerticalGola {
  left: GolaKind;
  right: GolaKind;
}

type GolaItem = Pick<
  CabinetItem,
  "model" | "verticalGola" | "golaSide" | "golaLeft" | "golaRight" | "ovenHorizontalGola"
>;

export function verticalGolaSides({
  verticalGola = "none",
  golaSide,
  golaLeft,
  golaRight,
}: GolaItem): VerticalGola {
  const common = verticalGola === "mixed" ? "none" : verticalGola;
  return {
    left: golaLeft ?? (golaSide === "right" ? "none" : common),
    right: golaRight ?? (golaSide === "right" || golaSide === "both" ? common : "none"),
  };
}

/** An oven unit whose drawers open behind a profile under the oven. */
export const hasOvenGola = ({ model, ovenHorizontalGola = "none" }: GolaItem): boolean =>
  model === "HIGH_OVEN" && ovenHorizontalGola !== "none";

/** An oven unit with a horizontal profile has no upright one, whatever else is stored. */
export function hasVerticalGola(item: GolaItem): boolean {
  if (hasOvenGola(item)) return false;
  const { left, right } = verticalGolaSides(item);
  return left !== "none" || right !== "none";
}

const reachOf = (kind: GolaKind): number => ({ none: 0, L: 30, C: 47 })[kind];

/** How far an upright profile protrudes on a side; 0 without one. */
export function verticalGolaReach(item: GolaItem, side: -1 | 1): number {
  if (!hasVerticalGola(item)) return 0;
  const { left, right } = verticalGolaSides(item);
  return reachOf(side === 1 ? right : left);
}

const colors: Readonly<Record<string, string>> = { black: "#171918", white: "#f3f2ed" };

/** The upright profiles of a tall unit. They are as long as its sides are high. */
export function verticalGolaNodes(item: CabinetItem, size: BaseSize, length: number): BoxPanel[] {
  if (!hasVerticalGola(item)) return [];
  const { left, right } = verticalGolaSides(item);
  const material: PanelMaterial = {
    color: colors[item.golaColor ?? ""] ?? "#b59a63",
    metalness: 0.82,
    roughness: 0.24,
  };
  return [...profile(left, -1, size, length), ...profile(right, 1, size, length)].map((part) =>
    drawBoard(part, material, { technicalRole: "uprightProfile" }),
  );
}

function profile(
  kind: GolaKind,
  side: -1 | 1,
  { width, height, depth, legHeight }: BaseSize,
  length: number,
) {
  if (kind === "none") return [];
  const { height: faceWidth, depth: wallDepth, wall } = golaSection(kind);
  const outerX = side * (width / 2 + reachOf(kind));
  const innerX = outerX - side * faceWidth;
  const y = legHeight + height / 2;
  const upright = (w: number, d: number, x: number, z: number) =>
    board(w, length, d, x, y, z - depth / 2);
  return [
    upright(faceWidth, wall, (outerX + innerX) / 2, wallDepth - wall / 2),
    upright(wall, wallDepth, innerX + side, wallDepth / 2),
    ...(kind === "C" ? [upright(wall, wallDepth, outerX - side, wallDepth / 2)] : []),
  ];
}

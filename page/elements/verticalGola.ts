import type { CabinetItem, GolaKind } from "../shell/projectRecord";

/** Handle-less tall units have an upright profile beside their fronts. "left" stands at -x. */
export interface VerticalGola {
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
  return {
    left: golaLeft ?? (golaSide === "right" ? "none" : verticalGola),
    right: golaRight ?? (golaSide === "right" || golaSide === "both" ? verticalGola : "none"),
  };
}

/** An oven unit with a horizontal profile has no upright one, whatever else is stored. */
export function hasVerticalGola(item: GolaItem): boolean {
  const { model, ovenHorizontalGola = "none" } = item;
  if (model === "HIGH_OVEN" && ovenHorizontalGola !== "none") return false;
  const { left, right } = verticalGolaSides(item);
  return left !== "none" || right !== "none";
}

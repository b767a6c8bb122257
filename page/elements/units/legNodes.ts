import type { FittedModel } from "../elementDrawing";
import { point } from "../geometry";

/** Four legs under a straight unit; none for a leg height of 0. */
export function legNodes(
  width: number,
  depth: number,
  legHeight: number | undefined,
  frontInset = 75,
): FittedModel[] {
  if (!legHeight) return [];
  const x = width / 2 - 55;
  return [-depth / 2 + frontInset, depth / 2 - 55].flatMap((z) => [
    legModel(-x, z, legHeight),
    legModel(x, z, legHeight),
  ]);
}

/** One leg standing at that point. Some models reach up into the unit to where they are screwed on. */
function legModel(x: number, z: number, legHeight: number): FittedModel {
  const { url, width, height, depth } = legShape(legHeight);
  return {
    type: "model",
    url: `/models/${url}.glb`,
    size: point(width, height, depth),
    centre: point(x, height / 2, z),
  };
}

function legShape(legHeight: number) {
  switch (legHeight) {
    case 20:
      return { url: "50x17", width: 61, height: 28, depth: 50 };
    case 65:
    case 80:
      return { url: `noga-423-h${legHeight}`, width: 60, height: legHeight + 18, depth: 60 };
    default:
      return { url: "cabinet-leg", width: 60, height: legHeight, depth: 60 };
  }
}

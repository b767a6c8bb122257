import type { ItemFields } from "../../../shell/project/projectRecord";
import type { FittedModel } from "../../elementDrawing";
import { type Point3, point } from "../../geometry";

/** Draws a bought element: its catalogue model, stretched to the item's size. */
export function wholeModelNode(
  item: Pick<ItemFields, "width" | "height" | "depth">,
  model: { url: string; width: number; height: number; depth: number } | undefined,
): FittedModel {
  if (!model) throw new Error("Model aparata nije u katalogu.");
  const { width = model.width, height = model.height, depth = model.depth } = item;
  return standingModel(model.url, point(width, height, depth));
}

/** A model file stretched to that size, with the origin in the middle of its underside. */
export function standingModel(url: string, size: Point3): FittedModel {
  return { type: "model", url, size, centre: point(0, size.y / 2, 0) };
}

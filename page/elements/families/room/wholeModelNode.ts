import type { ItemFields } from "../../../shell/project/projectRecord";
import type { FittedModel } from "../../elementDrawing";
import { point } from "../../geometry";

/** Draws a bought element: its catalogue model, stretched to the item's size. */
export function wholeModelNode(
  item: Pick<ItemFields, "width" | "height" | "depth">,
  model: { url: string; width: number; height: number; depth: number } | undefined,
): FittedModel {
  if (!model) throw new Error("Model aparata nije u katalogu.");
  const { width = model.width, height = model.height, depth = model.depth } = item;
  return {
    type: "model",
    url: model.url,
    size: point(width, height, depth),
    centre: point(0, height / 2, 0),
  };
}

/*
 * Turns a parsed element file into an item. The file is normalized, then evaluated for the item's
 * sizes, so one whose formulas don't compute throws here instead of becoming an item.
 */
import type { CustomAssemblyItem, EvaluatedElement } from "./customRecords";
import { evaluatePiecewrightElement } from "./evaluatePiecewrightElement";
import { normalizePiecewrightElement } from "./normalizePiecewrightElement";

/**
 * The sizes are the values of the parameters W, H and D, not measured from the parts.
 */
export const overallSize = ({
  values,
}: EvaluatedElement): Record<"width" | "height" | "depth", number> => ({
  width: values.W,
  height: values.H,
  depth: values.D,
});

/** The item for a parsed element file; the caller gives it its id and place. */
export function customAssemblyFromFile(
  file: unknown,
): Omit<CustomAssemblyItem, "id"> & { name: string } {
  const piecewright = normalizePiecewrightElement(file);
  if (piecewright.parts.length === 0) throw new Error("Element ne sadrži dijelove.");
  return {
    type: "customAssembly",
    name: piecewright.name,
    ...overallSize(evaluatePiecewrightElement(piecewright)),
    piecewright,
    modelParameters: {},
    x: 0,
    y: 0,
    z: 0,
    rotation: 0,
  };
}

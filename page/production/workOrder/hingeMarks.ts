import type { jsPDF } from "jspdf";
import type { CabinetItem, ProjectItem, Side } from "../../shell/project/projectRecord";
import type { ElementSizes } from "../models/modelRecords";
import type { WireframePlacement } from "../pdf/drawProjectedWireframe";
import { setFont, setPen } from "../pdf/paper";

type DoorFields = Pick<CabinetItem, "model" | "frontStyle" | "doorCount" | "opening">;

/** Schematic marks for the cups of the hinges; the fittings table has their real number. */
export function drawHingeMarks(
  document: jsPDF,
  { left, top, width, height }: WireframePlacement,
  item: ProjectItem,
  sizes: ElementSizes,
): void {
  const shares = sizes.height > 1300 ? [0.2, 0.5, 0.8] : [0.24, 0.76];
  const heights = shares.map((share) => top + share * height);
  setPen(document, 0.18);
  setFont(document, 5.2, "bold");
  for (const side of hingeSides(item)) {
    const x = left + (side === "left" ? 0.12 : 0.88) * width;
    for (const y of heights) document.circle(x, y, 1.8);
    document.text("Ø35/13", x + (side === "left" ? 3.2 : -3.2), heights[0] - 2.6, { align: side });
  }
}

export function hingeSides({ model = "", frontStyle, doorCount = 0, opening }: DoorFields): Side[] {
  const hasDoors = doorCount > 0 || /DOOR|UPPER|WARDROBE|FRIDGE|PANTRY|CORNER|SINK/i.test(model);
  if (frontStyle === "none" || !hasDoors || /DRAWER|DISHWASHER|PLINTH|WORKTOP/i.test(model))
    return [];
  if (doorCount >= 2) return ["left", "right"];
  return [opening === "right" ? "right" : "left"];
}

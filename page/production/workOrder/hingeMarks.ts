import type { jsPDF } from "jspdf";
import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import type { HungDoor } from "../models/modelRecords";
import type { WireframePlacement } from "../pdf/drawProjectedWireframe";
import { setFont, setPen } from "../pdf/paper";

/** Schematic marks for the cups of the hinges; the fittings table has their real number. */
export function drawHingeMarks(
  document: jsPDF,
  { toPaper }: WireframePlacement,
  doors: readonly HungDoor[],
): void {
  setPen(document, 0.18);
  setFont(document, 5.2, "bold");
  for (const { middle, cups } of doors) {
    const marks = cups.map(toPaper);
    for (const { x, y } of marks) document.circle(x, y, 1.8);
    // The label lies on the door.
    const [{ x, y }] = marks;
    const isLeft = x < toPaper(middle).x;
    document.text("Ø35/13", x + (isLeft ? 3.2 : -3.2), y - 2.6, {
      align: isLeft ? "left" : "right",
    });
  }
}

type DoorFields = Pick<CabinetItem, "model" | "frontStyle" | "doorCount" | "liftSystem">;

export function hasHingeMarks(item: ProjectItem): boolean {
  const { model = "", frontStyle, doorCount = 0, liftSystem = "HKS" } = item as DoorFields;
  const hasDoors = doorCount > 0 || /DOOR|UPPER|WARDROBE|FRIDGE|PANTRY|CORNER|SINK/i.test(model);
  // Most lift fittings hold a flap without hinges.
  const isLifted = model.endsWith("UPPER_FLAP") && !/^(XS|HF)$/.test(liftSystem);
  const hasOther = /DRAWER|DISHWASHER|PLINTH|WORKTOP/i.test(model);
  return hasDoors && frontStyle !== "none" && !isLifted && !hasOther;
}

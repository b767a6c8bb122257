import { isCorner90 } from "../../cncItem";
import { onFace } from "../../partBox";
import { unverified } from "../cncMarker";
import type { PreviewRun } from "../previewRun";

/** The cut that makes an L of a blank. Its marker lies at the corner of the notch. */
export function addNotchOutlines({ item, boxes, markers }: PreviewRun): void {
  if (!isCorner90(item)) return;
  for (const panel of boxes) {
    const { armEnds, min, max, size } = panel;
    if (!armEnds) continue;
    const [width, depth] = [armEnds.x - min.x, max.z - armEnds.z];
    markers.push({
      position: onFace(panel, ["y", 1], armEnds, 0.9).position,
      look: { figure: "notch", width, depth },
      operation: {
        type: "L_NOTCH",
        partName: panel.name,
        blankWidth: size.x,
        blankDepth: size.z,
        notchWidth: width,
        notchDepth: depth,
        previewOnly: true,
        ...unverified,
      },
    });
  }
}

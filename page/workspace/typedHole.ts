import type { CutPoint, PanelCut } from "../elements/cuts/panelCutRecords";
import { readNumber } from "../shell/numbers";

/** A round hole about its picked centre, from the typed diameter. */
export function typedCircle({ x, z, thin }: CutPoint, text: string): PanelCut {
  const [diameter] = readSizes(text, 1);
  return { x, y: z, thin, r: diameter / 2 };
}

/** A rectangular hole from "length:width". It reaches from its picked corner towards the second point. */
export function typedRectangle(corner: CutPoint, towards: CutPoint, text: string): PanelCut {
  const [w, h] = readSizes(text, 2);
  const centre = (axis: "x" | "z", size: number) =>
    corner[axis] + (towards[axis] < corner[axis] ? -size : size) / 2;
  return { kind: "rectangle", x: centre("x", w), y: centre("z", h), thin: corner.thin, w, h };
}

function readSizes(text: string, count: number): number[] {
  const sizes = text.split(":").map(readNumber);
  if (sizes.length !== count || !sizes.every((size) => size > 0)) {
    throw new Error("Upiši pozitivne dimenzije u milimetrima.");
  }
  return sizes;
}

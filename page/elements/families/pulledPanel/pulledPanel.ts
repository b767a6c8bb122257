/*
 * Draws a pulled panel as one solid on the floor plane, with its cut applied and any marked
 * contour as a line above it. The shape module does the geometry and drops unreadable cuts, so the
 * drawing only converts points to the form that nodes take.
 */
import { type FieldChecks, is } from "../../../shell/valueChecks";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import type { ElementFamily } from "../../elementFamily";
import { type PlanPoint, point } from "../../geometry";
import { storedBody } from "../../storedFields";
import type { PulledPanelItem } from "./pulledPanelRecord";
import { contourPath, isContour, pulledShape } from "./pulledShape";

/** A panel pulled from a floor sketch. It has no material, so it stays out of every list. */
export const pulledPanel = {
  type: "pulledPanel",
  hasNoTemplate: true,
  isMeasured: true,
  stored: {
    ...storedBody,
    profile: is.oneOf("rectangle", "circle"),
  } satisfies FieldChecks<PulledPanelItem>,
  panels: pulledPanelDrawing,
  parts: () => null,
} satisfies ElementFamily<PulledPanelItem>;

export const sketchSolid = { color: "#78a797", roughness: 0.8 } as const;

const asPairs = (points: readonly PlanPoint[]) => points.map(({ x, z }) => [x, z] as const);

function pulledPanelDrawing(item: PulledPanelItem): ElementDrawing {
  const { outline, holes } = pulledShape(item);
  const nodes: DrawingNode[] = [
    {
      type: "shape",
      plane: "floor",
      outline: asPairs(outline),
      holes: holes.map(asPairs),
      thickness: item.height,
      from: 0,
      material: sketchSolid,
      untagged: true,
    },
  ];
  if (isContour(item.cncContour)) {
    // The line floats 0.2 above the upper face, at 18.2 for a panel of 18, because at the same
    // height it would coincide with the surface and could flicker or vanish.
    const points = contourPath(item.cncContour).map(({ x, z }) => point(x, item.height + 0.2, z));
    nodes.push({ type: "line", points, color: "#a32820" });
  }
  return { nodes };
}

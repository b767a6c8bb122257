import type { PlanPoint } from "../geometry";

const circlePoints = 128;

/** The uncut outline of a panel that was pulled from a floor sketch, about its middle. */
export function pulledPanelOutline(panel: {
  profile?: string;
  width: number;
  depth: number;
}): PlanPoint[] {
  const [x, z] = [panel.width / 2, panel.depth / 2];
  if (panel.profile === "circle") {
    return Array.from({ length: circlePoints }, (_, index) => {
      const angleRad = (2 * Math.PI * index) / circlePoints;
      return { x: x * Math.cos(angleRad), z: x * Math.sin(angleRad) };
    });
  }
  return [
    { x: -x, z: -z },
    { x, z: -z },
    { x, z },
    { x: -x, z },
  ];
}

import type { PlanPoint } from "../elements/geometry";

/** The tools that draw on the floor, by the ids of their buttons, each with its first hint. */
export const floorTools = {
  drawLine: "Odaberi početnu točku na podu.",
  drawRectangle: "Odaberi početnu točku na podu.",
  drawCircle: "Odaberi središte kružnice.",
  drawPull: "Klikni unutar pravokutnika ili kružnice.",
  wallDraw: "Odaberi početnu točku na podu.",
};

/** The tools that mark a contour on a pulled panel. */
export const contourTools = {
  cncRoundHole: "Klikni središte na plohi ploče.",
  cncSquareHole: "Klikni kut na plohi ploče i povuci u smjeru pravokutnika.",
  cncStraightCut: "Klikni početnu točku crte na ploči.",
  cncRadiusCut: "Klikni početak luka uz rub ploče.",
  cncRadiusCutThree: "Klikni početak luka uz rub ploče.",
};

export type DrawingKind = keyof typeof floorTools | keyof typeof contourTools;

/** The drawing tool in progress. Its points lie on the floor, or in the plan of its panel. */
export interface DrawingTool {
  kind: DrawingKind;
  panelId?: string;
  a?: PlanPoint;
  b?: PlanPoint;
}

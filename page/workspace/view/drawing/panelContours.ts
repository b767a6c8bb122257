/*
 * Cuts pulled panels in two stages. A hole or a cut path is first stored on the panel as its
 * marked contour; applying it asks which part goes and turns the mark into the panel's cut. The
 * cut tools collect their points on the tool over several presses, and the geometry helpers turn
 * those points into a path across the outline. Dialogs go through `answerOf`, which ends the tool
 * and drops answers given after a change of project.
 */
import { arcThroughPoints } from "../../../elements/cuts/arcs";
import {
  closestPointOnOutline,
  lineCutEnds,
  type OutlineSplit,
  splitOutlineByPath,
} from "../../../elements/cuts/splitOutline";
import { arcsInside } from "../../../elements/families/pulledPanel/arcsInside";
import type {
  HoleContour,
  PanelContour,
  PulledPanelItem,
} from "../../../elements/families/pulledPanel/pulledPanelRecord";
import {
  isContour,
  isHoleInside,
  pulledPanelOutline,
} from "../../../elements/families/pulledPanel/pulledShape";
import { type PlanPoint, planDistance } from "../../../elements/geometry";
import { showHint } from "../../../shell/view/messageLine";
import { askChoice } from "../../../shell/view/smallDialog";
import type { DrawingTool } from "../../drawingTool";
import { switchTool } from "../activeTool";
import { selectedItem } from "../itemPoints";
import { commitEdit } from "../refreshWorkspace";
import { answerOf, promptMillimetres } from "./drawingPrompts";

/**
 * Callers compute and check the contour first, so an error they throw leaves the earlier mark
 * untouched. A new mark replaces the old one.
 */
function markContour(panel: PulledPanelItem, contour: PanelContour, hint: string) {
  switchTool(null);
  panel.cncContour = contour;
  commitEdit();
  showHint(hint);
}

export function applyPanelContour(panel: PulledPanelItem, hole: HoleContour): void {
  if (!isHoleInside(panel, hole)) throw new Error("CNC kontura mora cijela biti unutar ploče.");
  markContour(panel, hole, "Kontura je označena. Klikni ODREŽI.");
}

/** One press of a cut tool. After an error the tool keeps its points, so another end can be pressed. */
export async function stepPanelCut(
  tool: DrawingTool,
  panel: PulledPanelItem,
  point: PlanPoint,
): Promise<void> {
  const { kind, a, b } = tool;
  const outline = pulledPanelOutline(panel);
  const isStraight = kind === "cncStraightCut";
  // Arc ends are moved onto the outline. A straight cut keeps the points as pressed, and
  // `lineCutEnds` works out its ends from them.
  const onEdge = closestPointOnOutline(outline, point).point;
  // A null cut, as after a cancelled radius prompt, marks nothing.
  const mark = (cut: OutlineSplit | null) =>
    cut && markContour(panel, cut, "Rez je označen na ploči. Klikni ODREŽI.");
  if (!a) {
    tool.a = isStraight ? point : onEdge;
    showHint(isStraight ? "Klikni krajnju točku." : "Klikni krajnju točku uz rub ploče.");
  } else if (isStraight) {
    mark(splitOutlineByPath(outline, lineCutEnds(outline, a, point)));
  } else if (b) {
    // `b` is set only by the three-point tool, so this is its third press: `a` and `b` are the
    // ends, and the unsnapped point lies between them.
    mark(splitOutlineByPath(outline, arcThroughPoints(a, point, b)));
  } else if (planDistance(onEdge, a) < 1e-6) {
    // Two different presses can snap to the same spot of the edge, so the snapped points are
    // compared, with a tolerance for rounding.
    throw new Error("Odaberi različite krajeve luka.");
  } else if (kind === "cncRadiusCutThree") {
    tool.b = onEdge;
    showHint("Klikni točku kroz koju luk treba proći.");
  } else {
    mark(await askRadiusCut(outline, a, onEdge));
  }
}

async function askRadiusCut(outline: PlanPoint[], start: PlanPoint, end: PlanPoint) {
  const lengths = await promptMillimetres({ name: "radius", label: "Radijus reza" });
  if (!lengths) return null;
  const { left, right } = arcsInside(outline, start, end, lengths[0]);
  // The side is asked for only when both arcs are available; a single one is taken at once.
  if (!left || !right) return left ?? right;
  // The project is checked again, because it may change during this second dialog too.
  return answerOf(() =>
    askChoice("Na koju stranu crte ide luk, gledano od početka prema kraju?", [
      [left, "Lijevo"],
      [right, "Desno"],
    ]),
  );
}

/** "ODREŽI": cuts the selected panel along its marked contour. */
export async function applyContourCut(): Promise<void> {
  const panel = selectedItem();
  if (panel?.type !== "pulledPanel" || !isContour(panel.cncContour)) {
    throw new Error("Prvo nacrtaj konturu na označenoj ploči.");
  }
  const contour = panel.cncContour;
  // A contour with a `path` divides the panel in two, so the answers are named by size; a hole has
  // an inner and an outer part.
  const isCut = "path" in contour;
  const remove = await answerOf(() =>
    askChoice<"inside" | "outside">("Koji dio ploče želiš odrezati?", [
      ["inside", isCut ? "Manji dio" : "Unutarnji dio"],
      ["outside", isCut ? "Veći dio" : "Vanjski dio"],
    ]),
  );
  // Without an answer the contour stays marked, so the cut can be tried again.
  if (!remove) return;
  // An earlier cut is replaced. Deleting the mark keeps the same contour from being applied a
  // second time.
  panel.cncCut = { remove, contour };
  delete panel.cncContour;
  commitEdit();
  showHint("Rez je primijenjen na 3D ploču.");
}

import type { ProjectItem, ProjectRecord } from "../../shell/project/projectRecord";
import type { ElementPartList } from "../partListRecords";

/** Wall units, which hang over the worktop, and the double bottom that runs under a row of them. */

type Unit = Pick<ProjectItem, "type" | "model">;

export function isUpperUnit({ type, model = "" }: Unit): boolean {
  return type === "cabinet" && /^(GOLA_)?UPPER/.test(model);
}

/** Front face of a wall unit's fronts. */
export const upperFrontZ = (bodyDepth: number): number => -Math.max(1, bodyDepth) / 2 - 20;

/** How far a wall unit reaches to the front and the rear in its own frame, fronts included. */
export function upperDepthSpan(unitDepth = 350): {
  depth: number;
  bodyDepth: number;
  front: number;
  rear: number;
  center: number;
} {
  const depth = Math.max(100, unitDepth || 350);
  const bodyDepth = Math.max(100, depth - 20);
  const front = upperFrontZ(bodyDepth);
  return { depth, bodyDepth, front, rear: front + depth, center: front + depth / 2 };
}

/** By how much a wall unit's body shrinks above the project's double bottom; 0 for all others. */
function doubleBottomThicknessFor(item: Unit, project: ProjectRecord): number {
  if (!isUpperUnit(item) || item.model?.startsWith("GOLA_")) return 0;
  const doubleBottom = project.items.find(({ type }) => type === "doubleBottom");
  if (doubleBottom?.type !== "doubleBottom") return 0;
  return Math.max(1, doubleBottom.thickness || 18);
}

/** How much higher the body of a wall unit begins than its lower edge: it stands on the double bottom. */
export function extraFloorOf(item: Unit & { height?: number }, project: ProjectRecord): number {
  const room = Math.max(0, (item.height ?? 0) - 100);
  return Math.min(doubleBottomThicknessFor(item, project), room);
}

/** Sides and backs of a wall unit that stand on the double bottom. */
export function shortenForDoubleBottom(list: ElementPartList, extraFloor: number): ElementPartList {
  if (extraFloor === 0) return list;
  const parts = list.parts.map((line) => {
    const { group, name } = line;
    const stands =
      group === "Leđa" ||
      /^Leđa|Puna leđa/.test(name) ||
      (group === "Korpus" && name.startsWith("Bočna stranica"));
    return stands ? { ...line, h: Math.max(1, line.h - extraFloor) } : line;
  });
  return { ...list, parts };
}

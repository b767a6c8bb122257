import { isRecord } from "../../shell/isRecord";
import type { Axis, PlanPoint } from "../geometry";

/**
 * A cut in a thin rectangular part, in the part's own frame. It applies only while the part is thin
 * along `thin`. Stored holes call the face's second coordinate `y`, stored line points call it `z`.
 */
export type PanelCut = (Hole | LineCut) & { thin: Axis };

export type Hole =
  | { kind?: undefined; x: number; y: number; r: number }
  | { kind: "rectangle"; x: number; y: number; w: number; h: number };

export interface CutPoint extends PlanPoint {
  thin: Axis;
}

export interface LineCut {
  kind: "line";
  start: CutPoint;
  end: CutPoint;
  remove: "smaller" | "larger";
}

/** The cuts of a stored list. An unreadable entry is skipped, so that its part is still drawn. */
export const readPanelCuts = (stored: unknown): PanelCut[] =>
  Array.isArray(stored) ? stored.filter(isPanelCut) : [];

const hasNumbers = (record: unknown, ...names: string[]) =>
  isRecord(record) && names.every((name) => Number.isFinite(record[name]));

function isPanelCut(cut: unknown): cut is PanelCut {
  if (!isRecord(cut)) return false;
  if (cut.kind === "line") return hasNumbers(cut.start, "x", "z") && hasNumbers(cut.end, "x", "z");
  if (cut.kind === "rectangle") return hasNumbers(cut, "x", "y", "w", "h");
  return cut.kind === undefined && hasNumbers(cut, "x", "y", "r");
}

import type { ItemFields } from "../../../shell/project/projectRecord";
import type { OutlineSplit } from "../../cuts/splitOutline";
import type { PlanPoint } from "../../geometry";

/** Contours lie in the panel's own plan: the origin is its centre, x runs across its width. */
export type HoleContour = { a: PlanPoint; radius: number } | { a: PlanPoint; b: PlanPoint };

export type PanelContour = HoleContour | OutlineSplit;

export interface PanelContourCut {
  /** "inside" removes the hole, or the smaller region of a cut. */
  remove: "inside" | "outside";
  contour: PanelContour;
}

/** A free panel made from a floor sketch. Its `height` is its thickness. */
export interface PulledPanelItem extends ItemFields {
  type: "pulledPanel";
  profile: "rectangle" | "circle";
  width: number;
  height: number;
  depth: number;
  /** Marked on the panel and not cut yet. */
  cncContour?: PanelContour;
  cncCut?: PanelContourCut;
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    pulledPanel: PulledPanelItem;
  }
}

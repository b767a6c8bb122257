import type { ItemFields } from "../../../shell/project/projectRecord";
import type { PlanPoint } from "../../geometry";

/** Contours lie in the panel's own plan: the origin is its centre, x runs across its width. */
export type HoleContour = { a: PlanPoint; radius: number } | { a: PlanPoint; b: PlanPoint };

export interface CutContour {
  /** From one point of the panel's edge to another. */
  path: PlanPoint[];
  /** The outlines on either side of the path, the smaller one first. */
  regions: [PlanPoint[], PlanPoint[]];
}

export type PanelContour = HoleContour | CutContour;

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

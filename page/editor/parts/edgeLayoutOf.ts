/*
 * Describes a thin panel's edges for editing: its two directions, tapes and cuts, together with
 * the item and key under which changes are stored. Both editing functions merge their change into
 * that override through changeOverride. They leave the layout itself as it was, so it must be
 * built again before the next edit can see the new tapes or cuts.
 */
import { type PanelCut, readPanelCuts } from "../../elements/cuts/panelCutRecords";
import { thinPanelFrame } from "../../elements/cuts/panelCuts";
import type { ElementContext } from "../../elements/elementFamily";
import { point } from "../../elements/geometry";
import type { EdgeSlot } from "../../elements/partListRecords";
import { expandedElementParts } from "../../elements/parts/expandedParts";
import {
  overrideKeyOf,
  partOverrideOf,
  setPartOverride,
} from "../../elements/parts/partOverrideRecords";
import { changedLine, cutAxes } from "../../elements/parts/partOverrides";
import type { PartTag } from "../../elements/parts/partTags";
import { splitEdgeTapes } from "../../elements/parts/splitEdgeTapes";
import { partGrainAxes } from "../../hardware/partText";
import type { PartOverride, ProjectItem } from "../../shell/project/projectRecord";
import { type EdgeLayout, tapeKind } from "../../workspace/edgeLayout";

/** An edge layout with the record that its changes go into. */
export interface StoredEdgeLayout extends EdgeLayout {
  item: ProjectItem;
  overrideKey: string;
}

const meshAxis = { w: "x", h: "y", d: "z" } as const;

/** Null for a part that is in no list or is no thin panel: it has neither tapes nor cuts. */
export function edgeLayoutOf(
  item: ProjectItem,
  part: PartTag,
  context: ElementContext,
): StoredEdgeLayout | null {
  const { partBase: base, partCalculationIndex } = part;
  const piece = expandedElementParts(item, context)[partCalculationIndex];
  // The box starts at the origin, so only the part's sizes decide whether it is thin, not its
  // place.
  const isThin = thinPanelFrame({ min: point(0, 0, 0), max: point(base.w, base.h, base.d) });
  if (!piece || !isThin) return null;

  const axes = cutAxes(piece, base);
  // The axis named by the grain comes first. If the piece's w lies along the depth and its h along
  // the height, a first axis of "w" gives z and then y.
  const [first, second] =
    partGrainAxes(piece).firstAxis === "w" ? [axes.w, axes.h] : [axes.h, axes.w];
  const override = partOverrideOf(item, part);
  // Only some item types have this field, hence the `in` check. With a slope, `holes` is null,
  // which differs from an empty list of cuts.
  const isSloped = "wardrobeSlope" in item && Boolean(item.wardrobeSlope);
  return {
    item,
    overrideKey: overrideKeyOf(item, part),
    first: meshAxis[first],
    second: meshAxis[second],
    tapes: splitEdgeTapes(changedLine(piece, override, base)),
    holes: isSloped ? null : readPanelCuts(override.fxHoles),
  };
}

/** ABS, melamine, none, and ABS again. Returns the edge's new tape. */
export function cycleEdgeTape(layout: StoredEdgeLayout, slot: EdgeSlot): string {
  const kind = tapeKind(layout.tapes[slot]);
  const tape = kind ? { ABS: "MEL 0,4", MEL: "" }[kind] : "ABS 1";
  // The whole set of tapes is stored, so the other three edges also become fixed in the override
  // as they are shown now.
  changeOverride(layout, () => ({ edgeTapes: { ...layout.tapes, [slot]: tape } }));
  return tape;
}

export function addFxHole(layout: StoredEdgeLayout, cut: PanelCut): void {
  // The stored list is extended, not `layout.holes`, which lacks the unreadable entries.
  changeOverride(layout, ({ fxHoles }) => ({
    fxHoles: [...(Array.isArray(fxHoles) ? fxHoles : []), cut],
  }));
}

function changeOverride(
  { item, overrideKey }: StoredEdgeLayout,
  change: (stored: PartOverride) => PartOverride,
): void {
  // Spreading the stored record first keeps its sizes, anchors and other entries; a part without
  // an override starts from an empty one.
  const stored = item.partOverrides?.[overrideKey] ?? {};
  setPartOverride(item, overrideKey, { ...stored, ...change(stored) });
}

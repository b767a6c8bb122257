import type { PanelCut } from "../elements/cuts/panelCutRecords";
import type { Axis } from "../elements/geometry";
import type { EdgeTapeSlots } from "../elements/partListRecords";

/** The data that the element viewer needs to show and change the edges and cuts of one part. */
export interface EdgeLayout {
  /** The part's own axes along its piece's first measure (the grain) and its second. */
  first: Axis;
  second: Axis;
  tapes: EdgeTapeSlots;
  /** Null when the part may not be cut. */
  holes: PanelCut[] | null;
}

export function tapeKind(tape: string): "ABS" | "MEL" | null {
  if (/^ABS\b/i.test(tape)) return "ABS";
  return /^MEL/i.test(tape) ? "MEL" : null;
}

import { edgeSlots } from "../../elements/partListRecords";
import type { MaterialGroup } from "./cuttingRecords";
import { optimizerGroupKey } from "./exclusions";

/**
 * Equal texts mean that the same pieces are cut from the same sheets. Takes single copies, so that a
 * piece left out since the last run counts as a change.
 */
export function piecesFingerprint(groups: readonly MaterialGroup[]): string {
  return JSON.stringify(
    groups.map((group) => [
      optimizerGroupKey(group),
      group.parts.map(({ id, copy, first, second, edgeTape, edgeLengths }) => [
        id,
        copy,
        first,
        second,
        edgeSlots.map((slot) => edgeTape[slot]),
        edgeLengths ?? 0,
      ]),
    ]),
  );
}

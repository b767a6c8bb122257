/*
 * Walks over all placed pieces and their edge slots and adds up the metres per tape name.
 */
import { edgeSlots } from "../../elements/partListRecords";
import type { OptimizedGroup } from "../../production/cutting/cuttingRecords";
import type { EdgeTapeTotal } from "../../production/cutting/optimizerRecords";

/** Metres of each tape on the pieces of a layout; only ABS and melamine tapes are banded here. */
export function sumEdgeTapes(groups: readonly OptimizedGroup[]): EdgeTapeTotal[] {
  const totals = new Map<string, EdgeTapeTotal>();
  const placements = groups.flatMap(({ result }) => result.sheets).flatMap((s) => s.placements);
  for (const { edgeTape, edgeLengths, first, second } of placements) {
    for (const slot of edgeSlots) {
      const name = edgeTape[slot]?.trim() ?? "";
      const family = (["ABS", "MEL"] as const).find((word) =>
        new RegExp(`^${word}\\b`, "i").test(name),
      );
      // A length given for the slot wins over the piece's size, even when it is 0, and then the
      // edge is skipped below.
      const length = edgeLengths?.[slot] ?? (slot.startsWith("Prva") ? first : second);
      if (!family || !(length > 0)) continue;
      // Spellings that differ only in capitals share one total, which keeps the name that was met
      // first.
      const key = name.toLocaleUpperCase("hr");
      const total = totals.get(key) ?? { name, family, metres: 0 };
      total.metres += length / 1000;
      totals.set(key, total);
    }
  }
  return [...totals.values()].sort(
    (a, b) => a.family.localeCompare(b.family) || a.name.localeCompare(b.name, "hr"),
  );
}

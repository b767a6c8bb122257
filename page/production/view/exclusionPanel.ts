/*
 * Builds the checkboxes for materials and for single excluded pieces. A tick writes straight into
 * the preferences passed in and then calls changed(); the panel doesn't redraw itself, so the
 * caller has to build it again.
 */
import { el } from "../../shell/view/dom";
import type { MaterialGroup } from "../cutting/cuttingRecords";
import {
  excludedCopies,
  includePiece,
  optimizerGroupKey,
  setGroupExcluded,
} from "../cutting/exclusions";
import type { OptimizerPrefs } from "../cutting/optimizerRecords";

/** Which materials are laid out, and which single pieces are not; `changed` follows every tick. */
export function exclusionPanel(
  groups: readonly MaterialGroup[],
  prefs: OptimizerPrefs,
  changed: () => void,
): HTMLElement[] {
  if (groups.length === 0) return [];
  const checkbox = (label: string, checked: boolean, change: (isTicked: boolean) => void) => {
    const input = el("input", { type: "checkbox", checked });
    input.addEventListener("change", () => {
      // The preferences must change first, since changed() may start a run that reads them.
      change(input.checked);
      changed();
    });
    return el("label", { className: "check" }, input, label);
  };
  const excluded = excludedCopies(groups, prefs);
  return [
    el("b", {}, "Optimizacija po materijalu"),
    ...groups.map((group) => {
      const key = optimizerGroupKey(group);
      // The preferences list what is left out, so a material that is new to the project starts
      // ticked.
      const isIncluded = !prefs.disabledGroups.includes(key);
      return checkbox(group.material, isIncluded, (isTicked) =>
        setGroupExcluded(prefs, key, !isTicked),
      );
    }),
    el(
      "details",
      { open: excluded.length > 0 },
      el("summary", {}, `Isključeni komadi (${excluded.length})`),
      ...excluded.map(({ name, first, second, optimizerKey }) =>
        checkbox(`${name} ${first} × ${second}`, false, () => includePiece(prefs, optimizerKey!)),
      ),
    ),
  ];
}

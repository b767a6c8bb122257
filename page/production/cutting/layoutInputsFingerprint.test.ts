/*
 * Builds small projects and compares their fingerprints as texts: equal while the inputs of split
 * boards stay the same, different when one of them changes, and null when no board is split.
 */
import { expect, test } from "vitest";
import { sampleRoom, unitAt } from "../../../tests/samples/sampleKitchen";
import { familyOf } from "../../elements/families";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { layoutInputsFingerprint } from "./layoutInputsFingerprint";

test("boards are split anew when trim, grain lock or sheet change, not for moved units", () => {
  const plinth = { id: "p", type: "plinth", material: "U702 ST9" } as const;
  const fingerprint = (
    trim = 10,
    locked: string[] = [],
    items: ProjectItem[] = [unitAt("A", 500), plinth],
  ) => {
    const grainLocks = Object.fromEntries(locked.map((material) => [material, true]));
    const optimizerPrefs = { disabledGroups: [], excludedPieces: [], grainLocks };
    const context = {
      project: { ...sampleRoom(items), optimizerPrefs },
      optimizerTrim: trim,
      familyOf,
      // The fingerprint reads the locks from the project's `optimizerPrefs`, so this answer
      // doesn't affect it.
      isGrainLocked: () => false,
    };
    return layoutInputsFingerprint(context);
  };
  const before = fingerprint();
  // Just the plinth enters the text, so the unit's place doesn't matter.
  expect(fingerprint(10, [], [unitAt("A", 900), plinth])).toBe(before);
  expect(fingerprint(12)).not.toBe(before);
  expect(fingerprint(10, ["U702 ST9 18 mm"])).not.toBe(before);
  expect(
    fingerprint(10, [], [unitAt("A", 500), { ...plinth, material: "CONTY · 103 FS01" }]),
  ).not.toBe(before);
  // The plinth was the only split board, so without it there is nothing to compare.
  expect(fingerprint(10, [], [unitAt("A", 500)])).toBeNull();
});

/*
 * Checks that a project's own choice for a material goes before the wood default, which still
 * decides for materials without an entry.
 */
import { expect, test } from "vitest";
import { isGrainLocked } from "./isGrainLocked";

const [oak, ash, white] = ["H1145 ST10 18 mm", "H1298 ST22 18 mm", "W960 ST7 18 mm"];

for (const [what, grainLocks, kept] of [
  ["in a new project", undefined, [oak, ash]],
  ["without the wood that may turn in this one", { [oak]: false }, [ash]],
  ["with a plain decor that may not", { [white]: true }, [oak, ash, white]],
  // Ash came into the project after the choice.
  ["when all were chosen before", { [oak]: false, [white]: false }, [ash]],
] as const) {
  // A stored false counts, since `??` passes over null and undefined only: oak drops out while
  // ash, without an entry, stays.
  test(`woods keep their grain ${what}`, () => {
    const optimizerPrefs = { disabledGroups: [], excludedPieces: [], grainLocks };
    const isKept = (material: string) => isGrainLocked({ optimizerPrefs }, material);
    expect([oak, ash, white].filter(isKept)).toEqual(kept);
  });
}

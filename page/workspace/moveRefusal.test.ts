/*
 * Checks that `moveRefusal` gives a message just for items bound to others, and that `dragRefusal`
 * also gives one for an automatic worktop.
 */
import { expect, test } from "vitest";
import type { ProjectItem } from "../shell/project/projectRecord";
import { dragRefusal, moveRefusal } from "./moveRefusal";

test.each([
  [{ type: "doubleBottom" }, true],
  [{ type: "slidingDoors" }, true],
  [{ type: "singlePanel", chestPanel: "top" }, true],
  [{ type: "singlePanel" }, false],
  [{ type: "plinth", autoLayout: true }, false], // it leaves its layout instead
  [{ type: "worktop", autoLayout: false }, false],
])("moving %o is refused: %s", (fields, isRefused) => {
  expect(moveRefusal({ id: "a", ...fields } as ProjectItem) !== null).toBe(isRefused);
});

test("an automatic worktop isn't dragged, the user's own is", () => {
  // It has no `autoLayout` field and still counts as automatic; `false` below makes it the user's
  // own.
  const worktop = { id: "a", type: "worktop", name: "Radna ploča" } as ProjectItem;
  expect(dragRefusal(worktop)).toContain("„Radna ploča” prati elemente");
  expect(dragRefusal({ ...worktop, autoLayout: false } as ProjectItem)).toBeNull();
});

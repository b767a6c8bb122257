import { expect, test } from "vitest";
import type { ProjectItem } from "../shell/project/projectRecord";
import { moveRefusal } from "./moveRefusal";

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

import { expect, test } from "vitest";
import { hingeSides } from "./hingeMarks";

test.each([
  [{ model: "WARDROBE_LOWER", doorCount: 2 }, ["left", "right"]],
  [{ model: "DOOR", doorCount: 1, opening: "right" }, ["right"]],
  [{ model: "HIGH_PANTRY" }, ["left"]],
  [{ model: "DOOR", frontStyle: "none" }, []],
  [{ model: "WARDROBE_LOWER_DRAWERS", doorCount: 2 }, []],
  [{ model: "D3L" }, []],
] as const)("%j has hinge marks on %j", (item, sides) => {
  expect(hingeSides(item)).toEqual(sides);
});

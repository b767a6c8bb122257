/*
 * Checks the number, order and places of the holes for each lift system and side height.
 */
import { expect, test } from "vitest";
import { liftFittingHoles } from "./liftFittingHoles";

// An empty list expects no holes at all, as for XS in a side of 170 mm.
test.each([
  ["XS", 400, ["37/155", "37/187"]],
  ["XS", 170, []],
  ["HKS", 400, ["37/74", "101/74"]],
  ["HK", 400, ["37/54", "69/54", "133/54", "165/54"]],
  ["HK", 601, []],
  ["HF", 500, ["37/140", "229/140"]],
  ["HF", 550, ["37/126", "229/126"]],
  ["HL", 500, []],
])("%s in a side %s mm high, from the front/from the top", (system, sideHeight, places) => {
  const holes = liftFittingHoles({ system, sideHeight });
  expect(holes.map(({ fromFront, fromTop }) => `${fromFront}/${fromTop}`)).toEqual(places);
});

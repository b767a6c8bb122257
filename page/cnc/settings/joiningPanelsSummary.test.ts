/*
 * Checks the joint texts of sample elements from their machined models: joint lengths, connector
 * positions after clashing holes are dropped, and the message given when no carcass is found.
 */
import { expect, test } from "vitest";
import { machinedModel, paletteItem } from "../../../tests/samples/machinedElement";
import { describeJoint, joiningPanelsSummary } from "./joiningPanelsSummary";

function summaryOf(kind: string, changes = {}) {
  const item = paletteItem(kind, changes);
  return joiningPanelsSummary(item, machinedModel(item).boxes);
}

test("a room corner's joints are as long as its arms, not as its blank", () => {
  const [bottom] = summaryOf("lowerCorner90", { rightDepth: 500 }).panels;
  expect(describeJoint(bottom, "left").title).toBe(
    "Pod · spojni rub 18 × 540 mm · visina osi 109 mm",
  );
  // The positions are symmetrical along the right arm: 20 + 460 and 50 + 430 both make 480 mm,
  // while the left arm's joint is 540 mm.
  expect(describeJoint(bottom, "right", "dowel_cam").connectors).toEqual([
    { count: "Tipl: 4 kom", positions: " · 20, 166.7, 313.3, 460 mm" },
    { count: "Ekscentar: 2 kom", positions: " · 50, 430 mm" },
  ]);
});

test("a joint is listed as it is drilled", () => {
  const [bottom] = summaryOf("golaHighPantry", { depth: 620 }).panels;
  expect(describeJoint(bottom, "left").title).toContain("18 × 583 mm");
  // Steps of 140 mm from 20 would also include 300; the list must go without it.
  expect(describeJoint(bottom, "right", "dowel_cam").connectors[0].positions).toBe(
    " · 20, 160, 440, 580 mm",
  );
});

test("an element without a carcass says what was found", () => {
  expect(summaryOf("dishwasher").message).toContain("Bočne (0): nema. Ploče: nema.");
});

/*
 * Checks connector positions first as each kind is spaced on its own, then after clashing
 * connectors are removed.
 */
import { expect, test } from "vitest";
import { connectorSpacing, withoutClashes } from "./connectorSpacing";

// For 560 mm, screws span 510 mm; 510 / 150 allows three gaps, so four screws stand 170 mm apart.
// At 129 mm the biscuits' span is negative and the list is empty.
test.each([
  [560, "standard", { screw: [25, 195, 365, 535], biscuit: [65, 280, 495] }],
  [560, "dowel_glue", { dowel: [20, 150, 280, 410, 540] }],
  [560, "dowel_cam", { dowel: [20, 193.3, 366.7, 540], cam: [50, 280, 510] }],
  [100, "standard", { screw: [25], biscuit: [65] }],
  [100, "dowel_cam", { dowel: [20, 80], cam: [50] }],
  [129, "standard", { screw: [25, 104], biscuit: [] }],
  [130, "unknown", { screw: [25, 105], biscuit: [65, 65] }],
  [262.7, "dowel_glue", { dowel: [20, 131.4, 242.7] }], // 131.35 is rounded up
  [0, "standard", undefined],
])("connectors of a %s mm joint in mode %s", (length, mode, holes) => {
  expect(connectorSpacing(length, mode)?.holes).toEqual(holes);
});

// At 600 mm a dowel and a cam both fall on 300, and the cam stays.
test.each([
  [600, "dowel_cam", { dowel: [20, 160, 440, 580], cam: [50, 300, 550] }],
  [110, "dowel_cam", { dowel: [20, 90], cam: [50] }], // the housings at 50 and 60 would be one hole
  [650, "standard", { screw: [25, 175, 325, 475, 625], biscuit: [65, 585] }],
  [180, "standard", { screw: [25, 155], biscuit: [65, 115] }],
])("no two connectors share a place in a %s mm joint in mode %s", (length, mode, holes) => {
  expect(withoutClashes(connectorSpacing(length, mode)?.holes)).toEqual(holes);
});

import { expect, test } from "vitest";
import { connectorSpacing } from "./connectorSpacing";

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

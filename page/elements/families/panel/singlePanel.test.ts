/*
 * Checks that an upright and a lying panel differ in the drawing (720 runs along y or along x) but
 * give the same cut of 720 × 560, and that both rest on height zero.
 */
import { expect, test } from "vitest";
import { newElement } from "../../../../tests/samples/newElement";

test.each([
  [{}, { x: 18, y: 720, z: 560 }, "W960 ST7 18 mm", "ABS 1"],
  [
    { panelOrientation: "horizontal", panelThickness: 25, panelEdgeThickness: 0.5 },
    { x: 720, y: 25, z: 560 },
    "W960 ST7 25 mm",
    "MEL 0.5",
  ],
])("a panel with %j is cut with the grain along its length", (fields, size, material, tape) => {
  const { nodes, list } = newElement("singlePanel", fields);
  expect(nodes()).toMatchObject([{ size, centre: { y: size.y / 2 } }]);
  expect(list().parts).toMatchObject([
    { w: 720, h: 560, grain: "Vodoravno", material, edges: `Sve četiri strane ${tape} mm` },
  ]);
});

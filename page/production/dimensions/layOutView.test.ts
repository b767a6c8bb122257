/*
 * Lays out a wide plan with 1 to 60 depth dimensions and checks that the drawing and its rows
 * never outgrow the box.
 */
import { expect, test } from "vitest";
import type { DimensionCandidate } from "./dimensionCandidates";
import { dimensionSizes, layOutView } from "./layOutView";

/**
 * A part's length along z, starting at `from`.
 */
const depth = (from: number, length: number): DimensionCandidate => ({
  ...{ a: { x: 0, y: 0, z: from }, b: { x: 0, y: 0, z: from + length } },
  ...{ length, kind: "part", itemId: "A", drawerInternal: false },
});

test("dimension rows stay in the view's box, however many there are", () => {
  const { pitch, before, after } = dimensionSizes.full;
  for (let count = 1; count <= 60; count++) {
    // Steps of 137 within 500 scatter the starts, so dimensions overlap and need several rows.
    const candidates = Array.from({ length: count }, (_, index) =>
      depth((index * 137) % 500, index % 3 ? 18 : 100),
    );
    const { drawing, verticalRows } = layOutView({
      box: { x: 0, y: 0, width: 270, height: 150 },
      bounds: { min: { x: 0, y: 0, z: 0 }, max: { x: 3100, y: 2000, z: 615 } },
      horizontal: { axis: "x", candidates: [] },
      vertical: { axis: "z", candidates },
      ...{ floorGap: 0, sizes: dimensionSizes.full, labelWidth: () => 12 },
    });
    // Vertical rows stand beside the drawing and use up its width: ten of them take 10 × 5.2 + 21
    // = 73 of the 270.
    const margins = verticalRows.length * pitch + before + after;
    expect(drawing.width + margins, `${count} dimensions`).toBeLessThan(270.01);
  }
});

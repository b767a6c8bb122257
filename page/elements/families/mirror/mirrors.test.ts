/*
 * Builds one mirror per row and checks the outer box of its glass: centred on its place, 4 mm
 * deep, with 600 taken for a size that is zero or not given.
 */
import { expect, test } from "vitest";
import { newElement } from "../../../../tests/samples/newElement";
import type { DrawingGroup, Panel } from "../../elementDrawing";
import { panelBox } from "../../parts/partPlacement";

test.each([
  ["mirrorRectangle", { width: 0 }, 600, 600],
  ["mirrorRound", { height: 400 }, 600, 400],
  ["mirrorSemi", { height: 300 }, 600, 300],
])("%s with %j fills a box of %i × %i around its place", (kind, fields, w, h) => {
  // The first node is the group that carries the place and the turn; its first child is the glass.
  const [{ children }] = newElement(kind, fields).nodes() as DrawingGroup[];
  expect(panelBox(children[0] as Panel).base).toMatchObject({ w, h, d: 4, x: 0, y: 0 });
});

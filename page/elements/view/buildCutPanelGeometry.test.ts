/*
 * Checks panels thin along each axis: a round cut must let a ray through from both sides, and the
 * rest must carry the same decor coordinates as an uncut box.
 */
import { Box3, type BufferGeometry, Mesh, MeshStandardMaterial, Raycaster, Vector3 } from "three";
import { expect, test } from "vitest";
import { buildCutPanelGeometry } from "./buildCutPanelGeometry";
import { boxGeometry } from "./panelGeometry";

const oak = new MeshStandardMaterial();
// With a tile, decor coordinates count in millimetres over the tile's size. On the x face of the
// first panel, the point at y -120, z -30 gets u = 310 / 1000 and v = 240 / 700.
oak.userData.corpusTileMm = { x: 1000, y: 700 };

/** `inHole` lies 100 along the face's first axis and 50 along its second. */
test.each([
  { thin: "x", size: new Vector3(18, 720, 560), inHole: new Vector3(0, 100, 50) },
  { thin: "y", size: new Vector3(564, 18, 540), inHole: new Vector3(50, 0, 100) },
  { thin: "z", size: new Vector3(596, 716, 18), inHole: new Vector3(100, 50, 0) },
] as const)("a hole goes through a panel thin along $thin and keeps its decor", (panel) => {
  const { thin, size, inHole } = panel;
  const blank = new Box3().setFromCenterAndSize(new Vector3(), size);
  const cut = buildCutPanelGeometry(blank, [{ x: 100, y: 50, r: 20, thin }], oak)!;
  const uncut = boxGeometry({ w: size.x, h: size.y, d: size.z }, oak);
  expect(cut.boundingBox).toEqual(blank);

  for (const side of [1, -1]) {
    const outward = Object.assign(new Vector3(), { [thin]: side });
    const hit = (geometry: BufferGeometry, place: Vector3) =>
      new Raycaster(place.clone().addScaledVector(outward, 500), outward.clone().negate())
        .intersectObject(new Mesh(geometry, oak))
        .at(0);
    expect(hit(cut, inHole)).toBeUndefined();
    // The coordinate along the thin axis merely shifts the ray's start: -70 + 500 = 430 is still
    // far outside a panel 18 thick.
    const onBoard = new Vector3(-70, -120, -30);
    const [u, v] = hit(uncut, onBoard)!.uv!;
    expect([...hit(cut, onBoard)!.uv!]).toEqual([expect.closeTo(u, 5), expect.closeTo(v, 5)]);
  }
});

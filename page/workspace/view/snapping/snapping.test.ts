/*
 * Checks which point the snapping code chooses for a pointer at a known place. Room points are
 * projected to pixels with one fixed camera, sometimes shifted a little, and handed to the picker,
 * the axis lock or the line snap. Nothing is rendered: the element is a bare rectangle, and the
 * boxes get their world matrices by hand.
 */
import { BoxGeometry, Mesh, PerspectiveCamera, Vector3 } from "three";
import { expect, test } from "vitest";
import { Screen } from "../screen";
import { applyAxisLock } from "./applyAxisLock";
import { intersectLines3d, pickLineSnap } from "./lineSnap";
import { collectSnapMeshes, SnapPicker } from "./snapPicker";

/**
 * The rectangle starts at 20, 10 rather than at zero, so code that mixes up client and view
 * coordinates misses its target; over() adds the same two numbers.
 */
const element = { getBoundingClientRect: () => ({ left: 20, top: 10, width: 1000, height: 800 }) };
const camera = new PerspectiveCamera(38, 1000 / 800, 2, 20_000);
camera.position.set(1500, 1200, -2500);
camera.lookAt(0, 0, 0);
const picker = new SnapPicker();

function box(width: number, height: number, depth: number, x = 0, y = 0, z = 0): Mesh {
  const mesh = new Mesh(new BoxGeometry(width, height, depth));
  mesh.position.set(x, y, z);
  // Nothing renders here, so without this call matrixWorld would stay the identity and the box
  // would be picked at the origin.
  mesh.updateMatrixWorld();
  return mesh;
}

/** The pointer so many pixels beside a point of the room. */
function over(point: Vector3, right = 0, down = 0) {
  const pixel = new Screen(camera, element).project(point)!;
  return { clientX: pixel.x + 20 + right, clientY: pixel.y + 10 + down };
}
const pick = (event: ReturnType<typeof over>, meshes: Mesh[], start?: Vector3) =>
  picker.pick(event, camera, element, meshes, { start });

const cabinet = box(600, 720, 560);
const corner = new Vector3(300, 360, -280);
const front = new Vector3(0, 100, -280);

test("corners come before middles, middles before edges, edges before faces", () => {
  const alongEdge = (x: number) => new Vector3(x, 360, -280);
  const found = (point: Vector3, right = 0, down = 0) => pick(over(point, right, down), [cabinet]);
  // 5 right and 5 down is about 7.1 pixels: within the 10 of a corner, but also within the 8 of
  // the edges that meet there, so rank decides.
  expect(found(corner, 5, 5)).toMatchObject({ kind: "vertex", point: corner });
  expect(found(alongEdge(0), 4)).toMatchObject({ kind: "midpoint", point: alongEdge(0) });
  expect(found(alongEdge(150), 0, 6)?.kind).toBe("edge");
  expect(found(front)?.kind).toBe("face");
  expect(found(front)?.point.distanceTo(front)).toBeLessThan(0.001);
  expect(found(new Vector3(2000, 0, 0))).toBeNull();
});

test("what another body hides is passed over", () => {
  // The door's near side is at z = -409. The sight line to the corner crosses it at about x = 370,
  // y = 409, inside its half sizes of 400 and 450.
  const door = box(800, 900, 18, 0, 0, -400);
  expect(pick(over(corner), [cabinet, door])?.mesh).toBe(door);
});

test("a measurement falls square onto a face, or beside it", () => {
  const before = new Vector3(100, 50, -900);
  const foot = pick(over(front), [cabinet], before);
  expect(foot?.kind).toBe("perpendicular");
  expect(foot?.point.toArray().map(Math.round)).toEqual([100, 50, -280]);
  // The foot would be at x = 900, beyond the cabinet's side at 300. In the next case the start
  // already lies in the face's plane, so there is no perpendicular to drop.
  expect(pick(over(front), [cabinet], new Vector3(900, 50, -900))?.kind).toBe("outside");
  expect(pick(over(front), [cabinet], new Vector3(100, 50, -280))?.kind).toBe("face");
});

test("without an exact point the measurement runs along a near axis, and always along a locked one", () => {
  const beside = over(new Vector3(900, 360, -280), 0, 5);
  const free = applyAxisLock(beside, corner, camera, element, null);
  expect(free).toMatchObject({ kind: "axis", axis: "x" });
  expect([free?.point.y, free?.point.z]).toEqual([360, -280]);
  expect(applyAxisLock(over(corner, 5), corner, camera, element, null)).toBeNull();
  const locked = applyAxisLock(beside, corner, camera, element, null, "y");
  expect([locked?.point.x, locked?.point.z]).toEqual([300, -280]);
  const vertex = { kind: "vertex", point: new Vector3(-300, 360, -280) } as const;
  expect(applyAxisLock(beside, corner, camera, element, vertex)).toMatchObject({ axis: "x" });
});

test("crossings of lines win over their ends, ends over their other points", () => {
  const line = (a: number[], b: number[]) => ({ a: new Vector3(...a), b: new Vector3(...b) });
  const guide = { ...line([0, 0, -1], [0, 0, 1]), infinite: true, guideId: "g" };
  const measure = line([-200, 0, 50], [200, 0, 50]);
  const at = (x: number, z: number) =>
    pickLineSnap(over(new Vector3(x, 0, z)), camera, element, [guide, measure]);
  expect(at(3, 50)).toMatchObject({ kind: "intersection", guideId: "g" });
  expect(at(199, 50)?.kind).toBe("vertex");
  expect(at(100, 50)?.kind).toBe("guide");
  expect(at(0, 900)).toMatchObject({ kind: "guide", guideId: "g" });
  expect(intersectLines3d(guide, { ...guide, a: new Vector3(1, 0, 0) })).not.toBeNull();
  expect(intersectLines3d(guide, line([1, 0, -1], [1, 0, 1]))).toBeNull();
});

test("hidden bodies and helpers are never snapped to", () => {
  const hidden = box(10, 10, 10);
  hidden.visible = false;
  const inside = box(5, 5, 5);
  hidden.add(inside);
  const surface = box(10, 10, 10);
  surface.userData.interactionSurface = true;
  // The inner box is visible itself and given as a root, yet its hidden parent rules it out; the
  // cabinet is given twice and returned once.
  expect(collectSnapMeshes([cabinet, hidden, inside, surface, null, cabinet])).toEqual([cabinet]);
});

/*
 * Checks that batching a model keeps its picture: the same triangles and lines in the same place,
 * mirrored parts facing outwards, and shelves left out of distant views only behind shut, opaque
 * boards. Models are built from project items, with the browser's image and network calls stubbed,
 * then passed through `batched`. The results are judged by counting corners, comparing bounds and
 * casting a ray.
 */
import {
  Box3,
  BoxGeometry,
  Group,
  LOD,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  Raycaster,
  Vector3,
} from "three";
import { expect, test, vi } from "vitest";
import { benchProject } from "../../../../scripts/bench/benchProject";
import { sampleCabinet } from "../../../../scripts/gallery/sampleItems";
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { buildElementModel } from "../buildModel";
import { batchModel } from "./batchModel";

// Image elements made by this stub ignore their listeners, so a texture neither finishes loading
// nor reports an error.
vi.stubGlobal("document", {
  createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
});
// Fittings stay unloaded.
vi.stubGlobal("Request", class {});
vi.stubGlobal("fetch", () => new Promise(() => {}));

/**
 * `batchModel` reads each child's local matrix, so these must be current first. The batches lie in
 * the model's own frame and need a matrix update of their own before they are measured or hit by a
 * ray.
 */
function batched(model: Object3D): Group {
  model.updateMatrixWorld(true);
  const batches = new Group().add(...batchModel(model));
  batches.updateMatrixWorld(true);
  return batches;
}

/**
 * Lines have a geometry too, so they are collected along with the meshes, whatever the cast says.
 */
function drawnIn(root: Object3D): Mesh[] {
  const drawn: Mesh[] = [];
  root.traverse((object) => "geometry" in object && drawn.push(object as Mesh));
  return drawn;
}

/**
 * Merged geometries are always indexed while a source may not be, so corners are compared rather
 * than vertices.
 */
const cornerCount = (root: Object3D) =>
  drawnIn(root).reduce(
    (sum, { geometry }) => sum + (geometry.index ?? geometry.attributes.position).count,
    0,
  );

test("a few batches hold every triangle and line of a model, where it stands", () => {
  for (const item of benchProject(14).items.filter(({ id }) => id.startsWith("element"))) {
    const model = buildElementModel({ ...item, x: 0, z: 0, elevation: 0 } as CabinetItem);
    const batches = batched(model);
    expect(drawnIn(batches).length, item.name).toBeLessThanOrEqual(10);
    expect(cornerCount(batches), item.name).toBe(cornerCount(model));
    const [expected, actual] = [model, batches].map((root) => new Box3().setFromObject(root, true));
    expect(actual.min.distanceTo(expected.min) + actual.max.distanceTo(expected.max)).toBeLessThan(
      0.01,
    );
  }
});

test("a mirrored fitting still faces outwards", () => {
  const material = new MeshBasicMaterial();
  const [plain, mirrored] = [0, 1].map(() => new Mesh(new BoxGeometry(10, 10, 10), material));
  mirrored.position.x = 100;
  mirrored.scale.x = -1;
  const batches = batched(new Group().add(plain, mirrored));
  expect(batches.children).toHaveLength(1);
  // The mirrored box spans x from 95 to 105, and the material shows front faces only. Were its
  // triangles inside out, the ray would pass the face at 105 and hit the one at 95. The offsets 1
  // and 2 keep it off the diagonal between a face's two triangles.
  const ray = new Raycaster(new Vector3(200, 1, 2), new Vector3(-1, 0, 0));
  const [{ point, normal }] = ray.intersectObject(batches);
  expect([point.x, normal?.x]).toEqual([105, 1]);
});

// The columns are the name, the cabinet code, the change to the item, the door angle in radians
// and the number of shelves expected in the close-range group.
test.each([
  ["shut doors", "UPPER_2", {}, 0, 2],
  ["a door ajar", "UPPER_2", {}, 0.1, 0],
  ["glass doors", "UPPER_2", { frontStyle: "alu" }, 0, 0],
  ["a removed side", "UPPER_2", { partOverrides: { "part-1": { hidden: true } } }, 0, 0],
  ["a top open between its rails", "DOOR", {}, 0, 0],
])("shelves left out of a distant view, with %s", (_, code, change, angleRad, shelves) => {
  const model = buildElementModel(sampleCabinet(code, change as Partial<CabinetItem>));
  // Turned by 0.1, a door's matrix has five nonzero entries where `isOpaqueBoard` wants three, so
  // it no longer closes the front.
  model.userData.doorPivots[0].rotation.y = angleRad;
  // The far level of the LOD is an empty group and adds nothing. A board counts 36 + 24 = 60
  // corners, so two shelves make 120.
  const near = batched(model).children.find((batch) => batch instanceof LOD);
  // A board has 12 triangles and 12 edges.
  expect(near ? cornerCount(near) / (12 * 3 + 12 * 2) : 0).toBe(shelves);
});

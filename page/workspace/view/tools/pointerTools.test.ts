/*
 * Drives the scene tools with presses, moves and releases at points of a sample room, then checks
 * where the items stand. A test calls `openRoom` first: it fills the shared `workspace` with
 * camera, renderer and project, builds the scene and fits the camera. `fire` then projects a room
 * point to a pixel through that camera and offers the pointer to the tools in order until one
 * takes it. The page, the storage and the model loader are replaced, so no browser is needed.
 */
import { BoxGeometry, Group, Mesh, PerspectiveCamera, Vector3 } from "three";
import { type GLTF, GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { expect, test, vi } from "vitest";
import { sampleRoom, unitAt } from "../../../../tests/samples/sampleKitchen";
import { fromPalette } from "../../../../tests/samples/sampleWardrobes";
import { rebuildScene } from "../../../elements/view/rebuildScene";
import type { CabinetItem, ProjectItem } from "../../../shell/project/projectRecord";
import { workspace } from "../../../shell/view/workspaceState";
import { obstaclesFor, standsInside } from "../../placementSnap";
import { switchTool } from "../activeTool";
import { fitCameraToProject } from "../cameraViews";
import { connectEditor } from "../editorActions";
import { itemById } from "../itemPoints";
import { ScenePointer } from "../sceneTool";
import { Screen } from "../screen";
import { sceneTools } from "../tools";

/** Stands for every part of the page: each of its members, and what they return, is the same again. */
const page: object = new Proxy(() => {}, { get: () => page, apply: () => page, set: () => true });
vi.stubGlobal("document", page);
vi.stubGlobal("HTMLElement", class {});
// The callback is dropped, so work left to the next frame does not run here; a test sees what a
// step has done by the time it returns.
vi.stubGlobal("requestAnimationFrame", () => 0);
// Vitest lifts this call above the imports, so the tools already load with these empty functions,
// and an edit stays in `workspace.currentProject`.
vi.mock("../../../shell/view/projectStore", () => ({ commitProject() {}, storeProject() {} }));
const anyModel = () => new Group().add(new Mesh(new BoxGeometry(112, 12, 7)));
vi.spyOn(GLTFLoader.prototype, "loadAsync").mockImplementation(
  async () => ({ scene: anyModel() }) as GLTF,
);
connectEditor(page as never);

type Place = readonly [x: number, y: number, z: number];

/** Opens a room as "Prikaži sve" shows it: one pixel covers 10 to 16 mm. */
function openRoom(...items: ProjectItem[]) {
  const size = { left: 0, top: 0, width: 1000, height: 700 };
  const view = { getBoundingClientRect: () => size };
  // Only the rectangle is real; any other member asked of the canvas comes from `page`.
  const domElement = new Proxy(view, { get: (own, key) => Reflect.get(own, key) ?? page });
  const controls = { target: new Vector3(), update() {}, getDistance: () => 12_000 };
  const camera = new PerspectiveCamera(38, 1000 / 700, 2, 20_000);
  camera.position.set(880, 540, -880);
  const renderer = { domElement, shadowMap: {}, capabilities: { getMaxAnisotropy: () => 1 } };
  Object.assign(workspace, { camera, controls, renderer });
  workspace.currentProject = sampleRoom(items);
  rebuildScene();
  // Nothing is rendered here, which would otherwise update the world matrices, and raycasting
  // needs them to find the items in their places.
  workspace.itemRootGroup.updateMatrixWorld(true);
  fitCameraToProject();
}

/**
 * The point only names a pixel: the tools meet whatever lies first on the ray through it.
 * `buttons` is 1 in each step, so a move counts as a drag and not as hovering.
 */
function fire(step: "press" | "move" | "release", [x, y, z]: Place) {
  const { camera, renderer } = workspace;
  const pixel = new Screen(camera, renderer.domElement).project({ x, y, z })!;
  const event = { clientX: pixel.x, clientY: pixel.y, button: 0, buttons: 1, pointerId: 1 };
  const pointer = new ScenePointer(event as never);
  sceneTools.some((tool) => tool[step]?.(pointer));
}

/**
 * The selection is written directly, as a press on an item's body starts a turn only if that item
 * is already selected.
 */
function choose(tool: "move" | "rotate", itemId: string) {
  switchTool(tool);
  workspace.currentProject.selected = itemId;
}

/** Draws the unit "U" by one of its points to a place, and returns where it stands then. */
function drag(from: Place, to: Place) {
  choose("move", "U");
  fire("press", from);
  fire("move", to);
  fire("release", to);
  return itemById("U") as CabinetItem;
}

/**
 * The units stand 600 apart, which is also their width, so neighbours touch at x = 650 and x =
 * 1250.
 */
const row = () => [350, 950, 1550].map((x) => unitAt(`at ${x}`, x));
const worktop = { id: "W", type: "worktop", thickness: 38, autoLayout: true } as ProjectItem;
const unit = (more: Partial<CabinetItem> = {}) => unitAt("U", 2600, { z: -1800, ...more });
const guide = { id: "g", a: { x: 0, y: 0, z: -1200 }, b: { x: 4000, y: 0, z: -1200 } };

/**
 * The steps run from 0 to 44 × 60 = 2640. The first path thus goes from z = -2100 to 540, through
 * the wall's face at -50, and the second from x = 200 to 2840 in front of the row.
 */
const steps = Array.from({ length: 45 }, (_, step) => 60 * step);
const acrossFloorLine = steps.map((step) => [2900, -2100 + step] as const);
const pastRow = steps.map((step) => [200 + step, -1150] as const);

for (const [name, x, y, z] of [
  ["its front", 2650, 450, -2100],
  ["its top", 2650, 820, -1750],
  ["an upper corner", 2898, 817, -2100],
  ["a lower corner", 2900, 100, -2080],
] as const) {
  // Each target gets a newly opened room, so one drag cannot hide or cause a jump in the next.
  test(`a unit drawn by ${name} across a wall's floor line and past others never jumps`, () => {
    for (const [toX, toZ] of [...acrossFloorLine, ...pastRow]) {
      openRoom(...row(), unit());
      workspace.currentProject.guides = [guide as never];
      const end = drag([x, y, z], [toX, y, toZ]);
      // The walls' inner faces are at z = -50 and x = 50. Where one hides the place, the pointer means
      // that wall, and no unit is drawn into it.
      const eye = workspace.camera.position;
      // The share of the way from the eye to the target at which the ray meets the wall's face.
      // With the eye at z = -5000 and the target at 400 it is 4950 / 5400, about 0.92; a target
      // before the wall is capped at 1.
      const seen = Math.min(1, (-50 - eye.z) / (toZ - eye.z));
      // Half the width keeps the centre at 50 + 300 = 350 or more, and half the depth keeps z at
      // -50 - 280 = -330 or less.
      const drawnX = Math.max(2600 + eye.x + (toX - eye.x) * seen - x, 350);
      const drawnZ = Math.min(-1800 + toZ - z, -330);
      const way = `to ${toX}, ${toZ}`;
      // The tolerance leaves room for snapping to neighbours, walls and the guide, yet a jump
      // across the room fails.
      expect(Math.hypot(end.x - drawnX, end.z - drawnZ), way).toBeLessThan(400);
      expect(end.y ?? 0, way).toBe(0);
      const drawn = { ...end, x: drawnX, z: drawnZ };
      const obstacles = obstaclesFor(end, workspace.currentProject.items);
      // Overlap is checked only where the drawn place itself is free, since a pointer may well
      // lead into another unit.
      if (!standsInside(drawn, obstacles)) expect(standsInside(end, obstacles), way).toBe(false);
    }
  });
}

test("a unit drawn to a worktop's upper corner stands on the floor beside its neighbour", () => {
  openRoom(...row(), unit(), worktop);
  // The next free place in the row is 1550 + 600 = 2150. The pointer's height of 858, which is 820
  // + 38, must not lift the unit, and with it the worktop covers 4 × 600 = 2400.
  expect(drag([2302, 817, -2100], [1850, 858, -650])).toMatchObject({ x: 2150, y: 0, z: -350 });
  rebuildScene();
  expect(itemById("W")).toMatchObject({ width: 2400 });
});

test("a unit drawn from afar to a wall's face stands before that wall", () => {
  for (const [x, y, z, end] of [
    [3000, 1500, -50, { x: 3000, y: 0, z: -330 }],
    [3000, 700, -50, { x: 3000, y: 0, z: -330 }],
    [50, 1500, -1600, { x: 350, y: 0 }],
  ] as const) {
    openRoom(unit());
    expect(drag([2600, 450, -2100], [x, y, z])).toMatchObject(end);
  }
});

test("so does a table", () => {
  const table = fromPalette("chipboardTable", { id: "U", x: 2600, y: 0, z: -1800 });
  openRoom(table);
  expect(drag([2600, 749, -1800], [3000, 1500, -50])).toMatchObject({ y: 0, z: -350 });
});

for (const [name, y] of [
  ["its place on the wardrobe", 2130],
  ["the wardrobe's upper edge", 1880],
] as const) {
  test(`a top unit that stands on the floor is drawn by its front to ${name}`, () => {
    const wardrobe = fromPalette("wardrobeLower", { id: "W", x: 1000, z: -320 });
    openRoom(wardrobe, fromPalette("wardrobeTop", { id: "U", x: 1600, y: 0, z: -320 }));
    // The front is grabbed 250 above the floor. Drawn to 2130 the unit comes to 2130 - 250 = 1880
    // by itself; drawn to 1880 it would come to 1630, so it has to be raised onto the wardrobe.
    expect(drag([1600, 250, -590], [1000, y, -590])).toMatchObject({ x: 1000, y: 1880, z: -320 });
  });
}

const mirror = { id: "U", type: "mirrorRectangle", x: 2600, y: 1000, z: -1800 } as ProjectItem;

// The glass is 4 thick.
for (const [rotation, to, end] of [
  [0, [3200, 1500, -50], { x: 3200, y: 1400, z: -54, rotation: 0 }],
  [0, [50, 1500, -1200], { x: 54, y: 1400, z: -1200, rotation: 270 }],
  [90, [50, 1200, -1200], { x: 50, y: 1100, rotation: 90 }],
] as const) {
  test(`a mirror at ${rotation}° that is drawn to ${to} hangs on that wall`, () => {
    openRoom(...row(), { ...mirror, rotation });
    const { x, y, z, ...place } = drag([2600, 1100, -1800], to);
    const near = Math.hypot(x - end.x, (y ?? 0) - end.y, z - ("z" in end ? end.z : z));
    // An end without `z` compares the value with itself, which leaves the third case open along
    // the wall.
    expect(near).toBeLessThan(10);
    // For the wall at x = 50 the normal points along +x, and `turnOnto` gets atan2(-1, 0) = -90°,
    // which becomes 270. In the other two cases the mirror is already flat on the wall and keeps
    // its rotation.
    expect(place.rotation).toBe(end.rotation);
  });
}

test("a press on a wall's back means the wall, not the mirror on its other side", () => {
  openRoom({ ...mirror, z: -54 } as ProjectItem);
  const { camera } = workspace;
  // The wall reaches from z = -50 to 50 and the mirror hangs on the near face, so the camera moves
  // to the other side to look at the back.
  camera.position.z *= -1;
  camera.lookAt(2600, 1100, 0);
  camera.updateMatrixWorld();
  for (const y of [1050, 1100, 1200, 1300]) {
    choose("move", "U");
    fire("press", [2600, y, 50]);
    expect(workspace.currentProject.selected).toBe("wall-1");
  }
});

test("a door that lies in a wall's face is drawn along the wall, which stays", async () => {
  const door = { type: "roomdoor", width: 900, height: 2100, depth: 80, x: 2000, z: 0 };
  openRoom({ ...door, id: "U" } as ProjectItem);
  const wall = { ...itemById("wall-1") };
  for (const x of [2000, 2400]) {
    rebuildScene();
    // The door's model arrives asynchronously; without the wait and the new matrices the press
    // would not meet it.
    await vi.dynamicImportSettled();
    workspace.itemRootGroup.updateMatrixWorld(true);
    drag([x, 1200, -50], [x + 400, 1200, -50]);
  }
  // Two drags of 400 lead from 2000 to 2800. A precision of -2 allows a difference below 50.
  expect(itemById("U")).toMatchObject({ x: expect.closeTo(2800, -2), y: 0, z: -50 });
  expect(itemById("wall-1")).toEqual(wall);
});

for (const height of [0, 820]) {
  test(`a unit turned about its corner at ${height} follows the pointer in every direction`, () => {
    for (let degrees = 0; degrees < 360; degrees += 10) {
      openRoom(...row(), unit({ x: 1800, z: -1500 }));
      choose("rotate", "U");
      const angle = (degrees * Math.PI) / 180;
      fire("press", [1500, height, -1800]);
      fire("press", [2200, height, -1800]);
      // Seen from above, a positive rotation turns +x towards -z, hence the minus before the sine.
      fire("press", [1500 + 700 * Math.cos(angle), height, -1800 - 700 * Math.sin(angle)]);
      const off = (itemById("U")!.rotation ?? 0) - degrees;
      // Brings the difference into -180 to 180, so 359° against 0° counts as -1. Between the right
      // angles a room axis or another item's point may attract the turn, so more is allowed there.
      expect(Math.abs(((off + 540) % 360) - 180), `${degrees}°`).toBeLessThan(degrees % 90 ? 7 : 1);
    }
  });
}

test("at a shared corner the selected unit turns", () => {
  for (const id of ["at 350", "at 950"]) {
    openRoom(...row());
    choose("rotate", id);
    for (const [x, z] of [
      [650, -650],
      [1300, -650],
      [650, -1300],
    ])
      fire("press", [x, 0, z]);
    // The three presses describe a quarter turn about x = 650, where both units have a corner; the
    // unselected neighbour must keep its rotation.
    const turned = workspace.currentProject.items.filter(
      (item) => item.type === "cabinet" && item.rotation,
    );
    expect(turned.map((item) => item.id)).toEqual([id]);
  }
});

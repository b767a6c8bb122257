/*
 * Times the work behind pointer moves, snapping, corner picking and releasing a unit, in Node and
 * without drawing. It sets up browser globals, loads the page's modules, and gives the shared
 * workspace a camera and a bare renderer. For each kitchen size it then rebuilds the scene, waits
 * for the fittings and runs each action 200 times at pseudo-random points.
 */
import { readFileSync } from "node:fs";
import type { ProjectItem } from "../../page/shell/projectRecord";
import { sampleRoom, unitAt } from "../../tests/sampleKitchen";

/**
 * How long the 3D view thinks about one pointer move, a snap and a selection, in kitchens of growing
 * size with their real fittings. Drawing itself is the graphics card's business.
 */

const element = {
  ...{ clientWidth: 1140, clientHeight: 800, classList: { add() {}, remove() {}, toggle() {} } },
  ...{ style: {}, dataset: {}, setAttribute() {}, addEventListener() {}, append() {} },
  // The same 1140 × 800 must stand in the camera's aspect and, halved, in the pointer's
  // coordinates below.
  getBoundingClientRect: () => ({ left: 0, top: 0, width: 1140, height: 800 }),
};
Object.assign(globalThis, {
  self: globalThis,
  ProgressEvent: Event,
  document: {
    getElementById: () => null,
    createElementNS: () => element,
    querySelectorAll: () => [],
  },
  Request: class {
    /**
     * Keeps just the address: Node's own Request refuses a relative one such as "/model.glb".
     */
    constructor(readonly url: string) {}
  },
  // The address must begin with a slash, and the program must be started in the folder that holds
  // assets.
  fetch: async ({ url }: { url: string }) => new Response(readFileSync(`assets${url}`)),
});

const { PerspectiveCamera, Vector3 } = await import("three");
const { rebuildScene } = await import("../../page/elements/view/rebuildScene");
const { workspace } = await import("../../page/shell/view/workspaceState");
const { ScenePointer } = await import("../../page/workspace/view/sceneTool");
const { SnapPicker, collectSnapMeshes } = await import("../../page/workspace/view/snapPicker");
const { pickAnyEnvelopeCorner } = await import("../../page/workspace/view/screenPickers");
const { snapItem } = await import("../../page/workspace/placementSnap");
const { snapSurroundings } = await import("../../page/workspace/view/itemPoints");

const camera = new PerspectiveCamera(38, 1140 / 800, 2, 40_000);
camera.position.set(-3000, 5000, -19_000);
camera.lookAt(new Vector3(3000, 400, -7000));
Object.assign(workspace, {
  camera,
  renderer: { domElement: element, capabilities: { getMaxAnisotropy: () => 1 } },
});

function kitchen(count: number): ProjectItem[] {
  const models = ["DOOR", "D3L", "SINK", "D2D"];
  return Array.from({ length: count }, (_, place) =>
    unitAt(`unit-${place}`, 300 + 600 * (place % 10), {
      model: models[place % models.length],
      z: -350 - 1200 * Math.floor(place / 10),
    }),
  );
}

/**
 * A fixed seed gives the same points on every run, so results can be compared. The values stay
 * between 0 and 1, both excluded, which keeps the index of a unit in range.
 */
let seed = 7;
const random = () => {
  seed = (seed * 16_807) % 2_147_483_647;
  return seed / 2_147_483_647;
};

function median(run: () => void, times = 200): string {
  const spent = Array.from({ length: times }, () => {
    const start = performance.now();
    run();
    return performance.now() - start;
  }).sort((a, b) => a - b);
  // With 200 sorted times, 0.5 takes index 99 and 0.95 takes index 189.
  const at = (share: number) => spent[Math.floor(share * (times - 1))].toFixed(2).padStart(7);
  return `${at(0.5)} (${at(0.95)})`;
}

console.log("Milliseconds: median (95 %)");
for (const count of [10, 40, 120]) {
  workspace.currentProject = sampleRoom(kitchen(count));
  rebuildScene();
  await new Promise((resolve) => setTimeout(resolve, 800)); // handles and legs arrive
  // Drawing would normally bring the world matrices up to date. Nothing is drawn here, so picking
  // would otherwise work with old positions.
  workspace.itemRootGroup.updateMatrixWorld(true);
  const picker = new SnapPicker();
  const { items } = workspace.currentProject;
  /** The pointer somewhere over one of the units. */
  const event = () => {
    // Passes over the first two items of the sample room; the units must follow them.
    const { x = 0, z = 0 } = items[2 + Math.floor(random() * count)];
    const [right, up, back] = [random(), random(), random()];
    const place = new Vector3(x + 600 * right - 300, 820 * up, z + 560 * back - 280);
    place.project(camera);
    // Projection gives -1 to 1 on both axes, with y upwards. The middle (0, 0) becomes (570, 400),
    // and y = 1 becomes the top edge, 0.
    return { clientX: 570 * (place.x + 1), clientY: 400 * (1 - place.y) } as MouseEvent;
  };
  const hover = median(() => void new ScenePointer(event()).hits);
  const snap = median(
    () => void picker.pick(event(), camera, element, collectSnapMeshes(workspace.pickableMeshes)),
  );
  const corner = median(() => void pickAnyEnvelopeCorner(event()));
  const [unit] = items.slice(-1);
  // The surroundings are gathered anew in each run, so that work is part of the time.
  const release = median(() => void snapItem(unit, snapSurroundings()));
  console.log(
    `${count} units, ${workspace.pickableMeshes.length} meshes: hover ${hover}, snap ${snap}, corner ${corner}, release ${release}`,
  );
}
process.exit(0);

/*
 * Checks that a 3D view which is reused through many edits stays equal to one built from nothing,
 * rebuilds no more than it must and frees what it drops. The DOM and the model loaders are
 * replaced by stubs, so the real rebuild code runs without a browser or model files. Each view
 * loads its own copy of the modules and so has its own state. The tests change plain items, hand
 * them to a view's `show`, and then compare models by identity, as sorted text, or by the dispose
 * events of their geometries and materials.
 */
import {
  BoxGeometry,
  type BufferGeometry,
  Group,
  type Material,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
} from "three";
import { type GLTF, GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { VRMLLoader } from "three/addons/loaders/VRMLLoader.js";
import { expect, test, vi } from "vitest";
import { sampleCabinet } from "../../../scripts/gallery/sampleItems";
import { enterAtRandom, pick } from "../../../tests/samples/randomSettings";
import { sampleElement } from "../../../tests/samples/sampleElement";
import { contextOf } from "../../../tests/samples/sampleUnits";
import { fromPalette } from "../../../tests/samples/sampleWardrobes";
import { customAssemblyFromFile } from "../../elements/families/custom/customAssemblyFromFile";
import { seededRandom } from "../../production/solver/seededRandom";
import { cloneRecord } from "../cloneRecord";
import type { ProjectItem } from "../project/projectRecord";

vi.stubGlobal("document", {
  getElementById: () => null,
  // The canvas of a recessed handle's mask.
  createElement: () => ({ getContext: () => ({ beginPath() {}, lineTo() {}, fill() {} }) }),
  // Listeners are dropped, so an image made here reports neither load nor error, and a texture
  // that waits for it stays without its picture.
  createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
});
// The callback isn't called: work left for the next frame doesn't run, and `show` prepares the
// picture itself.
vi.stubGlobal("requestAnimationFrame", () => 0);
vi.spyOn(console, "error").mockImplementation(() => {});
/**
 * Each call makes a new geometry and material, so two loaded fittings share nothing that one of
 * them could free for the other.
 */
const fitting = () =>
  new Group().add(new Mesh(new BoxGeometry(112, 12, 7), new MeshStandardMaterial()));
vi.spyOn(GLTFLoader.prototype, "loadAsync").mockImplementation(
  async () => ({ scene: fitting() }) as GLTF,
);
vi.spyOn(GLTFLoader.prototype, "parseAsync").mockImplementation(
  async () => ({ scene: fitting() }) as GLTF,
);
// This loader resolves to the scene itself, not to an object with a `scene` field as the GLTF
// loader does.
vi.spyOn(VRMLLoader.prototype, "loadAsync").mockImplementation(async () => fitting() as never);

/** The 3D view with a state, models and caches of its own. */
async function openView() {
  // Modules imported after this are evaluated anew, which gives the view its own `workspace`. They
  // must be imported dynamically and after the reset; a static import would be shared by both
  // views.
  vi.resetModules();
  const { workspace } = await import("../view/workspaceState");
  const { rebuildScene, onAfterRebuild, elementModelOf } = await import(
    "../../elements/view/rebuildScene"
  );
  const { drawInBatches } = await import("../../elements/view/batches/drawInBatches");
  const { showOpenElements, toggleSelectedElementOpen } = await import(
    "../../workspace/view/openState"
  );
  const { repaintOutlines } = await import("../../workspace/view/selection/outlineColors");
  const { applyWireframeMode, toggleWireframe } = await import("../../workspace/view/viewAids");
  const { buildAllCncPreviews } = await import("../../cnc/view/cncPreview");
  const { scene, itemRootGroup } = workspace;
  workspace.renderer = { shadowMap: {}, capabilities: { getMaxAnisotropy: () => 1 } } as never;
  drawInBatches(itemRootGroup, scene);
  for (const step of [showOpenElements, applyWireframeMode, repaintOutlines, buildAllCncPreviews]) {
    onAfterRebuild(step);
  }
  return {
    ...{ workspace, elementModelOf, toggleSelectedElementOpen, toggleWireframe },
    /** Rebuilds, waits for the fittings, and prepares a picture. */
    async show(items: ProjectItem[], selected: string | null = null) {
      // The project is a new object each time, but `items` is the caller's own array, so later
      // edits in place reach it before the next rebuild.
      workspace.currentProject = { name: "Stan", selected, items };
      rebuildScene();
      await vi.dynamicImportSettled();
      // No renderer draws here, so the hook that three calls before a picture is called by hand.
      (scene.onBeforeRender as () => void)();
    },
  };
}
type View = Awaited<ReturnType<typeof openView>>;

/** Elements that depend on each other in every way that the families know, and some that don't. */
function sampleFlat(): ProjectItem[] {
  const lit = { ledSide: "both", handleModel: "reling" } as const;
  // The order counts: `rebuiltBy` reports ids in it, and the last test edits `items[0]`, the D3L
  // cabinet.
  const items = [
    sampleCabinet("D3L", { x: 300, handleModel: "reling" }),
    sampleCabinet("DOOR", { x: 900, ...lit }),
    sampleCabinet("HIGH_PANTRY", { x: 1500, ...lit }),
    sampleCabinet("UPPER_1", { x: 300, ...lit }),
    sampleCabinet("UPPER_2", { x: 900, ...lit }),
    fromPalette("wardrobeLower", { x: 3000, doorsIncludeTop: true, ...lit }),
    fromPalette("wardrobeTop", { x: 3000 }),
    fromPalette("wardrobeLower", { id: "behind sliding doors", x: 5000 }),
    fromPalette("wardrobeLowerDrawers", { x: 5600 }),
    { id: "sliding", type: "slidingDoors", anchorId: "behind sliding doors" },
    fromPalette("tableWithPedestal", { x: 8000 }),
    { ...customAssemblyFromFile(sampleElement()), id: "custom", z: 3000 },
    { id: "worktop", type: "worktop", thickness: 38, material: "F206 ST9", autoLayout: true },
    { id: "plinth", type: "plinth", material: "W960 ST7", autoLayout: true },
    { id: "doubleBottom", type: "doubleBottom" },
  ];
  return items as ProjectItem[];
}

/**
 * A geometry is summed once, which holds as long as its arrays aren't written over. The weak keys
 * let dropped geometries be collected.
 */
const sums = new WeakMap<BufferGeometry, number>();

/**
 * Weights each number by its place in the vertex, so swapped axes show: (1, 2, 3) gives 1 + 4 + 9
 * = 14, but (3, 2, 1) gives 3 + 4 + 3 = 10. Rounding hides tiny differences in the arithmetic.
 */
function checksum(geometry: BufferGeometry): number {
  let sum = sums.get(geometry) ?? 0;
  if (sums.has(geometry)) return sum;
  for (const { array, itemSize } of Object.values(geometry.attributes)) {
    for (let at = 0; at < array.length; at++) sum += array[at] * (1 + (at % itemSize));
  }
  sums.set(geometry, Math.round(sum));
  return Math.round(sum);
}

/** An object and all below it, as lines of text. They are sorted: fittings join in the order of loading. */
function describe(root: Object3D): string[] {
  const lines: string[] = [];
  root.traverse((object) => {
    const { type, visible, matrixWorld, children, userData, geometry, material } = object as Mesh;
    // Tags that hold a three object, or a list beginning with one, are left out: their uuids
    // differ between two views even when the models are equal.
    const tags = Object.entries(userData).filter(([, tag]) => ![tag].flat()[0]?.uuid);
    const { color, opacity } = (material ?? {}) as MeshStandardMaterial;
    // A hidden object gives `false` here, so its position isn't compared. Others are rounded to
    // thousandths: 1.2344 and 1.23441 both become 1234.
    const place = visible && matrixWorld.elements.map((value) => Math.round(1000 * value));
    const body = geometry && checksum(geometry);
    lines.push(JSON.stringify([type, place, children.length, body, color, opacity, tags]));
  });
  return lines.sort();
}

/**
 * The items are compared too: the fresh view gets a clone, so whatever a rebuild writes into its
 * items has to come out the same in both.
 */
const stateOf = ({ workspace }: View) => ({
  items: workspace.currentProject.items,
  models: describe(workspace.itemRootGroup),
  drawn: describe(workspace.scene),
  pickable: workspace.pickableMeshes
    .map(({ userData }) => `${userData.itemId} ${userData.partKey}`)
    .sort(),
});

test("after each of many random edits, undos and moves, the kept scene equals one built from nothing", async () => {
  // The views are opened one after the other. Side by side, the second reset would come between
  // the imports of the first and mix their modules.
  const [kept, fresh] = [await openView(), await openView()];
  // The fixed seed repeats the same run, so a step named in a failure can be reached again.
  const random = seededRandom(22);
  const undoSteps: string[] = [];
  let items = sampleFlat();
  const removed: ProjectItem[] = [];
  const enter = (item: ProjectItem) =>
    enterAtRandom({ item, context: contextOf(...items), changes: [] }, random);
  const actions: Record<string, (item: ProjectItem) => unknown> = {
    enter,
    // Three changes reach the view in a single rebuild.
    enterThrice: (item) => [item, item, item].forEach(enter),
    move: (item) => Object.assign(item, { x: (item.x ?? 0) + pick([-600, 20, 600], random) }),
    turn: (item) => Object.assign(item, { rotation: pick([0, 90], random), flipX: random() < 0.5 }),
    // Moves the model but not its item, so the rebuild must put it back although the data is
    // unchanged.
    dragBackToItsPlace: ({ id }) => kept.elementModelOf(id)?.translateX(7),
    changePart: (item) =>
      Object.assign(item, { partOverrides: { "part-3": { hidden: random() < 0.5, x: 5 } } }),
    remove: (item) => removed.push(...items.splice(items.indexOf(item), 1)),
    // The oldest removed item returns at the front, which changes the order. It is dropped if an
    // undo has already brought its id back.
    addAgain() {
      const item = removed.shift();
      if (item && !items.some(({ id }) => id === item.id)) items.unshift(item);
    },
    // The last entry is the present state, stored just before this action. Taking 2 entries
    // therefore goes back one step and taking 4 goes back three; with fewer entries the oldest is
    // used. Parsing makes new objects, so equal items can't be recognised by identity.
    undo() {
      items = JSON.parse(undoSteps.splice(-pick([2, 4], random))[0]);
    },
    open: () => kept.toggleSelectedElementOpen(),
    wireframe: () => kept.toggleWireframe(),
    cncView: () =>
      Object.assign(kept.workspace, { cncViewEnabled: !kept.workspace.cncViewEnabled }),
    trim: () => Object.assign(kept.workspace, { optimizerTrim: pick([10, 900], random) }),
  };

  for (let step = 0; step < 150; step++) {
    const [name, item] = [pick(Object.keys(actions), random), pick(items, random)];
    undoSteps.push(JSON.stringify(items));
    actions[name](item);

    // Emptied first, so that no model of the previous step is left to be reused.
    await fresh.show([]);
    const { openItemIds, wireframeOn, cncViewEnabled, optimizerTrim } = kept.workspace;
    Object.assign(fresh.workspace, { wireframeOn, cncViewEnabled, optimizerTrim });
    // A copy, since with a shared set one view's changes would show in the other.
    fresh.workspace.openItemIds = new Set(openItemIds);
    await fresh.show(cloneRecord(items), item.id);
    await kept.show(items, item.id);
    expect(stateOf(kept), `step ${step}: ${name} ${item.id}`).toEqual(stateOf(fresh));
  }
}, 180_000);

test("an edit and its undo rebuild the element and what follows it, and no other", async () => {
  const view = await openView();
  const items = sampleFlat();
  await view.show(items);
  expect(view.workspace.itemRootGroup.children).toHaveLength(items.length);
  // An element counts as rebuilt when its model wasn't among the group's children before, however
  // equal it looks.
  const rebuiltBy = async (changed: ProjectItem[]) => {
    const before = new Set(view.workspace.itemRootGroup.children);
    await view.show(changed);
    return changed.map(({ id }) => id).filter((id) => !before.has(view.elementModelOf(id)!));
  };
  const stored = JSON.stringify(items);
  const change = (id: string, fields: object) => {
    Object.assign(items.find((item) => item.id === id)!, fields);
    return rebuiltBy(items);
  };

  // The lower wardrobe stands at the same x and has `doorsIncludeTop`, so the height of the top
  // one concerns it too.
  expect(await change("wardrobeTop", { height: 400 })).toEqual(["wardrobeLower", "wardrobeTop"]);
  // Every item is a new object here, yet two are rebuilt: contents decide, not identity.
  expect(await rebuiltBy(JSON.parse(stored))).toEqual(["wardrobeLower", "wardrobeTop"]);
  // `items` still has the height of 400. Without this the wardrobes would be counted with the next
  // change.
  await view.show(items);
  expect(await change("D3L", { width: 500, x: 350 })).toEqual(["D3L", "worktop", "plinth"]);
  expect(await change("doubleBottom", { thickness: 25 })).toEqual([
    "UPPER_1",
    "UPPER_2",
    "doubleBottom",
  ]);
});

test("hundreds of edits free what they replace, and nothing that a kept model uses", async () => {
  const view = await openView();
  const { scene, itemRootGroup } = view.workspace;
  view.workspace.cncViewEnabled = true;
  const items = sampleFlat();
  const [seen, freed] = [new Set<BufferGeometry | Material>(), new Set<unknown>()];
  const alive: number[] = [];
  for (let edit = 0; edit < 200; edit++) {
    // Widths run from 400 to 599 and spacings from 100 to 299, so no edit repeats an earlier size.
    Object.assign(items[0], { width: 400 + edit, handleSpacing: 100 + edit });
    await view.show(items);
    const used = new Set<BufferGeometry | Material>();
    for (const root of [scene, itemRootGroup]) {
      root.traverse((object) => {
        const { geometry, material } = object as Mesh;
        if (geometry) used.add(geometry).add(material as Material);
      });
    }
    for (const resource of used) {
      // One listener per resource is enough, and kept models come by again with every edit.
      if (seen.has(resource)) continue;
      seen.add(resource);
      (resource as BufferGeometry).addEventListener("dispose", () => freed.add(resource));
    }
    // Whatever is still in the scene must not have been disposed of.
    expect([...used].filter((resource) => freed.has(resource))).toHaveLength(0);
    alive.push(seen.size - freed.size);
  }
  // The first 20 edits let caches fill; after that the count may rise by 5 at most. A single
  // geometry left behind per edit would add about 180 by the end.
  expect(Math.max(...alive.slice(20))).toBeLessThanOrEqual(Math.max(...alive.slice(0, 20)) + 5);
});

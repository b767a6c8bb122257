/*
 * Runs the real rebuild on small projects and inspects the models it leaves in the workspace,
 * without a browser or a renderer. The page, the console and the model loader are replaced before
 * the modules under test are imported. `build` swaps the whole project and rebuilds at once, while
 * model files arrive later, so tests that need them wait for `modelsArrived`. The workspace, the
 * message line and the request log are shared, so what one test leaves behind is there for the
 * next.
 */
import {
  BoxGeometry,
  type BufferGeometry,
  Euler,
  Group,
  type Material,
  Matrix4,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  PointLight,
  Vector3,
} from "three";
import { type GLTF, GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { expect, test, vi } from "vitest";
import { sampleCabinet } from "../../../scripts/gallery/sampleItems";
import { cutKinds, randomSettings } from "../../../tests/samples/randomSettings";
import type { CabinetItem, PartOverride, ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { buildElementPartList } from "../parts/buildElementPartList";
import type { PartTag } from "../parts/partTags";
import { handleHardwareLine } from "../units/handles";

const hint = { textContent: "", classList: { remove() {}, add() {} } };
// The image stub ignores its listeners, so a decor picture never finishes loading and panels keep
// their plain colour.
vi.stubGlobal("document", {
  getElementById: (id: string) => (id === "viewerHint" ? hint : null),
  createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
});
vi.spyOn(console, "error").mockImplementation(() => {});

const requests: string[] = [];
let offline = false;
// The address is noted before the failure, so failed requests count too.
vi.spyOn(GLTFLoader.prototype, "loadAsync").mockImplementation(async (url) => {
  requests.push(url);
  if (offline) throw new Error("Nema veze.");
  const scene = new Group().add(new Mesh(new BoxGeometry(112, 12, 7), new MeshStandardMaterial()));
  return { scene } as GLTF;
});

/**
 * Imported here and not at the top, because static imports would run before the stubs above are in
 * place.
 */
const { rebuildScene, elementModelOf } = await import("./rebuildScene");
const { closedBoundingBox } = await import("./closedBounds");
const { showNewLayoutWarnings } = await import("./showNewLayoutWarnings");

/** The loaders are imported at first use; their mocked files then arrive within the same task. */
const modelsArrived = () => vi.dynamicImportSettled();

function build(...items: ProjectItem[]): void {
  workspace.currentProject = { name: "Test", selected: null, items };
  rebuildScene();
}

/**
 * Matches come in traversal order. An element without a model gives an empty list, so a count of
 * zero alone doesn't prove that the model exists.
 */
const all = <Kind extends Object3D>(id: string, is: (object: Object3D) => boolean): Kind[] => {
  const found: Object3D[] = [];
  elementModelOf(id)?.traverse((child) => {
    if (is(child)) found.push(child);
  });
  return found as Kind[];
};
const parts = (id: string) => all<Mesh>(id, ({ userData }) => userData.partKey !== undefined);

const wall = { id: "w", type: "wall", x: 0, z: 0, width: 3000, height: 2600, depth: 100 } as const;

test("an element that cannot be built hides only itself, and the user reads which", () => {
  // The broken element comes first, so the wall shows that the loop went on after the error.
  build({ id: "a", name: "Napa", type: "appliance", applianceId: "nothing" }, wall);
  expect(elementModelOf("a")).toBeNull();
  expect(parts("w")).toHaveLength(1);
  expect(hint.textContent).toBe("Element „Napa” nije prikazan; ostali elementi ostaju dostupni.");
});

test("two hundred rebuilds leave nothing behind on the graphics card", async () => {
  // Keeps books as the renderer does: counted when first drawn, forgotten when disposed.
  const onCard = new Set<BufferGeometry | Material>();
  const draw = () => {
    workspace.itemRootGroup.traverse((object) => {
      if (!("geometry" in object)) return;
      const { geometry, material } = object as Mesh;
      for (const resource of [geometry, ...[material].flat()]) {
        if (onCard.has(resource)) continue;
        onCard.add(resource);
        // Forgetting also removes the listener, so a shared resource that is disposed of and drawn
        // again is counted anew.
        const forget = () => {
          onCard.delete(resource);
          (resource as BufferGeometry).removeEventListener("dispose", forget);
        };
        (resource as BufferGeometry).addEventListener("dispose", forget);
      }
    });
  };
  const counts: number[] = [];
  for (let width = 300; width < 700; width += 2) {
    const looks = { width, handleModel: "reling", handleSpacing: width - 200, ledSide: "both" };
    // Widths and wall colour differ in each round, so old resources can't simply be reused: width
    // 300 gives 2999700, which is #2dc594.
    build(
      sampleCabinet("D3L", looks as Partial<CabinetItem>),
      sampleCabinet("LOWER_CORNER_90", { width: width + 300 }),
      { ...wall, wallColor: `#${(width * 9999).toString(16).padStart(6, "0").slice(-6)}` },
    );
    await Promise.resolve();
    // Files are awaited in every fifth round only, so some models are replaced while theirs may
    // still be on the way.
    if (width % 10 === 0) await modelsArrived();
    draw();
    counts.push(onCard.size);
  }
  // The first 20 rounds are left out as warm-up. The last 140 may exceed the peak of rounds 20 to
  // 59 by five, so a leak of one resource per rebuild would fail clearly.
  const settled = counts.slice(60);
  expect(Math.max(...settled)).toBeLessThanOrEqual(Math.max(...counts.slice(20, 60)) + 5);
});

test("each model file is asked for once; a failed one again at the next rebuild", async () => {
  const asked = () => requests.filter((url) => url === "/models/window.glb").length;
  const window = { ...wall, id: "p", type: "window", depth: 35 } as const;
  offline = true;
  build(window);
  await modelsArrived();
  expect(hint.textContent).toBe("Jedan GLB dodatak nije se mogao učitati.");
  expect(closedBoundingBox(elementModelOf("p")!)).toBeNull();
  offline = false;
  // The record of `p` is unchanged; `isIncomplete` in `currentModel` is what stops the failed
  // model from being kept. Both windows must share one request.
  build(window, { ...window, id: "q" });
  await modelsArrived();
  build(window);
  await modelsArrived();
  // One request failed and one succeeded; the third build adds none.
  expect(asked()).toBe(2);
  // The mocked file holds a box of 112 by 12 by 7, so this size shows that it was stretched to the
  // window's own measures.
  expect(closedBoundingBox(elementModelOf("p")!)?.getSize(new Vector3()).toArray()).toEqual([
    3000, 2600, 35,
  ]);
});

test("a model that arrives after its element was rebuilt is dropped", async () => {
  build({ ...wall, id: "p", type: "roomdoor" });
  const old = elementModelOf("p")!;
  // The element has to go before anything is awaited, or its file would arrive while it is still
  // in the room.
  build();
  await modelsArrived();
  expect(old.children).toHaveLength(0);
  expect(workspace.pickableMeshes).toHaveLength(0);
});

test("a hidden part leaves the model, and its tag stays for the part list", () => {
  const key = "cabinet-bottom";
  const partOverrides: Record<string, PartOverride> = { [key]: { hidden: true } };
  build(sampleCabinet("D3L", { partOverrides }));
  expect(parts("D3L").some(({ userData }) => userData.partKey === key)).toBe(false);
  const [hidden] = elementModelOf("D3L")!.userData.hiddenParts as PartTag[];
  expect(hidden).toMatchObject({ partKey: key, partCalculationIndex: 2, partBase: { w: 564 } });
});

test("an LED strip follows its door and doesn't count as its size; unreadable entries are skipped", () => {
  build(sampleCabinet("DOOR"));
  const plainBox = closedBoundingBox(elementModelOf("DOOR")!);
  // A function, because a rebuild can replace the meshes and an old reference would point at a
  // door that is gone.
  const door = () => parts("DOOR").find(({ userData }) => userData.frontRole === "front")!;
  const { partKey } = door().userData;
  const strip = { partKey, face: "z-", axis: "y", offset: 100, length: 0 };
  // In turn: no entry at all, an axis that runs along the face's own normal, a part that doesn't
  // exist, and an entry with only a part key.
  const broken = [null, { ...strip, axis: "z" }, { ...strip, partKey: "gone" }, { partKey }];
  const partOverrides = { [partKey]: { fxHoles: [null, { kind: "line" }] } };
  build(sampleCabinet("DOOR", { ledPlacements: [...broken, strip], partOverrides }));

  const strips = all("DOOR", ({ userData }) => userData.ledAccessory);
  expect(strips.map(({ parent }) => parent)).toEqual([door()]);
  expect(closedBoundingBox(elementModelOf("DOOR")!)).toEqual(plainBox);
});

test("tilted elements turn about x, then y, then z; mirrored ones stay where they are", () => {
  build(sampleCabinet("DOOR", { rotation: 30, rotationX: 90 }));
  // `rotation` is the turn about y, so 30 degrees is π/6. With the y matrix on the right, that
  // turn is about the axis already tilted by x.
  const expected = new Matrix4()
    .makeRotationX(Math.PI / 2)
    .multiply(new Matrix4().makeRotationY(Math.PI / 6));
  const { rotation } = elementModelOf("DOOR")!;
  const actual = new Matrix4().makeRotationFromEuler(new Euler().copy(rotation));
  actual.elements.forEach((value, index) => {
    expect(value).toBeCloseTo(expected.elements[index]);
  });

  const bodyCentre = () => {
    const model = elementModelOf("DOOR")!;
    // Nothing is drawn here, so the world matrix has to be updated by hand before the box's centre
    // is moved into the room.
    model.updateMatrixWorld(true);
    return closedBoundingBox(model)!.getCenter(new Vector3()).applyMatrix4(model.matrixWorld);
  };
  build(sampleCabinet("DOOR", { legHeight: 0 }));
  const before = bodyCentre();
  build(sampleCabinet("DOOR", { legHeight: 0, flipX: true, flipY: true, flipZ: true }));
  expect(bodyCentre().distanceTo(before)).toBeLessThan(0.001);
});

test("many light strips glow, but only eight of them light the room", () => {
  build(
    ...Array.from({ length: 6 }, (_, n) => sampleCabinet("DOOR", { id: `${n}`, ledSide: "both" })),
  );
  // Lights are given out in item order from a budget of eight. With two strips per cabinet, the
  // first four would use it up and the last two would only glow.
  const lights = Array.from({ length: 6 }, (_, n) => all(`${n}`, (o) => o instanceof PointLight));
  expect(lights.flat()).toHaveLength(8);
});

test("only fronts that open get a handle, whatever decor the other panels have", () => {
  const handles = (id: string) => all(id, ({ userData }) => userData.vtVisualHardware === true);
  // Body and fronts have the same decor, so a handle can't be placed by telling their materials
  // apart.
  const choice = { handleModel: "reling", corpusMaterial: "W960 ST7", frontMaterial: "W960 ST7" };
  build(
    sampleCabinet("D3L", { ...choice, dbsSide: "both" }),
    sampleCabinet("LOWER_CORNER", choice),
    sampleCabinet("GOLA_DOOR", choice),
  );
  expect(["D3L", "LOWER_CORNER", "GOLA_DOOR"].map((id) => handles(id).length)).toEqual([3, 1, 0]);
});

test("every front that is counted for a handle shows it", () => {
  for (const kind of cutKinds) {
    for (const { item, context, changes } of randomSettings(kind, 6, 5)) {
      // `Object.assign` changes the item in place, so the part list below reads the same handle
      // choice as the model.
      const chosen = Object.assign(item, { handleModel: "reling" });
      build(...context.project.items);
      // An item without a handle line has to show no handles, hence the zero below.
      const ordered = handleHardwareLine(chosen, buildElementPartList(item, context)?.parts);
      const shown = all(item.id, ({ userData }) => userData.vtHandleFinishColor !== undefined);
      expect(shown.length, `${kind} ${changes.join(" ")}`).toBe(ordered?.qty ?? 0);
    }
  }
});

test("the handles of a 90° corner stand in the room, at the edges where its doors meet", () => {
  // Unturned and at the origin, so that room coordinates can be compared with the cabinet's own
  // measures.
  const choice = { handleModel: "gumb", handleHPosition: "left", rotation: 0, x: 0, z: 0 } as const;
  build(sampleCabinet("LOWER_CORNER_90", choice));
  const places = all("LOWER_CORNER_90", ({ userData }) => userData.vtVisualHardware === true)
    .map((handle) => handle.getWorldPosition(new Vector3()).round())
    .map(({ x, z }) => [x, z]);
  // The arms' front lines cross at (-119, 119); a knob hangs 29 before them and 59 from its door's edge.
  expect(places).toEqual([
    [-180, 148],
    [-148, 200],
  ]);
});

test("an element's place is measured with its doors shut and without its handles", async () => {
  build(sampleCabinet("DOOR", { legHeight: 0, handleModel: "reling" }));
  const model = elementModelOf("DOOR")!;
  const [pivot] = model.userData.doorPivots as Group[];
  // The door stands open while its element is measured; the size must come out as if it were shut,
  // and the angle must be the same afterwards.
  pivot.rotation.y = 1.4;
  const size = () => closedBoundingBox(model)!.getSize(new Vector3()).toArray().map(Math.round);
  // 560 deep, 2 mm of air, an 18 mm door
  expect(size()).toEqual([600, 720, 580]);
  // Measured again once the handle's file is there, because its mesh could enlarge the box only
  // from then on.
  await modelsArrived();
  expect(size()).toEqual([600, 720, 580]);
  expect(pivot.rotation.y).toBe(1.4);
});

test("boards that the double bottom cannot join are told once", () => {
  // The third unit is turned by 90 degrees and stands between the other two. Each gets its own id,
  // because models are stored by id and equal ones would replace each other.
  const crossing = [
    sampleCabinet("UPPER_1", { x: 300, z: 165 }),
    sampleCabinet("UPPER_1", { x: 900, z: 165 }),
    sampleCabinet("UPPER_1", { x: 600, z: 165, rotation: 90 }),
  ].map((unit, index) => ({ ...unit, id: `${index}` }));
  build(...crossing, { id: "d", type: "doubleBottom" });
  showNewLayoutWarnings();
  expect(hint.textContent).toMatch(/^Kutni spoj zahtijeva ručnu provjeru/);
  // Emptied by hand, so that a repeated warning would be noticed.
  hint.textContent = "";
  showNewLayoutWarnings();
  expect(hint.textContent).toBe("");
});

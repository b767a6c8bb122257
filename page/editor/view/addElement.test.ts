import { GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { expect, test, vi } from "vitest";
import { sampleRoom } from "../../../tests/samples/sampleKitchen";
import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { projectKind } from "../projectKind";

/** Stands for every part of the page: each of its members, and what they return, is the same again. */
const page: object = new Proxy(() => {}, { get: () => page, apply: () => page, set: () => true });
vi.stubGlobal("document", page);
vi.stubGlobal("requestAnimationFrame", () => 0);
vi.spyOn(GLTFLoader.prototype, "loadAsync").mockReturnValue(new Promise(() => {}));
vi.mock("../../shell/view/projectStore", () => ({ commitProject() {} }));
vi.mock("../../workspace/view/activeTool", () => ({ switchTool() {} }));
vi.mock("../../workspace/view/refreshWorkspace", () => ({ commitEdit() {} }));
const { appendItem } = await import("./addElement");
const { newItem } = await import("../newItem");
const { requestRebuild } = await import("../../elements/view/rebuildScene");

// The wall's inner face is at -50.
for (const [z, end] of [
  [-200, -330],
  [-1500, -1500],
]) {
  test(`a unit dropped on the floor at ${z} stands at ${end}`, () => {
    const place = { x: 2000, z };
    workspace.currentProject = sampleRoom([]);
    workspace.nextElementDropPoint = place;
    appendItem(newItem("cabinet3", "U", place, place, workspace.currentProject));
    expect(workspace.currentProject.items.at(-1)).toMatchObject({ x: 2000, z: end });
  });
}

/** Adds elements to an empty room. Each finds its place along the wall that was chosen last. */
function furnishRoom() {
  workspace.currentProject = sampleRoom([]);
  workspace.nextElementDropPoint = null;
  const place = { x: 0, z: 0 };
  return (kind: string, wall: string, more: Partial<CabinetItem> = {}) => {
    workspace.lastWallId = wall;
    const { items } = workspace.currentProject;
    const item = newItem(kind, `${items.length}`, place, place, workspace.currentProject);
    appendItem(Object.assign(item, more));
    requestRebuild();
    return item;
  };
}
const placeOf = ({ x, y, z }: ProjectItem) => [x, y, z];

// The wall is 4000 long, a wardrobe 600 wide and with its legs 1880 high.
for (const [name, corner, count, places] of [
  ["the first wardrobe that is free above", [], 6, [350, 950]],
  // It stands along the next wall, takes 520 of this one and is as wide as the top unit.
  ["none that belongs to the next wall", [{ width: 500 }], 5, [820, 1420]],
] as const) {
  test(`a top unit at a full wall stands on ${name}`, () => {
    const add = furnishRoom();
    for (const size of corner) add("wardrobeLower", "wall-2", size);
    for (let index = 0; index < count; index++) add("wardrobeLower", "wall-1");
    const width = corner[0]?.width ?? 600;
    const tops = places.map(() => add("wardrobeTop", "wall-1", { width }));
    expect(tops.map(placeOf)).toEqual(places.map((x) => [x, 1880, -320]));
  });
}

// The doors' side panel needs 18 beside the run. Their box ends 620 before the wall.
for (const [first, next, end] of [
  ["wall-1", "wall-2", [320, 0, -970]],
  ["wall-2", "wall-1", [970, 0, -320]],
  ["wall-1", "wall-1", [1568, 0, -320]],
] as const) {
  test(`after sliding doors at ${first}, a wardrobe at ${next} stands at ${end}`, () => {
    const add = furnishRoom();
    const run = [add("slidingLower", first), add("slidingLower", first)];
    for (const item of run) {
      if (first === "wall-1") item.x! += 18;
      else item.z! -= 18;
    }
    workspace.currentProject.selected = run[0].id;
    projectKind("slidingDoors")!.apply(workspace.currentProject, () => "doors");
    requestRebuild();
    expect(placeOf(add("slidingLower", next))).toEqual(end);
  });
}

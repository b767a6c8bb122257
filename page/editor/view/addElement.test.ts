import { GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { expect, test, vi } from "vitest";
import { sampleRoom } from "../../../tests/samples/sampleKitchen";
import { workspace } from "../../shell/view/workspaceState";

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

test("a top unit at a full wall stands on the first wardrobe that is free above", () => {
  workspace.currentProject = sampleRoom([]);
  workspace.nextElementDropPoint = null;
  workspace.lastWallId = "wall-1";
  const place = { x: 0, z: 0 };
  const add = (kind: string) => {
    const { items } = workspace.currentProject;
    appendItem(newItem(kind, `${items.length}`, place, place, workspace.currentProject));
    requestRebuild();
    const { x, y, z } = items.at(-1)!;
    return [x, y, z];
  };
  // The wall is 4000 long, a wardrobe 600 wide and with its legs 1880 high.
  for (let count = 0; count < 6; count++) add("wardrobeLower");
  expect([add("wardrobeTop"), add("wardrobeTop")]).toEqual([
    [350, 1880, -320],
    [950, 1880, -320],
  ]);
});

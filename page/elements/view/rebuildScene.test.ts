import { type Mesh, type Object3D, Vector3 } from "three";
import { beforeEach, expect, test, vi } from "vitest";
import type { ProjectItem } from "../../shell/projectRecord";
import { workspace } from "../../shell/view/workspaceState";

vi.stubGlobal("document", {
  getElementById: () => null,
  createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
});
// Model files are not served here: every load fails, as with a missing file.
vi.spyOn(console, "error").mockImplementation(() => {});

const { rebuildScene, elementModelOf } = await import("./rebuildScene");

const wall = { id: "w", type: "wall", x: 0, z: 0, width: 3000, height: 2600, depth: 100 } as const;

function build(...items: ProjectItem[]) {
  workspace.currentProject = { name: "Test", selected: null, items };
  rebuildScene();
}

const panelsOf = (id: string) => {
  const meshes: Mesh[] = [];
  elementModelOf(id)?.traverse((child: Object3D) => {
    if (child.userData.partKey) meshes.push(child as Mesh);
  });
  return meshes;
};

beforeEach(() => workspace.openItemIds.clear());

test("an element that cannot be built hides only itself", () => {
  build({ id: "a", type: "appliance", applianceId: "nothing" }, { ...wall, wallColor: "red" });
  expect(elementModelOf("a")).toBeNull();
  expect(panelsOf("w")).toHaveLength(1);
});

test("a wall", () => {
  build(wall);
  expect(panelsOf("w")[0].getWorldPosition(new Vector3()).y).toBe(1300);
});

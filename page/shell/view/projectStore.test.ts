import "fake-indexeddb/auto";
import { beforeEach, expect, test, vi } from "vitest";
import type { ProjectRecord } from "../projectRecord";

const hints: string[] = [];

/** Starts the page anew over what is stored: modules, memory and project are those of a fresh page. */
async function startPage() {
  vi.resetModules();
  const { pageStore, openPageStore } = await import("./pageStore");
  const store = await import("./projectStore");
  const { workspace } = await import("./workspaceState");
  await openPageStore((text) => hints.push(text));
  store.connectProjectStore({
    showHint: (text) => hints.push(text),
    refreshWorkspace() {},
    projectReplaced() {},
    showUndoSteps() {},
  });
  const wasStored = await store.loadStoredProject();
  return { ...store, pageStore, workspace, wasStored };
}

const kitchen = (change: Partial<ProjectRecord> = {}): ProjectRecord => ({
  id: "kitchen",
  name: "Kuhinja",
  selected: null,
  items: [{ id: "a", type: "cabinet", x: 0, z: 0, width: 600, height: 720, depth: 560 }],
  ...change,
});

beforeEach(() => {
  vi.stubGlobal("indexedDB", new IDBFactory());
  hints.length = 0;
});

test("a project, its history and its models are there after a restart", async () => {
  const model = "m".repeat(100_000);
  const before = await startPage();
  expect(before.wasStored).toBe(false);
  before.replaceProject(kitchen());
  const { items } = before.workspace.currentProject;
  items.push({ id: "b", type: "customAssembly", model });
  before.commitProject();
  items[0].width = 900;
  before.commitProject();
  before.workspace.currentProject.selected = "a";
  before.commitProject(false);

  const after = await startPage();
  expect(after.wasStored).toBe(true);
  expect(after.workspace.currentProject).toEqual(before.workspace.currentProject);
  after.undoLastChange();
  expect(after.workspace.currentProject.items.map(({ width }) => width)).toEqual([600, undefined]);
  expect(after.workspace.currentProject.items[1].model).toBe(model);
  after.undoLastChange();
  expect(after.workspace.currentProject).toEqual(kitchen());
  after.undoLastChange();
  expect(hints).toEqual([
    "Naredba je poništena · preostalo koraka: 1",
    "Naredba je poništena · vraćeno je početno stanje projekta.",
  ]);
});

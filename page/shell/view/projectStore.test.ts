/*
 * Checks, over an in-memory IndexedDB, what becomes of a project through restarts, undo, refused
 * edits, failed writes, damaged texts and a second window. A test typically changes the open
 * project in place, commits it, and reads it back through undo or through another page started
 * over the same database. That page needs no wait for earlier writes: its read transaction queues
 * behind write transactions already begun on the same stores. The messages of all pages in a test
 * gather in one list, so their order and number can be checked too.
 */
import "fake-indexeddb/auto";
import { beforeEach, expect, test, vi } from "vitest";
import { checkEditedItems } from "../../elements/checkItem";
import type { ProjectRecord } from "../project/projectRecord";

const hints: string[] = [];

/** Starts the page anew over what is stored: modules, memory and project are those of a fresh page. */
async function startPage({ afterFailure = false } = {}) {
  vi.resetModules();
  // Imported after the reset and without another one in between, these three modules share one
  // instance of the store and of the workspace. Pages started earlier keep their own instances and
  // stay usable.
  const { pageStore, openPageStore } = await import("./pageStore");
  const store = await import("./projectStore");
  const { workspace } = await import("./workspaceState");
  await openPageStore((text) => hints.push(text));
  // Has to come between opening and loading: it needs the stored texts in memory, and it removes
  // the current project's text, which the load would otherwise open.
  if (afterFailure) store.leaveInList((text) => hints.push(text));
  const wasStored = await store.loadStoredProject({
    showHint: (text) => hints.push(text),
    refreshWorkspace() {},
    showUndoSteps() {},
    setAsideBadItems() {},
    checkEditedItems,
    settleItems() {},
  });
  return { ...store, pageStore, workspace, wasStored };
}

/**
 * Builds new objects on each call, so a test can change the open project in place and still
 * compare it with a fresh `kitchen()`.
 */
const kitchen = (change: Partial<ProjectRecord> = {}): ProjectRecord => ({
  id: "kitchen",
  name: "Kuhinja",
  selected: null,
  items: [{ id: "a", type: "cabinet", x: 0, z: 0, width: 600, height: 720, depth: 560 }],
  ...change,
});

beforeEach(() => {
  // A new factory has no databases, so nothing passes from one test to the next, while all pages
  // of one test share it.
  vi.stubGlobal("indexedDB", new IDBFactory());
  hints.length = 0;
});

test("a project, its history and its models are there after a restart", async () => {
  const model = "m".repeat(100_000);
  const before = await startPage();
  expect(before.wasStored).toBe(false);
  before.replaceProject(kitchen());
  const { items } = before.workspace.currentProject;
  items.push({ id: "b", type: "appliance", model });
  before.commitProject();
  items[0].width = 900;
  before.commitProject();
  before.workspace.currentProject.selected = "a";
  // Without an undo step the selection only changes the state last committed, so two steps remain:
  // before the 900 and before the appliance.
  before.commitProject(false);

  const after = await startPage();
  expect(after.wasStored).toBe(true);
  expect(after.workspace.currentProject).toEqual(before.workspace.currentProject);
  await after.undoLastChange();
  // The appliance has no width, so `undefined` here shows that the first undo kept it.
  expect(after.workspace.currentProject.items.map(({ width }) => width)).toEqual([600, undefined]);
  expect(after.workspace.currentProject.items[1].model).toBe(model);
  await after.undoLastChange();
  expect(after.workspace.currentProject).toEqual(kitchen());
  // No step is left, so this call returns before its hint; hence two messages for three calls.
  await after.undoLastChange();
  expect(hints).toEqual([
    "Naredba je poništena · preostalo koraka: 1",
    "Naredba je poništena · vraćeno je početno stanje projekta.",
  ]);
});

test("a project that stopped the last start stays in the list, with its last state and history", async () => {
  const before = await startPage();
  before.replaceProject(kitchen());
  for (const width of [700, 800]) {
    before.workspace.currentProject.items[0].width = width;
    before.commitProject();
  }
  // Undo writes only the current text: that says 700, while the copy still says 800. Opening from
  // the list must later give 700.
  await before.undoLastChange(); // the project's copy is now older than its current text

  const after = await startPage({ afterFailure: true });
  expect(after.wasStored).toBe(false);
  expect(hints.at(-1)).toContain("prije nego što je prikazao projekt „Kuhinja”");
  expect(after.storedProjects().map(({ name }) => name)).toEqual(["Kuhinja"]);
  // Leaving the project in the list removed the current text, so even an ordinary start finds no
  // open project.
  expect((await startPage()).wasStored).toBe(false);
  await after.openStoredProject("kitchen");
  expect(after.workspace.currentProject.items[0].width).toBe(700);
  await after.undoLastChange();
  expect(after.workspace.currentProject.items[0].width).toBe(600);
  expect((await startPage()).wasStored).toBe(true);
});

test("each project keeps its own history, and the list opens them", async () => {
  const page = await startPage();
  page.replaceProject(kitchen());
  page.workspace.currentProject.items[0].width = 900;
  page.commitProject();
  page.workspace.currentProject.items[0].width = 901;
  page.commitProject();
  // The open project is back at 900 and its copy still holds 901. Replacing the project must store
  // the outgoing one first, or the list would open 901.
  await page.undoLastChange(); // the stored copy is now older than the open project
  page.replaceProject(kitchen({ id: "office", name: "Ured" }));
  expect(page.storedProjects().map(({ name }) => name)).toEqual(["Kuhinja", "Ured"]);

  await page.openStoredProject("kitchen");
  expect(page.workspace.currentProject.items[0].width).toBe(900);
  await page.undoLastChange();
  expect(page.workspace.currentProject.items[0].width).toBe(600);
  await expect(page.openStoredProject("gone")).rejects.toThrow("nije moguće otvoriti");
  // The missing copy is noticed before the open project is stored or replaced, so the failure
  // changes nothing.
  expect(page.workspace.currentProject.id).toBe("kitchen");
});

test("undo leaves the exclusions from cutting alone", async () => {
  const page = await startPage();
  page.replaceProject(kitchen());
  const exclude = (...excludedPieces: string[]) => {
    page.workspace.currentProject.optimizerPrefs = { disabledGroups: [], excludedPieces };
    page.commitProject(false);
  };
  exclude("put back", "cut");
  page.workspace.currentProject.items[0].width = 900;
  page.commitProject();
  exclude("cut");
  // The step itself holds both exclusions. Undo takes the width of 600 from it but keeps the open
  // project's cutting preferences.
  await page.undoLastChange();
  const { items, optimizerPrefs } = page.workspace.currentProject;
  expect([items[0].width, optimizerPrefs?.excludedPieces]).toEqual([600, ["cut"]]);
});

test("undo skips a change that was taken back already", async () => {
  const page = await startPage();
  page.replaceProject(kitchen());
  const widen = (width: number, pushUndo: boolean) => {
    page.workspace.currentProject.items[0].width = width;
    page.commitProject(pushUndo);
  };
  widen(900, true);
  widen(901, true);
  widen(900, false);
  // The steps are 600 and 900, and the committed state is 900 again. The newest step equals it and
  // is dropped, so a single undo reaches 600.
  await page.undoLastChange();
  expect(page.workspace.currentProject.items[0].width).toBe(600);
});

test("an edit that could not be read back is refused, and taken back as a whole", async () => {
  const page = await startPage();
  page.replaceProject(kitchen());
  const { currentProject } = page.workspace;
  currentProject.items[0].partOverrides = { "vrata-1": { w: 1_000_001 } };
  // A second, valid change in the same edit: it must vanish with the refused one.
  currentProject.sketchShapes = [];
  expect(page.commitProject).toThrow("prelazi 1.000.000 mm");
  expect(page.workspace.currentProject).toEqual(kitchen());
  // Read from the workspace again, because the refusal put another object there and
  // `currentProject` above is the discarded one.
  page.workspace.currentProject.items[0].width = 900;
  page.commitProject();
  await page.undoLastChange();
  expect(page.workspace.currentProject).toEqual(kitchen());

  // A worktop between two units that stand too far apart is drawn after their edit.
  const worktop = { id: "top", type: "worktop", width: 1_000_001 } as const;
  page.workspace.currentProject.items.push(worktop);
  page.commitProject();
  page.workspace.currentProject.items[1].partOverrides = { "radna-ploca-1": { w: 1_000_001 } };
  expect(page.commitProject).toThrow("prelazi 1.000.000 mm");
});

test("a full store never stops the work, and says that nothing is stored", async () => {
  const page = await startPage();
  page.replaceProject(kitchen());
  // Nothing is awaited since the project was replaced, so its writes still wait for their
  // microtask and meet this failing `put` as well.
  const put = vi.spyOn(IDBObjectStore.prototype, "put").mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });
  vi.spyOn(console, "error").mockImplementation(() => {});
  page.workspace.currentProject.items[0].width = 900;
  page.commitProject();
  await expect
    .poll(() => hints)
    .toContain("Projekt nije pohranjen u programu. Spremi ga u datoteku.");
  await expect(page.pageStore.written()).rejects.toThrow("prostor na disku");
  put.mockRestore();
  // The refused texts went back to the pending writes, so this commit stores them together with
  // its own.
  page.commitProject(false);
  await page.pageStore.written();
  expect((await startPage()).workspace.currentProject.items[0].width).toBe(900);
});

test("a store that could not be read is not overwritten", async () => {
  (await startPage()).replaceProject(kitchen());
  vi.spyOn(console, "error").mockImplementation(() => {});
  // Fails only the next opening. That page never counts as loaded and refuses every write; the
  // last start opens the database normally.
  vi.spyOn(indexedDB, "open").mockImplementationOnce(() => {
    throw new DOMException("Internal error", "UnknownError");
  });
  (await startPage()).replaceProject(kitchen({ id: "office", name: "Ured" }));
  await expect.poll(() => hints.at(-1)).toContain("Spremi ga u datoteku.");
  expect((await startPage()).storedProjects().map(({ id }) => id)).toEqual(["kitchen"]);
});

test("two windows keep one list of projects", async () => {
  const first = await startPage();
  const second = await startPage();
  first.replaceProject(kitchen());
  // The list is written whole, so the second window must have received the first one's entry
  // before it adds its own.
  await expect.poll(() => second.storedProjects()).toHaveLength(1);
  second.replaceProject(kitchen({ id: "office", name: "Ured" }));
  expect((await startPage()).storedProjects().map(({ id }) => id)).toEqual(["kitchen", "office"]);
});

test("damaged texts are set aside and the newest readable project opens", async () => {
  const before = await startPage();
  before.replaceProject(kitchen());
  const storedAt = Date.now();
  // Waits for the next millisecond, so that the office is surely the newer entry and recovery
  // tries its damaged copy before the kitchen.
  await expect.poll(Date.now).toBeGreaterThan(storedAt);
  before.replaceProject(kitchen({ id: "office", name: "Ured" }));
  before.pageStore.setLarge("ombrel-project-data-office", '{"name":"Ured","ite');
  before.pageStore.set("ombrel-project-v2", '{"name":"Ured"}');
  before.pageStore.set("ombrel-custom-elements", "[");

  const after = await startPage();
  expect(after.wasStored).toBe(true);
  expect(after.workspace.currentProject.name).toBe("Kuhinja");
  const { readStoredList } = await import("./pageStore");
  expect(readStoredList("ombrel-custom-elements")).toEqual([]);
  // One message each for the current text, the office's copy and the custom elements, which are
  // first read by the call above.
  expect(hints).toHaveLength(3);
  const [key] = /ombrel-project-v2-damaged-\d+/.exec(hints[0])!;
  expect(await after.pageStore.getLarge([key])).toEqual(['{"name":"Ured"}']);
});

test("replaced elements of an earlier version become the user's own, once", async () => {
  const partOverrides = { side: { w: 500 } };
  const template = { type: "cabinet", model: "UPPER_2", partOverrides };
  const before = await startPage();
  before.pageStore.set("ombrel-element-replacements", JSON.stringify({ UPPER_2: template }));
  const upper = { ...kitchen().items[0], model: "UPPER_2" };
  // The first item's overrides equal the template's and go away in the migration; the second
  // differs by 1 mm and keeps its own.
  before.replaceProject(
    kitchen({
      items: [
        { ...upper, id: "a", partOverrides },
        { ...upper, id: "b", partOverrides: { side: { w: 499 } } },
      ] as ProjectRecord["items"],
    }),
  );
  // Two starts without a commit: the first must have stored all of it.
  await startPage();
  const { workspace, pageStore } = await startPage();
  expect(workspace.currentProject.items).toEqual([
    { ...upper, id: "a", doorCount: 2 },
    { ...upper, id: "b", doorCount: 2, partOverrides: { side: { w: 499 } } },
  ]);
  expect(pageStore.get("ombrel-element-replacements")).toBeNull();
  // `toMatchObject` also compares array lengths, so one entry shows that the second start added no
  // duplicate.
  expect(JSON.parse(pageStore.get("ombrel-custom-elements")!)).toMatchObject([
    { sourceKey: "UPPER_2", name: "Prilagođeni UPPER_2", item: template },
  ]);
});

/*
 * Runs saving and opening against the real project store, with the host, the cost report and the
 * dialogs replaced by small functions. The store and the workspace are shared by the whole module:
 * they are loaded once, and `beforeEach` only puts a fresh kitchen in as the open project. Stored
 * projects therefore pile up from test to test, which is why the tests compare row counts with one
 * taken earlier and not with a fixed number. Messages to the user are collected in `hints`.
 */
import { BoxGeometry, Group, Mesh, PerspectiveCamera, Vector3 } from "three";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { setAsideBadItems } from "../../elements/setAsideBadItems";
import { elementContext } from "../../elements/view/elementContext";
import { collectProjectPartLists } from "../../partlists/elementPartList";
import type { ProjectDocument } from "../project/projectDocument";
import type { ProjectRecord } from "../project/projectRecord";
import { createProtectedContainer } from "../project/protectedContainer";
import { projectPriceForDocuments, storeOfferCostSnapshot } from "../view/offerCosts";
import {
  commitProject,
  loadStoredProject,
  openStoredProject,
  replaceProject,
  storedProjects,
  undoLastChange,
} from "../view/projectStore";
import { workspace } from "../view/workspaceState";
import { createProjectFiles, type ProjectFileServices } from "./createProjectFiles";

/**
 * The key is the same on every call, so text written in a test can be read back in it.
 */
const files = createProtectedContainer(async () => "ab".repeat(32));
const hints: string[] = [];

/**
 * Builds a new instance for each call, and a test passes only the services it cares about. With
 * the empty `desktop` the browser's way is taken: saving goes to `download`, which does nothing
 * here.
 */
const projectFiles = (services: Partial<ProjectFileServices> = {}) =>
  createProjectFiles({
    desktop: {},
    files,
    showHint: (text) => hints.push(text),
    showBusyWhile: (_, work) => work(),
    renderCostReport() {},
    hardwareOf: () => [],
    download() {},
    chooseFile() {},
    projectRenamed() {},
    showOpenedProject() {},
    ...services,
  });

const kitchen = (): ProjectRecord => ({
  id: "3f2a9c1e-77",
  name: "Kuhinja",
  selected: null,
  items: [{ id: "a", type: "cabinet", x: 0, z: 0, width: 600, height: 720, depth: 560 }],
});

let undoSteps = 0;
/**
 * The store is given an arrow that looks this variable up on each call, so a test can swap the
 * function after loading.
 */
let settleItems = () => {};

await loadStoredProject({
  showHint() {},
  refreshWorkspace() {},
  showUndoSteps: (count) => {
    undoSteps = count;
  },
  setAsideBadItems,
  checkEditedItems() {},
  settleItems: () => settleItems(),
});

beforeEach(() => {
  // Emptied in place, because the services push into this same array.
  hints.length = 0;
  workspace.camera = new PerspectiveCamera();
  workspace.controls = { target: new Vector3(1, 2, 3) } as typeof workspace.controls;
  // `kitchen()` makes a new record each time, so widths changed by one test do not reach the next.
  replaceProject(kitchen());
  vi.spyOn(console, "error").mockImplementation(() => {});
});

/** Answers like the host's dialogs, and remembers what was written. */
function host(answer: { filePath: string; projectName: string } | null) {
  const written: { filePath: string; data: string }[] = [];
  // `saveFile` only has to exist: its presence selects the desktop way, and with both path
  // functions there it is not called.
  const desktop = {
    saveFile: async () => "",
    chooseProjectSavePath: async () => answer,
    saveProjectPath: async (file: { filePath: string; data: string }) => {
      written.push(file);
      return file.filePath;
    },
  };
  return { desktop: desktop as ProjectFileServices["desktop"], written };
}

// Follows a project out to a file and back. The chosen name differs from the proposed "Kuhinja",
// so it must reach the store and the file alike.
test("a saved file bears the chosen name and opens as the same project", async () => {
  const { desktop, written } = host({ filePath: "/x/Kuhinja Ana.vt", projectName: "Kuhinja Ana" });
  // `renderCostReport` does nothing in this test, so the file must carry the snapshot stored here.
  storeOfferCostSnapshot(12345, false);
  await projectFiles({ desktop }).onExportProjectClick();
  expect(hints).toEqual(["Projekt je spremljen: /x/Kuhinja Ana.vt"]);
  expect(storedProjects().at(-1)?.name).toBe("Kuhinja Ana");
  const document = (await files.readProjectOrElementText(written[0].data)) as ProjectDocument;
  expect(document).toMatchObject({
    format: "veltrano-project",
    project: { ...kitchen(), name: "Kuhinja Ana" },
    offerCostSnapshot: { totalCents: 12345 },
    view: { target: [1, 2, 3] },
  });

  // Moves to another project and another view first, or the checks below would pass without
  // anything being restored.
  replaceProject({ ...kitchen(), id: "other" });
  workspace.controls.target.set(0, 0, 0);
  expect(await projectFiles().openProjectDocument(written[0].data)).toBe(true);
  expect(workspace.currentProject).toMatchObject({ id: "3f2a9c1e-77", selected: "a" });
  expect(workspace.controls.target.toArray()).toEqual([1, 2, 3]);
});

// The file name proposed for "Đurina kuhinja" is "urina-kuhinja". Getting exactly that back means
// the user chose no name, so the letter Đ must survive in the project.
test("a proposed file name leaves the project its own", async () => {
  replaceProject({ ...kitchen(), name: "Đurina kuhinja" });
  const { desktop } = host({ filePath: "/x/urina-kuhinja.vt", projectName: "urina-kuhinja" });
  await projectFiles({ desktop }).onExportProjectClick();
  expect(workspace.currentProject.name).toBe("Đurina kuhinja");
});

test("an element without a part list or price never blocks saving", async () => {
  const { desktop, written } = host({ filePath: "/x/K.vt", projectName: "K" });
  // Fails in both places: the cost report's error makes the snapshot null, and the hardware error
  // costs only that element its lines.
  const broken = () => {
    throw new Error("Neispravan element.");
  };
  await projectFiles({
    desktop,
    renderCostReport: broken,
    hardwareOf: broken,
  }).onExportProjectClick();
  const document = (await files.readProjectOrElementText(written[0].data)) as ProjectDocument;
  expect(document.offerCostSnapshot).toBeNull();
  expect(document.project.items).toHaveLength(1);
});

test("invoices price open and stored projects by their last complete cost report", async () => {
  storeOfferCostSnapshot(12345, false);
  // The second argument stands for the cost report of the open project; its `isCurrent` decides
  // whether the stored 12345 cents count as today's price or an earlier one.
  const price = (report = () => ({ isCurrent: true })) =>
    projectPriceForDocuments("3f2a9c1e-77", report);
  const broken = () => {
    throw new Error("Neispravan element.");
  };
  const earlier = { unitPrice: "123.45", isEarlier: true };
  const none = { unitPrice: "", isEarlier: false };
  // A report that throws leaves the open project without a price, although a snapshot is stored.
  expect([await price(), await price(broken)]).toEqual([{ ...earlier, isEarlier: false }, none]);
  expect(await price(() => ({ isCurrent: false }))).toEqual(earlier);
  replaceProject({ ...kitchen(), id: "other" });
  // The kitchen is no longer open, so the failing report has no effect and its stored price is
  // given as an earlier one.
  expect(await price(broken)).toEqual(earlier);
  // An id with no stored snapshot gives an empty price and not an error.
  expect(await projectPriceForDocuments("gone", broken)).toEqual(none);
});

// Four ways to fail, in the order of the hints below: a cancelled dialog, a failed write, a
// missing key and a project switched behind the dialog.
test("says why nothing was saved", async () => {
  await projectFiles(host(null)).onExportProjectClick();
  const { desktop } = host({ filePath: "/x/K.vt", projectName: "K" });
  const saveProjectPath = () => Promise.reject(new Error("Disk je pun."));
  await projectFiles({ desktop: { ...desktop, saveProjectPath } }).onExportProjectClick();
  const keyless = createProtectedContainer(async () => "");
  // No desktop is passed here, so this takes the download branch; sealing fails before `download`
  // is reached.
  await projectFiles({ files: keyless }).onExportProjectClick();
  const { written, desktop: usual } = host(null);
  const chooseProjectSavePath = async () => {
    // Replaces the project while the save dialog is still being awaited. The chosen name must not
    // land on "Ormar", and nothing may be written.
    replaceProject({ ...kitchen(), id: "other", name: "Ormar" });
    return { filePath: "/x/Kuhinja.vt", projectName: "Kuhinja" };
  };
  await projectFiles({ desktop: { ...usual, chooseProjectSavePath } }).onExportProjectClick();
  expect([written, workspace.currentProject.name]).toEqual([[], "Ormar"]);
  expect(hints).toEqual([
    "Spremanje je otkazano. Projekt nije presnimljen.",
    "Projekt nije spremljen: Disk je pun.",
    "Projekt nije spremljen: Ključ za zaštićene datoteke nije postavljen.",
    "Projekt nije spremljen: Dok je bio otvoren izbor datoteke, otvoren je drugi projekt.",
  ]);
});

test("a refused file changes nothing", async () => {
  const before = workspace.currentProject;
  const document = { format: "veltrano-project", project: kitchen() };
  // In order: broken JSON, a protected text of another format, a plain document of another format,
  // items that are no list, and a list with a null in it.
  for (const refused of [
    "{",
    await files.writeProtectedText({ format: "piecewright-vt-element" }),
    JSON.stringify({ ...document, format: "other" }),
    JSON.stringify({ ...document, project: { items: {} } }),
    JSON.stringify({ ...document, project: { items: [{ id: "a" }, null] } }),
  ]) {
    expect(await projectFiles().openProjectDocument(refused)).toBe(false);
    expect(hints.at(-1)).toBe("Projekt nije uvezen. Odaberi ispravnu Veltrano projektnu datoteku.");
  }
  // `toBe` compares identity, so even an equal copy of the open project would fail.
  expect(workspace.currentProject).toBe(before);
});

const piece = { length: 600, x: 0, z: 0, rotation: 0 };

// "Kept" is about the two layout flags, not the pieces: the segments come through unchanged in all
// four cases. Only a file without a layout version that has pieces gets `preserveSavedSegments`
// and `autoLayout: false`.
for (const [version, segments, kept] of [
  [undefined, [piece, piece], true],
  [1, [], false],
  [2, [piece], false],
  ["x", [piece], false],
] as const) {
  test(`layout version ${version} with ${segments.length} worktop pieces: kept ${kept}`, async () => {
    const document = {
      format: "ombrel-namjestaj-project",
      worktopLayoutVersion: version,
      project: { name: "Stari", items: [{ id: "w", type: "worktop", segments }] },
    };
    await projectFiles().openProjectDocument(JSON.stringify(document));
    const { id, items } = workspace.currentProject;
    // The file holds no id, so opening has to give the project one.
    expect(id).toBeTruthy();
    const laid = kept ? { preserveSavedSegments: true, autoLayout: false } : {};
    expect(items).toEqual([{ id: "w", type: "worktop", segments, ...laid }]);
  });
}

test("models are measured shut and left open", async () => {
  const model = new Group();
  const pivot = new Group();
  const drawer = new Group();
  // Marked as an outline and far larger than the rest: if it were measured, the sizes would come
  // out at 9000.
  const outline = new Mesh(new BoxGeometry(9000, 9000, 9000));
  outline.userData.isOutline = true;
  const door = new Mesh(new BoxGeometry(600, 720, 20));
  // Moves the door half its width from the pivot, so it hinges on its edge and spans x from 0 to
  // 600 when shut.
  door.position.x = 300;
  pivot.add(door);
  pivot.rotation.y = 1.5;
  drawer.add(new Mesh(new BoxGeometry(500, 100, 540)));
  // Pulled out by 400, the drawer reaches z = 670; shut it ends at 270.
  drawer.position.z = 400;
  model.add(pivot, drawer, outline);
  model.userData = { itemId: "a", doorPivots: [pivot], drawerGroups: [drawer] };
  workspace.itemRootGroup.add(model);
  // With no width in the record, the width can come only from the model.
  workspace.currentProject.items[0].width = 0;
  const { offerPresentation } = await projectFiles().buildProjectDocument();
  // The group is shared with the later tests, which build documents too, so the model must not
  // stay in it.
  workspace.itemRootGroup.remove(model);
  // Shut, the door spans x 0 to 600 and the drawer -250 to 250, together 850. The shapes are only
  // 540 deep, so the depth of 560 is the record's.
  expect(offerPresentation?.dimensions).toEqual({ width: 850, height: 720, depth: 560 });
  // Measuring shuts the moving parts for a moment and must put the angle and the offset back.
  expect([pivot.rotation.y, drawer.position.z]).toEqual([1.5, 400]);
});

// The file is dated before the edit to 900, so opening it may not simply overwrite that edit.
test("work that is newer than an opened file is kept as a project of its own, with its history", async () => {
  const { buildProjectDocument, openProjectDocument } = projectFiles();
  const document = { ...(await buildProjectDocument()), exportedAt: "2026-01-01T00:00:00.000Z" };
  const width = () => workspace.currentProject.items[0].width;
  workspace.currentProject.items[0].width = 900;
  commitProject();
  // Counted before the first opening. Both openings together may add one row: after the first, the
  // open project is the file's and holds no newer work.
  const rows = storedProjects().length;

  await openProjectDocument(JSON.stringify(document));
  expect(hints.at(-1)).toContain("sačuvan je na početnom zaslonu kao „Kuhinja (noviji rad)”.");
  expect([workspace.currentProject.id, width()]).toEqual(["3f2a9c1e-77", 600]);
  await openProjectDocument(JSON.stringify(document));
  expect(storedProjects()).toHaveLength(rows + 1);

  const kept = storedProjects().at(-1)!;
  // The copy has an id of its own but brings its undo steps: one step back leads from 900 to 600
  // without leaving the copy.
  await openStoredProject(kept.id);
  expect(width()).toBe(900);
  await undoLastChange();
  expect([workspace.currentProject.id, width()]).toEqual([kept.id, 600]);
});

test("a file that was written after the last edit simply replaces the stored project", async () => {
  // A date later than any edit made during the test, so the edit to 900 counts as older than the
  // file and no copy is kept.
  const document = { ...(await projectFiles().buildProjectDocument()), exportedAt: "2999-01-01" };
  workspace.currentProject.items[0].width = 900;
  commitProject();
  const rows = storedProjects().length;
  await projectFiles().openProjectDocument(JSON.stringify(document));
  expect(storedProjects()).toHaveLength(rows);
});

test("elements that settle in an opened file are no edit", async () => {
  const document = { ...(await projectFiles().buildProjectDocument()), exportedAt: "2026-01-01" };
  // Changes a width the way settling does, so the project on screen differs from its file (598
  // against 600) without the user having done anything.
  settleItems = () => {
    workspace.currentProject.items[0].width = 598;
  };
  // Put back even when the test fails, since the variable is shared by the module.
  onTestFinished(() => {
    settleItems = () => {};
  });
  replaceProject({ ...kitchen(), id: "other" });
  const rows = storedProjects().length;
  // The second opening meets the settled 598 as the stored state; if that passed for newer work, a
  // copy would add a row.
  for (const _ of [1, 2]) await projectFiles().openProjectDocument(JSON.stringify(document));
  expect([undoSteps, storedProjects().length]).toEqual([0, rows]);
});

/**
 * Writes plain JSON; the reader takes it as well as protected text.
 */
const fileOf = (project: object) => JSON.stringify({ format: "veltrano-project", project });

// Valid JSON with the right format, but with contents the program could not work with. The
// brackets are put in as text, in place of the single 0, which spares the test from stringifying
// so deep a value.
for (const [what, text] of [
  [
    "20,000 nested brackets",
    fileOf({ items: [], extra: 0 }).replace("0", "[".repeat(2e4) + "]".repeat(2e4)),
  ],
  ["defaults as a text", fileOf({ items: [], defaults: "soba" })],
  ["exclusions as a number", fileOf({ items: [], optimizerPrefs: { disabledPieces: 3 } })],
]) {
  test(`a file with ${what} is refused and the open project stays`, async () => {
    const open = workspace.currentProject;
    expect(await projectFiles().openProjectDocument(text)).toBe(false);
    expect(workspace.currentProject).toBe(open);
  });
}

for (const [field, value] of [
  ["width", undefined],
  ["z", "abc"],
  ["shelfCount", 1e9],
  ["dbsSide", "Left"],
] as const) {
  test(`an item with ${field} ${value} stops the lists by name, and is saved as it came`, async () => {
    // An undefined value is dropped by JSON, so the first case tests a missing width and not a
    // wrong one.
    const bad = { ...kitchen().items[0], name: "D60", dbsOrientationVersion: 2, [field]: value };
    await projectFiles().openProjectDocument(fileOf({ items: [bad] }));
    // The error starts with the element's name, so the user can find it in the project.
    expect(() => collectProjectPartLists(elementContext())).toThrow(
      `D60: Podatak „${field}” nedostaje ili nije ispravan.`,
    );
    // The bad item is kept out of the lists but not out of the project: saving must give back what
    // the file held.
    expect((await projectFiles().buildProjectDocument()).project.items).toEqual([bad]);
  });
}

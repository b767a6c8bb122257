import { isRecord } from "../isRecord";
import { newId } from "../newId";
import { computeProjectSignature } from "../project/computeProjectSignature";
import {
  type CustomElement,
  migrateCornerOrientation,
  migrateDbsOrientation,
  migrateElementReplacements,
} from "../project/migrations";
import type { ProjectItem, ProjectRecord } from "../project/projectRecord";
import { readProjectRecord } from "../project/readProjectRecord";
import { loadEmbedded, packEmbedded, unpackEmbedded } from "./embeddedStore";
import { pageStore, readStored, readStoredList } from "./pageStore";
import { createUndoHistory, moveUndoHistory } from "./undoHistory";
import { workspace } from "./workspaceState";

/** Every project that was ever stored, in the order of first storing. */
export interface ProjectIndexEntry {
  id: string;
  name: string;
  /** Milliseconds since 1970. */
  updatedAt: number;
  /** When the user last changed it; 0 when not since it came from a file. Absent in older entries. */
  editedAt?: number;
}

/** The callbacks through which the store reaches the window and the layers above it. */
interface ProjectStoreView {
  showHint(text: string): void;
  /** Redraws everything after an undo. */
  refreshWorkspace(): void;
  showUndoSteps(count: number): void;
  /** Checks the items of a project that was read back, by their families. */
  setAsideBadItems(project: ProjectRecord): void;
  /** Throws a sentence for the user when an edit left an item that couldn't be read back. */
  checkEditedItems(items: readonly ProjectItem[]): void;
  /** Changes what follows from an edit, so that it is stored together with it. */
  settleItems(): void;
}

/** Set once by `loadStoredProject`, before the project can be changed. */
let view: ProjectStoreView;

type ReplacedListener = (reason: "undo" | "other project") => void;
const replacedListeners: ReplacedListener[] = [];

/** Calls the listener when the open project was replaced as a whole, so that work on the old one can end. */
export function onProjectReplaced(listener: ReplacedListener): void {
  replacedListeners.push(listener);
}

const currentKey = "ombrel-project-v2";
const indexKey = "ombrel-projects";
export const customElementsKey = "ombrel-custom-elements";
const replacementsKey = "ombrel-element-replacements";
const copyKey = (projectId: string) => `ombrel-project-data-${projectId}`;

const undoHistory = createUndoHistory(() => workspace.currentProject.id);
/** The project's text at its last commit, undo, reset or load: what the next change can return to. */
let lastCommitted = "";

/** Changed in this run since it was last written to a file or opened. */
let changedSinceSaved = false;
export const hasUnsavedChanges = (): boolean => changedSinceSaved;
export function markProjectSaved(): void {
  changedSinceSaved = false;
}

function unpack(packed: string): ProjectRecord {
  const project = readProjectRecord(unpackEmbedded(packed));
  view.setAsideBadItems(project);
  return project;
}

/**
 * Stores the open project; called once for each user action. Without an undo step the change is folded
 * into the state that the next undo returns to. An edit that can't be stored is taken back, and its
 * refusal thrown.
 */
export function commitProject(pushUndo = true): void {
  try {
    if (pushUndo) view.checkEditedItems(workspace.currentProject.items);
  } catch (refusal) {
    returnTo(unpack(lastCommitted));
    throw refusal;
  }
  view.settleItems();
  storeProject(pushUndo);
}

/** Stores a change on which no element depends, such as the selection; undo has no step for it. */
export function storeProject(pushUndo = false): void {
  const project = workspace.currentProject;
  project.id ||= newId();
  const packed = packEmbedded(project);
  const isEdit = pushUndo && packed !== lastCommitted;
  if (isEdit) {
    undoHistory.push(lastCommitted);
    changedSinceSaved = true;
  }
  lastCommitted = packed;
  pageStore.set(currentKey, packed, { isShared: false });
  pageStore.setLarge(copyKey(project.id), packed);
  listProject(project, isEdit ? Date.now() : lastEditOf(project.id));
  view.showUndoSteps(undoHistory.length);
}

function listProject({ id = "", name }: ProjectRecord, editedAt: number) {
  const entry: ProjectIndexEntry = { id, name, updatedAt: Date.now(), editedAt };
  const index = storedProjects();
  const place = index.findIndex((other) => other.id === id);
  index.splice(place < 0 ? index.length : place, 1, entry);
  pageStore.set(indexKey, JSON.stringify(index));
}

function lastEditOf(projectId: string): number {
  const entry = storedProjects().find(({ id }) => id === projectId);
  return entry?.editedAt ?? entry?.updatedAt ?? 0;
}

export function storedProjects(): ProjectIndexEntry[] {
  return readStoredList<ProjectIndexEntry>(indexKey);
}

export async function undoLastChange(): Promise<void> {
  await undoHistory.loaded();
  const project = takeLastStep();
  view.showUndoSteps(undoHistory.length);
  if (!project) return;
  changedSinceSaved = true;
  returnTo(project);
  if (project.id) listProject(project, Date.now());
  view.showHint(
    undoHistory.length > 0
      ? `Naredba je poništena · preostalo koraka: ${undoHistory.length}`
      : "Naredba je poništena · vraćeno je početno stanje projekta.",
  );
}

/** Shows an earlier state of the open project. */
function returnTo(project: ProjectRecord): void {
  // The name is that of its file, and the history may have moved to another id. A piece that was left
  // out of cutting since may be cut already.
  const { id, name, optimizerPrefs } = workspace.currentProject;
  Object.assign(project, { id, name, optimizerPrefs });
  project.items.forEach(migrateDbsOrientation);
  workspace.currentProject = project;
  lastCommitted = packEmbedded(project);
  pageStore.set(currentKey, lastCommitted, { isShared: false });
  for (const listener of replacedListeners) listener("undo");
  view.refreshWorkspace();
}

/** The newest step that can be read and changes something: a value may have been refused after its start. */
function takeLastStep(): ProjectRecord | null {
  while (undoHistory.length > 0) {
    const packed = undoHistory.pop();
    if (packed === null || packed === lastCommitted) continue;
    try {
      return unpack(packed);
    } catch (error) {
      console.error(error);
    }
  }
  return null;
}

/**
 * A new project, or one from a file, takes the place of the open one. Its record must be checked and
 * migrated. The outgoing project is stored first: its copy may be older than its last undo.
 */
export function replaceProject(project: ProjectRecord): void {
  storeOutgoingProject();
  project.id ||= newId();
  enterProject(project);
  undoHistory.clear();
  listProject(project, 0);
  // Elements that settle now are no edit of the user's.
  commitProject(false);
}

/**
 * Call it before a file's project replaces the open one. When its id is stored with other content that was
 * edited after the file was written, that work moves to a new id with its history. Returns its new name.
 */
export async function keepNewerWork(
  opened: ProjectRecord,
  writtenAt: number,
): Promise<string | null> {
  const { id } = opened;
  if (!id || lastEditOf(id) <= writtenAt) return null;
  const { currentProject } = workspace;
  const stored = id === currentProject.id ? currentProject : await readStoredProject(id);
  if (!stored || workOf(stored) === workOf(opened)) return null;
  const kept = { ...stored, id: newId(), name: `${stored.name} (noviji rad)` };
  pageStore.setLarge(copyKey(kept.id), packEmbedded(kept));
  moveUndoHistory(id, kept.id);
  listProject(kept, lastEditOf(id));
  return kept.name;
}

/** The user's work in a project, without its selection and derived values. */
const workOf = (project: ProjectRecord) =>
  JSON.stringify([
    computeProjectSignature(project),
    project.guides ?? [],
    project.sketchShapes ?? [],
  ]);

function storeOutgoingProject() {
  const project = workspace.currentProject;
  if (project.id) pageStore.setLarge(copyKey(project.id), packEmbedded(project));
}

function enterProject(project: ProjectRecord) {
  workspace.currentProject = project;
  changedSinceSaved = false;
  workspace.lastWallId = null;
  workspace.lastClickedItemId = project.selected;
  for (const listener of replacedListeners) listener("other project");
}

/** Opens a project of the index, with its own undo history, as the start would. */
export async function openStoredProject(projectId: string): Promise<void> {
  if (projectId === workspace.currentProject.id) return commitProject(false);
  const project = await readStoredProject(projectId);
  if (!project) throw new Error("Pohranjeni projekt nije moguće otvoriti. Otvori ga iz datoteke.");
  migrateAtStart(project);
  storeOutgoingProject();
  enterProject(project);
  undoHistory.load();
  lastCommitted = packEmbedded(project);
  commitProject(false);
}

/** The copy of a project at its last commit; null when there is none or it can't be read. */
export async function readStoredProject(projectId: string): Promise<ProjectRecord | null> {
  const key = copyKey(projectId);
  const [packed] = await pageStore.getLarge([key]);
  if (packed === null) return null;
  const project = await unpackOrSetAside(key, packed);
  if (!project) pageStore.setLarge(key, null);
  return project;
}

/** Null for a damaged text, which is set aside. */
async function unpackOrSetAside(key: string, packed: string): Promise<ProjectRecord | null> {
  try {
    await loadEmbedded([packed]);
    return unpack(packed);
  } catch {
    pageStore.setAside(key, packed);
    return null;
  }
}

/** Before `loadStoredProject`: the project that was open last stays closed, with all its work. */
export function leaveInList(showHint: (text: string) => void): void {
  const project = readStored<ProjectRecord>(currentKey, isRecord);
  if (!project) return;
  project.id ||= newId();
  pageStore.setLarge(copyKey(project.id), JSON.stringify(project));
  listProject(project, lastEditOf(project.id));
  pageStore.remove(currentKey);
  showHint(
    `Program se prošli put zaustavio prije nego što je prikazao projekt „${project.name}”. Projekt je ostao na popisu.`,
  );
}

/**
 * At the start: the project that was open last, or the newest readable one when its text is damaged.
 * Returns whether there was one; else the default project is open.
 */
export async function loadStoredProject(connected: ProjectStoreView): Promise<boolean> {
  view = connected;
  const stored = await readCurrentProject();
  const project = stored ?? workspace.currentProject;
  migrateAtStart(project);
  replaceElementReplacements(project, stored !== null);
  workspace.currentProject = project;
  workspace.lastClickedItemId = project.selected;
  undoHistory.load();
  // The migrations never become an undo step.
  lastCommitted = packEmbedded(project);
  view.showUndoSteps(undoHistory.length);
  return stored !== null;
}

/** Elements and project are stored together with the removal of the old text: all of it or nothing. */
function replaceElementReplacements(project: ProjectRecord, isStored: boolean) {
  const replacements = readStored<Record<string, Partial<ProjectItem>>>(replacementsKey, isRecord);
  if (!replacements || Object.keys(replacements).length === 0) return;
  const customElements = readStoredList<CustomElement>(customElementsKey);
  migrateElementReplacements(project, replacements, customElements, newId);
  pageStore.set(customElementsKey, JSON.stringify(customElements));
  if (isStored) pageStore.set(currentKey, packEmbedded(project));
  pageStore.remove(replacementsKey);
}

async function readCurrentProject(): Promise<ProjectRecord | null> {
  const packed = pageStore.get(currentKey);
  if (packed === null) return null;
  const current = await unpackOrSetAside(currentKey, packed);
  if (current) return current;
  pageStore.remove(currentKey);
  for (const { id } of storedProjects().sort((a, b) => b.updatedAt - a.updatedAt)) {
    const project = await readStoredProject(id);
    if (project) return project;
  }
  return null;
}

function migrateAtStart(project: ProjectRecord) {
  project.selected ||= project.items[0]?.id ?? null;
  migrateCornerOrientation(project);
  project.items.forEach(migrateDbsOrientation);
}

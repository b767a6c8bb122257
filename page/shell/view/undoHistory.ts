import { newId } from "../newId";
import { undoStepsToDrop } from "../project/undoStepsToDrop";
import { loadEmbedded } from "./embeddedStore";
import { pageStore, readStoredList } from "./pageStore";

/** The undo steps of the open project. Each is the whole packed project before one change. */
interface UndoHistory {
  readonly length: number;
  push(packed: string): void;
  /** Removes the newest step and returns its text; null when that is lost. */
  pop(): string | null;
  clear(): void;
  /** Switches to the stored history of the open project. Its texts are read in the background. */
  load(): void;
  /** Await it before `pop`. */
  loaded(): Promise<void>;
}

interface UndoStep {
  key: string;
  /** Null until it is read, or when it is lost. */
  packed: string | null;
}

/** Each step is written once, under its own key; this key holds the list of them, oldest first. */
const historyKey = (projectId: string | undefined) =>
  `ombrel-undo-history-${projectId || "unsaved"}`;

export function createUndoHistory(openProjectId: () => string | undefined): UndoHistory {
  let steps: UndoStep[] = [];
  let loading = Promise.resolve();

  const listKey = () => historyKey(openProjectId());
  const storeList = () => pageStore.set(listKey(), JSON.stringify(steps.map(({ key }) => key)));
  const removeStep = (key: string) => pageStore.setLarge(key, null, { isSpare: true });

  return {
    get length() {
      return steps.length;
    },
    push(packed) {
      const step = { key: `${listKey()}/${newId()}`, packed };
      steps.push(step);
      pageStore.setLarge(step.key, packed, { isSpare: true });
      const dropped = undoStepsToDrop(steps.map(({ packed }) => packed?.length ?? 0));
      for (const { key } of steps.splice(0, dropped)) removeStep(key);
      storeList();
    },
    pop() {
      const step = steps.pop();
      if (!step) return null;
      removeStep(step.key);
      storeList();
      return step.packed;
    },
    clear() {
      // The stored list, not `steps`: a file may bring back a project that has a history here already.
      for (const key of readStoredList<string>(listKey())) removeStep(key);
      steps = [];
      storeList();
    },
    load() {
      steps = readStoredList<string>(listKey()).map((key) => ({ key, packed: null }));
      loading = readSteps([...steps]).catch((error) => console.error(error));
    },
    loaded: () => loading,
  };
}

async function readSteps(steps: readonly UndoStep[]) {
  const texts = await pageStore.getLarge(steps.map(({ key }) => key));
  await loadEmbedded(texts.filter((text) => text !== null));
  texts.forEach((text, index) => {
    steps[index].packed = text;
  });
}

export function moveUndoHistory(fromProjectId: string, toProjectId: string): void {
  const keys = readStoredList(historyKey(fromProjectId));
  pageStore.set(historyKey(toProjectId), JSON.stringify(keys));
  pageStore.remove(historyKey(fromProjectId));
}

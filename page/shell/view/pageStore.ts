/**
 * The page's persistent key-value store. Reads and writes are synchronous, in memory; changes are
 * then flushed to IndexedDB, which has room for years of projects. Until it is opened it works in memory alone.
 *
 * Large texts (project copies, undo steps, embedded models) are not kept in memory: they are written
 * like the others, and read asynchronously when they are needed.
 */
interface PageStore {
  /** Loads the stored texts. `showMessage` is called for failed writes and damaged texts. */
  open(showMessage: (text: string) => void): Promise<void>;
  get(key: string): string | null;
  /** With `isShared` false, other windows are not notified and see the text only after a restart. */
  set(key: string, text: string, options?: { isShared?: boolean }): void;
  remove(key: string): void;
  keys(): string[];
  /** Resolves when all earlier writes are on the disk; rejects when it could not be written. */
  written(): Promise<void>;
  /** Null removes the text. A spare text is written after all others, and given up when there is no room. */
  setLarge(key: string, text: string | null, options?: { isSpare?: boolean }): void;
  /** In the order of the keys; null where there is no text. */
  getLarge(keys: readonly string[]): Promise<(string | null)[]>;
  /** Moves an unreadable text out of the way, under a key of its own, and notifies the user. */
  setAside(key: string, text: string): void;
}

type StoreName = "texts" | "large";
interface Write {
  storeName: StoreName;
  key: string;
  text: string | null;
}

function createPageStore(databaseName = "veltrano"): PageStore {
  const texts = new Map<string, string>();
  let pending = new Map<string, Write>();
  let spare = new Map<string, Write>();
  let database: IDBDatabase | null = null;
  let opened = false;
  /** If loading failed, nothing is written in this run, so that unread data is not overwritten. */
  let loaded = false;
  let flushPlanned = false;
  let lastWrite = Promise.resolve();
  let otherWindows: BroadcastChannel | null = null;
  let showMessage: (text: string) => void = console.error;

  function write(write: Write, isSpare = false) {
    const name = `${write.storeName}/${write.key}`;
    (isSpare ? spare : pending).set(name, write);
    if (flushPlanned || !opened) return;
    flushPlanned = true;
    // One transaction for everything that one user action writes.
    queueMicrotask(flush);
  }

  function flush() {
    flushPlanned = false;
    if (!loaded) return reportRefused(pending);
    if (!database) {
      connect().then(flush, () => reportRefused(pending));
      return;
    }
    const [essential, optional] = [pending, spare];
    pending = new Map();
    spare = new Map();
    if (essential.size > 0) {
      lastWrite = store(database, essential, "strict").catch(() => {
        // Tried again with the next write, unless that replaces the text.
        pending = new Map([...essential, ...pending]);
        reportRefused(essential);
      });
    }
    if (optional.size > 0) store(database, optional, "relaxed").catch(() => {});
  }

  function reportRefused(writes: Map<string, Write>) {
    if (writes.size === 0) return;
    const ofProject = [...writes.values()].some(({ key }) => key.startsWith("ombrel-project"));
    showMessage(
      ofProject
        ? "Projekt nije pohranjen u programu. Spremi ga u datoteku."
        : "Podaci nisu pohranjeni u programu. Provjeri slobodan prostor na disku.",
    );
  }

  async function connect() {
    const request = indexedDB.open(databaseName, 1);
    request.onupgradeneeded = () => {
      request.result.createObjectStore("texts");
      request.result.createObjectStore("large");
    };
    database = await resultOf(request);
    // The browser closes it after a disk error; the next write opens it again.
    database.onclose = () => {
      database = null;
    };
  }

  /** Lists are read, changed and written whole: a second window must not write back an old one. */
  function listenToOtherWindows() {
    otherWindows = new BroadcastChannel(databaseName);
    otherWindows.onmessage = ({ data: { key, text } }: MessageEvent<Omit<Write, "storeName">>) => {
      if (text === null) texts.delete(key);
      else texts.set(key, text);
    };
  }

  return {
    async open(show) {
      showMessage = show;
      try {
        await connect();
        const objects = database!.transaction("texts").objectStore("texts");
        const [keys, values] = await Promise.all([
          resultOf(objects.getAllKeys()),
          resultOf<string[]>(objects.getAll()),
        ]);
        keys.forEach((key, index) => {
          if (!pending.has(`texts/${key}`)) texts.set(String(key), values[index]);
        });
        loaded = true;
        listenToOtherWindows();
        // Without this the browser may clear the store when the disk runs full.
        void globalThis.navigator?.storage?.persist?.().catch(() => false);
      } catch (error) {
        console.error(error);
        showMessage("Pohrana programa nije dostupna. Projekte spremaj u datoteke.");
      }
      opened = true;
      if (pending.size + spare.size > 0) flush();
    },
    get: (key) => texts.get(key) ?? null,
    set(key, text, { isShared = true } = {}) {
      texts.set(key, text);
      write({ storeName: "texts", key, text });
      if (isShared) otherWindows?.postMessage({ key, text });
    },
    remove(key) {
      if (!texts.delete(key)) return;
      write({ storeName: "texts", key, text: null });
      otherWindows?.postMessage({ key, text: null });
    },
    keys: () => [...texts.keys()],
    async written() {
      if (loaded && !database) await connect().catch(console.error);
      flush();
      await lastWrite;
      if (pending.size > 0) throw new Error("Provjeri slobodan prostor na disku.");
    },
    setLarge: (key, text, { isSpare } = {}) => write({ storeName: "large", key, text }, isSpare),
    async getLarge(keys) {
      if (database && pending.size + spare.size > 0) flush();
      const waiting = keys.map((key) => pending.get(`large/${key}`) ?? spare.get(`large/${key}`));
      const objects = database?.transaction("large").objectStore("large");
      return Promise.all(
        keys.map(async (key, index) => {
          const write = waiting[index];
          if (write) return write.text;
          return objects ? ((await resultOf<string | undefined>(objects.get(key))) ?? null) : null;
        }),
      );
    },
    setAside(key, text) {
      const asideKey = `${key}-damaged-${Date.now()}`;
      write({ storeName: "large", key: asideKey, text });
      showMessage(
        `Oštećeni podaci stavljeni su na stranu („${asideKey}”). Program nastavlja bez njih.`,
      );
    },
  };
}

/** Rejects when the browser refuses the texts; then none of them is stored. */
function store(
  database: IDBDatabase,
  writes: Map<string, Write>,
  durability: IDBTransactionDurability,
): Promise<void> {
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(["texts", "large"], "readwrite", { durability });
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
    try {
      for (const { storeName, key, text } of writes.values()) {
        if (text === null) transaction.objectStore(storeName).delete(key);
        else transaction.objectStore(storeName).put(text, key);
      }
      // Without it the transaction waits for another turn of the page, which never comes if the page closes.
      transaction.commit();
    } catch (error) {
      console.error(error);
      transaction.abort();
    }
  });
}

function resultOf<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

export const pageStore = createPageStore();

/** Awaited before anything else of the start reads the store. */
export const openPageStore = pageStore.open;

/** The stored record; null when there is none or when `isValid` rejects it, which sets the text aside. */
export function readStored<T>(key: string, isValid: (value: unknown) => boolean): T | null {
  const text = pageStore.get(key);
  if (text === null) return null;
  try {
    const value: unknown = JSON.parse(text);
    if (isValid(value)) return value as T;
  } catch {
    // Invalid JSON is set aside like any other unreadable text.
  }
  pageStore.setAside(key, text);
  pageStore.remove(key);
  return null;
}

export function readStoredList<T = unknown>(key: string): T[] {
  return readStored<T[]>(key, Array.isArray) ?? [];
}

interface Disposable {
  dispose(): void;
}

/** A GPU object and the number of holders, such as models, that use it. */
interface Entry {
  holders: number;
  free(): void;
}

const entriesOf = new WeakMap<object, Set<Entry>>();
/** The entries without a holder, each with the number of the build in which it lost the last one. */
const unheld = new Map<Entry, number>();
let build = 0;
let currentHolder: object | null = null;

/** Every resource that `use` takes from the build caches stays until `releaseResources(holder)`. */
export function holdResources<Result>(holder: object, use: () => Result): Result {
  const outer = currentHolder;
  currentHolder = holder;
  try {
    return use();
  } finally {
    currentHolder = outer;
  }
}

export function releaseResources(holder: object): void {
  for (const entry of entriesOf.get(holder) ?? []) {
    entry.holders -= 1;
    if (entry.holders === 0) unheld.set(entry, build);
  }
  entriesOf.delete(holder);
}

function hold(entry: Entry): void {
  if (!currentHolder) {
    if (entry.holders === 0) unheld.set(entry, build);
    return;
  }
  const held = entriesOf.get(currentHolder) ?? new Set();
  if (held.has(entry)) return;
  entriesOf.set(currentHolder, held.add(entry));
  entry.holders += 1;
  unheld.delete(entry);
}

/** For a GPU object that only the current holder uses: it is freed with it. */
export function ownedByHolder<Resource extends Disposable>(resource: Resource): Resource {
  hold({ holders: 0, free: () => resource.dispose() });
  return resource;
}

/** GPU objects by content: equal panels share one, and it is freed once nothing holds it. */
export function createBuildCache<Resource extends Disposable>() {
  const entries = new Map<string, Entry & { resource: Resource }>();
  return (key: string, make: () => Resource): Resource => {
    let entry = entries.get(key);
    if (!entry) {
      const resource = make();
      const free = () => {
        entries.delete(key);
        resource.dispose();
      };
      entry = { resource, holders: 0, free };
      entries.set(key, entry);
    }
    hold(entry);
    return entry.resource;
  };
}

/**
 * Ends a rebuild. Resources released during it are freed by the next one: the new models' fittings
 * load later, and mostly need the same materials again.
 */
export function finishBuild(): void {
  for (const [entry, releasedIn] of unheld) {
    if (releasedIn === build) continue;
    unheld.delete(entry);
    entry.free();
  }
  build += 1;
}

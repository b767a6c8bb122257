interface Disposable {
  dispose(): void;
}

/** Number of the build now shown. */
let build = 0;
const caches: { sweep(): void }[] = [];
const owned = new Set<Disposable>();

/** For a GPU object that only the models now shown use: it is freed with them. */
export function ownedByBuild<Resource extends Disposable>(resource: Resource): Resource {
  owned.add(resource);
  return resource;
}

/**
 * GPU objects by content. What a rebuild asks for again stays as it is, so an unchanged panel is not
 * sent to the graphics card anew; what it no longer asks for is freed.
 */
export function createBuildCache<Resource extends Disposable>() {
  const entries = new Map<string, { resource: Resource; lastBuild: number }>();
  caches.push({
    sweep() {
      for (const [key, { resource, lastBuild }] of entries) {
        // Models arrive after their build, so the build before counts as in use.
        if (lastBuild >= build - 1) continue;
        resource.dispose();
        entries.delete(key);
      }
    },
  });
  return (key: string, make: () => Resource): Resource => {
    const known = entries.get(key);
    if (known) {
      known.lastBuild = build;
      return known.resource;
    }
    const resource = make();
    entries.set(key, { resource, lastBuild: build });
    return resource;
  };
}

/** The old models are gone: frees what was made for them alone. */
export function startBuild(): void {
  build += 1;
  for (const resource of owned) resource.dispose();
  owned.clear();
}

export function finishBuild(): void {
  for (const cache of caches) cache.sweep();
}

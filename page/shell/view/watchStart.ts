const sessionKey = "ombrel-start-unfinished";

let worker: Worker | null = null;
let modelsToCome = 0;

/**
 * A project can freeze or crash the page before the user sees it, and would do so at every start. This
 * watches the page until its first picture of the room, and returns whether the last start failed so.
 * A page that was merely closed or killed doesn't count.
 */
export function watchStart(): Promise<boolean> {
  // The page that follows a crash in the same window finds it. One that was closed has removed it.
  const hasCrashed = sessionStorage.getItem(sessionKey) !== null;
  sessionStorage.setItem(sessionKey, "true");
  window.addEventListener("pagehide", () => sessionStorage.removeItem(sessionKey));
  const watcher = new Worker(new URL("./freezeWorker.ts", import.meta.url), { type: "module" });
  worker = watcher;
  return new Promise((resolve) => {
    watcher.onmessage = ({ data: wasFrozen }: MessageEvent<boolean | null>) => {
      if (wasFrozen !== null) resolve(hasCrashed || wasFrozen);
      watcher.postMessage(false);
    };
    // Without an answer the program starts all the same.
    setTimeout(() => resolve(hasCrashed), 5000);
  });
}

/** The first picture counts once this model is in it, or has failed to load. */
export function awaitInPicture(loading: Promise<unknown>): void {
  modelsToCome += 1;
  loading.finally(() => {
    modelsToCome -= 1;
  });
}

/** Called after each picture of the room. */
export function pictureDrawn(): void {
  if (!worker || modelsToCome > 0) return;
  worker.postMessage(true);
  worker = null;
  sessionStorage.removeItem(sessionKey);
}

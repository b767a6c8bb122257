import { mkdtemp, rename, rm } from "node:fs/promises";
import { join } from "node:path";
import type { Browser } from "puppeteer-core";
import type { DownloadRequest, DownloadState } from "./shell";

/** While this runs, all downloads of the browser go to a scratch folder beside the target. */
export async function captureDownload(
  browser: Browser,
  { path, accepts, start, timeoutMs }: DownloadRequest,
): Promise<DownloadState> {
  const session = await browser.target().createCDPSession();
  const scratch = await mkdtemp(`${path}.`);
  let wanted = "";
  let timer: NodeJS.Timeout | undefined;
  const ended = new Promise<DownloadState>((end) => {
    timer = setTimeout(end, timeoutMs, "timeout");
    session.on("Browser.downloadWillBegin", ({ guid, suggestedFilename }) => {
      if (wanted === "" && accepts(suggestedFilename)) wanted = guid;
    });
    session.on("Browser.downloadProgress", ({ guid, state }) => {
      if (guid === wanted && state !== "inProgress") end(state);
    });
  });
  try {
    await session.send("Browser.setDownloadBehavior", {
      behavior: "allowAndName", // names each file by its id
      downloadPath: scratch,
      eventsEnabled: true,
    });
    // The time limit also holds when `start` never returns.
    const state = await Promise.race([ended, start().then(() => ended)]);
    if (state === "completed") await rename(join(scratch, wanted), path);
    return state;
  } finally {
    clearTimeout(timer);
    // Detaching restores the browser's own download behaviour. The browser can be gone by now.
    await session.detach().catch(() => {});
    await rm(scratch, { recursive: true, force: true, maxRetries: 3 });
  }
}

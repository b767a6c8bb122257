import type { Page } from "puppeteer-core";

/**
 * Closes every window that a page opens at another origin, before its request leaves. It listens to the
 * whole browser, because a new window sends its request before a session of its own can be attached.
 * Print windows are empty pages and send none.
 */
export async function closeForeignPopups(page: Page, ownOrigin: string): Promise<void> {
  const session = await page.browser().target().createCDPSession();

  async function answer(requestId: string, url: string, frameId: string): Promise<void> {
    const { targetInfos } = await session.send("Target.getTargets");
    // A window's main frame has the id of its target.
    const isPopup = targetInfos.some(({ targetId, openerId }) => targetId === frameId && openerId);
    if (!isPopup || new URL(url).origin === ownOrigin) {
      await session.send("Fetch.continueRequest", { requestId });
      return;
    }
    await session.send("Fetch.failRequest", { requestId, errorReason: "Aborted" });
    await session.send("Target.closeTarget", { targetId: frameId });
  }

  session.on("Fetch.requestPaused", ({ requestId, request, frameId }) => {
    answer(requestId, request.url, frameId).catch(() => {}); // the window can have closed by itself
  });
  await session.send("Fetch.enable", { patterns: [{ resourceType: "Document" }] });
}

import type { Browser, CDPSession, Page } from "puppeteer-core";
import type { Sandbox } from "./shell";

export const secureUrl = (address: string): boolean =>
  URL.canParse(address) && new URL(address).protocol === "https:";

/**
 * Stops every page request of a sandbox's browser that its rule forbids. It listens to the whole
 * browser, because a pop-up sends its first request before a session of its own can be attached.
 */
export async function restrictPages(
  browser: Browser,
  { allow }: Sandbox,
  firstPage: string,
): Promise<void> {
  const isAllowed = (address: string) =>
    allow === "https"
      ? secureUrl(address) || address === firstPage
      : new URL(address).origin === new URL(firstPage).origin;
  const session = await browser.target().createCDPSession();
  await filterPageRequests(session, async (address, frameId) => {
    if (isAllowed(address)) return true;
    // A pop-up whose first page is refused would stay open and blank.
    const popup = await popupOf(session, frameId);
    if (popup?.url === "") await session.send("Target.closeTarget", { targetId: frameId });
    return false;
  });
}

/** Closes every window that a page opens at another origin, before its request leaves. */
export async function closeForeignPopups(browser: Browser, ownOrigin: string): Promise<void> {
  const session = await browser.target().createCDPSession();
  await filterPageRequests(session, async (address, frameId) => {
    if (new URL(address).origin === ownOrigin || !(await popupOf(session, frameId))) return true;
    await session.send("Target.closeTarget", { targetId: frameId });
    return false;
  });
}

async function popupOf(browserSession: CDPSession, frameId: string) {
  const { targetInfos } = await browserSession.send("Target.getTargets");
  // A window's main frame has the id of its target.
  return targetInfos.find(({ targetId, openerId }) => targetId === frameId && openerId);
}

/** A refused navigation leaves the current page in place. Redirects are checked one by one. */
export async function filterPageRequests(
  session: CDPSession,
  isAllowed: (address: string, frameId: string) => boolean | Promise<boolean>,
): Promise<void> {
  async function answer(requestId: string, address: string, frameId: string): Promise<void> {
    if (await isAllowed(address, frameId))
      await session.send("Fetch.continueRequest", { requestId });
    else await session.send("Fetch.failRequest", { requestId, errorReason: "Aborted" });
  }
  session.on("Fetch.requestPaused", ({ requestId, request, frameId }) => {
    answer(requestId, request.url, frameId).catch(() => {}); // the request can have ended by itself
  });
  await session.send("Fetch.enable", {
    patterns: [{ resourceType: "Document", requestStage: "Request" }],
  });
}

/** Closes the pop-ups that the sandbox forbids and passes the others to `adopt`. */
export function filterPopups(
  page: Page,
  { allow }: Sandbox,
  adopt: (popup: Page) => Promise<void>,
): void {
  page.on("popup", (popup) => {
    if (!popup) return;
    const isAllowed = allow === "https" && secureUrl(popup.target().url());
    (isAllowed ? adopt(popup) : popup.close()).catch(() => {}); // it can close itself at once
  });
}

/** Makes the page object to every closing and reload, and overrules it unless the window is busy. */
export async function keepOpenWhileBusy(session: CDPSession, isBusy: () => boolean): Promise<void> {
  session.on("Page.javascriptDialogOpening", ({ type }) => {
    if (type !== "beforeunload") return;
    session.send("Page.handleJavaScriptDialog", { accept: !isBusy() }).catch(() => {});
  });
  await session.send("Page.addScriptToEvaluateOnNewDocument", {
    source: `addEventListener("beforeunload", (event) => event.preventDefault())`,
  });
}

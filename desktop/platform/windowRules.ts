import type { Browser, CDPSession, Page } from "puppeteer-core";
import type { Sandbox } from "./shell";

export const secureUrl = (address: string): boolean =>
  URL.canParse(address) && new URL(address).protocol === "https:";

/**
 * Stops every page request of a sandbox's browser that its rule forbids. It works for the whole
 * browser, because a pop-up sends its first request before the host knows its window.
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
  await filterPageRequests(session, isAllowed);
}

/** A refused navigation leaves the current page in place. Redirects are checked one by one. */
export async function filterPageRequests(
  session: CDPSession,
  isAllowed: (address: string, frameId: string) => boolean,
): Promise<void> {
  session.on("Fetch.requestPaused", ({ requestId, request, frameId }) => {
    const answer = isAllowed(request.url, frameId)
      ? session.send("Fetch.continueRequest", { requestId })
      : session.send("Fetch.failRequest", { requestId, errorReason: "Aborted" });
    answer.catch(() => {}); // the request can have ended by itself
  });
  await session.send("Fetch.enable", {
    patterns: [{ resourceType: "Document", requestStage: "Request" }],
  });
}

/** Closes the pop-ups that the sandbox forbids and passes the others to `adopt`. */
export function filterPopups(
  page: Page,
  session: CDPSession,
  { allow }: Sandbox,
  adopt: (popup: Page) => Promise<void>,
): void {
  // A new pop-up is still blank; its address is known only from the opener's event.
  const addresses: string[] = [];
  session.on("Page.windowOpen", ({ url }) => addresses.push(url));
  page.on("popup", (popup) => {
    const address = addresses.shift() ?? "";
    if (!popup) return;
    const handled = allow === "https" && secureUrl(address) ? adopt(popup) : popup.close();
    handled.catch(() => {}); // a pop-up can close itself at once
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

/*
 * Wraps a puppeteer page in the object that drives one window, and applies the window's rules. The
 * setup opens a protocol session, builds the window object around it, then switches on size
 * limits, closing rules, title, bridge and navigation filter in turn before it returns the window.
 * Methods and rules share `ownPage`, which the navigation filter compares requests with, and
 * `sendEvent`, which the bridge fills in.
 */
import type { CDPSession, Page } from "puppeteer-core";
import { captureDownload } from "./captureDownload";
import { connectBridge } from "./connectBridge";
import type { ShellWindow, WindowOptions } from "./shell";
import { fitToScreen, keepSmallestSize } from "./windowBounds";
import {
  closeForeignPopups,
  filterPageRequests,
  filterPopups,
  keepOpenWhileBusy,
} from "./windowRules";

/** One window of the browser, driven through its own session. */
export interface BrowserWindow extends ShellWindow {
  /** For tests that walk through the page. */
  readonly page: Page;
}

export async function createBrowserWindow(
  page: Page,
  options: WindowOptions,
): Promise<BrowserWindow> {
  const { url, title, minWidth = 0, minHeight = 0, bridge, pageAsksBeforeClosing } = options;
  const { isBusy, parent, sandbox } = options;
  const session = await page.createCDPSession();
  const mainFrameId = (await session.send("Page.getFrameTree")).frameTree.frame.id;
  const goneListeners: ((reason: string) => void)[] = [];
  const closedListeners: (() => void)[] = [];
  const popupListeners: ((popup: ShellWindow) => void)[] = [];
  // Does nothing in a window without a bridge, so `send` drops the event there. `send` looks it up
  // at each call because connecting the bridge replaces it.
  let sendEvent = (_event: string) => {};
  let ownPage = new URL(url);

  // A closed page and a lost browser both end here, perhaps one after the other; `splice(0)`
  // empties the list, so a listener runs once. The browser can outlive the window, so its listener
  // is taken off.
  const notifyClosed = () => {
    page.browser().off("disconnected", notifyClosed);
    for (const listener of closedListeners.splice(0)) listener();
  };
  page.once("close", notifyClosed);
  page.browser().on("disconnected", notifyClosed); // a killed browser reports no closing
  page.on("error", (error) => {
    for (const listener of goneListeners) listener(error.message);
  });
  // Without a listener the driver leaves the page's message boxes to the browser, which shows them.

  const window: BrowserWindow = {
    page,
    send: (event) => sendEvent(event),
    async reload() {
      await session.send("Page.reload", { ignoreCache: true });
    },
    async load(address) {
      ownPage = new URL(address);
      // Replacing leaves no way back, which also lets the page close its own window. The timer lets
      // this call end before the page that runs it does.
      await page.evaluate((target) => {
        setTimeout(() => location.replace(target));
      }, address);
    },
    async navigate(address) {
      // Changed before the request goes out, because `stayOnPage` compares that request with the
      // new address.
      ownPage = new URL(address);
      const failure = `Stranicu ${ownPage.origin}${ownPage.pathname} nije moguće učitati.`;
      const response = await page.goto(address, { timeout: 60_000 }).catch((cause) => {
        throw new Error(failure, { cause });
      });
      // `goto` also resolves for an error page such as a 404. The response is null when only the
      // hash changes.
      if (response && response.status() >= 400) throw new Error(failure);
    },
    url: () => page.url(),
    // Cookies and local storage survive, since `storageTypes` doesn't name them. With
    // `allSettled`, a failure of one command neither stops the other nor reaches the caller.
    async clearCaches() {
      const { origin } = new URL(url);
      await Promise.allSettled([
        session.send("Network.clearBrowserCache"),
        session.send("Storage.clearDataForOrigin", {
          origin,
          storageTypes: "service_workers,cache_storage,shader_cache",
        }),
      ]);
    },
    async bringForward() {
      const { windowId, bounds } = await session.send("Browser.getWindowForTarget");
      if (bounds.windowState === "minimized") {
        const shown = { windowState: "normal" } as const;
        await session.send("Browser.setWindowBounds", { windowId, bounds: shown });
      }
      await page.bringToFront();
    },
    evaluate: (script) => page.evaluate(script),
    async copyText(text) {
      await allowClipboard(session, url);
      await page.evaluate((value) => navigator.clipboard.writeText(value), text);
    },
    async readText() {
      await allowClipboard(session, url);
      return page.evaluate(() => navigator.clipboard.readText());
    },
    async saveDownloadsTo(folder) {
      await session.send("Browser.setDownloadBehavior", {
        behavior: "allow",
        downloadPath: folder,
      });
    },
    download: (request) => captureDownload(page.browser(), request),
    onLoaded(listener) {
      page.on("load", () => listener());
      // Covers hash changes and `history.pushState`, which fire no load event. Subframes report
      // them too, hence the frame check.
      session.on("Page.navigatedWithinDocument", ({ frameId }) => {
        // `url()` is updated through another session; a round trip on that one waits for it.
        if (frameId === mainFrameId) page.evaluate("0").then(listener, () => {});
      });
    },
    onPopup: (listener) => popupListeners.push(listener),
    onPageGone: (listener) => goneListeners.push(listener),
    onClosed: (listener) => closedListeners.push(listener),
    async close() {
      if (!page.isClosed()) await page.close();
    },
  };

  // The session reports Page events such as `navigatedWithinDocument` and
  // `javascriptDialogOpening` only after this.
  await session.send("Page.enable");
  const smallest = { width: minWidth, height: minHeight };
  await fitToScreen(page, smallest);
  if (minWidth > 0 || minHeight > 0) keepSmallestSize(page, session, smallest);
  if (pageAsksBeforeClosing) await handleLeavePrompt(session, mainFrameId);
  if (isBusy) await keepOpenWhileBusy(session, isBusy);
  // The script runs in subframes of later documents too, hence the test for the top window.
  // `JSON.stringify` makes the title a valid literal: A "B" becomes "A \"B\"".
  await session.send("Page.addScriptToEvaluateOnNewDocument", {
    source: `if (window === window.top) addEventListener("DOMContentLoaded", () => {
      document.title = ${JSON.stringify(title)};
    })`,
  });
  if (bridge) sendEvent = await connectBridge(session, window, bridge);
  if (bridge || sandbox?.allow === "own-page") {
    // A getter instead of the value, because `load` and `navigate` replace `ownPage` later.
    await stayOnPage(session, mainFrameId, () => ownPage);
  }
  if (sandbox) {
    filterPopups(page, sandbox, async (popupPage) => {
      // The popup keeps the sandbox but never gets the bridge. Popups that it opens itself are
      // reported to its own listeners, not to this window's.
      const popup = await createBrowserWindow(popupPage, { ...options, bridge: undefined });
      for (const listener of popupListeners) listener(popup);
      await popupPage.browser().setWindowBounds(await popupPage.windowId(), {
        width: options.width,
        height: options.height,
      });
      await fitToScreen(popupPage);
    });
  } else if (bridge) {
    await closeForeignPopups(page.browser(), ownPage.origin);
  }
  // A child closes with its parent, unless it is busy at that moment.
  parent?.onClosed(() => {
    if (!isBusy?.()) window.close().catch(() => {}); // the whole browser can be closing
  });
  return window;
}

/** A page that holds a bridge is never replaced by another: not by a link, not by a dropped file. */
async function stayOnPage(
  session: CDPSession,
  mainFrameId: string,
  ownPage: () => URL,
): Promise<void> {
  // Query and hash don't count: if the own page is "/app", then "/app?x=1" on the same origin
  // passes and "/app/b" doesn't.
  const isOwn = (address: string) => {
    const { origin, pathname } = new URL(address);
    return origin === ownPage().origin && pathname === ownPage().pathname;
  };
  await filterPageRequests(
    session,
    (address, frameId) => frameId !== mainFrameId || isOwn(address),
  );
}

/** Answers the browser's "leave the page?" before the user sees it. */
async function handleLeavePrompt(session: CDPSession, mainFrameId: string): Promise<void> {
  // True from the start of a main-frame reload until the new document is in place. The prompt of a
  // reload is thus accepted, while one caused by closing is refused and the page stays.
  let reloading = false;
  session.on("Page.frameStartedNavigating", ({ frameId, navigationType }) => {
    if (frameId === mainFrameId) reloading = navigationType.startsWith("reload");
  });
  session.on("Page.frameNavigated", ({ frame }) => {
    if (frame.id === mainFrameId) reloading = false;
  });
  session.on("Page.javascriptDialogOpening", ({ type }) => {
    if (type !== "beforeunload") return;
    session.send("Page.handleJavaScriptDialog", { accept: reloading }).catch(() => {});
  });
}

/**
 * Without these permissions the page's clipboard calls can fail or prompt the user. Both are
 * granted again before each copy or read, so no earlier call has to prepare them.
 */
async function allowClipboard(session: CDPSession, url: string): Promise<void> {
  const { origin } = new URL(url);
  for (const name of ["clipboard-read", "clipboard-write"]) {
    await session.send("Browser.setPermission", {
      permission: { name },
      setting: "granted",
      origin,
    });
  }
}

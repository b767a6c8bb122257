import { spawn } from "node:child_process";
import { existsSync, rmSync } from "node:fs";
import { mkdir, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Browser, Page } from "puppeteer-core";
import { type BrowserWindow, createBrowserWindow } from "./browserWindow";
import { createDialogs } from "./createDialogs";
import { createSecretKeeper } from "./createSecretKeeper";
import { launchBrowser } from "./launchBrowser";
import { openExternally } from "./openExternally";
import { watchPower } from "./powerEvents";
import type { Shell, SystemFolders, WindowOptions } from "./shell";
import { restrictPages } from "./windowRules";

interface BrowserShellOptions {
  /** The program file of a Chromium-family browser. */
  browser: string;
  folders: SystemFolders;
  /** Without windows, for tests and pictures. */
  headless?: boolean;
}

interface BrowserShell extends Shell {
  openWindow(options: WindowOptions): Promise<BrowserWindow>;
}

/** Chromium's sandbox can't start for root and inside most containers. */
const sandboxArguments =
  process.getuid?.() === 0 || existsSync("/.dockerenv") || existsSync("/run/.containerenv")
    ? ["--no-sandbox", "--test-type"] // the second hides the notice about the first
    : [];

/** App windows of an installed browser. The driver talks to it through a pipe that no one else has. */
export function createBrowserShell(options: BrowserShellOptions): BrowserShell {
  const { browser: browserFile, folders, headless = false } = options;
  const env = { ...process.env, LANGUAGE: "hr" }; // where the browser takes no "--lang"
  /** One running browser for each partition, each with a profile folder of its own. */
  const browsers = new Map<string, Browser>();
  const allClosedListeners: (() => void)[] = [];
  let opened = false;
  let stopWatchingPower = () => {};

  const temporaryProfiles = join(folders.program, "temporary-profiles");
  const profileOf = (partition: string) =>
    partition === "" ? join(folders.program, "profile") : join(temporaryProfiles, partition);
  const profileRemovals: Promise<void>[] = [];
  try {
    rmSync(temporaryProfiles, { recursive: true, force: true }); // left by a killed program
  } catch (error) {
    console.error("Privremene profile nije moguće obrisati:", error);
  }

  const windowArguments = ({ url, width, height }: WindowOptions) => [
    `--app=${url}`,
    `--window-size=${width},${height}`,
  ];

  async function firstWindow(partition: string, window: WindowOptions): Promise<Page> {
    const profile = profileOf(partition);
    await prepareProfile(profile);
    const started = launchBrowser({
      executablePath: browserFile,
      headless,
      env,
      userDataDir: profile,
      defaultViewport: headless ? { width: window.width, height: window.height } : null,
      // Without this the window bears a notice that a program drives it.
      ignoreDefaultArgs: ["--enable-automation"],
      // The host closes the browser itself, after the page has stored its project.
      handleSIGINT: false,
      handleSIGTERM: false,
      handleSIGHUP: false,
      protocolTimeout: 0, // a request waits as long as its user looks at a dialog
      args: [
        ...windowArguments(window),
        ...(await positionArguments(window)),
        ...sandboxArguments,
        "--lang=hr",
        "--disk-cache-size=1", // a new version must never show an old page
        // The second draws on computers without a usable graphics card. Not for outside pages.
        window.sandbox ? "--deny-permission-prompts" : "--enable-unsafe-swiftshader",
        "--hide-crash-restore-bubble",
      ],
    });
    const browser = await started.catch((cause) => {
      const advice = "Zatvori njegove prozore ili ponovno pokreni računalo.";
      throw new Error(`Preglednik ${browserFile} ne otvara prozor. ${advice}`, { cause });
    });
    browsers.set(partition, browser);
    browser.once("disconnected", () => {
      browsers.delete(partition);
      noticeLastWindow();
    });
    browser.on("targetdestroyed", noticeLastWindow);
    if (window.sandbox) {
      profileRemovals.push(discardAfterUse(browser, profile));
      await restrictPages(browser, window.sandbox, window.url);
    }
    const [page] = await browser.pages();
    if (!page) throw new Error("Preglednik nije otvorio prozor.");
    return page;
  }

  function noticeLastWindow(): void {
    if ([...browsers.values()].some(hasWindows) || !opened) return;
    opened = false;
    for (const listener of allClosedListeners) listener();
  }

  /** A second start of the browser with the same profile hands its window over to the first. */
  async function furtherWindow(browser: Browser, partition: string, window: WindowOptions) {
    const known = new Set(browser.targets());
    const started = spawn(
      browserFile,
      [`--user-data-dir=${profileOf(partition)}`, ...windowArguments(window), ...sandboxArguments],
      { env, stdio: "ignore" },
    );
    started.on("error", () => {}); // the wait below ends with a message
    const target = await browser.waitForTarget(
      (candidate) => candidate.type() === "page" && !known.has(candidate),
      { timeout: 15_000 },
    );
    const page = await target.page();
    if (!page) throw new Error("Preglednik nije otvorio prozor.");
    return page;
  }

  return {
    folders,
    ...createDialogs(),
    secrets: createSecretKeeper(),
    async openWindow(window) {
      const partition = window.sandbox?.partition ?? "";
      const running = browsers.get(partition);
      const page = await (running
        ? headless
          ? running.newPage()
          : furtherWindow(running, partition, window)
        : firstWindow(partition, window));
      opened = true;
      if (headless) await page.goto(window.url);
      return createBrowserWindow(page, window);
    },
    async printToPdf(html) {
      const printer = await launchBrowser({
        executablePath: browserFile,
        headless: true,
        args: sandboxArguments,
      });
      try {
        const page = await printer.newPage();
        await page.setJavaScriptEnabled(false);
        await page.setOfflineMode(true);
        await page.setContent(html);
        return await page.pdf({ preferCSSPageSize: true, printBackground: true });
      } finally {
        await printer.close();
      }
    },
    openExternally,
    onPowerEvent(listener) {
      stopWatchingPower = watchPower(listener);
    },
    onAllWindowsClosed: (listener) => allClosedListeners.push(listener),
    async close() {
      stopWatchingPower();
      await Promise.all([...browsers.values()].map((browser) => browser.close()));
      await Promise.all(profileRemovals);
    },
  };
}

/** Centres a window over its parent. */
async function positionArguments({ parent, width, height }: WindowOptions): Promise<string[]> {
  if (!parent) return [];
  const position = await parent.evaluate(`[
    screenX + Math.max(0, outerWidth - ${width}) / 2,
    screenY + Math.max(0, outerHeight - ${height}) / 2,
  ].map(Math.round).join()`);
  return [`--window-position=${position}`];
}

/** Counts the windows that pages opened too. */
const hasWindows = (browser: Browser) =>
  browser.targets().some((target) => target.type() === "page");

/** Ends the browser with its last window, and deletes its profile once it has stopped writing. */
async function discardAfterUse(browser: Browser, profile: string): Promise<void> {
  browser.on("targetdestroyed", () => {
    if (!hasWindows(browser)) browser.close().catch(() => {}); // it can have ended by itself
  });
  await new Promise((ended) => browser.process()?.once("exit", ended));
  // A profile that can't be deleted now is swept at the next start.
  await rm(profile, { recursive: true, force: true, maxRetries: 5 }).catch(console.error);
}

/** Like a desktop program: asks where to save, and offers neither to translate nor to keep passwords. */
async function prepareProfile(profile: string): Promise<void> {
  const preferences = join(profile, "Default", "Preferences");
  if (existsSync(preferences)) return;
  await mkdir(join(profile, "Default"), { recursive: true });
  const settings = {
    download: { prompt_for_download: true },
    translate: { enabled: false },
    credentials_enable_service: false,
  };
  await writeFile(preferences, JSON.stringify(settings));
}

import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "puppeteer-core";
import { build } from "vite";
import { programIn } from "../../desktop/main";
import { createBrowserShell } from "../../desktop/platform/browserShell";
import { createSecretKeeper } from "../../desktop/platform/createSecretKeeper";
import type { PowerEvent, Shell, SystemFolders } from "../../desktop/platform/shell";
import { startDesktop } from "../../desktop/startDesktop";
import { findOrInstallBrowser } from "../../scripts/setup/browser.mjs";
import { clockOffset, shiftedDate } from "./testClock";
import { trustAnyCertificate } from "./trustAnyCertificate";

export interface OpenProgram {
  /** The main window's page, with its bridge. */
  page: Page;
  /** Opens the same page in any browser, without the bridge. */
  address: string;
  folders: SystemFolders;
  /** The user's answers in the system's dialogs. Nothing: the dialog is cancelled. */
  answers: { savePath?: string; openPath?: string; folder?: string; button?: number };
  /** Runs an action that makes the host open another window, and returns that window's page. */
  windowOpenedBy(action: () => Promise<unknown>): Promise<Page>;
  /** The computer is locked, wakes up and the like. */
  sendPowerEvent(event: PowerEvent): void;
  /** Where the page's downloads go. */
  downloads: string;
  /** The page's console errors and uncaught failures so far. */
  errors: string[];
  close(): Promise<void>;
}

const root = join(import.meta.dirname, "../..");

/**
 * Builds the page and opens the whole program on folders of its own, for walks through real use.
 * Give `folder` and `port` to find the stored work again after a restart.
 */
export async function openProgram({
  folder,
  port = 0,
  headless = true,
  tool,
  configuration = {},
}: {
  folder?: string;
  port?: number;
  headless?: boolean;
  /** A module for measuring: built with the page, whose state it shares, and served as /tool.js. */
  tool?: string;
  /** Members that replace those of the configuration file, such as a stand-in service's addresses. */
  configuration?: object;
} = {}): Promise<OpenProgram> {
  const home = folder ?? mkdtempSync(join(tmpdir(), "veltrano-"));
  const builtPage = join(home, "page");
  await build({
    configFile: join(root, "vite.config.ts"),
    root: join(root, "page"),
    logLevel: "error",
    build: {
      outDir: builtPage,
      emptyOutDir: true,
      minify: false,
      reportCompressedSize: false,
      rolldownOptions: {
        input: { index: join(root, "page", "index.html"), ...(tool && { tool }) },
        output: { entryFileNames: "[name].js" },
      },
    },
  });
  for (const part of ["fiscal", "solver"]) {
    await build({
      configFile: join(root, `vite.${part}.config.ts`),
      logLevel: "error",
      build: { outDir: join(builtPage, part) },
    });
  }

  const appData = join(home, "appData");
  const downloads = join(home, "Downloads");
  const folders = { documents: home, downloads, appData, program: join(appData, "Veltrano-app") };
  const answers: OpenProgram["answers"] = {};
  const browserShell = createBrowserShell({
    browser: findOrInstallBrowser(root),
    folders,
    headless,
  });
  const powerListeners: ((event: PowerEvent) => void)[] = [];
  const errors: string[] = [];
  let page: Page | undefined;
  const windowListeners: ((page: Page) => void)[] = [];
  const keyFile = join(home, "key"); // stands in for the system's key store
  const shell: Shell = {
    ...browserShell,
    secrets: createSecretKeeper({
      read: async () => (existsSync(keyFile) ? readFileSync(keyFile) : null),
      write: async (key) => writeFileSync(keyFile, key),
    }),
    async openWindow(options) {
      const window = await browserShell.openWindow(options);
      // Test runners wrap named functions in a helper that a page doesn't have.
      await window.page.evaluateOnNewDocument("globalThis.__name = (value) => value");
      const offsetMs = clockOffset(); // 0 while the program's speed is measured
      if (offsetMs) await window.page.evaluateOnNewDocument(`Date = (${shiftedDate})(${offsetMs})`);
      if (options.sandbox?.allow === "https") await trustAnyCertificate(window.page);
      if (page === undefined) {
        page = window.page;
        page.setDefaultTimeout(60_000);
        await page.emulateTimezone("Europe/Zagreb"); // a new invoice must bear Zagreb's date
        await window.saveDownloadsTo(downloads);
        page.on("pageerror", (error) => errors.push(String(error)));
        page.on("console", (message) => {
          if (message.type() !== "error") return;
          // A missing file is named beside the message only.
          const { url } = message.location();
          const isMissing = message.text().startsWith("Failed to load resource");
          errors.push(isMissing ? `${message.text()} ${url}` : message.text());
        });
      }
      windowListeners.shift()?.(window.page);
      return window;
    },
    askSavePath: async () => answers.savePath ?? null,
    askOpenPath: async () => answers.openPath ?? null,
    askFolder: async () => answers.folder ?? null,
    askButton: async () => answers.button ?? null,
    onPowerEvent: (listener) => powerListeners.push(listener),
  };
  const program = programIn(root);
  const desktop = await startDesktop(
    shell,
    {
      ...program,
      pageFolders: [builtPage, join(root, "assets")],
      readConfiguration: () =>
        JSON.stringify({ ...JSON.parse(program.readConfiguration()), ...configuration }),
    },
    { port },
  );
  if (!page) throw new Error("The main window has not opened.");
  await page.waitForFunction(() => document.readyState === "complete" && location.search !== "");
  return {
    page,
    address: desktop.address,
    folders,
    answers,
    downloads,
    async windowOpenedBy(action) {
      const opened = new Promise<Page>((resolve) => windowListeners.push(resolve));
      await action();
      const window = await opened;
      window.setDefaultTimeout(60_000);
      await window.waitForFunction(
        () => document.readyState === "complete" && location.pathname !== "/window.html",
      );
      return window;
    },
    sendPowerEvent(event) {
      for (const listener of powerListeners) listener(event);
    },
    errors,
    async close() {
      await desktop.close();
      if (folder === undefined) rmSync(home, { recursive: true, force: true });
    },
  };
}

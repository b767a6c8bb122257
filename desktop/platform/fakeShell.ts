/*
 * Stands in for the desktop: a test queues answers and fires events, then reads what was asked and
 * which windows were opened. Dialogs record their question and take the next queued answer, while
 * windows keep their own log, address and clipboard in memory. Listeners run when the test sends a
 * power event, loses a page or closes a window. The shell should be closed at the end, as that
 * removes its temporary folder.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { PowerEvent, Shell, ShellWindow, WindowOptions } from "./shell";

/**
 * Adds to a window what a test needs to look inside it and to make its page fail.
 */
interface FakeWindow extends ShellWindow {
  options: WindowOptions;
  /** The window's events, in order. */
  log: string[];
  losePage(reason: string): void;
}

export interface FakeShell extends Shell {
  windows: FakeWindow[];
  /** Each dialog takes its next answer from here; an empty list cancels. */
  answers: unknown[];
  /** The dialogs that were shown. */
  questions: unknown[];
  sendPowerEvent(event: PowerEvent): void;
}

/** An in-memory `Shell` for tests of the host. Its folders are real, and are deleted when it closes. */
export function createFakeShell(): FakeShell {
  // A fresh folder with a random suffix, so parallel tests don't meet. This is the one folder made
  // here; the paths below it are just joined names.
  const home = mkdtempSync(join(tmpdir(), "veltrano-host-"));
  const appData = join(home, "appData");
  const powerListeners: ((event: PowerEvent) => void)[] = [];
  const shell: FakeShell = {
    folders: {
      documents: join(home, "Dokumenti"),
      downloads: join(home, "Preuzimanja"),
      appData,
      program: join(appData, "Veltrano-app"),
    },
    windows: [],
    answers: [],
    questions: [],
    async openWindow(options) {
      const window = createFakeWindow(options);
      shell.windows.push(window);
      return window;
    },
    askSavePath: ask<string>,
    askOpenPath: ask<string>,
    askFolder: ask<string>,
    askButton: ask<number>,
    async showMessage(text) {
      // Messages are recorded among the questions but take no answer from the queue.
      shell.questions.push(text);
    },
    secrets: {
      isAvailable: async () => true,
      // Reversing the bytes makes the result differ from most texts yet easy to undo.
      // `Buffer.from` copies, so `decrypt` leaves the caller's bytes in their order.
      encrypt: async (text) => Buffer.from(text).reverse(),
      decrypt: async (bytes) => Buffer.from(bytes).reverse().toString(),
    },
    // The "PDF" is the HTML itself, so a test can compare what was to be printed.
    printToPdf: async (html) => Buffer.from(html),
    async openExternally() {},
    onPowerEvent: (listener) => powerListeners.push(listener),
    sendPowerEvent(event) {
      for (const listener of powerListeners) listener(event);
    },
    onAllWindowsClosed() {},
    async close() {
      rmSync(home, { recursive: true, force: true });
    },
  };
  return shell;

  async function ask<Answer>(question: unknown): Promise<Answer | null> {
    shell.questions.push(question);
    // Takes the oldest answer first. A queued null and an empty queue both give null, but a queued
    // 0 stays 0, the first button.
    return (shell.answers.shift() as Answer | undefined) ?? null;
  }
}

function createFakeWindow(options: WindowOptions): FakeWindow {
  const goneListeners: ((reason: string) => void)[] = [];
  const closedListeners: (() => void)[] = [];
  let clipboard = "";
  let address = options.url;
  const log: string[] = [];
  // Makes a method that logs its name and an optional detail: `load` with `x` logs `load x`, and
  // `reload` without one logs `reload`, trimmed of the trailing space.
  const note =
    (entry: string) =>
    async (detail = "") => {
      log.push(`${entry} ${detail}`.trim());
    };
  const window: FakeWindow = {
    options,
    log,
    send: (event) => log.push(event),
    reload: () => note("reload")(),
    load: note("load"),
    // Changes what `url` returns but leaves no entry in the log.
    async navigate(url) {
      address = url;
    },
    url: () => address,
    clearCaches: () => note("clear caches")(),
    bringForward: () => note("bring forward")(),
    evaluate: async () => null,
    async copyText(text) {
      clipboard = text;
    },
    readText: async () => clipboard,
    async saveDownloadsTo() {},
    download: async () => "timeout",
    onLoaded() {},
    onPopup() {},
    onPageGone: (listener) => goneListeners.push(listener),
    // Runs the listeners at once and in the order they were added.
    losePage(reason) {
      for (const listener of goneListeners) listener(reason);
    },
    onClosed: (listener) => closedListeners.push(listener),
    async close() {
      for (const listener of closedListeners) listener();
    },
  };
  return window;
}

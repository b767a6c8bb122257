/**
 * The host's interface to the operating system. `browserShell.ts` implements it with an installed
 * browser and the system's own tools, `fakeShell.ts` for tests.
 */
export interface Shell {
  readonly folders: SystemFolders;
  openWindow(options: WindowOptions): Promise<ShellWindow>;
  /** null when the user cancels. */
  askSavePath(question: FileQuestion): Promise<string | null>;
  askOpenPath(question: FileQuestion): Promise<string | null>;
  askFolder(question: { title: string; startAt: string }): Promise<string | null>;
  /** The index of the chosen button; null when the box is dismissed or can't be shown. */
  askButton(question: ButtonQuestion): Promise<number | null>;
  /** A message box with one button; where none can be shown, the console. */
  showMessage(text: string): Promise<void>;
  readonly secrets: SecretKeeper;
  /** Renders markup unseen, without scripts or network. */
  printToPdf(html: string): Promise<Uint8Array>;
  /** Opens a file or an address with its default program. */
  openExternally(target: string): Promise<void>;
  onPowerEvent(listener: (event: PowerEvent) => void): void;
  /** Runs once, when the last window has closed. */
  onAllWindowsClosed(listener: () => void): void;
  close(): Promise<void>;
}

export interface SystemFolders {
  documents: string;
  downloads: string;
  /** Holds the data folders of all programs of this user. */
  appData: string;
  /** This program's own folder in it. */
  program: string;
}

export type PowerEvent = "lock" | "suspend" | "unlock" | "resume";

export interface FileQuestion {
  title: string;
  /** A folder, or a file that the box proposes. */
  startAt: string;
  /** Extensions without a point; an empty list matches every file. */
  filters: readonly { name: string; extensions: readonly string[] }[];
}

export interface ButtonQuestion {
  title: string;
  message: string;
  detail: string;
  /** The first is the default. */
  buttons: readonly string[];
}

/** Encrypts texts so that only this user of this computer can read them. */
export interface SecretKeeper {
  isAvailable(): Promise<boolean>;
  /** Throws with the user's message where the system has no key store. */
  encrypt(text: string): Promise<Uint8Array>;
  decrypt(bytes: Uint8Array): Promise<string>;
}

export interface WindowOptions {
  /** The first page. It has no bridge yet: `load` brings the page that has it from its first script. */
  url: string;
  title: string;
  width: number;
  height: number;
  minWidth?: number;
  minHeight?: number;
  /**
   * Leaves a page that objects to its closing open, without the browser's question: the page asks its
   * own. A reload is never held up.
   */
  pageAsksBeforeClosing?: boolean;
  /** While it returns true, the user can't close or reload the window. */
  isBusy?(): boolean;
  /** The window opens over its parent and closes with it, unless it is busy then. */
  parent?: ShellWindow;
  sandbox?: Sandbox;
  bridge?: WindowBridge;
}

/**
 * Separates a window and its pop-ups from the program: they share no cookies or stored data with it,
 * get no permission (camera, notifications and so on) and leave nothing on disk.
 */
export interface Sandbox {
  /** Names the temporary profile; new for every window. */
  partition: string;
  /** "own-page": no other page and no pop-ups. "https": pages and pop-ups at HTTPS addresses only. */
  allow: "own-page" | "https";
}

export interface DownloadRequest {
  /** Receives the file when it is complete. Its folder must exist. */
  path: string;
  /** Picks the download by the file name that the page suggests. */
  accepts(fileName: string): boolean;
  /** Makes the page begin the download; called once the watch is in place. */
  start(): Promise<unknown>;
  timeoutMs: number;
}

export type DownloadState = "completed" | "canceled" | "timeout";

/** The object through which a window's page reaches the host. Without one, a page has no way in. */
export interface WindowBridge {
  /** Its name on the page's global scope. */
  name: string;
  members: Readonly<Record<string, { request: string } | { event: string }>>;
  handle(channel: string, args: readonly unknown[], sender: Sender): Promise<unknown>;
}

export interface Sender {
  window: ShellWindow;
  /** The address of the page that asks. */
  url: string;
  /** False for a page that is framed in another. */
  mainFrame: boolean;
}

export interface ShellWindow {
  /** Sends an event to the callbacks that the page gave its bridge. */
  send(event: string): void;
  /** Loads the page anew, past every cache. */
  reload(): Promise<void>;
  /** From now on a window with a bridge stays on this page: no link and no dropped file replaces it. */
  load(url: string): Promise<void>;
  /** Like `load`, but waits for the page and throws when it can't be loaded. */
  navigate(url: string): Promise<void>;
  /** The address of the current page. */
  url(): string;
  clearCaches(): Promise<void>;
  bringForward(): Promise<void>;
  /** Runs a script in the page, as if from a user gesture, and returns its result. */
  evaluate(script: string): Promise<unknown>;
  copyText(text: string): Promise<void>;
  readText(): Promise<string>;
  /** From now on the page's downloads go to this folder unasked. */
  saveDownloadsTo(folder: string): Promise<void>;
  /** Saves one download; any other that begins meanwhile is discarded. */
  download(request: DownloadRequest): Promise<DownloadState>;
  /** Runs when a page has finished loading, and when it changes its address without a load. */
  onLoaded(listener: () => void): void;
  /** Runs for each pop-up that the sandbox allows. Its first page can be loaded already. */
  onPopup(listener: (popup: ShellWindow) => void): void;
  onPageGone(listener: (reason: string) => void): void;
  onClosed(listener: () => void): void;
  close(): Promise<void>;
}

import { mkdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { errorText } from "../page/shell/errorText";
import { launchPage } from "./launchPage";
import { createBrowserShell } from "./platform/browserShell";
import type { SystemFolders } from "./platform/shell";
import { systemFolders } from "./platform/systemFolders";
import { activateRunningInstance, listenForSecondInstance } from "./runningProgram";
import {
  type Desktop,
  isInstalled,
  type Program,
  programPort,
  startDesktop,
  startPageHost,
} from "./startDesktop";

/**
 * Runs the program until its last window closes. `root` is its folder, with manifest, configuration,
 * `assets` and `dist`.
 */
export async function runProgram(root: string, browser: string): Promise<void> {
  const folders = await systemFolders();
  mkdirSync(folders.program, { recursive: true, mode: 0o700 });
  if (await yieldToRunningProgram(folders)) return;
  // Listens from the first moment: two starts in a row open one window, without a complaint.
  let bringToFront = async () => {};
  const laterStarts = await listenForSecondInstance(folders, () => bringToFront());
  if (!laterStarts && (await yieldToRunningProgram(folders))) return;
  const shell = createBrowserShell({ browser, folders });
  const program = programIn(root);
  try {
    const needsLauncher = !isInstalled(program) && process.env.OMBREL_PORT === undefined;
    const env = needsLauncher ? await launchPage(folders, program) : process.env;
    const desktop = await startDesktop(shell, program, { env });
    bringToFront = desktop.bringToFront;
    await untilQuit(desktop);
    // A start that comes now waits for the end of this one, and then opens a window of its own.
    bringToFront = () => new Promise(() => {});
    await desktop.close();
    process.exit();
  } catch (error) {
    laterStarts?.close();
    if (isTakenPort(error) && (await yieldToRunningProgram(folders))) return;
    // The cause is logged for diagnosis; for a taken port the message already explains it.
    if (!isTakenPort(error)) console.error(error);
    await shell.showMessage(startFailure(error));
    await shell.close();
    process.exit(1);
  }
}

async function yieldToRunningProgram(folders: SystemFolders): Promise<boolean> {
  const isRunning = await activateRunningInstance(folders);
  if (isRunning) console.log("Veltrano je već pokrenut; njegov prozor je sada ispred ostalih.");
  return isRunning;
}

/** On a computer without a display: serves the page alone, for any browser. */
export async function servePage(root: string): Promise<void> {
  try {
    const page = await startPageHost(await systemFolders(), programIn(root), programPort);
    console.log(`Ovo računalo nema zaslon. Otvori Veltrano u pregledniku: ${page.url}`);
  } catch (error) {
    console.error(startFailure(error));
    process.exit(1);
  }
}

export function programIn(root: string): Program {
  return {
    manifest: JSON.parse(readFileSync(join(root, "package.json"), "utf8")),
    pageFolders: [join(root, "dist", "page"), join(root, "assets")],
    readConfiguration: () => readFileSync(join(root, "veltrano.config.json"), "utf8"),
  };
}

function untilQuit({ host }: Desktop): Promise<void> {
  return new Promise((quit) => {
    host.shell.onAllWindowsClosed(quit);
    for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"] as const)
      process.once(signal, () => quit());
  });
}

const isTakenPort = (error: unknown) => (error as NodeJS.ErrnoException)?.code === "EADDRINUSE";

function startFailure(error: unknown): string {
  if (isTakenPort(error)) {
    return `Veltrano se ne može pokrenuti: port ${(error as { port?: number }).port} je zauzet.`;
  }
  return errorText(error);
}

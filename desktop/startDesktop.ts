import { answerRequest } from "./answerRequest";
import type { Host } from "./channel";
import { channels } from "./channels";
import { ensureDocumentFolders } from "./documentFolders";
import { emptyPage } from "./emptyPage";
import { parseConfiguration } from "./parseConfiguration.mjs";
import type { Shell, SystemFolders, WindowBridge } from "./platform/shell";
import { readRecord } from "./readRequest";
import { type HostRoute, type StaticHost, startStaticHost } from "./staticHost";
import { readSupplierDatabase } from "./supplierDatabase";

export interface Program {
  manifest: { version: string; displayVersion?: string; distribution?: string };
  /** The built page, and the other folders that are served beside it. */
  pageFolders: readonly [string, ...string[]];
  /** The text of the program's configuration file. */
  readConfiguration(): string;
}

/** 0 takes any free port, for tests and tools. A user's stored work belongs to the port's address. */
export const programPort = 34861;

export interface Desktop {
  host: Host;
  /** Shows the main window before all others; opens it anew when it was closed. */
  bringToFront(): Promise<void>;
  /** The address that opens the page in any browser. */
  address: string;
  close(): Promise<void>;
}

/** Starts the page host, the document folders, the power events and the main window, in this order. */
export async function startDesktop(
  shell: Shell,
  program: Program,
  { port = programPort, env = process.env }: { port?: number; env?: NodeJS.ProcessEnv } = {},
): Promise<Desktop> {
  const page = isInstalled(program)
    ? await startPageHost(shell.folders, program, port)
    : launcherPage(program.manifest.version, env);
  const host: Host = {
    shell,
    mainWindow: null,
    pageUrl: page.url,
    configuration: () => readRecord(parseConfiguration(program.readConfiguration())),
    workspaceActive: false,
  };

  try {
    ensureDocumentFolders(shell.folders);
  } catch (error) {
    // The window opens all the same; each later document request reports the failure.
    console.error("Mape dokumenata nisu dostupne:", error);
  }

  const notifyPage = (event: string) => host.mainWindow?.send(event);
  shell.onPowerEvent((event) => {
    if (event === "lock" || event === "suspend") {
      notifyPage(channels.onSystemPause.event);
      return;
    }
    notifyPage(channels.onSystemResume.event);
    // The graphics process may still be restarting at the first notification.
    setTimeout(() => notifyPage(channels.onSystemResume.event), 500);
  });

  const openWindow = () => openMainWindow(host, page, program);
  await openWindow();
  return {
    host,
    bringToFront: () => host.mainWindow?.bringForward() ?? openWindow(),
    address: page.url,
    async close() {
      await shell.close();
      await page.close?.();
    },
  };
}

/** The other kind is started by a launcher, which serves the page. */
export const isInstalled = ({ manifest }: Program): boolean =>
  manifest.distribution === "ombrel-installed";

type Page = Pick<StaticHost, "url"> & Partial<StaticHost>;

export function startPageHost(
  folders: SystemFolders,
  program: Program,
  port: number,
): Promise<StaticHost> {
  const [root, ...moreRoots] = program.pageFolders;
  const routes = hostRoutes(folders, program);
  return startStaticHost(root, { port, moreRoots, routes, openPaths: [emptyPage, "/icon.svg"] });
}

/** The routes that the page needs before its bridge can be asked, and in a browser without a bridge. */
export function hostRoutes(folders: SystemFolders, program: Program): Record<string, HostRoute> {
  return {
    "/host/container-key": {
      type: ".json",
      body: () =>
        JSON.stringify(parseConfiguration(program.readConfiguration()).containerKey ?? ""),
    },
    "/host/supplier-database": {
      type: ".json",
      body: () => JSON.stringify(readSupplierDatabase(folders)),
    },
  };
}

/** A launcher serves the page itself, on the port that it names, and passes its own launch token. */
function launcherPage(version: string, env: NodeJS.ProcessEnv): Page {
  const port = Number(env.OMBREL_PORT);
  if (!Number.isInteger(port) || port < 1024) {
    throw new Error("Nedostaje OMBREL_PORT iz sigurnog pokretača.");
  }
  const token = env.OMBREL_LAUNCH ? `&launch=${env.OMBREL_LAUNCH}` : "";
  const query = `ombrelVersion=${version}.${Date.now()}${token}`;
  return { url: `http://127.0.0.1:${port}/index.html?${query}` };
}

async function openMainWindow(host: Host, page: Page, program: Program): Promise<void> {
  const { version, displayVersion = version } = program.manifest;
  const pageOrigin = new URL(page.url).origin;
  const bridge: WindowBridge = {
    name: "ombrelDesktop",
    members: Object.fromEntries(
      Object.entries(channels).map(([member, entry]) => [
        member,
        "event" in entry ? { event: entry.event } : { request: entry.name },
      ]),
    ),
    handle: (name, args, sender) => answerRequest(name, args, sender, host, pageOrigin),
  };
  // The program itself is loaded when the bridge is in place and the window known, so that its first
  // request finds both.
  const window = await host.shell.openWindow({
    url: new URL(emptyPage, page.url).href,
    title: `Veltrano v${displayVersion}`,
    width: 1500,
    height: 950,
    minWidth: 1100,
    minHeight: 720,
    pageAsksBeforeClosing: true,
    bridge,
  });
  host.mainWindow = window;
  window.onClosed(() => {
    if (host.mainWindow === window) host.mainWindow = null;
  });
  window.onPageGone((reason) => {
    console.error("Veltrano renderer je prekinut:", reason || "nepoznat razlog");
    setTimeout(() => {
      if (host.mainWindow === window) window.reload().catch(console.error);
    }, 150);
  });
  if (!isInstalled(program)) await window.clearCaches();
  await window.load(page.url);
}

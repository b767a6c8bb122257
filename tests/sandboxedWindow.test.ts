/*
 * Tests sandboxed windows of the browser shell against two local servers, one on HTTP and one on
 * HTTPS. The servers note each requested path, and the first two tests end by checking that
 * `/forbidden` was not among them. The tests share the shell, the profiles folder and these notes,
 * so their order matters: the first two compare the whole list of profiles, and a window still
 * open from another test would show up in it.
 */
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { createServer, type RequestListener } from "node:http";
import { createServer as createSecureServer } from "node:https";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { createBrowserShell } from "../desktop/platform/browserShell";
import type { ShellWindow, WindowOptions } from "../desktop/platform/shell";
import { findOrInstallBrowser } from "../scripts/setup/browser.mjs";
import { listen } from "./fiscal/listen";
import { makeCertificate } from "./fiscal/testAuthority";
import { trustAnyCertificate } from "./program/trustAnyCertificate";

const home = mkdtempSync(join(tmpdir(), "veltrano-sandbox-"));
const profiles = join(home, "temporary-profiles");
// Stands for a profile that an earlier run left. The first test expects to find `a` alone, so this
// folder must be gone by then.
mkdirSync(join(profiles, "left-by-a-crash"), { recursive: true });
const shell = createBrowserShell({
  browser: findOrInstallBrowser(join(import.meta.dirname, "..")),
  folders: { documents: home, downloads: home, appData: home, program: home },
  headless: true,
});

const requested: string[] = [];
/**
 * The answer's body is the requested path, by which a saved download can be recognised. `plain` is
 * declared further down, but it is read only when a request comes, and by then it has its value.
 */
const serve: RequestListener = ({ url = "" }, response) => {
  requested.push(url);
  if (url === "/redirect") response.writeHead(302, { Location: `${plain}/forbidden` });
  else if (url === "/missing") response.writeHead(404);
  else if (url.startsWith("/copy")) response.setHeader("Content-Disposition", "attachment");
  else response.setHeader("Content-Type", "text/html");
  response.end(url);
};
const servers = [
  await listen(createServer(serve)),
  await listen(createSecureServer(makeCertificate("portal"), serve)),
];
const plain = `http://${servers[0].host}`;
const secure = `https://${servers[1].host}`;

// The browser is closed first, since its profiles lie in the folder that is removed last.
afterAll(async () => {
  await shell.close();
  for (const server of servers) server.close();
  rmSync(home, { recursive: true });
});

const open = (options: Partial<WindowOptions>) =>
  shell.openWindow({ url: `${plain}/first`, title: "Proba", width: 600, height: 400, ...options });

test("a window with its own page opens nothing else, stays while busy, and leaves no profile", async () => {
  let busy = true;
  const window = await open({ sandbox: { partition: "a", allow: "own-page" }, isBusy: () => busy });
  const { page } = window;
  expect(readdirSync(profiles)).toEqual(["a"]);
  await expect(window.navigate(`${plain}/missing`)).rejects.toThrow("nije moguće učitati");
  await window.navigate(`${plain}/own`);
  expect(await window.evaluate("Notification.requestPermission()")).toBe("denied");
  // `popups` is assigned without a declaration, which makes it a global that the next wait can
  // read. The closing `, 0` gives the call a plain number as its result instead of a list of
  // windows. Even the window's own address may not open a second time.
  await window.evaluate(`popups = ["${secure}/forbidden", "/own", ""].map((to) => open(to)), 0`);
  await page.waitForFunction("popups.every((popup) => popup.closed)", { polling: 50 });

  // The listener is set before the closing is asked for, so that the dialog can't be missed.
  const asked = new Promise((done) => page.once("dialog", done));
  await page.close({ runBeforeUnload: true });
  await asked;
  expect(await window.evaluate("location.pathname")).toBe("/own");
  busy = false;
  // The address is on the window's own server, yet a move that the page starts itself must not get
  // there. `navigate`, called from outside the page, did reach `/own`.
  await window.evaluate(`location = "${plain}/forbidden"`);
  await page.close({ runBeforeUnload: true });
  await expect.poll(() => existsSync(join(profiles, "a"))).toBe(false);
  expect(requested).not.toContain("/forbidden");
});

test("a window for outside pages keeps to HTTPS, reports loads and pop-ups, and saves a download", async () => {
  const window = await open({ sandbox: { partition: "b", allow: "https" } });
  // Has to come before the first secure page, as the test server's certificate is made by the
  // tests themselves.
  await trustAnyCertificate(window.page);
  const loaded: string[] = [];
  const popups: ShellWindow[] = [];
  window.onLoaded(() => loaded.push(window.url()));
  window.onPopup((popup) => popups.push(popup));

  await window.navigate(`${secure}/start`);
  // `pushState` asks the server for nothing, but the new address must be reported as a load all
  // the same.
  await window.evaluate(`history.pushState(null, "", "/list")`);
  await expect.poll(() => loaded).toEqual([`${secure}/start`, `${secure}/list`]);
  // The address asked for is HTTPS and only its redirect leads to HTTP, so the rule must hold for
  // each step of the way.
  await expect(window.navigate(`${secure}/redirect`)).rejects.toThrow("nije moguće učitati");
  await window.evaluate(`open("${plain}/forbidden"), void open("/popup", "", "noopener")`);
  await expect.poll(() => popups.map((popup) => popup.url())).toEqual([`${secure}/popup`]);

  const path = join(home, "račun.xml");
  const download = (name: string, timeoutMs: number) =>
    window.download({
      path,
      timeoutMs,
      accepts: (fileName) => fileName.endsWith(".xml"),
      start: () => window.evaluate(`location = "/${name}"`),
    });
  // The server gives no file name, so it comes from the address. `copy.pdf` is not accepted and
  // the call runs out its 500 ms; `copy.xml` is accepted and ends up at `path`.
  expect(await download("copy.pdf", 500)).toBe("timeout");
  expect(await download("copy.xml", 60_000)).toBe("completed");
  expect(readFileSync(path, "utf8")).toBe("/copy.xml");

  for (const each of [window, ...popups]) await each.close();
  await expect.poll(() => readdirSync(profiles)).toEqual([]);
  // The PDF that was not accepted must leave nothing behind either.
  expect(readdirSync(home).sort()).toEqual(["račun.xml", "temporary-profiles"]);
  expect(requested).not.toContain("/forbidden");
});

test("a window whose browser is killed counts as closed", async () => {
  const window = await open({ sandbox: { partition: "c", allow: "own-page" } });
  const closed = new Promise<void>((done) => window.onClosed(done));
  // A killed process can't announce its end, so the shell has to notice the loss itself. Otherwise
  // the wait below would last until the test's time limit.
  window.page.browser().process()?.kill("SIGKILL");
  await closed;
});

/*
 * Runs the whole start against a fake shell, whose windows each keep a log of calls and sent
 * events, so that the tests can assert their order. Each test leaves its desktop in a shared
 * variable, which the clean-up closes. With port 0 the installed kind gets a real page host on a
 * free port; the launched kind takes its address from the environment.
 */
import { existsSync, mkdirSync, writeFileSync } from "node:fs";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createFakeShell, type FakeShell } from "./platform/fakeShell";
import { type Desktop, type Program, startDesktop } from "./startDesktop";

let shell: FakeShell;
let desktop: Desktop | undefined;

/**
 * This `distribution` makes the program an installed one: it serves its own page and clears no
 * caches. The launcher test leaves it out.
 */
const program: Program = {
  manifest: { version: "1.2.3", distribution: "ombrel-installed" },
  pageFolders: ["."],
  readConfiguration: () => JSON.stringify({ containerKey: "ab" }),
};

beforeEach(() => {
  // Only `setTimeout` is faked, so sockets and files work in real time while the 500 ms and 150 ms
  // delays are stepped by hand.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  vi.spyOn(console, "error").mockImplementation(() => {});
  shell = createFakeShell();
});
afterEach(async () => {
  await desktop?.close();
  desktop = undefined;
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test("the window is known and has its bridge before the program's page is loaded", async () => {
  desktop = await startDesktop(shell, program, { port: 0 });
  const [window] = shell.windows;
  expect(window?.options).toMatchObject({ title: "Veltrano v1.2.3", width: 1500, height: 950 });
  expect(window?.options.bridge?.members.saveFile).toEqual({ request: "ombrel:save-file" });
  expect(window?.log).toEqual([`load ${desktop.address}`]);
  expect(existsSync(shell.folders.documents)).toBe(true);
});

test("a lock pauses the page once, an unlock wakes it twice", async () => {
  desktop = await startDesktop(shell, program, { port: 0 });
  const log = shell.windows[0]!.log;
  log.length = 0;
  shell.sendPowerEvent("lock");
  shell.sendPowerEvent("unlock");
  expect(log).toEqual(["ombrel:system-pause", "ombrel:system-resume"]);
  vi.advanceTimersByTime(500);
  expect(log).toEqual(["ombrel:system-pause", "ombrel:system-resume", "ombrel:system-resume"]);
});

test("a lost page is loaded again, a closed window is not", async () => {
  desktop = await startDesktop(shell, program, { port: 0 });
  const window = shell.windows[0]!;
  window.losePage("");
  expect(console.error).toHaveBeenCalledWith("Veltrano renderer je prekinut:", "nepoznat razlog");
  vi.advanceTimersByTime(150);
  expect(window.log.at(-1)).toBe("reload");

  window.log.length = 0;
  window.losePage("crashed");
  // Closing sets `host.mainWindow` to null, so the reload timer that is already running finds
  // another value and does nothing.
  await window.close();
  vi.advanceTimersByTime(150);
  expect(window.log).toEqual([]);
});

test("a later start brings the window forward, or opens it again", async () => {
  desktop = await startDesktop(shell, program, { port: 0 });
  await desktop.bringToFront();
  expect(shell.windows[0]?.log.at(-1)).toBe("bring forward");
  await shell.windows[0]?.close();
  await desktop.bringToFront();
  expect(shell.windows).toHaveLength(2);
  expect(desktop.host.mainWindow).toBe(shell.windows[1]);
});

test("a document tree that can't be made does not stop the window", async () => {
  mkdirSync(shell.folders.appData, { recursive: true });
  // A plain file at this path makes the creation of the folders throw; the start logs that and
  // goes on.
  writeFileSync(shell.folders.documents, "a file in the folder's place");
  desktop = await startDesktop(shell, program, { port: 0 });
  expect(shell.windows).toHaveLength(1);
});

test("a launcher names its port and token, and the caches are emptied first", async () => {
  const launched = { ...program, manifest: { version: "1.2.3" } };
  const env = { OMBREL_PORT: "34862", OMBREL_LAUNCH: "abc" };
  desktop = await startDesktop(shell, launched, { env });
  const [first, second] = shell.windows[0]!.log;
  expect(first).toBe("clear caches");
  // The 13 digits are `Date.now()` in milliseconds, put after the version.
  expect(second).toMatch(
    /^load http:\/\/127\.0\.0\.1:34862\/index\.html\?ombrelVersion=1\.2\.3\.\d{13}&launch=abc$/,
  );
  // 80 is below 1024, 34862.5 is no integer, and the last two become NaN.
  for (const OMBREL_PORT of ["80", "34862.5", "abc", undefined]) {
    const start = startDesktop(shell, launched, { env: { OMBREL_PORT } });
    await expect(start).rejects.toThrow("Nedostaje OMBREL_PORT iz sigurnog pokretača.");
  }
});

// In JSON `\P` and `\c` are no escapes. The `\n` in the second text is a valid one, so there only
// `\c` breaks the parse.
test.each([
  [String.raw`{"browser":"C:\Program Files\chrome.exe"}`, "udvostruči svaku obrnutu kosu crtu"],
  [String.raw`{"browser":"C:\new\chrome.exe"}`, "udvostruči svaku obrnutu kosu crtu"],
  [String.raw`{"browser":"C:\\new\\chrome.exe"}`, undefined],
])("the configuration %s says how to mend it: %s", async (text, remedy) => {
  desktop = await startDesktop(shell, { ...program, readConfiguration: () => text }, { port: 0 });
  // The text is parsed at each call and not during the start, so a broken one still gets a window
  // and throws only here.
  const read = expect(() => desktop?.host.configuration());
  if (remedy) read.toThrow(remedy);
  else read.not.toThrow();
});

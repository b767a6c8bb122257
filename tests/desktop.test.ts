/*
 * Tests the program as a desktop window: the page's link to its host, recovery after crashes,
 * shielding from planted markup, a lost graphics context and closing with unsaved work. Most tests
 * begin with a fresh project holding one cabinet, and each starts its own program and closes it in
 * the end, even after a failure. Where something should happen, the state is polled; where nothing
 * should, a fixed pause gives it time to go wrong. Evaluations may fail while the page's process
 * is gone, so such errors are turned into text and tried again.
 */
import { once } from "node:events";
import { existsSync, readFileSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { join } from "node:path";
import { expect, test } from "vitest";
import { openProgram } from "./program/openProgram";
import { smallWindow } from "./program/roomOnScreen";
import { userActions } from "./program/userActions";

/** A new project with one cabinet. */
async function openRoom() {
  const program = await openProgram();
  const { page } = program;
  const { press } = userActions(page);
  await page.setViewport(smallWindow);
  await page.waitForSelector("body:not([aria-busy])");
  await press("#newProject");
  await page.click("#openProject");
  await page.click('[data-kind="cabinet3"]');
  // Undo becomes available once the cabinet has been taken into the project, so the tests don't
  // start too early.
  await page.waitForSelector("#undoAction:enabled");
  return { ...program, press };
}

/**
 * Meant for cases where there is no event to wait for, such as a page that must stay where it is.
 */
const pause = (ms: number) => new Promise((passed) => setTimeout(passed, ms));

test("the program's page reaches its host, stays in its window and comes back after a crash", async () => {
  const program = await openProgram();
  const { page, address } = program;
  try {
    const saved = await page.evaluate(async () => {
      const file = { category: "projects", fileName: "Kuća.vt", data: "čšž" } as const;
      return window.ombrelDesktop?.saveFile?.(file);
    });
    // The host returns the path it wrote to. The letters beyond ASCII show that the text arrives
    // as UTF-8.
    expect(readFileSync(saved ?? "", "utf8")).toBe("čšž");

    // The rejection is turned into text inside the page, so its message can be compared out here.
    const refused = await page.evaluate(() =>
      window.ombrelDesktop?.saveProjectPath?.({ filePath: "a.json", data: "" }).catch(String),
    );
    expect(refused).toBe("Error: Projekt mora imati nastavak .vt.");

    // Two listeners are registered to show that the second doesn't take the place of the first.
    await page.evaluate(() => {
      const log = document.body.dataset;
      window.ombrelDesktop?.onSystemPause?.(() => {
        log.first = "paused";
      });
      window.ombrelDesktop?.onSystemPause?.(() => {
        log.second = "paused";
      });
    });
    program.sendPowerEvent("suspend");
    await page.waitForSelector("body[data-first=paused][data-second=paused]");

    await page.evaluate(() => {
      location.href = "data:text/html,other";
    });
    await pause(300);
    expect(page.url()).toBe(address);

    // Whether the window is refused and null comes back, or opens without the link to the host,
    // the result is undefined either way.
    const popup = await page.evaluate(() => typeof window.open("")?.ombrelDesktop);
    expect(popup).toBe("undefined");

    // The mark on the body is lost with the document, while the workspace flag is given to the
    // host and must outlive the crash.
    await page.evaluate(() => {
      document.body.dataset.life = "first";
      return window.ombrelDesktop?.setWorkspaceActive?.(true);
    });
    const session = await page.createCDPSession();
    session.send("Page.crash").catch(() => {}); // the crash leaves the command unanswered
    const life = async () => ({
      first: await page.evaluate(() => document.body.dataset.life === "first"),
      workspace: await page.evaluate(() => window.ombrelDesktop?.shouldResumeWorkspace?.()),
    });
    // While the page is down the reading fails and yields a string, which doesn't match, so the
    // poll goes on until the new page answers.
    await expect.poll(() => life().catch(String)).toEqual({ first: false, workspace: true });
  } finally {
    await program.close();
  }
});

test("a project that stops the start before its first picture stays in the list", async () => {
  const program = await openRoom();
  const { page, press } = program;
  // All four values are read in one call, so they describe the same moment.
  const screen = () =>
    page.evaluate(() => ({
      isHome: document.body.matches(".home-mode:not([aria-busy])"),
      project: document.querySelector("#projectSubtitle")?.textContent,
      hint: document.querySelector("#viewerHint")?.textContent,
      isWatched: "ombrel-start-unfinished" in sessionStorage,
    }));
  const shown = (project: string, more: object) =>
    expect
      .poll(() => screen().catch(String), { timeout: 30_000 })
      .toMatchObject({ project: expect.stringContaining(project), ...more });
  const drawn = { isHome: false, isWatched: false };
  const left = {
    isHome: true,
    hint: expect.stringContaining("prošli put zaustavio prije nego što je prikazao projekt"),
  };
  // The session belongs to the browser and not to the page, so it still works after the page's
  // process has been killed.
  const browser = await page.browser().target().createCDPSession();
  /** Ends the page's process, which a frozen page can't do itself. */
  async function crash() {
    const { processInfo } = await browser.send("SystemInfo.getProcessInfo");
    for (const { type, id } of processInfo) if (type === "renderer") process.kill(id);
    await pause(1000);
  }
  /** As in a new window, where only the disk can tell of it. */
  async function freeze() {
    await pause(1000);
    // The loop never ends, so the call is not awaited; its promise can settle only by failing when
    // the process is killed, and the empty catch takes that failure. Clearing the session storage
    // first removes the mark of the unfinished start.
    const frozen = page.evaluate(() => {
      sessionStorage.clear();
      for (;;);
    });
    frozen.catch(() => {});
    await pause(15_000);
  }
  try {
    await shown("dijelova: 3", drawn);
    // The first round leaves the mark in the session storage, the second wipes it and freezes the
    // page, so that another record has to tell of the failed start.
    for (const end of [async () => {}, freeze]) {
      // A start without frames draws nothing.
      const noFrames = "window.requestAnimationFrame = () => 0";
      // The script runs in every new document until it is removed, so the identifier is kept for
      // taking it out before the second crash.
      const { identifier } = await page.evaluateOnNewDocument(noFrames);
      // The first crash leads to a start that never draws and stays marked as unfinished. The
      // second leads to an ordinary start, which must notice this and show the list instead of the
      // project.
      await crash();
      await shown("", { isWatched: true });
      await page.removeScriptToEvaluateOnNewDocument(identifier);
      await end();
      await crash();
      await shown("dijelova: 0", left);
      // Opening the project from the list shows its three parts again, so nothing was lost, and
      // the next round begins from a drawn room.
      await press("#storedProjectList button");
      await shown("dijelova: 3", drawn);
    }
    // The last start had finished, so this crash must lead straight back to the project and not to
    // the list.
    await crash();
    await shown("dijelova: 3", drawn);
  } finally {
    await program.close();
  }
});

test("planted markup runs nothing and reaches no other port; the browser's own keys do nothing", async () => {
  const requests: unknown[] = [];
  // Each request is recorded, and the new length of the list serves as the answer.
  const other = createServer(({ url }, response) => response.end(String(requests.push(url))));
  // Port 0 lets the system choose a free port, which is known once the server is listening.
  await once(other.listen(0, "127.0.0.1"), "listening");
  const program = await openProgram();
  const { page } = program;
  try {
    await page.waitForSelector("body:not([aria-busy])");
    await page.evaluate(
      async (address) => {
        document.body.insertAdjacentHTML(
          "beforeend",
          `<img src="${address}/picture" onerror="document.title = 'planted'">
          <iframe src="${address}/frame"></iframe>
          <a id="link" href="${address}/link" target="_blank"></a>`,
        );
        // A refusal is expected here and ignored; what counts is whether the server recorded
        // anything.
        await fetch(`${address}/request`, { mode: "no-cors" }).catch(() => {});
        window.open(`${address}/window`);
        document.getElementById("link")!.click();
      },
      `http://127.0.0.1:${(other.address() as AddressInfo).port}`,
    );
    await pause(1000);
    // A page with an opener was opened by another page, which tells such windows from the
    // program's own.
    const windows = () =>
      page
        .browser()
        .targets()
        .filter((target) => target.type() === "page" && target.opener());
    await expect.poll(windows).toEqual([]);
    expect(requests).toEqual([]);
    // The picture can't be loaded, so its error handler would have changed the title if planted
    // scripts could run.
    expect(await page.title()).not.toBe("planted");

    const acted = await page.evaluate(() => {
      // dispatchEvent returns false when a listener has prevented the default action, which works
      // only for cancelable events. Saving and the page's menu are thus suppressed, while a text
      // field keeps its menu.
      const acts = (selector: string, event: Event) =>
        document.querySelector(selector)!.dispatchEvent(event);
      const how = { bubbles: true, cancelable: true };
      return {
        save: acts("body", new KeyboardEvent("keydown", { ...how, key: "s", ctrlKey: true })),
        pageMenu: acts("body", new MouseEvent("contextmenu", how)),
        fieldMenu: acts("#setupOverlay input", new MouseEvent("contextmenu", how)),
      };
    });
    expect(acted).toEqual({ save: false, pageMenu: false, fieldMenu: true });
  } finally {
    other.close();
    await program.close();
  }
});

test("a pause, a lost graphics card and the way back leave a typed value as it is", async () => {
  const program = await openRoom();
  const { page, press } = program;
  const typed = () => page.$eval("#eName", (field) => (field as HTMLInputElement).value);
  try {
    await press("#elementSettings");
    await page.click("#eName", { count: 3 });
    // The name is left half typed and unconfirmed, so redrawing the form from the project would
    // wipe it out.
    await page.keyboard.type("Kod pr");
    program.sendPowerEvent("suspend");
    program.sendPowerEvent("resume");
    const isDrawnAgain = await page.evaluate(async () => {
      const scene = document.querySelector<HTMLCanvasElement>("#scene")!;
      const graphics = scene.getContext("webgl2")!;
      // The listener is in place before the context is lost, so the restoring can't be missed.
      const restored = new Promise((again) =>
        scene.addEventListener("webglcontextrestored", again),
      );
      graphics.getExtension("WEBGL_lose_context")!.loseContext();
      await new Promise((lost) => scene.addEventListener("webglcontextlost", lost));
      // The test never restores the context itself: returning to the window must make the page do
      // so.
      window.dispatchEvent(new Event("focus"));
      await restored;
      return !graphics.isContextLost();
    });
    expect(isDrawnAgain).toBe(true);
    await pause(1200); // the last attempt to show the room comes a second later
    expect(await typed()).toBe("Kod pr");
    expect(program.errors).toEqual([]);
  } finally {
    await program.close();
  }
});

test("without automatic saving, the window closes when the project is written or given up", async () => {
  const program = await openRoom();
  const { page, press, answers, folders } = program;
  const tryToClose = async (answer: { button: number; savePath?: string }) => {
    // The path is cleared first, so an answer from an earlier attempt can't carry over.
    Object.assign(answers, { savePath: undefined, ...answer });
    // With this option the page is asked before it closes, as when a user closes the window;
    // otherwise it would be closed without a question.
    await page.close({ runBeforeUnload: true });
  };
  // Positions of the buttons in the question about unsaved work.
  const [save, cancel] = [0, 2];
  try {
    await press("#settings");
    await press("#programAutosave");
    await page.click("#confirmCompanySettings");

    // Cancelling must keep the window open. As nothing else happens then, the test waits a while
    // before looking.
    await tryToClose({ button: cancel });
    await pause(1500);
    expect(page.isClosed()).toBe(false);
    // Saving is chosen but no path is given, which counts as a cancelled save: the window stays
    // and says that the project was not saved.
    await tryToClose({ button: save });
    const message = () => page.$eval("#viewerHint", (line) => line.textContent);
    await expect.poll(message).toBe("Spremanje je otkazano. Projekt nije presnimljen.");

    const savePath = join(folders.documents, "Kuhinja.vt");
    // With a path the project is written and the window closes by itself.
    await tryToClose({ button: save, savePath });
    await expect.poll(() => page.isClosed()).toBe(true);
    expect(existsSync(savePath)).toBe(true);
  } finally {
    await program.close();
  }
});

import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { openProgram } from "./openProgram";

const pause = (ms: number) => new Promise((passed) => setTimeout(passed, ms));

test("the program's page reaches its host, stays in its window and comes back after a crash", async () => {
  const program = await openProgram();
  const { page, address } = program;
  try {
    const saved = await page.evaluate(async () => {
      const file = { category: "projects", fileName: "Kuća.vt", data: "čšž" } as const;
      return window.ombrelDesktop?.saveFile?.(file);
    });
    expect(readFileSync(saved ?? "", "utf8")).toBe("čšž");

    const refused = await page.evaluate(() =>
      window.ombrelDesktop?.saveProjectPath?.({ filePath: "a.json", data: "" }).catch(String),
    );
    expect(refused).toBe("Error: Projekt mora imati nastavak .vt.");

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

    const popup = await page.evaluate(() => typeof window.open("")?.ombrelDesktop);
    expect(popup).toBe("undefined");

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
    await expect
      .poll(() => life().catch(String), { timeout: 20_000 })
      .toEqual({ first: false, workspace: true });
  } finally {
    await program.close();
  }
}, 90_000);

/*
 * Follows one project file through three starts of the program. The first creates and saves the
 * project, the second has the same folder and port and finds it in the store, and the third has a
 * folder of its own and knows the project from the file alone. Each start goes through one helper
 * that compares the page's errors and closes the program.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "puppeteer-core";
import { expect, test } from "vitest";
import { type OpenProgram, openProgram } from "./openProgram";

const textOf = (page: Page, selector: string) =>
  page.$eval(selector, (element) => element.textContent?.trim());
const press = (page: Page, selector: string) =>
  page.$eval(selector, (button) => (button as HTMLElement).click());
const title = (page: Page) => textOf(page, "#projectSubtitle");
const message = (page: Page) => textOf(page, "#viewerHint");

/**
 * Three clicks select the field's whole text, so the typed text replaces it.
 */
async function type(page: Page, field: string, text: string) {
  await page.click(field, { count: 3 });
  await page.keyboard.type(text);
}

/**
 * The errors are compared once the walk has succeeded, so they can't hide its own failure. The
 * program is closed in either case.
 */
async function withProgram(
  options: Parameters<typeof openProgram>[0],
  use: (program: OpenProgram) => Promise<void>,
  expectedErrors: string[] = [],
) {
  const program = await openProgram(options);
  try {
    await use(program);
    expect(program.errors).toEqual(expectedErrors);
  } finally {
    await program.close();
  }
}

test("a project is created, saved, found again after a restart and undone to its start", async () => {
  // A folder given from outside outlives each close. The file in it is still there for the third
  // start.
  const folder = mkdtempSync(join(tmpdir(), "veltrano-projects-"));
  // The store belongs to the address, so the second start needs the same port.
  const port = 24_100 + Math.floor(Math.random() * 800);
  const file = join(folder, "Kuhinja Horvat.vt");

  await withProgram({ folder, port }, async ({ page, answers }) => {
    await page.click('[data-home="project"]');
    await page.waitForSelector("#setupName", { visible: true });
    await type(page, "#setupName", "Nacrt");
    await type(page, "#setupRoomHeight", "260");
    await page.click("#openProject");
    expect(await textOf(page, ".refusal:not([hidden])")).toBe("Upiši mjeru od najmanje 500 mm.");
    // The decimal comma is accepted here, and 2500,6 lies above the minimum that refused 260.
    await type(page, "#setupRoomHeight", "2500,6");
    await page.keyboard.press("Enter");
    await expect.poll(() => title(page)).toBe("Nacrt · 2 dijelova");

    await press(page, '[data-flip-axis="X"]'); // nothing is selected yet
    answers.savePath = file;
    await press(page, "#exportProject");
    await expect.poll(() => message(page)).toBe(`Projekt je spremljen: ${file}`);
    // Saving renames the project after the file, from "Nacrt" to "Kuhinja Horvat".
    expect(await title(page)).toBe("Kuhinja Horvat · 2 dijelova");
    expect(readFileSync(file, "utf8")).toMatch(/^VT-PROTECTED-1\n/);
  });

  await withProgram({ folder, port }, async ({ page }) => {
    await page.waitForSelector("#storedProjectList button");
    await page.click("#storedProjectList button");
    await expect.poll(() => title(page)).toBe("Kuhinja Horvat · 2 dijelova");
    // The first wall is selected when a stored project is opened.
    await press(page, '[data-flip-axis="X"]');
    expect(await message(page)).toBe("Zid · 1 · Flip X uključen.");
    await page.keyboard.down("Control");
    await page.keyboard.press("z");
    await page.keyboard.up("Control");
    await expect
      .poll(() => message(page))
      .toBe("Naredba je poništena · vraćeno je početno stanje projekta.");
  });

  // Another installation opens the file; a damaged one changes nothing.
  const refusal = "Error: Zaštićena datoteka je oštećena ili nije podržana.";
  await withProgram(
    {},
    async ({ page, answers }) => {
      answers.openPath = file;
      await press(page, "#importProject");
      await expect.poll(() => message(page)).toBe("Projekt „Kuhinja Horvat” je učitan.");
      const damaged = join(folder, "damaged.vt");
      // The last eight characters are exchanged for as many others. Length and first line stay the
      // same, so the refusal must come from the content.
      writeFileSync(damaged, readFileSync(file, "utf8").replace(/.{8}$/, "AAAAAAAA"));
      answers.openPath = damaged;
      await press(page, "#importProject");
      await expect.poll(() => message(page)).toMatch(/^Projekt nije uvezen\. /);
      // The title is still that of the project opened before the damaged file.
      expect(await title(page)).toBe("Kuhinja Horvat · 2 dijelova");
    },
    [refusal],
  );
  rmSync(folder, { recursive: true, force: true });
}, 120_000);

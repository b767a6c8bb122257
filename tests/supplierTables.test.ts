/*
 * Follows a supplier's price from the table's field to the shared file and back into a newly
 * started program. The first program refuses a wrong price, saves a right one, exports the table
 * and at last fails to save. The second starts on the same folder and must show the saved price,
 * so the first has to be closed before it and the folder removed only at the end.
 */
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "puppeteer-core";
import { expect, test } from "vitest";
import { openProgram } from "./program/openProgram";

async function openTable(page: Page) {
  // The lists of decors are filled when the program has started.
  await page.waitForSelector("#setupCorpusList option");
  // The click is made by script, so the button need not be in view.
  await page.$eval('[data-db-supplier="Conty"][data-db-action="base"]', (button) =>
    (button as HTMLButtonElement).click(),
  );
}
const press = (page: Page, label: string) =>
  page.evaluate((text) => {
    // The label must be the button's whole text. If none matches, the call throws and the test
    // fails there.
    [...document.querySelectorAll<HTMLButtonElement>(".supplier-editor button")]
      .find((button) => button.textContent === text)!
      .click();
  }, label);
const price = '[data-db-row="0"][data-db-field="9"]';
const priceOf = (page: Page) => page.$eval(price, (field) => (field as HTMLInputElement).value);

test("a typed price reaches the shared file, survives a restart and a lost store", async () => {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-prices-"));
  const first = await openProgram({ folder });
  try {
    await openTable(first.page);
    expect(await priceOf(first.page)).toBe("18.40");
    // This adds to the price already shown, so the field no longer holds a number.
    await first.page.type(price, "?");
    await press(first.page, "Spremi");
    const refusal = () => first.page.$eval(".refusal:not([hidden])", (note) => note.textContent);
    expect(await refusal()).toBe("Upiši cijenu od 0 € naviše.");
    expect(await first.page.$eval(".supplier-saved", (note) => note.textContent)).toBe(
      "Nije spremljeno",
    );
    // `type` adds to a field's text, so the old price has to be cleared first.
    await first.page.$eval(price, (field) => {
      (field as HTMLInputElement).value = "";
    });
    await first.page.type(price, "19,90");
    // While the typed price is unsaved, Escape must leave the editor open.
    await first.page.keyboard.press("Escape");
    expect(await first.page.$(".supplier-editor[open]")).not.toBeNull();
    await press(first.page, "Spremi");

    const file = join(first.folders.appData, "Veltrano/Baza/dobavljaci.json");
    // Throws as long as the file is missing or half written; the poll then tries again.
    const sharedPrice = () =>
      JSON.parse(readFileSync(file, "utf8"))["iverali::Conty"][0]["Cijena EUR"];
    await expect.poll(sharedPrice).toBe("19,90");

    // The export is the form for the next import.
    await press(first.page, "Izvoz Excel");
    const workbook = join(first.downloads, "Veltrano-iverali-Conty.xlsx");
    await expect.poll(() => readFileSync(workbook).length).toBeGreaterThan(0);
    expect(first.errors).toEqual([]);

    // A full disk: the prices must not appear to be saved.
    await first.page.evaluate(() => {
      // From here on each write to IndexedDB in this page throws, so this has to be the last part
      // played in the first program.
      IDBObjectStore.prototype.put = () => {
        throw new DOMException("full", "QuotaExceededError");
      };
    });
    await press(first.page, "Spremi");
    await first.page.waitForFunction(
      () =>
        document.querySelector(".supplier-status")?.textContent ===
        "Spremanje nije uspjelo: Provjeri slobodan prostor na disku.",
    );
  } finally {
    await first.close();
  }

  // Another port is another store: the shared file is all that is left.
  const second = await openProgram({ folder });
  try {
    await openTable(second.page);
    expect(await priceOf(second.page)).toBe("19,90");
  } finally {
    await second.close();
    rmSync(folder, { recursive: true, force: true });
  }
});

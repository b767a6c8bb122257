/*
 * Prices a project with one unit through the page: lay out the boards, open the report, change
 * prices, export the lists and finally change the project. The order carries the test, because
 * both prices and cutting lists need a layout and must ask for a new one once the project has
 * changed. The total read before the first edit is the measure for the later ones, which must
 * either move it or bring it back.
 */
import { readdirSync } from "node:fs";
import { expect, test } from "vitest";
import { openKitchen } from "./openKitchen";
import { unitAt } from "./sampleKitchen";

test("a project is priced with the user's own prices until it changes", async () => {
  const unit = unitAt("A", 1000, { frontMaterial: "U702 ST9" });
  const { page, textOf, storedText, downloads, errors, close } = await openKitchen([unit]);
  // Dialogs are accepted as they come, since an open one would hold up the page. The list stays
  // empty until the refused export at the end.
  const alerts: string[] = [];
  page.on("dialog", async (dialog) => {
    alerts.push(dialog.message());
    await dialog.accept();
  });
  // Menus open under the pointer; their buttons are pressed without it.
  const press = (selector: string) =>
    page.$eval(selector, (button) => (button as HTMLElement).click());
  const report = () => textOf("#vtCostContent");
  const boards = '#vtCostContent [aria-label="Cijena W960 ST7 18 mm"]';
  const total = () => textOf("#vtCostContent tfoot td");

  try {
    await press("#openCosting");
    expect(await report()).toBe("Najprije pokrenite optimizaciju.");
    await press("#vtCloseCost");

    await press("#openOptimizer");
    await page.waitForSelector("[data-vt-sheet-index]", { timeout: 60_000 });
    await press("#closeOptimizer");
    await press("#openCosting");
    expect(await page.$eval(boards, (field) => (field as HTMLInputElement).value)).toBe("21,62");
    const known = await total();

    // Offers take the total from here.
    const offerCosts = JSON.parse((await storedText("vt-project-offer-costs-v1")) ?? "{}");
    // The total is shown with two decimals, so dropping all but the digits gives cents: 123,45 €
    // would become 12345.
    const cents = Number(known?.replace(/\D/g, ""));
    expect(Object.values(offerCosts)).toMatchObject([{ totalCents: cents, missing: false }]);

    // A typed price counts at once, and Tab goes on to the next field.
    await page.focus(boards);
    await page.keyboard.type("1000");
    await page.keyboard.press("Tab");
    expect(await page.evaluate(() => document.activeElement?.ariaLabel)).toBe(
      "Rabat postotak W960 ST7 18 mm",
    );
    // Tab has moved the focus to the discount. At 100 percent the amount is zero whatever the
    // price, so both entries must have been taken in.
    await page.keyboard.type("100");
    await page.keyboard.press("Enter");
    const amount = await page.$eval(boards, (field) => field.closest("tr")?.lastChild?.textContent);
    expect(amount).toBe("0,00 €");
    expect(await total()).not.toBe(known);

    // Emptied fields bring the known price back, an unreadable one changes nothing.
    for (const field of [boards, '#vtCostContent [aria-label^="Rabat postotak W960 ST7 18 mm"]']) {
      // A triple click selects the whole content, so Delete leaves the field empty.
      await page.click(field, { count: 3 });
      await page.keyboard.press("Delete");
      await page.keyboard.press("Enter");
    }
    expect(await total()).toBe(known);
    await page.click(boards, { count: 3 });
    // A word instead of a number is refused with a message, and the total stays as it was.
    await page.keyboard.type("dvadeset");
    await page.keyboard.press("Enter");
    expect(await textOf(".refusal:not([hidden])")).toBe("Upiši cijenu od 0 € naviše.");
    expect(await total()).toBe(known);
    await press("#vtCloseCost");

    for (const list of ["#exportExcel", "#exportCutListPlain", "#exportTxt"]) await press(list);
    // The downloads end in their own time, so the folder is polled until it holds exactly these
    // three; sorting makes its order irrelevant.
    await expect
      .poll(() => readdirSync(downloads).sort())
      .toEqual([
        "Veltrano-D60-V-EXCEL-krojna-lista.xlsx",
        "Veltrano-D60-V-PW-krojna-lista.xlsx",
        "Veltrano-D60-V-okovi.txt",
      ]);
    expect(alerts).toEqual([]);

    // Another cabinet: neither prices nor cutting lists take the old boards for it.
    await press('[data-kind="cabinet3"]');
    // The added cabinet has made the earlier layout out of date, so the report is back to its
    // first message.
    await press("#openCosting");
    expect(await report()).toBe("Najprije pokrenite optimizaciju.");
    await press("#exportExcel");
    await expect
      .poll(() => alerts)
      .toEqual(["Najprije optimiziraj dijelove i potvrdi raspored za izvoz krojne liste."]);
    expect(errors).toEqual([]);
  } finally {
    await close();
  }
});

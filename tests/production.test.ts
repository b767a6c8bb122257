/*
 * Follows one upper unit through production on the real page: layout, saw program, printed plans,
 * costing and lists. A second test prices an element that needs no boards. In the first, the
 * counts and totals of early steps are the yardstick for later ones, so the steps cannot change
 * places. Two values carry through: `all`, the pieces of the full layout, and `known`, the total
 * once each missing price is typed in. The end swaps the cabinet, after which the old layout must
 * no longer count.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { sampleCabinet } from "../scripts/gallery/sampleItems";
import { openKitchen } from "./program/openKitchen";
import { typeMissingPrices } from "./program/typeMissingPrices";
import { acceptMessages, userActions } from "./program/userActions";
import { newElement } from "./samples/newElement";

test("a unit is laid out on boards, sawn, priced with the user's own prices and listed", async () => {
  // The glass shelf is not cut from boards, and the door has a decor of its own, so the layout has
  // something to leave out and more than one material.
  const unit = sampleCabinet("UPPER_1", {
    ...{ id: "A", x: 500, z: -200, shelfType: "glass", frontMaterial: "H1145 ST10" },
  });
  const kitchen = await openKitchen([unit]);
  const { page, textOf, storedText, answers, folders, downloads, errors, close } = kitchen;
  const { press, retype } = userActions(page);
  const pieces = () =>
    page.$$eval("#optimizerSheets [data-optimizer-piece-key]", (all) => all.length);
  const status = () => textOf("#vtLayoutConfirmStatus");
  const program = join(folders.documents, "Kuhinja.saw");
  // Sums the sixth field of the PNL2 lines, as one line can stand for several pieces:
  // `PNL2,a,b,1,2,3` counts 3.
  const piecesInProgram = () =>
    [...readFileSync(program, "latin1").matchAll(/^PNL2,[^,]*,[^,]*,\d+,\d+,(\d+)/gm)].reduce(
      (sum, [, quantity]) => sum + Number(quantity),
      0,
    );

  const messages = acceptMessages(page);
  const report = () => textOf("#vtCostContent");
  const boards = '#vtCostContent [aria-label="Cijena W960 ST7 18 mm"]';
  const total = () => textOf("#vtCostContent tfoot td");

  try {
    await press("#openCosting");
    // Costing needs a layout, and none has been made yet.
    expect(await report()).toBe("Najprije pokrenite optimizaciju.");
    await press("#vtCloseCost");

    await press("#openOptimizer");
    await page.waitForSelector(".optimizer-tile", { timeout: 60_000 });
    const all = await pieces();
    expect(await textOf("#optimizerSummary")).toBe("Ne kroji se iz ploča: Staklo 6 mm");

    // A right click takes exactly this copy away, its tick in the settings brings it back. Who asks for
    // the program while the others still move up gets the new plan.
    const piece = await page.$("#optimizerSheets [data-optimizer-piece-key]");
    // The key outlives the element, which the right click takes off the sheets.
    const key = await piece!.evaluate((element) =>
      element.getAttribute("data-optimizer-piece-key"),
    );
    answers.savePath = program;
    await piece!.click({ button: "right" });
    await press("#exportSawPtnr");
    await expect.poll(piecesInProgram).toBe(all - 1);
    await expect.poll(() => textOf("#optimizerExclusions summary")).toBe("Isključeni komadi (1)");
    // The unit has six pieces for the boards, so one left out reads as 1 of 6.
    await expect
      .poll(() => textOf("#optimizerSummary"))
      .toMatch(/^Ne kroji.*Isključeno iz optimizacije: 1 od 6 komada\.$/);
    expect(await pieces()).toBe(all - 1);
    expect(await page.$(`[data-optimizer-piece-key="${key}"]`)).toBeNull();
    // Costs of a partial layout are shown, but with a note that they do not cover all pieces.
    await press("#openCosting");
    expect(await textOf("#vtCostNotes")).toContain("Dio komada isključen je iz optimizacije");
    await press("#vtCloseCost");
    await press("#optimizerExclusions details input");
    await expect.poll(pieces).toBe(all);

    // The tip of a piece goes when the sheets scroll.
    await page.hover("#optimizerSheets [data-optimizer-piece-key]");
    await page.waitForSelector("#vtPieceHoverTip", { visible: true });
    // Sent as an event, without moving anything: the tip must go on the event alone, while the
    // pointer stays over the piece.
    await page.$eval("#optimizerSheets", (area) => area.dispatchEvent(new Event("scroll")));
    await page.waitForSelector("#vtPieceHoverTip", { hidden: true });

    // Only the oak door keeps its grain so far.
    const grain = await page.$("input#vtOptGrainToggle");
    // Half ticked means that the materials differ. `indeterminate` exists only as a property of
    // the element, so no attribute selector could find it.
    expect(await grain!.evaluate(({ checked, indeterminate }) => [checked, indeterminate])).toEqual(
      [false, true],
    );

    // The grain lock waits for the next run and then holds for every material.
    await press("#vtOptGrainToggle");
    expect(await pieces()).toBe(0);
    await press("#exportSawPtnr");
    await expect.poll(status).toBe("Prvo optimiziraj krojnu listu.");
    await press("#runOptimizer");
    await expect.poll(pieces).toBe(all);
    expect(await status()).toBe("");

    // The sheet in the detail view follows the pointer's wheel and closes with Escape.
    await page.click(".optimizer-tile header");
    await page.mouse.wheel({ deltaY: -100 });
    await expect.poll(() => textOf("#optimizerSheetDetail output")).toBe("116%");
    await page.keyboard.press("Escape");

    answers.savePath = undefined; // the user cancels
    await press("#exportSawPtnr");
    answers.savePath = program;
    await press("#exportSawPtnr");
    // The first export left all - 1 pieces in the file and the cancelled one left it alone, so
    // only a new write can reach `all`.
    await expect.poll(piecesInProgram).toBe(all);
    expect(await status()).toBe("");

    await press("#vtPrintCutPlans");
    // The plans are printed from a frame inside the page, so the browser must still have a single
    // page afterwards.
    const plans = await (await page.waitForSelector("iframe"))!.contentFrame();
    await expect.poll(() => plans.title()).toBe("Kuhinja – krojne sheme i statistika");
    expect(await page.browser().pages()).toHaveLength(1);

    // The boards have their price; glass and whatever else has none gets the user's.
    await press("#closeOptimizer");
    await press("#openCosting");
    expect(await typeMissingPrices(page, "50")).toContain("Cijena Staklo 6 mm");
    // This price was there before and typeMissingPrices left it alone; had it been filled in, it
    // would read 50.
    expect(await page.$eval(boards, (field) => (field as HTMLInputElement).value)).toBe("21,62");
    const known = await total();

    // Offers take the total from here.
    const offerCosts = JSON.parse((await storedText("vt-project-offer-costs-v1")) ?? "{}");
    // Dropping everything but digits turns the shown amount into cents: 1.234,56 € becomes 123456.
    // This works because the amount has two decimals.
    const cents = Number(known?.replace(/\D/g, ""));
    expect(Object.values(offerCosts)).toMatchObject([{ totalCents: cents, missing: false }]);

    // A typed price counts at once, and Tab goes on to the next field.
    await page.focus(boards);
    await page.keyboard.type("1000");
    await page.keyboard.press("Tab");
    expect(await page.evaluate(() => document.activeElement?.ariaLabel)).toBe(
      "Rabat postotak W960 ST7 18 mm",
    );
    // Typed without a click, since Tab has already moved to the discount. With 100 per cent off,
    // the row costs 0,00 € whatever the price is.
    await page.keyboard.type("100");
    await page.keyboard.press("Enter");
    const amount = await page.$eval(boards, (field) => field.closest("tr")?.lastChild?.textContent);
    expect(amount).toBe("0,00 €");
    expect(await total()).not.toBe(known);

    // Emptied fields bring the known price back, an unreadable one changes nothing.
    for (const field of [boards, '#vtCostContent [aria-label^="Rabat postotak W960 ST7 18 mm"]']) {
      // Three clicks select the whole content, so Delete leaves the field empty.
      await page.click(field, { count: 3 });
      await page.keyboard.press("Delete");
      await page.keyboard.press("Enter");
    }
    // Both fields have to be emptied for this: a discount of 100 would keep the row at zero even
    // with the old price back.
    expect(await total()).toBe(known);
    // A word in place of a number is refused with a message, and the total stays as it was.
    await retype(boards, "dvadeset");
    await page.keyboard.press("Enter");
    expect(await textOf(".refusal:not([hidden])")).toBe("Upiši cijenu od 0 € naviše.");
    expect(await total()).toBe(known);
    await press("#vtCloseCost");

    for (const list of ["#exportExcel", "#exportCutListPlain", "#exportTxt"]) await press(list);
    // Sorted, because the downloads may finish in any order and the folder promises none.
    await expect
      .poll(() => readdirSync(downloads).sort())
      .toEqual([
        "Veltrano-G60-1V-EXCEL-krojna-lista.xlsx",
        "Veltrano-G60-1V-PW-krojna-lista.xlsx",
        "Veltrano-G60-1V-okovi.txt",
      ]);
    // None of the steps so far may have raised a message, so the one expected below can only come
    // from the last export.
    expect(messages).toEqual([]);

    // Another cabinet: neither prices nor cutting lists take the old boards for it.
    await press('[data-kind="cabinet3"]');
    await press("#openCosting");
    expect(await report()).toBe("Najprije pokrenite optimizaciju.");
    await press("#exportExcel");
    await expect
      .poll(() => messages)
      .toEqual(["Najprije optimiziraj dijelove i potvrdi raspored za izvoz krojne liste."]);
    expect(errors).toEqual([]);
  } finally {
    await close();
  }
});

test("a table base alone is priced without an optimisation", async () => {
  const { item } = newElement("blazic_miha");
  const { page, textOf, errors, close } = await openKitchen([item]);
  const { press } = userActions(page);
  try {
    // No layout is made first: the costing must list the base at once and not ask for an
    // optimisation.
    await press("#openCosting");
    expect(await textOf("#vtCostContent")).toContain("MIHA");
    await typeMissingPrices(page, "50");
    // Any amount will do here, as long as the missing prices lead to a finished total.
    expect(await textOf("#vtCostContent tfoot")).toMatch(/^UKUPNO\s*\d+,\d\d €$/);
    expect(errors).toEqual([]);
  } finally {
    await close();
  }
});

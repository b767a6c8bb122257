/*
 * Drives the cutting optimizer through the real page, from the first layout to the saw file and
 * the printed plans. The number of pieces in the first layout is the measure for the rest: each
 * later step must show that number, one less, or none. The saw file is read back from disk and
 * must agree with the sheets on screen. The steps build on each other, so their order matters.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { sampleCabinet } from "../scripts/gallery/sampleItems";
import { openKitchen } from "./openKitchen";
import { unitAt } from "./sampleKitchen";

test("a kitchen is laid out, a piece left out and taken back, and the saw gets its program", async () => {
  const upper = sampleCabinet("UPPER_1", { id: "B", x: 500, z: -200, shelfType: "glass" });
  const units = [unitAt("A", 500), upper];
  const kitchen = await openKitchen(units);
  const { page, textOf, answers, folders, errors, close } = kitchen;
  const press = (selector: string) =>
    page.$eval(selector, (button) => (button as HTMLElement).click());
  const pieces = () =>
    page.$$eval("#optimizerSheets [data-optimizer-piece-key]", (all) => all.length);
  const status = () => textOf("#vtLayoutConfirmStatus");
  const program = join(folders.documents, "Kuhinja.saw");
  // Adds up the sixth field of the PNL2 lines, since one line can stand for several equal pieces:
  // `PNL2,a,b,1,2,3` counts 3. Before the file exists the read throws, which expect.poll takes as
  // a reason to try again.
  const piecesInProgram = () =>
    [...readFileSync(program, "latin1").matchAll(/^PNL2,[^,]*,[^,]*,\d+,\d+,(\d+)/gm)].reduce(
      (sum, [, quantity]) => sum + Number(quantity),
      0,
    );

  try {
    await press("#openOptimizer");
    await page.waitForSelector(".optimizer-tile", { timeout: 60_000 });
    const all = await pieces();
    expect(await textOf("#optimizerSummary")).toBe("Ne kroji se iz ploča: Staklo 6 mm");

    // A right click takes exactly this copy away, its tick in the settings brings it back. Who asks for
    // the program while the others still move up gets the new plan.
    const piece = await page.$("#optimizerSheets [data-optimizer-piece-key]");
    // Read before the right click, because the element is gone afterwards and the key is what
    // proves that this copy went.
    const key = await piece!.evaluate((element) =>
      element.getAttribute("data-optimizer-piece-key"),
    );
    answers.savePath = program;
    await piece!.click({ button: "right" });
    await press("#exportSawPtnr");
    await expect.poll(piecesInProgram).toBe(all - 1);
    await expect.poll(() => textOf("#optimizerExclusions summary")).toBe("Isključeni komadi (1)");
    await expect.poll(() => textOf("#optimizerSummary")).toMatch(/^Ne kroji/);
    expect(await pieces()).toBe(all - 1);
    expect(await page.$(`[data-optimizer-piece-key="${key}"]`)).toBeNull();
    await press("#optimizerExclusions details input");
    await expect.poll(pieces).toBe(all);

    // The grain lock waits for the next run and then holds for every material.
    await press("#vtOptGrainToggle");
    expect(await pieces()).toBe(0);
    await press("#exportSawPtnr");
    await expect.poll(status).toBe("Prvo optimiziraj krojnu listu.");
    await press("#runOptimizer");
    // Both units are back in full, the piece that was left out included.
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
    // The file still holds all - 1 pieces from the first export, as the refused and the cancelled
    // one wrote nothing, so reaching `all` proves a new write.
    await expect.poll(piecesInProgram).toBe(all);
    expect(await status()).toBe("");

    // The listener must be in place before the press, or the popup could open unheard.
    const paper = new Promise<import("puppeteer-core").Page | null>((opened) =>
      page.once("popup", opened),
    );
    await press("#vtPrintCutPlans");
    expect(await (await paper)!.title()).toBe("Kuhinja – krojne sheme i statistika");
    expect(errors).toEqual([]);
  } finally {
    await close();
  }
});

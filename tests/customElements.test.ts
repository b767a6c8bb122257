/*
 * Follows an element file from import to price in a running program. The sample is brought in
 * through the file field, found again in the palette after a reload, resized by a formula and
 * edited part by part, then laid out and costed. Later steps build on earlier ones: the layout
 * shows the changed shelf once the profile that it complained about is hidden.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { openKitchen } from "./program/openKitchen";
import { dropIntoRoom } from "./program/roomOnScreen";
import { userActions } from "./program/userActions";
import { sampleElement } from "./samples/sampleElement";

test("an element file is imported, kept in the palette, resized, edited in Fx and optimised", async () => {
  const kitchen = await openKitchen([]);
  const { page, textOf, storedItems } = kitchen;
  const hint = () => expect.poll(() => textOf("#viewerHint"));
  const lastItem = () => expect.poll(async () => (await storedItems()).at(-1));
  const { press } = userActions(page);
  // The same path is written anew each time, so it is the content that makes one import differ
  // from another.
  const importFile = async (content: object) => {
    const path = join(kitchen.folders.documents, "element.vtmodel");
    writeFileSync(path, JSON.stringify(content));
    await (await page.$("input#piecewrightFile"))!.uploadFile(path);
  };

  try {
    // An element without a name is refused, and the counts below show that it left nothing in the
    // project.
    await importFile({ ...sampleElement(), name: "" });
    await hint().toBe("Element nije uvezen: Upiši naziv elementa.");
    await importFile(sampleElement());
    await hint().toBe("Element „Ogledni element” uvezen je u projekt i Moje elemente.");
    await importFile(sampleElement());
    // Each import adds two items, so two imports make four, and two steps back leave those of the
    // first.
    await expect.poll(storedItems).toHaveLength(4);
    await press("#undoAction");
    await press("#undoAction");
    await expect.poll(storedItems).toHaveLength(2);

    // After a reload the palette entry can come only from what was stored, not from the memory of
    // the page.
    await page.reload();
    await page.waitForSelector("body:not([aria-busy]):not(.home-mode)");
    await page.select("#elementMainGroup", "Ostalo");
    await page.select("#elementSubgroup", "Moji elementi");
    const kinds = await page.$$eval('[data-kind^="custom:"]', (entries) =>
      entries.map((entry) => (entry as HTMLElement).dataset.kind!),
    );
    // The element was imported twice but is kept once. Its key is read from the page, as it isn't
    // known beforehand.
    expect(kinds).toHaveLength(1);
    await dropIntoRoom(page, kinds[0]);
    await lastItem().toMatchObject({ type: "customAssembly", width: 800 });

    await press("#elementSettings");
    await page.locator("#qzParameter-W").fill("0");
    await page.keyboard.press("Enter");
    await expect
      .poll(() => textOf(".refusal:not([hidden])"))
      .toBe("Parametar W mora biti pozitivan.");
    // A dimension can be a formula over the others: the resulting width of 1000 means that H is
    // 720.
    await page.locator("#qzParameter-W").fill("H+280");
    await page.keyboard.press("Enter");
    await lastItem().toMatchObject({ width: 1000, depth: 500 });

    await press("#openOptimizer");
    // The profile follows a drawn edge, which the optimiser reports; it is hidden further down
    // before the next attempt.
    await expect
      .poll(() => textOf("#optimizerSummary"))
      .toMatch("Dio „Profilna” prati nacrtani rub.");
    await press("#closeOptimizer");

    await press("#partSettings");
    await press("#editPart-qz-shelf");
    await page.locator("#qzPart-second").fill("D-120");
    await page.keyboard.press("Enter");
    // The formula itself is stored, not its result, so the shelf will follow later changes of
    // depth.
    await lastItem().toHaveProperty("piecewright.parts.2.second", "D-120");
    await press("#showPartTree");
    await press("#editPart-qz-profile");
    await press("#hidePartEdit");
    await expect.poll(() => textOf("#partEntry-qz-profile")).toBe("Profilna · skriveno");
    await press("#exitPartEdit");

    await press("#openOptimizer");
    // The shelf's second size is the depth of 500 less 120, which gives the 380 looked for on the
    // sheets.
    await expect.poll(() => textOf("#optimizerSheets"), { timeout: 120_000 }).toMatch("380");
    await press("#closeOptimizer");
    await press("#openCosting");
    await expect.poll(() => textOf("#vtCostContent")).toMatch(/Ručka.*R-1.*4,50 €/);
    expect(kitchen.errors).toEqual([]);
  } finally {
    await kitchen.close();
  }
});

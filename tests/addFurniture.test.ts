/*
 * Drives the running program through the furniture palette in one long test and checks both the
 * stored items and the texts on screen. All steps share one room, which starts empty, so each
 * piece depends on those placed before it: the top takes its length from the chest and the
 * wardrobe has to keep clear of the bed. Stored items are polled, because saving may finish after
 * the key press that caused it.
 */
import { expect, test } from "vitest";
import { openKitchen } from "./program/openKitchen";
import { userActions } from "./program/userActions";

test("a bed has its dialog, a top follows its chest, a wardrobe stands beside the bed", async () => {
  const room = await openKitchen([]);
  const { page, storedItems, textOf } = room;
  const last = expect.poll(async () => (await storedItems()).at(-1));
  const { press, retype } = userActions(page);
  const refusal = expect.poll(() => textOf(".refusal:not([hidden])"));

  try {
    await page.select("#elementMainGroup", "Ostalo");
    await page.select("#elementSubgroup", "Kreveti");
    await page.click('[data-kind="bedFrame"]');

    // the thickness must be typed, and the footboard rises with the sides
    await page.keyboard.press("Enter");
    await refusal.toBe("Upiši cijeli broj od 1 do 10000.");
    await page.keyboard.type("36");
    await retype('[name="bedSideHeight"]', "650");
    await page.keyboard.press("Enter");
    await refusal.toMatch("Provjeri visine ploča.");
    await retype('[name="bedSideHeight"]', "250");
    await page.keyboard.press("Enter");
    // With 36 typed as the thickness, the depth of 2072 is 2000 plus twice 36.
    await last.toMatchObject({ type: "bedFrame", footboardHeight: 450, width: 975, depth: 2072 });
    expect(await page.$(".bed-dialog")).toBeNull();

    await page.select("#elementSubgroup", "Komode");
    await page.click('[data-kind="drawerChest"]');
    await page.click('[data-kind="chestTop"]');
    await last.toMatchObject({ name: "TOP komode", panelLength: 603, y: 450 });
    await press("#workOrder");
    expect(await textOf("#workOrderItems")).toContain("TOP komode · 18 × 603 × 350 mm");
    await page.keyboard.press("Escape");

    // The clicked x of 2400 lies within the bed's width, so the wardrobe can't stand right there
    // and has to move beyond the bed's end.
    await page.mouse.click(...room.at(2400, 1300, -50));
    await page.select("#elementMainGroup", "Ormari");
    await page.click('[data-kind="wardrobeLower"]');
    // The bed ends at 2537.5 and leaves too little room between its foot and the wall.
    await last.toMatchObject({ model: "WARDROBE_LOWER", x: 2837.5, z: -320 });
    expect(room.errors).toEqual([]);
  } finally {
    await room.close();
  }
});

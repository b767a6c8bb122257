/*
 * Checks, in a browser page with one unit, how message dialogs behave above other dialogs: their
 * order, the keys they obey, where the focus goes and how a long one scrolls. The settings come
 * first, with a buyer, a dragged card and two refusals, then a question from the CNC export in a
 * very low window. Each part closes its dialogs, because the next one counts on none being open.
 */
import { expect, test } from "vitest";
import { openKitchen } from "./program/openKitchen";
import { smallWindow } from "./program/roomOnScreen";
import { userActions } from "./program/userActions";
import { unitAt } from "./samples/sampleKitchen";

test("messages lie above the open dialog, one after the other, and obey the keys", async () => {
  const kitchen = await openKitchen([unitAt("A", 600)]);
  const { page, at, textOf } = kitchen;
  const { press } = userActions(page);
  // Names each open dialog by its id, or by its classes where it has none, as with the messages.
  const openDialogs = () =>
    page.$$eval("dialog[open]", (dialogs) => dialogs.map(({ id, className }) => id || className));
  const focused = () => page.evaluate(() => document.activeElement?.id);

  try {
    // A typed buyer is kept without "Dodaj kupca". The dragged card follows the window's edge.
    await press("#settings");
    await page.type("#customerName", "Ana Horvat");
    const card = (await page.$(".settings-card"))!;
    const { x, y } = (await card.boundingBox())!;
    await page.mouse.move(x + 90, y + 20);
    await page.mouse.down();
    // Drags the card 300 px to the right and 200 px down from the point where it was gripped.
    await page.mouse.move(x + 390, y + 220);
    await page.mouse.up();
    await press("#confirmCompanySettings");
    await page.setViewport({ ...smallWindow, width: 1000 });
    await press("#settings");
    expect(await textOf("#customerList")).toContain("Ana Horvat");
    const right = async () => (await card.boundingBox())!.x + (await card.boundingBox())!.width;
    // In the narrower window the card must end exactly at the right edge, 1000, and not beyond it.
    await expect.poll(right).toBe(1000);
    await page.setViewport(smallWindow);
    await press("#closeSettings");

    // Each press is refused, because the new register has no marks yet.
    await press("#settings");
    await press("#addBusinessRegister");
    await page.focus("#businessName");
    await press("#confirmCompanySettings");
    await press("#confirmCompanySettings");
    const both = ["settingsOverlay", "message-dialog small-dialog"];
    // Two refusals, yet only one message is open; the second waits for the first to close.
    expect(await openDialogs()).toEqual(both);
    expect(await textOf(".message-dialog")).toMatch(/^Upiši/);
    await page.keyboard.press("Enter");
    // The list looks the same after Enter because the waiting message has taken the place of the
    // first.
    await expect.poll(openDialogs).toEqual(both);
    // A click on the plain text may take the focus off the button, and Enter must close the
    // message all the same.
    await page.click(".message-dialog p");
    await page.keyboard.press("Enter");
    await expect.poll(openDialogs).toEqual(["settingsOverlay"]);
    // With the last message gone, the focus is in the field to correct, and the next Escape closes
    // the settings themselves.
    expect(await focused()).toBe("businessName");
    await page.keyboard.press("Escape");
    expect(await openDialogs()).toEqual([]);

    // A question that is longer than the window can be read to its end; Escape answers "no".
    await page.mouse.click(...at(600, 500, -650));
    await page.click("#cncView");
    await page.waitForSelector('#cncView[aria-pressed="true"]');
    // Lowered only now, so that the unit and the view are chosen at the usual size and just the
    // question is too tall.
    await page.setViewport({ width: 1100, height: 250 });
    await page.click("#cncExport");
    await press('[data-cnc-format="homag"]');
    await page.waitForSelector(".message-dialog");
    const hiddenHeight = () =>
      page.$eval(".message-dialog", ({ scrollHeight, scrollTop, clientHeight }) =>
        Math.round(scrollHeight - scrollTop - clientHeight),
      );
    expect(await hiddenHeight()).toBeGreaterThan(0);
    await page.keyboard.press("End");
    await expect.poll(hiddenHeight).toBe(0);
    await page.keyboard.press("Escape");
    expect(await openDialogs()).toEqual([]);
    expect(kitchen.errors).toEqual([]);
  } finally {
    await kitchen.close();
  }
});

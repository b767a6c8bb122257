import { expect, test } from "vitest";
import type { CabinetItem, WallItem } from "../page/shell/project/projectRecord";
import { openKitchen } from "./program/openKitchen";
import { dropIntoRoom } from "./program/roomOnScreen";
import { userActions } from "./program/userActions";
import { unitAt } from "./samples/sampleKitchen";

test("units are added, changed, copied and deleted with mouse and keyboard", async () => {
  const kitchen = await openKitchen([unitAt("A", 600), unitAt("B", 1600)]);
  const { page, at, stored, storedText, textOf } = kitchen;
  const { mouse, keyboard } = page;
  const hint = () => textOf("#viewerHint");
  const focused = () => page.evaluate(() => document.activeElement?.id);
  const itemsOf = async () => JSON.parse((await storedText("ombrel-project-v2"))!).items;
  const clickRoom = (x: number, y: number, z: number) => mouse.click(...at(x, y, z));
  const field = async (id: string) => (await stored(id)) as CabinetItem;
  const shown = (id: string) => page.$eval(`#${id}`, (input) => (input as HTMLInputElement).value);
  const { press, retype, pressWithControl } = userActions(page);

  try {
    // the form opens on the width; Enter applies it and stays
    await clickRoom(600, 500, -650);
    await page.click("#elementSettings");
    await keyboard.type("450");
    await keyboard.press("Enter");
    await expect.poll(async () => (await field("A")).width).toBe(450);
    expect([await hint(), await focused()]).toEqual(["Širina: 450 mm.", "eWidth"]);

    // so does leaving the field, also with the width that stood there before Enter
    await keyboard.type("600");
    await keyboard.press("Tab");
    await expect.poll(async () => (await field("A")).width).toBe(600);

    // a refused width changes nothing, keeps its text and doesn't hold the user back
    await retype("#eWidth", "0");
    await page.click("#eHeight", { count: 3 });
    await expect.poll(hint).toBe("Upiši ispravnu mjeru u milimetrima.");
    expect(await textOf(".refusal:not([hidden])")).toBe("Upiši ispravnu mjeru u milimetrima.");
    expect([await focused(), await shown("eWidth")]).toEqual(["eHeight", "0"]);
    // its bubble doesn't float over a dialog that covers the form
    await retype("#eWidth", "-1");
    await press("#workOrder");
    await expect.poll(() => page.$eval("#eWidth", ({ className }) => className)).toMatch("refused");
    expect(await page.$(".refusal:not([hidden])")).toBeNull();
    await page.click("#closeWorkOrder");
    await retype("#eWidth", "500");
    await keyboard.press("Tab");
    await expect.poll(async () => (await field("A")).width).toBe(500);
    expect(await focused()).toBe("eHeight");

    // what is typed while another element is chosen belongs to the first one
    await keyboard.type("800");
    await clickRoom(1600, 500, -650);
    await expect.poll(async () => (await field("A")).height).toBe(800);
    expect((await field("B")).height).toBe(720);
    expect(await textOf("#elementEditTitle")).toBe("Uređivanje elementa B");

    // the model follows the typing, until the number is more than shelves can be
    await retype("#eShelfCount", "3");
    await expect.poll(async () => (await field("B")).shelfCount).toBe(3);
    await keyboard.type("00");
    await keyboard.press("Tab");
    await expect.poll(hint).toBe("Upiši cijeli broj od 0 do 20.");
    expect((await field("B")).shelfCount).toBe(1);
    await retype("#eShelfCount", "12");
    await page.click("#saveElementChanges");
    await expect.poll(async () => (await field("B")).shelfCount).toBe(12);
    expect(await page.$eval("#elementEditOverlay", (card) => card.checkVisibility())).toBe(false);

    // one visit to a field is one step back
    await pressWithControl("z");
    await expect.poll(async () => (await field("B")).shelfCount).toBe(1);

    // behind the last unit along the chosen wall; dropped ones where they fell
    await clickRoom(2400, 1300, -50);
    await page.click('[data-kind="doorcab"]');
    await expect.poll(async () => (await itemsOf()).at(-1)).toMatchObject({ x: 2200, z: -350 });
    await pressWithControl("d");
    await expect.poll(async () => (await itemsOf()).at(-1).name).toBe("D60 vrata · 3 · kopija");
    expect((await itemsOf()).at(-1).x).toBe(2800);
    expect(await hint()).toBe("Element „D60 vrata · 3” je kopiran.");
    await clickRoom(6000, 0, -6000);
    await dropIntoRoom(page, "cabinet3");
    await expect.poll(async () => (await itemsOf()).at(-1).model).toBe("D3L");

    // asked before it goes
    await page.click("#deleteTool");
    await keyboard.press("Escape");
    expect(await itemsOf()).toHaveLength(7);
    await page.click("#deleteTool");
    await keyboard.press("Tab");
    await keyboard.press("Enter");
    await expect.poll(hint).toMatch(/^Element „.+” je obrisan\.$/);
    expect(await itemsOf()).toHaveLength(6);

    // a wall's colours, picked one after the other, are one step back
    const wallColors = async () =>
      (await itemsOf()).flatMap(({ wallColor }: WallItem) => wallColor ?? []);
    await clickRoom(2400, 1300, -50);
    await press("#wallPaint");
    for (const color of ["#ff0000", "#00ff00"]) {
      await page.$eval(
        "#eWallColor",
        (picker, color) => {
          (picker as HTMLInputElement).value = color;
          picker.dispatchEvent(new Event("input", { bubbles: true }));
        },
        color,
      );
    }
    await expect.poll(wallColors).toEqual(["#00ff00"]);
    await press("#undoAction");
    await expect.poll(wallColors).toEqual([]);

    // Enter belongs to the dialog of its field, not to the form which that covers
    await press("#newProject");
    await page.click("#setupName", { count: 3 });
    await keyboard.type("Ured");
    await keyboard.press("Enter");
    await expect.poll(() => textOf("#projectSubtitle")).toContain("Ured");
    expect(kitchen.errors).toEqual([]);
  } finally {
    await kitchen.close();
  }
});

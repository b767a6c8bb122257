import type { Page } from "puppeteer-core";
import { MathUtils, PerspectiveCamera, Vector3 } from "three";
import { expect, test } from "vitest";
import { openKitchen } from "./openKitchen";
import { type PointOnScreen, pointsOnScreen } from "./roomOnScreen";
import { unitAt } from "./sampleKitchen";

/** Where a point of a part of this size lies in the window while the part dialog shows it. */
async function partOnScreen(page: Page, size: Vector3): Promise<PointOnScreen> {
  const { left, top, width, height } = await page.$eval(".fx-part-viewport canvas", (canvas) =>
    canvas.getBoundingClientRect().toJSON(),
  );
  const eye = new PerspectiveCamera(38, width / height, 1, 20_000);
  const distance = (1.12 * size.length()) / 2 / Math.sin(MathUtils.degToRad(19));
  eye.position.set(-0.45, 0.45, -1).setLength(distance);
  eye.lookAt(0, 0, 0);
  eye.updateMatrixWorld();
  return (x, y, z) => {
    const place = new Vector3(x, y, z).project(eye);
    return [left + ((place.x + 1) * width) / 2, top + ((1 - place.y) * height) / 2];
  };
}

test("a shelf is resized, taped, measured, cut, lit and removed in Fx", async () => {
  const kitchen = await openKitchen([unitAt("A", 1600, { frontStyle: "none" })]);
  const { page, at, stored, textOf } = kitchen;
  const { mouse, keyboard } = page;
  const hint = () => textOf("#viewerHint");
  const status = () => textOf(".fx-part-dialog [role=status]");
  const shelf = async () => Object.values((await stored("A")).partOverrides ?? {})[0];
  const press = (text: string) => page.locator(`button::-p-text(${text})`).click();
  const retype = async (selector: string, text: string) => {
    await page.click(selector, { count: 3 });
    await keyboard.type(text);
    await keyboard.press("Enter");
  };
  const openShelf = async () => {
    await page.locator("summary::-p-text(polica)").click();
    await page.click("details[open] [id^=openPart]");
    await page.waitForSelector(".fx-part-dialog[open]");
  };

  try {
    // a double click opens the part; Enter applies, and a refusal keeps the text
    await mouse.click(...at(1600, 460, -520), { count: 2 });
    await page.waitForSelector("#fxElementCanvas", { visible: true });
    expect(await textOf("#elementEditTitle")).toMatch(/^Postavke formula A · .*polica/i);
    await retype("#partD", "0");
    expect(await hint()).toBe("Upiši ispravne brojčane mjere u milimetrima.");
    await retype("#partD", "400");
    await expect.poll(shelf).toMatchObject({ w: 563, h: 18, d: 400 });
    expect(await page.evaluate(() => document.activeElement?.id)).toBe("partD");
    const onMessageLine = await page.evaluate(
      () => document.elementFromPoint(50, innerHeight - 10)?.id,
    );
    expect(onMessageLine).toBe("viewerHint");

    // the front edge goes from melamine to no tape
    await page.click("#showPartTree");
    await openShelf();
    const on = await partOnScreen(page, new Vector3(563, 18, 400));
    await mouse.click(...on(100, 9, -200));
    await expect.poll(async () => (await shelf()).edgeTapes?.["Prva mjera 1"]).toBe("");

    await press("Metar");
    await mouse.click(...on(-281.5, 9, -200));
    await mouse.click(...on(281.5, 9, -200));
    expect(await status()).toBe("563 mm");

    await press("Krug");
    await mouse.click(...on(100, 0, -200));
    expect(await status()).toBe("Odaberi široku plohu komada.");
    await mouse.click(...on(0, 9, 0));
    await retype("[data-cut-size] input", "500");
    expect(await status()).toMatch(/^Otvor mora stati/);
    await retype("[data-cut-size] input", "60,5");
    expect(await status()).toBe(
      "Izrez spremljen u 3D model. Nije u krojnoj listi ni u CNC izvozu.",
    );
    await press("Pravokutnik");
    await mouse.click(...on(-100, 9, -100));
    await mouse.click(...on(-200, 9, 0));
    await retype("[data-cut-size] input", "80:50");
    await press("Crta / kosina");
    await mouse.click(...on(150, 9, -150));
    await mouse.click(...on(250, 9, -50));
    await press("Ukloni manji dio");
    await expect
      .poll(async () => (await shelf()).fxHoles)
      .toMatchObject([
        { thin: "y", r: 30.25 },
        { kind: "rectangle", x: expect.closeTo(-60, -1), y: expect.closeTo(-125, -1) },
        { kind: "line", remove: "smaller" },
      ]);

    // Escape ends the tool first, then the dialog
    await press("Krug");
    await keyboard.press("Escape");
    expect(await page.$(".fx-part-dialog[open]")).not.toBeNull();
    await keyboard.press("Escape");
    expect(await page.$(".fx-part-dialog[open]")).toBeNull();

    // an LED ends Fx, and the room is seen as before
    await page.click("#addLedToPart");
    await retype("#ledLength", "600");
    expect(await textOf(".led-status")).toBe("LED profil ne može biti dulji od odabrane ploče.");
    await retype("#ledLength", "500");
    await expect
      .poll(async () => (await stored("A")).ledPlacements)
      .toMatchObject([{ face: "y-", axis: "x", length: 500 }]);
    expect(await page.$(".fx-fullscreen")).toBeNull();
    const [x, y] = (await pointsOnScreen(page))(0, 0, 0);
    expect(at(0, 0, 0)).toEqual([expect.closeTo(x), expect.closeTo(y)]);

    await page.click("#partSettings");
    await page.locator("summary::-p-text(polica)").click();
    await page.click("details[open] [id^=editPart]");
    await page.click("#hidePartEdit");
    await expect.poll(shelf).toMatchObject({ hidden: true, d: 400 });
    expect(await textOf("#partEditor")).not.toMatch(/polica/i);
    expect(kitchen.errors).toEqual([]);
  } finally {
    await kitchen.close();
  }
});

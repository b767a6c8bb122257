/*
 * Walks a single unit through the whole Fx editor in a browser page and, after each step, compares
 * the hint line, the dialogs and the stored record of unit "A". Clicks on the 3D canvas are aimed
 * by rebuilding the viewer's camera here and projecting points in millimetres to window pixels. It
 * is one long chain: the depth, tape and cuts that one step leaves are what later steps start
 * from, so steps can't be moved or dropped alone. Saving is not immediate, so stored values are
 * polled.
 */
import type { Page } from "puppeteer-core";
import { MathUtils, PerspectiveCamera, Vector3 } from "three";
import { expect, test } from "vitest";
import { openKitchen } from "./program/openKitchen";
import { type PointOnScreen, pointsOnScreen } from "./program/roomOnScreen";
import { userActions } from "./program/userActions";
import { unitAt } from "./samples/sampleKitchen";

/**
 * Only the ratio of the three numbers counts, because `setLength` later replaces the length. Both
 * views must agree with the viewer's own camera, or the clicks land beside the part.
 */
const elementView = { direction: new Vector3(-0.9, 0.6, -1.2), margin: 1.15 };
const partView = { direction: new Vector3(-0.45, 0.45, -1), margin: 1.12 };

/** Where a point lies in the window while the viewer shows a body of this size about the origin. */
async function pointsInViewer(
  page: Page,
  size: Vector3,
  { direction, margin }: typeof partView,
): Promise<PointOnScreen> {
  // Waits for the next animation frame, so that the canvas is measured after a pending change of
  // layout.
  await page.evaluate(() => new Promise(requestAnimationFrame));
  const { left, top, width, height } = await page.$eval("#fxElementCanvas", (canvas) =>
    canvas.getBoundingClientRect().toJSON(),
  );
  const eye = new PerspectiveCamera(38, width / height, 1, 20_000);
  // Fits a sphere around the body into the 38° view: half the diagonal, with the margin, over the
  // sine of half the angle. For the shelf of 563 × 18 × 400 the diagonal is about 690.9, so the
  // eye stands about 1188 mm away.
  const distance = (margin * size.length()) / 2 / Math.sin(MathUtils.degToRad(19));
  eye.position.copy(direction).setLength(distance);
  eye.lookAt(0, 0, 0);
  // `project` uses the inverse world matrix, which a renderer would normally refresh; without this
  // call the new position and turn would not count.
  eye.updateMatrixWorld();
  return (x, y, z) => {
    const place = new Vector3(x, y, z).project(eye);
    // Projected coordinates run from -1 to 1 with y upwards, while window pixels run downwards,
    // hence `1 - place.y`. A point at (0, 0) falls in the middle of the canvas.
    return [left + ((place.x + 1) * width) / 2, top + ((1 - place.y) * height) / 2];
  };
}

/** Fires clicks and then one more event in a single task, so that a slow machine can't delay it. */
function clickThen(page: Page, [clientX, clientY]: number[], next: "dblclick" | `#${string}`) {
  return page.$eval(
    "#fxElementCanvas",
    (canvas, place, next) => {
      for (const name of ["pointerdown", "pointerup"]) {
        canvas.dispatchEvent(new PointerEvent(name, { ...place, pointerId: 1, bubbles: true }));
      }
      // The double click doesn't bubble, unlike the pointer events above, so it is meant for a
      // listener on the canvas itself.
      if (next === "dblclick") canvas.dispatchEvent(new MouseEvent(next, place));
      else document.querySelector<HTMLElement>(next)!.click();
    },
    { clientX, clientY },
    next,
  );
}

test("a shelf is resized, taped, measured, cut, lit and removed in Fx", async () => {
  const kitchen = await openKitchen([unitAt("A", 1600, { frontStyle: "none" })]);
  const { page, at, stored, textOf } = kitchen;
  const { mouse, keyboard } = page;
  const hint = () => textOf("#viewerHint");
  const status = () => textOf(".fx-part-dialog [role=status]");
  // Takes the first changed part, which is enough while the test changes only one. It is undefined
  // until a change is stored.
  const shelf = async () => Object.values((await stored("A")).partOverrides ?? {})[0];
  const press = (text: string) => page.locator(`button::-p-text(${text})`).click();
  const enter = async (selector: string, text: string) => {
    await userActions(page).retype(selector, text);
    await keyboard.press("Enter");
  };
  // Reads only a tape stored with the shelf's changes, so it is undefined while the edge has its
  // default tape.
  const frontTape = async () => (await shelf()).edgeTapes?.["Prva mjera 1"];
  const openShelf = async () => {
    // Needs the part tree on screen. Opening the shelf's entry first lets the next selector find
    // the edit button inside the open entry.
    await page.locator("summary::-p-text(polica)").click();
    await page.click("details[open] [id^=editPart]");
  };
  const reopenShelf = async () => {
    await page.click("#partSettings");
    await openShelf();
  };

  try {
    // a double click opens the part; Enter applies, and a refusal keeps the text
    await mouse.click(...at(1600, 460, -520), { count: 2 });
    await page.waitForSelector("#fxElementCanvas", { visible: true });
    expect(await textOf("#elementEditTitle")).toMatch(/^Postavke formula A · .*polica/i);
    await enter("#partD", "0");
    expect(await hint()).toBe("Upiši ispravne brojčane mjere u milimetrima.");
    await enter("#partD", "400");
    // The refused 0 left nothing behind: the first stored change already has the depth 400.
    await expect.poll(shelf).toMatchObject({ w: 563, h: 18, d: 400 });
    expect(await page.evaluate(() => document.activeElement?.id)).toBe("partD");
    // Asks what lies on top 10 px above the window's bottom, which shows that nothing covers the
    // message line.
    const onMessageLine = await page.evaluate(
      () => document.elementFromPoint(50, innerHeight - 10)?.id,
    );
    expect(onMessageLine).toBe("viewerHint");

    // leaving the form applies what was typed; a refused text keeps it open
    const { retype } = userActions(page);
    // `retype` presses no Enter, so the button that leaves the form has to apply or refuse the
    // text itself.
    await retype("#partD", "0");
    await page.click("#exitPartEdit");
    expect(await hint()).toBe("Upiši ispravne brojčane mjere u milimetrima.");
    await retype("#partD", "390");
    await page.click("#showPartTree");
    await expect.poll(shelf).toMatchObject({ d: 390 });
    await openShelf();
    // Puts the depth back to 400, which the points on the shelf below count on.
    await retype("#partD", "400");
    await page.click("#exitPartEdit");
    await expect.poll(shelf).toMatchObject({ d: 400 });
    await reopenShelf();

    // a click on the front edge takes its melamine off; "SPREMI" runs a waiting click, closing drops it
    const inElement = await pointsInViewer(page, new Vector3(600, 820, 560), elementView);
    // The body is centred on the origin, so a depth of 560 puts its front at z = -280; this point
    // lies 21 mm behind it, on the shelf's front edge.
    const frontEdge = inElement(0, 59, -259);
    await mouse.click(...frontEdge);
    await expect.poll(hint).toBe("Bez kanta");
    await clickThen(page, frontEdge, "#exitPartEdit");
    await expect.poll(frontTape).toBe("ABS 1");
    await reopenShelf();
    await clickThen(page, frontEdge, "#closeElementEdit");
    await reopenShelf();

    // a double click there changes no tape and opens the part; in its dialog, a click acts at once
    await clickThen(page, frontEdge, "dblclick");
    await page.waitForSelector(".fx-part-dialog[open]");
    const on = await pointsInViewer(page, new Vector3(563, 18, 400), partView);
    // Shows that the two clicks before changed nothing. The tape goes from none to "ABS 1" to "MEL
    // 0,4", so had either of them counted, this click would give another tape.
    await mouse.click(...on(100, 9, -200));
    expect(await hint()).toBe("MEL 0,4");

    await press("Metar");
    // Both ends of the front edge on the upper face: from -281.5 to 281.5 is the full 563 mm.
    await mouse.click(...on(-281.5, 9, -200));
    await mouse.click(...on(281.5, 9, -200));
    expect(await status()).toBe("563 mm");

    await press("Krug");
    // At y = 0 and z = -200 the click hits the narrow front edge, which is refused. The tool stays
    // active, so the next click on the upper face places the circle without choosing it again.
    await mouse.click(...on(100, 0, -200));
    expect(await status()).toBe("Odaberi široku plohu komada.");
    await mouse.click(...on(0, 9, 0));
    await enter("[data-cut-size] input", "500");
    expect(await status()).toMatch(/^Otvor mora stati/);
    // The input is a diameter and takes a decimal comma: 60,5 is stored as the radius 30.25. The
    // 500 before it can't fit into a depth of 400.
    await enter("[data-cut-size] input", "60,5");
    expect(await status()).toBe(
      "Izrez spremljen u 3D model. Nije u krojnoj listi ni u CNC izvozu.",
    );
    await press("Pravokutnik");
    await mouse.click(...on(-100, 9, -100));
    await mouse.click(...on(-200, 9, 0));
    await enter("[data-cut-size] input", "80:50");
    await press("Crta / kosina");
    // The line through both points meets the front edge at x = 100 and the side at z = -18.5, so
    // the smaller part is the corner triangle with legs of 181.5 mm.
    await mouse.click(...on(150, 9, -150));
    await mouse.click(...on(250, 9, -50));
    await press("Ukloni manji dio");
    // A precision of -1 lets the rectangle's place differ by less than 5 mm, since it was picked
    // through screen pixels.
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

    // an LED ends Fx with what was typed applied, and the room is seen as before
    await retype("#partD", "380");
    // The depth of 380 was typed without Enter, so this button has to apply it; the check after
    // hiding the shelf finds it stored.
    await page.click("#addLedToPart");
    // 600 is longer than the 563 mm shelf and is refused; 500 fits.
    await enter("#ledLength", "600");
    expect(await textOf(".led-status")).toBe("LED profil ne može biti dulji od odabrane ploče.");
    await enter("#ledLength", "500");
    await expect
      .poll(async () => (await stored("A")).ledPlacements)
      .toMatchObject([{ face: "y-", axis: "x", length: 500 }]);
    expect(await page.$(".fx-fullscreen")).toBeNull();
    // Measures the room anew and compares its origin with `at`, taken when the kitchen opened; a
    // camera left moved by Fx would shift it.
    const [x, y] = (await pointsOnScreen(page))(0, 0, 0);
    expect(at(0, 0, 0)).toEqual([expect.closeTo(x), expect.closeTo(y)]);

    await reopenShelf();
    await page.click("#hidePartEdit");
    // Hiding adds a flag to the stored change and keeps the depth, and the tape chosen in the
    // dialog stays too.
    await expect.poll(shelf).toMatchObject({ hidden: true, d: 380 });
    expect(await frontTape()).toBe("MEL 0,4");
    expect(await textOf("#partEditor")).not.toMatch(/polica/i);

    // a shelf that the form takes away takes its changes along, and one undo brings both back
    await page.click("#closeElementEdit");
    await page.click("#elementSettings");
    await userActions(page).retype("#eShelfCount", "0");
    await expect.poll(hint).toMatch(/^Dijela „Pomična polica” više nema/);
    expect(await stored("A")).toMatchObject({ partOverrides: {}, ledPlacements: [] });
    await page.click("#saveElementChanges");
    // A single undo after saving must restore the part's changes together with the shelf count.
    await userActions(page).undo();
    await expect.poll(shelf).toMatchObject({ hidden: true, d: 380 });
    expect(kitchen.errors).toEqual([]);
  } finally {
    await kitchen.close();
  }
});

import { expect, test } from "vitest";
import { paletteDragType } from "../page/elements/palette";
import { openKitchen } from "./program/openKitchen";
import { dropIntoRoom } from "./program/roomOnScreen";
import { userActions } from "./program/userActions";
import { unitAt } from "./samples/sampleKitchen";

test("elements are selected, drawn, turned, measured and erased with mouse and keyboard", async () => {
  const kitchen = await openKitchen([
    unitAt("A", 600),
    unitAt("B", 1600),
    unitAt("C", 3000, { flipZ: true }),
  ]);
  const { page, at, stored, textOf } = kitchen;
  const { mouse, keyboard } = page;
  const hint = () => textOf("#viewerHint");
  const value = () => page.$eval("#operationValue", (field) => (field as HTMLInputElement).value);
  const placeOf = (id: string) =>
    expect.poll(async () => {
      const { x, y = 0, z, rotation } = await stored(id);
      return [x, y, z, rotation];
    });
  const click = async (x: number, y: number, z: number, button: "left" | "right" = "left") => {
    await mouse.move(...at(x, y, z));
    await mouse.down({ button });
    await mouse.up({ button });
  };

  const { undo } = userActions(page);

  try {
    // dropped on a wall, a unit stands before it, behind the others
    await dropIntoRoom(page, "cabinet3");
    await expect
      .poll(async () => (await kitchen.storedItems()).at(-1))
      .toMatchObject({ model: "D3L", x: 3600, z: -350 });
    await undo();
    await expect.poll(hint).toMatch("vraćeno");

    // a quick drag brings the view only "dragenter"; the readout lies over the room and takes drops too
    const isAccepted = await page.$eval(
      "#operationReadout",
      (readout, type) => {
        const dataTransfer = new DataTransfer();
        dataTransfer.setData(type, "cabinet3");
        const options = { dataTransfer, bubbles: true, cancelable: true };
        return !readout.dispatchEvent(new DragEvent("dragenter", options));
      },
      paletteDragType,
    );
    expect(isAccepted).toBe(true);

    // select
    await click(1600, 500, -650);
    expect([await textOf("#vtSelectedElementLabel"), await hint()]).toEqual(["D60 1V", "B"]);

    // a right click opens the form, a right drag does not
    const isFormOpen = () => page.$eval("#elementEditOverlay", (form) => form.checkVisibility());
    await mouse.down({ button: "right" });
    await mouse.move(...at(1700, 500, -650));
    await mouse.up({ button: "right" });
    expect(await isFormOpen()).toBe(false);
    await click(1600, 500, -650, "right");
    expect(await isFormOpen()).toBe(true);
    await page.click("#saveElementChanges");

    // draw by a corner onto the neighbour's corner: carcasses touch, fronts are in line
    await page.click("#chooseMove");
    await mouse.move(...at(1302, 819, -650));
    await mouse.down();
    await mouse.move(...at(1100, 819, -650));
    await mouse.move(...at(901, 819, -640));
    expect(await page.$eval("[data-move-overlay]", (layer) => layer.textContent)).toBe("Vrh");
    await mouse.up();
    await placeOf("B").toEqual([1200, 0, -350, 0]);
    expect(await value()).toBe("-400");

    // Enter confirms what is there; a typed distance counts from where the move began
    await keyboard.press("Enter");
    await keyboard.type("-250");
    await keyboard.press("Enter");
    await placeOf("B").toEqual([1350, 0, -350, 0]);
    expect(await hint()).toBe("Pomak X: -250 mm.");

    // after an undo it counts from where the element stands
    await undo();
    await placeOf("B").toEqual([1200, 0, -350, 0]);
    await keyboard.type("150");
    await keyboard.press("Enter");
    await placeOf("B").toEqual([1350, 0, -350, 0]);

    // a free drag up the screen moves a unit along the floor, not into the air
    await mouse.move(...at(3000, 500, -700));
    await mouse.down();
    await mouse.move(...at(3000, 500, -1500));
    await mouse.up();
    await expect.poll(async () => (await stored("C")).z).toBeLessThan(-1000);
    expect((await stored("C")).y).toBe(0);
    await undo();
    await click(1350, 500, -650);

    // Escape takes a drag back
    await mouse.move(...at(1350, 500, -650));
    await mouse.down();
    await mouse.move(...at(2000, 500, -650));
    await keyboard.press("Escape");
    await mouse.up();
    await placeOf("B").toEqual([1350, 0, -350, 0]);

    // a mirrored unit goes exactly as far as it is told, though the window gets the focus meanwhile
    await mouse.move(...at(3000, 500, -650));
    await mouse.down();
    await mouse.move(...at(2900, 500, -650));
    await page.evaluate(() => window.dispatchEvent(new Event("focus")));
    await keyboard.type("0,5");
    await keyboard.press("Enter");
    await mouse.up();
    await placeOf("C").toEqual([3000.5, 0, -350, 0]);

    // a turn that is broken off never happened; a typed one is exact about its pivot
    const beginTurn = async () => {
      await click(1650, 0, -650);
      await click(1050, 0, -650);
      expect(await hint()).toMatch("Pomakni miš za zakretanje");
    };
    await page.click("#chooseRotate");
    await beginTurn();
    await mouse.move(...at(1300, 0, -1400));
    kitchen.sendPowerEvent("lock"); // stores the project as it stands
    await click(2300, 0, -1800, "right");
    await placeOf("B").toEqual([1350, 0, -350, 0]);
    await page.click("#chooseRotate");
    await beginTurn();
    await keyboard.type("92");
    await keyboard.press("Enter");
    await placeOf("B").toEqual([1950, 0, -350, 90]);
    expect(await value()).toBe("90");

    // measure along an edge; Escape forgets a wrong beginning
    await page.click("#measureTool");
    await click(3000, 400, -650);
    await keyboard.press("Escape");
    await click(2700, 820, -630);
    await click(3300, 820, -630);
    expect(await hint()).toBe("Mjera je zabilježena.");
    expect(await textOf("[data-measure-overlay]")).toBe("600 mm");

    // a wall is no part of an element
    await page.click("#erasePartTool");
    await click(2400, 1300, -50);
    expect(await hint()).toBe("Gumica radi samo na pojedinačnim dijelovima elementa.");
    // a double click removes one board, here the mirrored unit's back, not what lies behind it, and opens no form
    await mouse.click(...at(3000, 400, -650), { count: 2 });
    expect(await hint()).toBe(
      "Dio „Leđa elementa” je uklonjen. Naredbom Poništi možeš ga vratiti.",
    );
    expect(await isFormOpen()).toBe(false);
    await keyboard.press("Escape");
    expect(await hint()).toBe("Gumica je isključena.");

    // back to the start, step by step
    for (const left of [
      "preostalo koraka: 4",
      "preostalo koraka: 3",
      "preostalo koraka: 2",
      "preostalo koraka: 1",
      "vraćeno",
    ]) {
      await undo();
      await expect.poll(hint).toMatch(left);
    }
    await placeOf("B").toEqual([1600, 0, -350, 0]);
    expect(kitchen.errors).toEqual([]);
  } finally {
    await kitchen.close();
  }
});

test("a dialog keeps its keys, and a key that gets lost on its way arrives once", async () => {
  const { page, at, stored, textOf, errors, close } = await openKitchen([unitAt("A", 600)]);
  const { mouse, keyboard } = page;
  try {
    // the readout shows a typed move, but Enter presses "Odustani"
    await mouse.click(...at(600, 500, -650));
    await page.click("#chooseMove");
    await keyboard.type("300");
    await page.click("#deleteTool");
    await page.waitForSelector(".delete-item-overlay");
    await keyboard.press("Enter");
    await page.waitForFunction(() => !document.querySelector(".delete-item-overlay"));
    expect((await stored("A")).x).toBe(600);

    // Ctrl+Z belongs to the field while the project is out of sight
    await keyboard.press("Enter");
    await expect.poll(async () => (await stored("A")).x).toBe(900);
    await page.$eval("#newProject", (entry) => (entry as HTMLElement).click());
    const { retype, undo } = userActions(page);
    await retype("#setupName", "Ana");
    await undo();
    expect((await stored("A")).x).toBe(900);

    // key events alone write nothing: so a lost key looks
    const name = await page.$eval("#setupName", async (input) => {
      const field = input as HTMLInputElement;
      field.value = "Kuća";
      field.setSelectionRange(4, 4);
      const press = (key: string, code: string, isRefused = false) => {
        const init = { key, code, bubbles: true, cancelable: true };
        const refuse = (event: Event) => event.preventDefault();
        if (isRefused) field.addEventListener("keydown", refuse, { once: true });
        field.dispatchEvent(new KeyboardEvent("keydown", init));
        field.dispatchEvent(new KeyboardEvent("keyup", init));
      };
      press("End", "Numpad1");
      press("x", "KeyX", true);
      field.maxLength = 5;
      press("2", "Digit2");
      return field.value;
    });
    expect(name).toBe("Kuća1");
    expect(await textOf("#viewerHint")).toBe("Alat je završen.");

    // letters in a field don't draw the room behind it, a key in the room does
    const { press } = userActions(page);
    await press("#cancelSetup");
    await press("#settings");
    await page.evaluate(() => {
      const graphics = document.querySelector<HTMLCanvasElement>("#scene")!.getContext("webgl2")!;
      const clear = graphics.clear.bind(graphics);
      graphics.clear = (mask) => {
        document.body.dataset.drawn = "yes";
        clear(mask);
      };
    });
    const drawnBy = (action: () => Promise<unknown>) =>
      page
        .evaluate(() => delete document.body.dataset.drawn)
        .then(action)
        .then(() => page.evaluate(() => new Promise((passed) => setTimeout(passed, 700))))
        .then(() => page.evaluate(() => document.body.dataset.drawn));
    await page.focus("#businessName");
    await expect.poll(() => drawnBy(async () => {}), { timeout: 30_000 }).toBeUndefined();
    expect(await drawnBy(() => keyboard.type("Ana"))).toBeUndefined();
    expect(await drawnBy(() => keyboard.press("Escape"))).toBe("yes");
    expect(errors).toEqual([]);
  } finally {
    await close();
  }
});

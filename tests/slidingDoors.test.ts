import { expect, test } from "vitest";
import { openKitchen } from "./program/openKitchen";
import { acceptMessages, userActions } from "./program/userActions";
import { fromPalette } from "./samples/sampleWardrobes";

test("sliding doors are added to a run, say why a change breaks them, and return with one undo", async () => {
  const bottom = { w: 500, h: 18, d: 477 };
  const room = await openKitchen([
    fromPalette("wardrobeLower", {
      ...{ id: "at1000", x: 1000, z: -320 },
      partOverrides: { "pod-1": bottom },
    }),
    fromPalette("wardrobeLower", { id: "at1600", x: 1600, z: -320 }),
  ]);
  const { page, at, stored, storedItems, textOf } = room;
  const { mouse, keyboard } = page;
  const { retype, undo, press } = userActions(page);
  const messages = acceptMessages(page);
  try {
    await page.select("#elementMainGroup", "Ormari");
    await page.select("#elementSubgroup", "Klizni ormari");
    await mouse.click(...at(1000, 500, -570));
    await page.click('[data-kind="slidingDoors"]');
    await expect.poll(() => textOf("#elementEditTitle")).toBe("Uređivanje elementa Klizna vrata");
    await expect
      .poll(async () => (await storedItems()).at(-1))
      .toMatchObject({ x: 1300, width: 1236 });
    await page.click("#saveElementChanges");

    // The leaf at -x slides aside and uncovers its wardrobe.
    await page.click("#openDrawers");
    await expect
      .poll(async () => {
        await mouse.click(...at(900, 980, -550));
        return textOf("#viewerHint");
      })
      .toBe("Ormar donji · 1");
    await page.click("#elementSettings");
    expect(await textOf("#eSlidingNote")).toBe("Frontu određuju klizna vrata.");
    // It grows up to the wall, where the doors' side panel would stand.
    await retype("#eWidth", "1250");
    await keyboard.press("Enter");
    await expect.poll(() => textOf("#viewerHint")).toContain("Odmakni ormare 18 mm od zida.");
    // Its bottom keeps the length typed in Fx, which the same line says.
    expect(await textOf("#viewerHint")).toMatch("„Pod” 500 mm umjesto 1214 mm.");
    await retype("#eWidth", "600");
    await retype("#eHeight", "1700");
    await keyboard.press("Tab");
    await expect.poll(() => textOf("#viewerHint")).toContain("mora imati jednaku ukupnu visinu.");
    await page.click("#saveElementChanges");
    // Doors without a model can't be clicked, so a notice leads to their form.
    await expect
      .poll(() => textOf("#hiddenItems"))
      .toContain("Element „Klizna vrata” nije prikazan.");
    await press("#exportTxt");
    await expect
      .poll(() => messages.join())
      .toContain("Nedostaje element „Klizna vrata”. Za klizna");

    await undo();
    await expect.poll(() => stored("at1000")).toMatchObject({ height: 1800, frontStyle: "none" });

    // The next unit along the wall stands beside the doors' side panel, which ends at 1918.
    await mouse.click(...at(2600, 1500, -50));
    await page.select("#elementMainGroup", "Kuhinje");
    await page.click('[data-kind="cabinet3"]');
    await expect.poll(async () => (await storedItems()).at(-1)).toMatchObject({ x: 2218 });
    expect(room.errors).toEqual([]);
  } finally {
    await room.close();
  }
});

/*
 * Takes one unit from choosing its joints to the exported machining files, in a running program.
 * Outcomes are read from the messages the page shows, from the stored unit and from the downloaded
 * archive. The order matters: the unit is selected first, the CNC view is switched on before an
 * export can succeed, and the last step breaks the page's download for good.
 */
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { strFromU8, unzipSync } from "fflate";
import { expect, test } from "vitest";
import { openKitchen } from "./program/openKitchen";
import { acceptMessages } from "./program/userActions";
import { unitAt } from "./samples/sampleKitchen";

test("a unit's joints are chosen, shown and exported", async () => {
  const kitchen = await openKitchen([unitAt("A", 600)]);
  const { page, at, stored, textOf } = kitchen;
  const messages = acceptMessages(page);
  // Counting the messages before the click makes the wait end at a new one; otherwise the answer
  // to an earlier export could be returned.
  const exportAs = async (format: string) => {
    const count = messages.length;
    await page.click("#cncExport");
    await page.click(`[data-cnc-format="${format}"]`);
    await expect.poll(() => messages.length).toBeGreaterThan(count);
    return messages.at(-1);
  };
  const openSettings = async () => {
    await page.click("#cncSettings");
    await page.waitForSelector(".cnc-settings-card");
  };
  const leftJoint = 'select[name="left"]';
  const shownJoint = () => page.$eval(leftJoint, ({ value }) => value);

  try {
    await page.mouse.click(...at(600, 500, -650));
    // The unit is selected but its CNC view is still off, so the export explains what to switch on
    // instead of writing a file.
    expect(await exportAs("homag")).toBe(
      "Odabrani element nema geometrijski povezane CNC operacije za izvoz.\n\n" +
        "Za CNC izvoz ovog elementa prvo uključi Prikaz CNC.",
    );
    expect(await textOf("#viewerHint")).toContain("uključi Prikaz CNC");
    await page.click("#cncView");
    await page.waitForSelector('#cncView[aria-pressed="true"]');

    // a choice is shown at once, and forgotten unless it is saved
    await openSettings();
    await page.select(leftJoint, "dowel_cam");
    expect(await textOf(".cnc-summary")).toContain("Ekscentar: 3 kom · 50, 270, 490 mm");
    await page.keyboard.press("Escape");
    expect(await exportAs("mach3")).toMatch(/^Izvoz Mach3 \(G-kod\): datoteka 10, obrada 32\./);
    await openSettings();
    expect(await shownJoint()).toBe("standard");

    await page.select(leftJoint, "dowel_glue");
    await page.click(".cnc-settings-card .primary");
    // The settings may be absent until a choice is stored, so the poll has to bear an undefined
    // value.
    await expect.poll(async () => (await stored("A")).cncSettings?.left).toBe("dowel_glue");
    await openSettings();
    expect(await shownJoint()).toBe("dowel_glue");
    await page.click(".cnc-settings-card .close");

    await exportAs("homag");
    const archive = join(kitchen.downloads, "VT-A-homag-CNC-TEST.zip");
    // The message can come before the download has ended, so the archive is waited for before it
    // is read.
    await expect.poll(() => existsSync(archive)).toBe(true);
    const bottomEdge = strFromU8(unzipSync(readFileSync(archive))["pod-1-Xminus.mpr"]);
    expect(bottomEdge).toContain('XA="0"\r\nYA="20"\r\nZA="9"\r\nBM="XP"\r\nDU="8"\r\nTI="27"');

    // a failure after the confirmation is reported
    await page.evaluate(() => {
      // The replacement lasts as long as the page does, so no later step could download anything.
      URL.createObjectURL = () => {
        throw new Error("Nema memorije.");
      };
    });
    await exportAs("biesse");
    // The export helper may return at the confirmation already; the failure follows it as a
    // further message and is therefore polled.
    await expect.poll(() => messages.at(-1)).toBe("CNC izvoz blokiran: Nema memorije.");
    expect(kitchen.errors).toEqual([]);
  } finally {
    await kitchen.close();
  }
});

import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { read, utils } from "@e965/xlsx";
import type { Page } from "puppeteer-core";
import { expect, test } from "vitest";
import type { ProjectItem } from "../page/shell/project/projectRecord";
import { type OpenProgram, openProgram } from "./openProgram";
import { pointsOnScreen, readingOf, smallWindow } from "./roomOnScreen";

const press = (page: Page, selector: string) =>
  page.$eval(selector, (button) => (button as HTMLElement).click());

async function type(page: Page, field: string, text: string) {
  await page.click(field, { count: 3 });
  await page.keyboard.type(text);
}

async function undo({ keyboard }: Page) {
  await keyboard.down("Control");
  await keyboard.press("z");
  await keyboard.up("Control");
}

async function withProgram(
  options: Parameters<typeof openProgram>[0],
  use: (program: OpenProgram & ReturnType<typeof readingOf>) => Promise<void>,
  expectedErrors: string[] = [],
) {
  const program = await openProgram(options);
  try {
    await program.page.setViewport(smallWindow);
    await use({ ...program, ...readingOf(program.page) });
    expect(program.errors).toEqual(expectedErrors);
  } finally {
    await program.close();
  }
}

const sum = (numbers: readonly (number | string)[]) =>
  numbers.reduce<number>((total, number) => total + Number(number), 0);

/** Rows of a cutting list, by their columns' letters. */
function rowsOf(folder: string, kind: string): Record<string, string | number>[] {
  const file = readdirSync(folder).find((name) => name.endsWith(`-${kind}-krojna-lista.xlsx`));
  const { Sheets } = read(readFileSync(join(folder, file!)));
  return utils
    .sheet_to_json<Record<string, string | number>>(Sheets["Krojna lista"], { header: "A" })
    .filter(({ A }) => typeof A === "number");
}

test("a kitchen goes from the empty room to the saw, and comes back after a restart", async () => {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-road-"));
  // The store belongs to the address, so the second start needs the same port.
  const port = 24_100 + Math.floor(Math.random() * 800);
  const file = join(folder, "Kuhinja Horvat.vt");
  let saved: ProjectItem[] = [];

  await withProgram({ folder, port }, async (program) => {
    const { page, answers, downloads, textOf, stored, storedItems } = program;
    const { mouse, keyboard } = page;
    const title = expect.poll(() => textOf("#projectSubtitle"));
    const message = () => textOf("#viewerHint");
    const findItems = async (...names: string[]) => {
      const items = await storedItems();
      return names.map((name) => items.find((item) => item.name?.startsWith(name))!.id);
    };

    // a room
    await page.click('[data-home="project"]');
    await page.waitForSelector("#setupName", { visible: true });
    await type(page, "#setupName", "Nacrt");
    await type(page, "#setupRoomHeight", "260");
    await page.click("#openProject");
    expect(await textOf(".refusal:not([hidden])")).toBe("Upiši mjeru od najmanje 500 mm.");
    await type(page, "#setupRoomHeight", "2500,6");
    await keyboard.press("Enter");
    await title.toBe("Nacrt · 2 dijelova");

    // a kitchen along two walls, the second with GOLA
    await press(page, "#fitView");
    const at = await pointsOnScreen(page);
    const add = async (...kinds: string[]) => {
      for (const kind of kinds) {
        const { length } = await storedItems();
        await page.click(`[data-kind="${kind}"]`);
        await expect.poll(async () => (await storedItems()).length).toBe(length + 1);
      }
    };
    await add("cabinet3"); // without a wall, units would pile up in one place
    expect(await message()).toContain("Klikni zid pa će se novi elementi slagati uz njega.");
    await undo(page);
    await title.toBe("Nacrt · 2 dijelova");
    await mouse.click(...at(2000, 2000, -50));
    expect(await message()).toBe("Zid · 1");
    await add("lowerCorner90", "cabinet3", "doorcab", "upper2", "highOven");
    await mouse.click(...at(50, 2000, -2500));
    expect(await message()).toBe("Zid · 2");
    await add("sinkCab");
    await page.select("#elementSubgroup", "Kuhinja GOLA");
    await add("golaCabinet3", "worktop38", "kitchenPlinth");
    await title.toBe("Nacrt · 11 dijelova");

    // a door unit gets narrower, wooden, and stands beside the drawers again
    const [door, drawers] = await findItems("D60 vrata", "D60 3L");
    await mouse.click(...at(1850, 500, -650));
    expect(await message()).toBe("D60 vrata · 3");
    await page.click("#elementSettings");
    await keyboard.type("450");
    await keyboard.press("Enter");
    await type(page, "#eFrontMaterial", "H1145 ST10");
    await page.click("#saveElementChanges");
    await expect
      .poll(() => stored(door))
      .toMatchObject({ width: 450, frontMaterial: "H1145 ST10" });
    expect(await textOf("#vtSelectedElementLabel")).toBe("D45 1V");

    await page.click("#chooseMove");
    const drag = async (from: [number, number], to: [number, number]) => {
      await mouse.move(...from);
      await mouse.down();
      await mouse.move((from[0] + to[0]) / 2, (from[1] + to[1]) / 2);
      await mouse.move(...to);
      await mouse.up();
    };
    // Down the screen is towards the user, never into the floor.
    const [right, up] = at(1850, 500, -650);
    await drag([right, up], [right, up + 60]);
    await expect.poll(async () => (await stored(door)).z).toBeLessThan(-500);
    expect(await stored(door)).toMatchObject({ y: 0 });
    await undo(page);
    await expect.poll(() => stored(door)).toMatchObject({ x: 1850, z: -350 });
    await drag(at(1625, 820, -650), at(1550, 820, -650));
    await expect.poll(() => stored(door)).toMatchObject({ x: 1775, y: 0, z: -350 });
    expect(await stored(drawers)).toMatchObject({ x: 1250 });

    // boards on the screen, in the saw's program and in both cutting lists are the same
    await press(page, "#openOptimizer");
    await page.waitForSelector(".optimizer-tile", { timeout: 60_000 });
    const sheets = await page.$$eval(".optimizer-group", (groups) =>
      groups.map((group) => [
        group.querySelector("h3")!.textContent,
        group.querySelectorAll(".optimizer-tile").length,
      ]),
    );
    expect(sheets.map(([material]) => material)).toEqual([
      "W960 ST7 18 mm",
      "Bijeli lesonit 3 mm",
      "W960 ST7 16 mm",
      "H1145 ST10 18 mm",
      "F206 ST9 38 mm",
    ]);
    const pieces = await page.$$eval(
      "#optimizerSheets [data-optimizer-piece-key]",
      (all) => all.length,
    );
    answers.savePath = join(folder, "Nacrt.saw");
    await press(page, "#exportSawPtnr");
    const saw = () => readFileSync(answers.savePath!, "latin1");
    await expect.poll(saw).toContain("PTN3,");
    const sawRows = (kind: string) =>
      saw()
        .split("\r\n")
        .filter((row) => row.startsWith(`${kind},`))
        .map((row) => row.split(","));
    expect(sawRows("BRD2").map((row) => [row[7], Number(row[4])])).toEqual(sheets);
    expect(sum(sawRows("PNL2").map((row) => Number(row[5])))).toBe(pieces);
    expect(saw()).toContain("PNL2,D45 V _ Vrata,H1145 ST10 18 mm,716,446,1,");
    await press(page, "#closeOptimizer");

    for (const list of ["#exportExcel", "#exportCutListPlain", "#exportTxt"]) {
      await press(page, list);
    }
    // A file has its name once it is complete.
    const lists = () => readdirSync(downloads).filter((name) => /\.(xlsx|txt)$/.test(name));
    await expect.poll(() => lists().length).toBe(3);
    const order = rowsOf(downloads, "PW");
    expect(sum(order.map(({ H }) => H))).toBe(pieces);
    const orderedDoor = { B: "Nacrt", E: "H1145 ST10", F: 18, G: "Vrata", H: 1, I: 716, J: 446 };
    expect(order).toContainEqual(expect.objectContaining({ ...orderedDoor, D: "D45 V · 3" }));
    const list = rowsOf(downloads, "EXCEL");
    expect(sum(list.map(({ F }) => F))).toBe(pieces);
    const listedDoor = { B: "D45 V", C: "H1145 ST10", D: 18, E: "Vrata", F: 1, G: 716, H: 446 };
    expect(list).toContainEqual(expect.objectContaining(listedDoor));

    await press(page, "#openCosting");
    const report = await textOf("#vtCostContent");
    for (const [material] of sheets) expect(report).toContain(material);
    expect(report).toContain("GOLA CLAP'N'FIT L profilBastler600,00 mm");
    expect(await textOf("#vtCostContent tfoot td")).toMatch(/^\d\.\d{3},\d\d €$/);
    await press(page, "#vtCloseCost");

    // into a file, whose name the project takes
    await mouse.click(...at(2500, 0, -2000));
    await expect.poll(message).toBe("Odabir je poništen.");
    await press(page, '[data-flip-axis="X"]'); // nothing is selected: nothing happens
    answers.savePath = file;
    await press(page, "#exportProject");
    await expect.poll(message).toBe(`Projekt je spremljen: ${file}`);
    await title.toBe("Kuhinja Horvat · 11 dijelova");
    expect(readFileSync(file, "utf8")).toMatch(/^VT-PROTECTED-1\n/);
    saved = await storedItems();
  });

  await withProgram({ folder, port }, async ({ page, textOf, storedItems }) => {
    const message = expect.poll(() => textOf("#viewerHint"));
    const title = expect.poll(() => textOf("#projectSubtitle"));
    await page.waitForSelector("#storedProjectList button");
    await page.click("#storedProjectList button");
    await title.toBe("Kuhinja Horvat · 11 dijelova");
    expect(await storedItems()).toEqual(saved);

    // The first wall is selected when a stored project is opened.
    await press(page, '[data-flip-axis="X"]');
    await message.toBe("Zid · 1 · Flip X uključen.");
    // Back through the steps of both runs: the flip, the move, decor and width, and nine elements.
    await undo(page);
    await message.toBe("Naredba je poništena · preostalo koraka: 12");
    await undo(page);
    await expect.poll(async () => (await storedItems())[4]).toMatchObject({ width: 450, x: 1850 });
    for (let left = 11; left > 0; left -= 1) await undo(page);
    await message.toBe("Naredba je poništena · vraćeno je početno stanje projekta.");
    await title.toBe("Kuhinja Horvat · 2 dijelova");
  });

  // Another installation opens the file; a damaged one changes nothing.
  await withProgram(
    {},
    async ({ page, answers, textOf, storedItems }) => {
      const message = expect.poll(() => textOf("#viewerHint"));
      answers.openPath = file;
      await press(page, "#importProject");
      await message.toBe("Projekt „Kuhinja Horvat” je učitan.");
      expect(await storedItems()).toEqual(saved);
      const damaged = join(folder, "damaged.vt");
      writeFileSync(damaged, readFileSync(file, "utf8").replace(/.{8}$/, "AAAAAAAA"));
      answers.openPath = damaged;
      await press(page, "#importProject");
      await message.toMatch(/^Projekt nije uvezen\. /);
      expect(await textOf("#projectSubtitle")).toBe("Kuhinja Horvat · 11 dijelova");
    },
    ["Error: Zaštićena datoteka je oštećena ili nije podržana."],
  );
  rmSync(folder, { recursive: true, force: true });
});

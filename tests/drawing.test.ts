import { afterAll, beforeAll, expect, test } from "vitest";
import type { ProjectRecord } from "../page/shell/project/projectRecord";
import { openKitchen } from "./openKitchen";
import { unitAt } from "./sampleKitchen";

type Place = [x: number, y: number, z: number];

let kitchen: Awaited<ReturnType<typeof openKitchen>>;
beforeAll(async () => {
  kitchen = await openKitchen([
    unitAt("A", 600),
    unitAt("B", 1200),
    { id: "plinth", type: "plinth", name: "Cokl", autoLayout: true, height: 95, depth: 18 },
  ]);
}, 120_000);
afterAll(() => kitchen.close());

const shot = async (n: string) => { if (!process.env.SHOT) return; await kitchen.page.setViewport({width:1200,height:760,deviceScaleFactor:1}); await new Promise(r=>setTimeout(r,1500)); await kitchen.page.screenshot({path:`/tmp/lead/${n}.png`}); await kitchen.page.setViewport({width:1200,height:760,deviceScaleFactor:0.25}); };
const hint = () => expect.poll(() => kitchen.textOf("#viewerHint"));
const project = async (): Promise<ProjectRecord> =>
  JSON.parse((await kitchen.storedText("ombrel-project-v2"))!);
const lastItem = () => expect.poll(async () => (await kitchen.storedItems()).at(-1));
const press = (id: string) => kitchen.page.click(`#${id}`);
const moveTo = (place: Place) => kitchen.page.mouse.move(...kitchen.at(...place));
const choose = (label: string) => kitchen.page.locator(`.small-dialog ::-p-text(${label})`).click();

async function click(...places: Place[]) {
  for (const place of places) await kitchen.page.mouse.click(...kitchen.at(...place));
}

async function enter(text: string) {
  await kitchen.page.keyboard.type(text);
  await kitchen.page.keyboard.press("Enter");
}

async function reopen() {
  await kitchen.page.reload();
  await kitchen.page.waitForSelector("body:not([aria-busy]):not(.home-mode)");
}

test("a sketch is pulled to a panel, marked with each contour tool and cut", async () => {
  await press("drawRectangle");
  await click([2000, 0, -600], [2400, 0, -900]);
  await enter("1200");
  await expect.poll(() => kitchen.textOf(".refusal:not([hidden])")).toMatch("dvije pozitivne mjere");
  await shot("prompt");
  await enter(":800");
  await hint().toBe("Pravokutnik je nacrtan.");
  await press("drawPull");
  await click([2500, 0, -1000]);
  await enter("18");
  await hint().toMatch("Nije u krojnoj listi");
  await lastItem().toMatchObject({ type: "pulledPanel", width: 1200, depth: 800, height: 18 });

  const [near, far, middle]: Place[] = [[2300, 18, -1380], [3180, 18, -900], [2700, 18, -1100]];
  await press("cncRoundHole");
  await click(middle);
  await enter("500");
  await hint().toBe("CNC kontura mora cijela biti unutar ploče.");
  await press("cncSquareHole");
  await click(middle, far);
  await enter("200:100");
  await hint().toBe("Kontura je označena. Klikni ODREŽI.");
  await press("cncStraightCut");
  await click(near, far);
  await lastItem().toHaveProperty("cncContour.path.length", 2);
  await press("cncRadiusCutThree");
  await click(near, far, [2600, 18, -1000]);
  await lastItem().not.toHaveProperty("cncContour.path.length", 2);
  await shot("mark");
  await press("cncRadiusCut");
  await click(near, far);
  await enter("1500");
  await choose("Lijevo");
  await hint().toBe("Rez je označen na ploči. Klikni ODREŽI.");
  await press("cncCutContour");
  await shot("ask");
  await choose("Manji dio");
  await lastItem().toHaveProperty("cncCut.remove", "inside");
  await reopen();
  await shot("cut");
  await press("cncRoundHole");
  await hint().toBe("Ova ploča već ima rez. Za povrat koristi Poništi.");

  await press("undoAction");
  await lastItem().toHaveProperty("cncContour");
  for (let step = 0; step < 5; step += 1) await press("undoAction");
  await expect.poll(async () => (await project()).sketchShapes).toHaveLength(1);
  await press("undoAction");
  await expect.poll(async () => (await project()).sketchShapes).toBeUndefined();

  await press("drawCircle");
  await click([2600, 0, -1000]);
  await enter("400");
  await press("drawPull");
  await click([2600, 0, -1000]);
  await enter("25");
  await press("cncRoundHole");
  await click([2700, 25, -1000]);
  await enter("150");
  await press("cncCutContour");
  await choose("Unutarnji dio");
  await lastItem().toMatchObject({ width: 800, cncCut: { contour: { radius: 150 } } });
  await shot("round");
});

test("an automatic plinth is dragged; a click or Escape changes nothing", async () => {
  const { mouse, keyboard } = kitchen.page;
  const onPlinth: Place = [900, 30, -600];
  await click(onPlinth);
  await hint().toBe("Cokl");
  const before = await kitchen.stored("plinth");
  await press("chooseMove");
  await click(onPlinth);
  await mouse.down();
  await moveTo([900, 30, -1200]);
  await shot("drag");
  await keyboard.press("Escape");
  await mouse.up();
  expect(await kitchen.stored("plinth")).toEqual(before);

  const [x, y] = kitchen.at(...onPlinth);
  await mouse.move(x, y);
  await mouse.down();
  await keyboard.down("Shift");
  await mouse.move(x - 100, y - 300);
  await mouse.up();
  await keyboard.up("Shift");
  await expect.poll(() => kitchen.stored("plinth")).toMatchObject({ autoLayout: false, x: before.x, y: 1200 });
  await shot("lifted");
  await press("undoAction");
});

test("a guide is laid from an edge, snapped to, kept and erased", async () => {
  const { mouse } = kitchen.page;
  const guides = () => expect.poll(async () => (await project()).guides);
  // The front edge of the second unit's side, picked on that side.
  await press("measureTool");
  await click([1500, 650, -590]);
  await kitchen.page.keyboard.press("Escape");
  await press("measureTool");
  await press("measureTool");
  await click([1500, 815, -200]);
  await moveTo([1500, 600, -200]);
  await enter("300");
  await hint().toBe("Vodilica je zabilježena na 300 mm.");
  const height = expect.closeTo(520);
  await guides().toMatchObject([{ distance: 300, a: { y: height }, b: { y: height } }]);

  await reopen();
  await press("measureTool");
  await moveTo([1500, 525, -1500]);
  await expect.poll(() => kitchen.textOf("[data-measure-overlay]")).toMatch(/oznac|vodilic/i);
  await shot("guide");
  await press("chooseMove");
  await moveTo([898, 819, -650]);
  await mouse.down();
  await moveTo([1500, 525, -1500]);
  await mouse.up();
  await expect.poll(async () => (await kitchen.stored("A")).z).toBeLessThan(-900);

  await press("erasePartTool");
  await click([1500, 520, -2200]);
  await guides().toEqual([]);
});

test("a new unit stands against a slanting wall that was just drawn", async () => {
  await press("wallDraw");
  await click([2400, 0, -100], [3400, 0, -1100]);
  await lastItem().toMatchObject({ type: "wall", rotation: expect.closeTo(45, -0.5) });
  const { selected } = await project();
  await kitchen.page.click('[data-kind="cabinet3"]');
  await lastItem().toMatchObject({ type: "cabinet", placementWallId: selected });
  await shot("wall");
  expect(kitchen.errors).toEqual([]);
});

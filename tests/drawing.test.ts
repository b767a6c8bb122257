/*
 * Drives the drawing, CNC, moving and measuring tools of a kitchen page with real mouse and
 * keyboard input, then checks the hint text and the stored project. The tests share one kitchen
 * and run in order: the panel that a later test drags is the disc which the first one leaves
 * behind. Places are given in room millimetres and turned into screen points by `kitchen.at`. Most
 * results are polled, because the page shows and stores them some time after the input.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { PlinthItem, ProjectRecord } from "../page/shell/project/projectRecord";
import { openKitchen } from "./program/openKitchen";
import { unitAt } from "./samples/sampleKitchen";

/**
 * Room millimetres with y as the height, so the top of an 18 mm panel on the floor is at y = 18.
 */
type Place = [x: number, y: number, z: number];

let kitchen: Awaited<ReturnType<typeof openKitchen>>;
beforeAll(async () => {
  kitchen = await openKitchen([
    unitAt("A", 600),
    unitAt("B", 1200),
    // Against the other wall, so that the plinth has two boards.
    unitAt("C", 350, { z: -1200, rotation: 270 }),
    { id: "plinth", type: "plinth", name: "Cokl", autoLayout: true, height: 95, depth: 18 },
  ]);
});
afterAll(() => kitchen.close());

/**
 * Gives a fresh polling assertion on each call; it checks nothing until a matcher is called on it
 * and awaited.
 */
const hint = () => expect.poll(() => kitchen.textOf("#viewerHint"));
const project = async (): Promise<ProjectRecord> =>
  JSON.parse((await kitchen.storedText("ombrel-project-v2"))!);
/**
 * New items go to the end of the stored list, so the last one is what the latest tool made or
 * changed.
 */
const lastItem = () => expect.poll(async () => (await kitchen.storedItems()).at(-1));
const press = (id: string) => kitchen.page.click(`#${id}`);
const moveTo = (place: Place) => kitchen.page.mouse.move(...kitchen.at(...place));
/**
 * The locator waits for the dialog's label to appear, so callers need no wait of their own before
 * choosing.
 */
const choose = (label: string) => kitchen.page.locator(`.small-dialog ::-p-text(${label})`).click();

/**
 * One after the other, because the order has a meaning: first corner, then second, or the start of
 * a cut, then its end.
 */
async function click(...places: Place[]) {
  for (const place of places) await kitchen.page.mouse.click(...kitchen.at(...place));
}

/**
 * The keys go to whatever has the focus, so the tool must already have opened its field.
 */
async function enter(text: string) {
  await kitchen.page.keyboard.type(text);
  await kitchen.page.keyboard.press("Enter");
}

/**
 * Waits until the page is neither busy nor on its home screen; a tool pressed earlier could miss
 * the loaded project.
 */
async function reopen() {
  await kitchen.page.reload();
  await kitchen.page.waitForSelector("body:not([aria-busy]):not(.home-mode)");
}

test("a sketch is pulled to a panel, marked with each contour tool and cut", async () => {
  await press("drawRectangle");
  await click([2000, 0, -600], [2400, 0, -900]);
  await enter("1200");
  // One number is not enough for a rectangle. The refused text stays in the field, so typing
  // ":800" next completes it to "1200:800".
  await expect
    .poll(() => kitchen.textOf(".refusal:not([hidden])"))
    .toMatch("dvije pozitivne mjere");
  await enter(":800");
  await hint().toBe("Pravokutnik je nacrtan.");
  await press("drawPull");
  await click([2500, 0, -1000]);
  await enter("18");
  await hint().toMatch("Nije u krojnoj listi");
  // The typed measures win over the second click, which lay only 400 by 300 mm from the first
  // corner.
  await lastItem().toMatchObject({ type: "pulledPanel", width: 1200, depth: 800, height: 18 });

  const [near, far, middle]: Place[] = [
    [2300, 18, -1380],
    [3180, 18, -900],
    [2700, 18, -1100],
  ];
  await press("cncRoundHole");
  await click(middle);
  // The number is a radius. The panel ends at z = -1400, only 300 mm from this centre, so a radius
  // of 500 can't fit.
  await enter("500");
  await hint().toBe("CNC kontura mora cijela biti unutar ploče.");
  await press("cncSquareHole");
  await click(middle, far);
  await enter("200:100");
  await hint().toBe("Kontura je označena. Klikni ODREŽI.");
  // Each new contour replaces the one before it on the panel: a straight cut is a path of two
  // points, and the three-point arc after it no longer is.
  await press("cncStraightCut");
  await click(near, far);
  await lastItem().toHaveProperty("cncContour.path.length", 2);
  await press("cncRadiusCutThree");
  await click(near, far, [2600, 18, -1000]);
  await lastItem().not.toHaveProperty("cncContour.path.length", 2);
  await press("cncRadiusCut");
  await click(near, far);
  // The ends are about 1002 mm apart (880 along x, 480 along z), so a radius of 1500 spans them.
  // Two such arcs exist, one to each side, hence the question that follows.
  await enter("1500");
  await choose("Lijevo");
  await hint().toBe("Rez je označen na ploči. Klikni ODREŽI.");
  await press("cncCutContour");
  await choose("Manji dio");
  await lastItem().toHaveProperty("cncCut.remove", "inside");
  await reopen();
  // The refusal comes on pressing the tool, before any click, and also after a reload: the cut is
  // read from the stored panel.
  await press("cncRoundHole");
  await hint().toBe("Ova ploča već ima rez. Za povrat koristi Poništi.");

  // The undo history outlives the reload too. This step takes back only the cut and leaves the
  // marked contour.
  await press("undoAction");
  await lastItem().toHaveProperty("cncContour");
  // Four accepted contours and the pull make five steps; the refused hole made none. The sketch is
  // then back, and one more step removes the drawing itself.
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
  // A circle of radius 400 is stored as a panel 800 wide. The hole's centre is 100 mm off, so it
  // reaches 250 mm from the middle and fits.
  await lastItem().toMatchObject({ width: 800, cncCut: { contour: { radius: 150 } } });
});

test("a trembling click gives a rectangle only its first corner", async () => {
  const { mouse, keyboard } = kitchen.page;
  const [x, y] = kitchen.at(1000, 0, -1400);
  await press("drawRectangle");
  await mouse.move(x, y);
  await mouse.down();
  // Two pixels between press and release must still count as a click. Taken as a drag, they would
  // give the second corner as well.
  await mouse.move(x, y + 2);
  await mouse.up();
  expect(await kitchen.page.$(".small-dialog")).toBeNull();
  await keyboard.press("Escape");
  await hint().toBe("Crtanje je prekinuto.");
});

test("one tool is on at a time", async () => {
  const tools = [
    ...["chooseMove", "drawLine", "measureTool", "wallDraw"],
    ...["erasePartTool", "chooseRotate", "drawPull"],
  ];
  // Joins the ids into one selector list, such as "#chooseMove.active,#drawLine.active", so a tool
  // left on by mistake shows up beside the expected one.
  const activeTools = () =>
    kitchen.page.$$eval(tools.map((id) => `#${id}.active`).join(), (on) => on.map(({ id }) => id));
  for (const tool of tools) {
    await press(tool);
    expect(await activeTools()).toEqual([tool]);
  }
  // Pressing the tool that is already on turns it off, which also leaves no tool on for the next
  // test.
  await press("drawPull");
  expect(await activeTools()).toEqual([]);
});

test("a panel on the floor is dragged along it, and upwards after the Y button", async () => {
  const { mouse } = kitchen.page;
  async function drag(from: Place, to: Place) {
    await moveTo(from);
    await mouse.down();
    await moveTo(to);
    await mouse.up();
  }
  await press("chooseMove");
  await drag([2400, 25, -1100], [2400, 25, -1500]);
  // The disc's centre goes from z = -1000 to -1400, as far as the mouse. A precision of -2 allows
  // a difference below 10² / 2 = 50 mm, enough for whole screen pixels.
  const moved = { x: expect.closeTo(2600, -2), z: expect.closeTo(-1400, -2) };
  await lastItem().toMatchObject({ ...moved, y: 0 });
  await kitchen.page.click('[data-operation-axis="y"]');
  // The mouse also goes 300 mm along x, but with the Y axis chosen only the height may change.
  await drag([2400, 25, -1500], [2700, 325, -1500]);
  await lastItem().toMatchObject({ ...moved, y: expect.closeTo(300, -2.5) });
  await press("undoAction");
  await press("undoAction");
  await press("chooseMove");
});

test("an automatic plinth is dragged; a click or Escape changes nothing", async () => {
  const { mouse, keyboard } = kitchen.page;
  const onPlinth: Place = [900, 30, -600];
  await click(onPlinth);
  await hint().toBe("Cokl");
  // Taken after the plinth is selected and before the move tool is on, so it can be compared whole
  // after both the click and the cancelled drag.
  const before = await kitchen.stored("plinth");
  await press("chooseMove");
  await click(onPlinth);
  await mouse.down();
  await moveTo([900, 30, -1200]);
  // Escape comes while the button is still down; the release after it must not complete the drag.
  await keyboard.press("Escape");
  await mouse.up();
  expect(await kitchen.stored("plinth")).toEqual(before);

  const [longest] = (before as PlinthItem).segments!;
  const [x, y] = kitchen.at(...onPlinth);
  await mouse.move(x, y);
  await mouse.down();
  // Shift is held until after the release and keeps the drag on one axis: the mouse goes 100
  // pixels left and 300 up, yet x must stay that of the first board.
  await keyboard.down("Shift");
  await mouse.move(x - 100, y - 300);
  await mouse.up();
  await keyboard.up("Shift");
  // Dragging turns the automatic layout off and leaves one board where there were two, as the hint
  // then tells the user.
  await expect
    .poll(() => kitchen.stored("plinth"))
    .toMatchObject({ autoLayout: false, x: longest.x, y: 1200 });
  await hint().toBe("Cokl više ne prati elemente i sada je jedna ploča.");
  await press("undoAction");
});

test("a guide is laid from an edge, snapped to, kept and erased", async () => {
  const { mouse } = kitchen.page;
  const guides = () => expect.poll(async () => (await project()).guides);
  // The outer upright edge of the second unit's door, picked on the door's face.
  await press("measureTool");
  // The click is 13 mm inside the door; the guide starts from the door's edge at x = 1498. The
  // move to the right gives the direction and the typed 1000 the distance, hence 2498.
  await click([1485, 650, -650]);
  await moveTo([1700, 650, -650]);
  await enter("1000");
  await hint().toBe("Vodilica je zabilježena na 1000 mm.");
  const place = { x: expect.closeTo(2498), z: expect.closeTo(-650) };
  // Both ends have the same x and z, so the guide is upright.
  await guides().toMatchObject([{ distance: 1000, a: place, b: place }]);

  await reopen();
  await press("measureTool");
  // The second click is 12 mm past the guide. Only snapping to it gives 1000 mm instead of 1012.
  await click([1498, 818, -650], [2510, 818, -650]);
  await expect.poll(() => kitchen.textOf("[data-measure-overlay]")).toMatch(/1\.000(,\d+)? mm/);
  await press("chooseMove");
  await moveTo([302, 818, -650]);
  await mouse.down();
  await moveTo([2510, 500, -650]);
  await mouse.up();
  // The unit is held by its door's left edge at x = 302, which snaps to 2498. That moves it by
  // 2196, from 600 to 2796, and it stays on the floor although the mouse went down.
  await expect.poll(() => kitchen.stored("A")).toMatchObject({ x: expect.closeTo(2796), y: 0 });

  await press("erasePartTool");
  await click([2498, 1500, -650]);
  await guides().toEqual([]);
  // Takes back the erasing and then the move, so unit A stands at 600 again.
  await press("undoAction");
  await press("undoAction");
});

test("a new unit stands against a slanting wall that was just drawn", async () => {
  await press("wallDraw");
  await click([2400, 0, -100], [3400, 0, -1100]);
  // The wall runs 1000 mm along both x and z, hence 45 degrees; a precision of -0.5 allows about
  // 1.6 degrees for pixel rounding.
  await lastItem().toMatchObject({ type: "wall", rotation: expect.closeTo(45, -0.5) });
  // A wall just drawn is the selected item, and the new cabinet takes its place from that
  // selection.
  const { selected } = await project();
  await kitchen.page.click('[data-kind="cabinet3"]');
  await lastItem().toMatchObject({ type: "cabinet", placementWallId: selected });
  expect(kitchen.errors).toEqual([]);
});

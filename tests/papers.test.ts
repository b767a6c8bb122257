/*
 * Checks the papers a kitchen produces by reading the written files themselves: PDFs, workbooks
 * and saw programs. One kitchen with a single unit serves both tests, so the second starts in the
 * state the first leaves behind. Files reach the tests in two ways: as downloads, or at the path
 * put into `answers.savePath` before the export is pressed. What was exported is then fed back in,
 * once for a comparison and once as a cutting list.
 */
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { formatAmount } from "../page/shell/numbers";
import { hasPaperTools } from "../scripts/setup/testTools.mjs";
import { openKitchen } from "./program/openKitchen";
import { acceptMessages, userActions } from "./program/userActions";
import { costSheetTotal, downloaded, pdfPages } from "./program/writtenFiles";
import { unitAt } from "./samples/sampleKitchen";

let kitchen: Awaited<ReturnType<typeof openKitchen>>;
/**
 * Collects the page's messages across both tests. The import below expects exactly one in total,
 * so no earlier step may cause any.
 */
let messages: string[];

beforeAll(async () => {
  kitchen = await openKitchen([unitAt("Čošak", 500, { frontMaterial: "U702 ST9" })]);
  messages = acceptMessages(kitchen.page);
});
afterAll(() => kitchen.close());

const press = (selector: string) => userActions(kitchen.page).press(selector);
/**
 * Takes the bare id of a file input, without the `#`.
 */
const choose = async (input: string, file: string) =>
  (await kitchen.page.$(`input#${input}`))!.uploadFile(file);

const download = (ending: string) => downloaded(kitchen.downloads, ending);

test("the work order and the technical drawing are sound PDFs with the unit's sizes", async ({
  skip,
}) => {
  skip(!hasPaperTools(), "qpdf and pdftotext are not installed");
  await press("#workOrder");
  expect(await kitchen.textOf("#workOrderItems")).toBe("Čošak · 720 × 600 × 560 mm");
  await press("#exportWorkOrderPdf");
  const [overview, unit] = pdfPages(await download("Kuhinja-radni-nalog.pdf"));
  expect(overview).toContain("Fronta: U702 ST9");
  // The `s` flag lets `.*` run across the line breaks in the text of the page.
  expect(unit).toMatch(
    /Čošak\s+S\/V\/D 600\/820\/580 mm.*Bočna stranica\s+720 x 560.*stranica 2\/2/s,
  );

  await press("#technicalDrawing");
  await press("#exportTechnicalPdf");
  const drawing = await download("Kuhinja-tehnicki-nacrt-A4.pdf");
  const [presentation, front, plan] = pdfPages(drawing);
  expect(presentation).toContain("U702 ST9 18mm - Egger");
  expect(readFileSync(drawing, "latin1")).toContain("/Width 1502"); // the picture, not its fallback
  expect(front).toContain("564 mm");
  expect(plan).toContain("560 mm");
  // A dialog left open here would stand in the way of the next test, which goes on in the same
  // page.
  expect(await kitchen.page.$("dialog[open]")).toBeNull();
  expect(kitchen.errors).toEqual([]);
});

test("the layout is priced in a workbook, compared with a SAW file and imported from its own list", async () => {
  const { page, textOf, storedText, answers, folders } = kitchen;
  const inFolder = (name: string) => join(folders.documents, name);
  // A file that is not there yet reads as empty, so polling can begin before the program has
  // written it.
  const textIn = (file: string) => (existsSync(file) ? readFileSync(file, "utf8") : "");
  const pieces = () =>
    page.$$eval("#optimizerSheets [data-optimizer-piece-key]", (all) => all.length);
  await press("#openOptimizer");
  await page.waitForSelector(".optimizer-tile");
  const count = await pieces();

  const probe = inFolder("proba.saw");
  answers.savePath = probe;
  await press("#vtOptExportMenu");
  await press("#exportSawProbe");
  await expect.poll(() => textIn(probe)).toContain("PNL2");
  await press("#vtOptSettingsMenu");
  // Each call needs a name not used before: with an old file of that name the poll would pass at
  // once on the old result.
  const compare = async (name: string) => {
    answers.savePath = inFolder(name);
    await choose("compareSawReferenceFile", probe);
    // The closing brace at the very end shows that the whole JSON has been written, so the parse
    // below does not meet half a file.
    await expect.poll(() => textIn(inFolder(name))).toMatch(/}$/);
    return JSON.parse(textIn(inFolder(name))).differences;
  };
  expect(await compare("isto.json")).toEqual([]);
  // Only the first match changes: `Vrata,7,596.000,716.000,1,` becomes
  // `Vrata,7,596.000,716.000,3,`. The comparison must therefore report a single difference, 1 in
  // the layout against 3 in the file.
  writeFileSync(probe, textIn(probe).replace(/(Vrata,\d+,[\d.]+,[\d.]+),1,/, "$1,3,"));
  expect(await compare("drugo.json")).toEqual([
    { key: expect.stringContaining("Vrata|596.000x716.000"), vt: 1, saw: 3 },
  ]);
  await expect
    .poll(() => textOf(".optimizer-card:not(.hidden)"))
    .toContain("različiti komadi/količine");
  await press("#closeOptimizer");

  await press("#openCosting");
  await press("#vtCostExcel");
  const total = costSheetTotal(await download("Kuhinja - Troškovnik.xlsx"));
  // The total in the workbook and the one on the page must be the same amount, down to the cent.
  expect(await textOf("#vtCostContent tfoot td")).toBe(`${formatAmount(total)} €`);
  await press("#vtCloseCost");
  const offerPrices = () => storedText("vt-project-offer-costs-v1");
  await expect.poll(offerPrices).toContain("totalCents");
  // Kept for the end of the test, where the costing of the imported list must not have replaced
  // the project's own price.
  const ownPrice = await offerPrices();

  await press("#exportExcel");
  await choose("vtImportCutFile", await download("PW-krojna-lista.xlsx"));
  await expect.poll(() => textOf("#optimizerSummary")).toContain(`komada: ${count}.`);
  // A saw program is no cutting list. The import is refused with a message, and the list imported
  // before stays, as the piece count below shows.
  await choose("vtImportCutFile", probe);
  await expect
    .poll(() => messages)
    .toEqual([expect.stringMatching(/^Uvoz krojne liste nije uspio: /)]);
  await page.select("#vtOptStrategy", "simple"); // the HOMAG program takes two cutting stages
  await press("#openOptimizer");
  await expect.poll(pieces).toBe(count);
  expect(await textOf("#optimizerSummary")).toMatch(/^Različiti dekori kroje se iz istih ploča: /);
  answers.savePath = inFolder("uvoz.saw");
  await press("#exportSawPtnr");
  await expect
    .poll(() => textIn(inFolder("uvoz.saw")))
    .toMatch(/BRD2,Uvezena krojna lista.*,4100,1300,/);
  await press("#closeOptimizer");
  await press("#openCosting");
  expect(await textOf("#vtCostNotes")).toContain("Ploče su iz uvezene krojne liste.");
  expect(await offerPrices()).toBe(ownPrice);
  expect(kitchen.errors).toEqual([]);
});

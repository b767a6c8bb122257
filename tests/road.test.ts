import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { read, utils } from "@e965/xlsx";
import { strFromU8, unzipSync } from "fflate";
import { expect, onTestFinished, test } from "vitest";
import { sum } from "../page/shell/arithmetic";
import { hasPaperTools } from "../scripts/setup/testTools.mjs";
import { submitWindow } from "./fiscal/fiscalWindows";
import { startTaxAuthority } from "./fiscal/startTaxAuthority";
import { programReaders } from "./inspection/readCncProgram";
import { freePort } from "./program/freePort";
import {
  enterBusiness,
  loadCertificate,
  startWorkshop,
  type Workshop,
} from "./program/openWorkshop";
import { type PointOnScreen, pointsOnScreen } from "./program/roomOnScreen";
import { typeMissingPrices } from "./program/typeMissingPrices";
import { costSheetTotal, downloaded, pdfPages } from "./program/writtenFiles";

/** The wardrobe's bottom, 477 deep until it is changed in Fx. No other board has this depth. */
const board = { name: "Pod", length: 564, depth: 433 };
const buyer = "Đurđa Horvat";

test("a kitchen and a wardrobe go from the empty room to the saw and a fiscalised invoice", {
  timeout: 900_000,
}, async ({ skip }) => {
  const tax = await startTaxAuthority();
  // Vitest runs these hooks in reverse order. Programs started later are therefore closed before
  // their folder is removed and the tax service stops.
  onTestFinished(tax.close);
  const folder = mkdtempSync(join(tmpdir(), "veltrano-road-"));
  onTestFinished(() => rmSync(folder, { recursive: true, force: true, maxRetries: 5 }));
  // The store belongs to the address, so the second start needs the same port.
  const port = await freePort();
  const installation = { folder, port, configuration: tax.configuration };
  const file = join(folder, "Kuhinja Horvat.vt");

  const shop = await startWorkshop(installation);
  await enterBusiness(shop);
  await loadCertificate(shop, tax.production.p12File);
  const at = await furnishRoom(shop);
  await changeDoorUnit(shop, at);
  await changeBoardInFx(shop, at);
  await exportCnc(shop);
  const { materials, pieces } = await sawBoards(shop);
  // This has to precede saveProject, because the lists are expected to bear the name "Nacrt",
  // which saving replaces.
  await exportCuttingLists(shop, pieces);
  const netCents = await priceProject(shop, materials);
  const papers = await exportPapers(shop);
  await saveProject(shop, at, file);
  // Read after the last change to the room. The restarted program and the other installation are
  // both compared with it.
  const saved = await shop.storedItems();

  // The tax is a quarter of the net, rounded to a cent. A net of 1.234,50 € is 123450; its
  // quarter, 30862.5, becomes 30863, and the total is 154313.
  const vatCents = Math.round(netCents / 4);
  const amounts = [netCents, vatCents, netCents + vatCents];
  await writeOffer(shop, file);
  expect(centsIn(await shop.textOf("#offerProjectTotal"))).toEqual(amounts);
  const offerPaper = await shop.print("#printOffer");
  await shop.page.keyboard.press("Escape");
  await issueInvoice(shop);
  const { accepted } = tax.production.service;
  expect(accepted).toHaveLength(1);
  const [{ request, jir }] = accepted;
  // The ">" after the name keeps "Iznos" from matching the start of "IznosUkupno". Euro and cents
  // are joined as text, so 1234.50 gives 123450 without a fraction. The matches come in the
  // request's order, which must be net, tax, total.
  const reported = request.matchAll(/<tns:(?:Osnovica|Iznos|IznosUkupno)>(\d+)\.(\d\d)</g);
  expect([...reported].map(([, euro, cents]) => Number(euro + cents))).toEqual(amounts);
  expect(shop.errors).toEqual([]);
  // The port and the folder must be free before the second start takes them.
  await shop.close();

  const restarted = await startWorkshop(installation);
  await restarted.page.locator("#storedProjectList button").click();
  await titleOf(restarted).toBe("Kuhinja Horvat · dijelova: 12");
  expect(await restarted.storedItems()).toEqual(saved);
  await restarted.openDialog("invoice");
  await restarted.press("#invoiceList button");
  expect(centsIn(await restarted.textOf("#microInvoiceTotal"))).toEqual(amounts);
  expect(await restarted.textOf("#microDemoDetails")).toContain(jir);
  const invoicePaper = await restarted.print("#printInvoice");
  await restarted.page.keyboard.press("Escape");
  // This empties the room, so it comes after the comparison with the saved items. The project file
  // keeps all 12 parts for the next program.
  await undoEverything(restarted);
  expect(restarted.errors).toEqual([]);
  await restarted.close();

  // Another installation has the price and the elements from the file alone.
  const other = await startWorkshop();
  await writeOffer(other, file);
  // No business has been entered in this installation, so the offer shows the net amount alone.
  expect(centsIn(await other.textOf("#offerProjectTotal"))).toEqual([netCents]);
  await other.page.keyboard.press("Escape");
  await openFileThenDamagedCopy(other, file);
  expect(await other.storedItems()).toEqual(saved);

  // Where the tools are missing, the test ends here as skipped. That's why the papers are
  // collected along the way but read last.
  skip(!hasPaperTools(), "all but the PDFs passed: qpdf and pdftotext are not installed");
  const { name, length, depth } = board;
  expect(pdfPages(papers.workOrder).join()).toMatch(new RegExp(`${name} +${length} x ${depth} `));
  expect(pdfPages(papers.drawing).join()).toContain(`${depth} mm`);
  for (const paper of [offerPaper, invoicePaper]) {
    writeFileSync(join(folder, "printed.pdf"), paper);
    // Only the first page is read. It must show the three amounts and no further one followed by a
    // euro sign.
    const [text] = pdfPages(join(folder, "printed.pdf"));
    expect(text).toContain(buyer);
    expect(centsIn(text)).toEqual(amounts);
  }
});

/**
 * Both helpers return a waiting expectation. The matcher called on it must be awaited, or the walk
 * goes on before the text has changed.
 */
const titleOf = ({ textOf }: Workshop) => expect.poll(() => textOf("#projectSubtitle"));
const messageOf = ({ textOf }: Workshop) => expect.poll(() => textOf("#viewerHint"));

/** Every amount of a text, such as "1.234,50 €". */
const centsIn = (text: string | null): number[] =>
  [...text!.matchAll(/[\d.]+,\d\d(?=\s€)/g)].map(([amount]) => Number(amount.replace(/\D/g, "")));

/** A kitchen along two walls, the second with GOLA, and a wardrobe at the end of the first. */
async function furnishRoom(shop: Workshop): Promise<PointOnScreen> {
  const { page, press, retype, undo, textOf, storedItems } = shop;
  await page.click('[data-home="project"]');
  await page.waitForSelector("#setupName", { visible: true });
  await retype("#setupRoomHeight", "260");
  await page.click("#openProject");
  expect(await textOf(".refusal:not([hidden])")).toBe("Upiši mjeru od 500 do 1.000.000 mm.");
  await page.click("#cancelSetup");
  await page.click('[data-home="project"]');
  // The refusal of 260 must not survive cancelling and opening the form again.
  expect(await page.$(".refused")).toBeNull();
  await page.waitForSelector(".setup-card:focus");
  await retype("#setupName", "Nacrt");
  await retype("#setupRoomHeight", "2500,6");
  await page.keyboard.press("Enter");
  await titleOf(shop).toBe("Nacrt · dijelova: 2");

  await press("#fitView");
  // The projection holds for the camera as it is after fitting the view. Later functions click
  // with it too, so no step in between may leave the camera or the window changed.
  const at = await pointsOnScreen(page);
  const add = async (...kinds: string[]) => {
    for (const kind of kinds) {
      // Waiting for the store to grow by one keeps the elements in the order of the calls.
      // undoEverything relies on that order when it takes an item by its index.
      const { length } = await storedItems();
      await page.click(`[data-kind="${kind}"]`);
      await expect.poll(async () => (await storedItems()).length).toBe(length + 1);
    }
  };
  await add("cabinet3"); // without a wall, units would pile up in one place
  await messageOf(shop).toContain("Klikni zid pa će se novi elementi slagati uz njega.");
  await undo();
  await titleOf(shop).toBe("Nacrt · dijelova: 2");
  // A selected wall is the one along which the next elements are lined up, so each wall is clicked
  // before its own units are added.
  await page.mouse.click(...at(2000, 2000, -50));
  await messageOf(shop).toBe("Zid · 1");
  await add("lowerCorner90", "cabinet3", "doorcab", "upper2", "highOven");
  await page.select("#elementMainGroup", "Ormari");
  await add("wardrobeLower");
  await page.mouse.click(...at(50, 2000, -2500));
  await messageOf(shop).toBe("Zid · 2");
  await page.select("#elementMainGroup", "Kuhinje");
  await add("sinkCab");
  await page.select("#elementSubgroup", "Kuhinja GOLA");
  await add("golaCabinet3", "worktop38", "kitchenPlinth");
  // The two walls and ten elements. The cabinet that was undone doesn't count.
  await titleOf(shop).toBe("Nacrt · dijelova: 12");
  return at;
}

/** The door unit gets narrower, wooden, and stands beside the drawers again. */
async function changeDoorUnit(shop: Workshop, at: PointOnScreen) {
  const { page, retype, undo, textOf, stored } = shop;
  const { mouse, keyboard } = page;
  const items = await shop.storedItems();
  // The ids are looked up before the edit, because the new width also changes the label from D60
  // to D45.
  const [door, drawers] = ["D60 vrata", "D60 3L"].map(
    (start) => items.find(({ name }) => name?.startsWith(start))!.id,
  );
  await mouse.click(...at(1850, 500, -650));
  await messageOf(shop).toBe("D60 vrata · 3");
  await page.click("#elementSettings");
  // No field is clicked first. The opened settings must have the width focused and ready to be
  // overwritten.
  await keyboard.type("450");
  await keyboard.press("Enter");
  await retype("#eFrontMaterial", "H1145 ST10");
  await page.click("#saveElementChanges");
  await expect.poll(() => stored(door)).toMatchObject({ width: 450, frontMaterial: "H1145 ST10" });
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
  // Sixty pixels down the screen. The unit's z must fall while its y stays 0.
  await drag([right, up], [right, up + 60]);
  await expect.poll(async () => (await stored(door)).z).toBeLessThan(-500);
  expect(await stored(door)).toMatchObject({ y: 0 });
  await undo();
  // These numbers fit an x at the unit's middle. Narrowing from 600 to 450 kept the right edge at
  // 1925 + 225 = 2150, so the left edge is at 1700, 150 away from the drawers.
  await expect.poll(() => stored(door)).toMatchObject({ x: 1925, z: -350 });
  await drag(at(1700, 820, -650), at(1550, 820, -650));
  // The drag of 150 closes the gap: 1775 - 225 = 1550, which is also the drawers' right edge, 1250
  // + 300.
  await expect.poll(() => stored(door)).toMatchObject({ x: 1775, y: 0, z: -350 });
  expect(await stored(drawers)).toMatchObject({ x: 1250 });
}

/**
 * Changes the depth of one board and leaves the wardrobe selected, which exportCnc needs.
 */
async function changeBoardInFx(shop: Workshop, at: PointOnScreen) {
  const { page, retype, fieldValue, textOf } = shop;
  await page.mouse.click(...at(3200, 1000, -570));
  await expect.poll(() => textOf("#vtSelectedElementLabel")).toBe("Ormar donji");
  await page.click("#partSettings");
  await page.locator(`summary::-p-text(${board.name})`).click();
  await page.click("details[open] [id^=editPart]");
  // The old measures prove that the right board is open before its depth is replaced.
  expect([await fieldValue("#partW"), await fieldValue("#partD")]).toEqual(["564", "477"]);
  await retype("#partD", `${board.depth}\n`);
  await messageOf(shop).toBe("FX promjena dijela je primijenjena samo na ovu instancu.");
  await page.click("#exitPartEdit");
}

/** Of the selected wardrobe. */
async function exportCnc({ page, downloads, messages }: Workshop) {
  await page.click("#cncView");
  await page.waitForSelector('#cncView[aria-pressed="true"]');
  await page.click("#cncExport");
  await page.click('[data-cnc-format="homag"]');
  const programs = unzipSync(readFileSync(await downloaded(downloads, ".zip")));
  // Loading the certificate has emptied the list, so the export's message must be the only one.
  await expect.poll(() => messages.splice(0)).toEqual([expect.stringMatching(/^Izvoz HOMAG/)]);
  const { size, cuts } = programReaders.mpr(strFromU8(programs["pod-1-Xminus.mpr"]));
  expect(size).toEqual([board.length, board.depth, 18]);
  // The last biscuit's slot ends 37 mm before the new rear edge.
  expect(cuts.at(-1)?.to?.[0]).toBe(board.depth - 37);
  // The same button ends the CNC view again, for the steps that follow.
  await page.click("#cncView");
}

/** The boards on the screen are those of the saw's program. */
async function sawBoards({ page, press, answers, folders }: Workshop) {
  await press("#openOptimizer");
  const first = await page.waitForSelector(".optimizer-tile", { timeout: 120_000 });
  await page.select("#vtOptStrategy", "simple"); // the HOMAG program takes two cutting stages
  await press("#runOptimizer");
  // The first result has to leave the page before tiles are awaited again. Otherwise the old ones
  // would be taken for those of the new strategy.
  await expect.poll(() => first!.evaluate(({ isConnected }) => isConnected)).toBe(false);
  await page.waitForSelector(".optimizer-tile", { timeout: 120_000 });
  const sheets = await page.$$eval(".optimizer-group", (groups) =>
    groups.map((group) => ({
      material: group.querySelector("h3")!.textContent,
      count: group.querySelectorAll(".optimizer-tile").length,
    })),
  );
  const materials = sheets.map(({ material }) => material);
  expect(materials).toEqual([
    "W960 ST7 18 mm",
    "Bijeli lesonit 3 mm",
    "W960 ST7 16 mm",
    "H1145 ST10 18 mm",
    "F206 ST9 38 mm",
  ]);
  const pieces = await page.$$eval("#optimizerSheets [data-optimizer-piece-key] > rect", (all) =>
    all.map(({ width, height }) => [width.baseVal.value, height.baseVal.value]),
  );
  // Sets compare the two sides whatever their order, because a piece may lie turned on its sheet.
  const sides = new Set([board.length, board.depth]);
  const drawn = pieces.filter((piece) => piece.includes(board.depth));
  expect(drawn.map((piece) => new Set(piece))).toEqual([sides]);

  const file = join(folders.documents, "Nacrt.saw");
  answers.savePath = file;
  await press("#exportSawPtnr");
  const saw = () => readFileSync(file, "latin1");
  // Reading fails until the file exists, and the poll then tries again.
  await expect.poll(saw).toContain("PTN3,");
  const rowsOf = (kind: string) =>
    saw()
      .split("\r\n")
      .filter((row) => row.startsWith(`${kind},`))
      .map((row) => row.split(","));
  // Materials and numbers of sheets must agree with the screen, in the same order.
  expect(rowsOf("BRD2").map((row) => ({ material: row[7], count: Number(row[4]) }))).toEqual(
    sheets,
  );
  // A row can stand for several equal pieces, so the quantities are added up, not the rows.
  expect(sum(rowsOf("PNL2").map((row) => Number(row[5])))).toBe(pieces.length);
  expect(saw()).toContain("PNL2,D45 V _ Vrata,H1145 ST10 18 mm,716,446,1,");
  const sawn = rowsOf("PNL2").filter((row) => row[1] === `Ormar donji _ ${board.name}`);
  // A plain decor may be turned on its sheet.
  expect(sawn.map((row) => new Set(row.slice(3, 5).map(Number)))).toEqual([sides]);
  await press("#closeOptimizer");
  return { materials, pieces: pieces.length };
}

/**
 * Checks two workbooks against the optimizer's number of pieces. Their columns differ: the
 * quantity is in H in one and in F in the other.
 */
async function exportCuttingLists({ press, downloads }: Workshop, pieces: number) {
  for (const list of ["#exportExcel", "#exportCutListPlain", "#exportTxt"]) await press(list);
  /** By their columns' letters. */
  async function rowsOf(kind: string) {
    const file = await downloaded(downloads, `-${kind}-krojna-lista.xlsx`);
    const sheet = read(readFileSync(file)).Sheets["Krojna lista"];
    // Rows are keyed by column letter, and those without a number in A, such as headings, are
    // dropped.
    return utils
      .sheet_to_json<Record<string, string | number>>(sheet, { header: "A" })
      .filter(({ A }) => typeof A === "number");
  }
  const { name, length, depth } = board;

  const order = await rowsOf("PW");
  expect(sum(order.map(({ H }) => Number(H)))).toBe(pieces);
  for (const row of [
    { B: "Nacrt", D: "D45 V · 3", E: "H1145 ST10", F: 18, G: "Vrata", H: 1, I: 716, J: 446 },
    { G: name, H: 1, I: length, J: depth },
  ]) {
    expect(order).toContainEqual(expect.objectContaining(row));
  }

  const list = await rowsOf("EXCEL");
  expect(sum(list.map(({ F }) => Number(F)))).toBe(pieces);
  for (const row of [
    { B: "D45 V", C: "H1145 ST10", D: 18, E: "Vrata", F: 1, G: 716, H: 446 },
    { E: name, F: 1, G: length, H: depth },
  ]) {
    expect(list).toContainEqual(expect.objectContaining(row));
  }
  await downloaded(downloads, "okovi.txt");
  // Three files are right only at this point, since priceProject downloads another workbook.
  expect(readdirSync(downloads).filter((file) => /\.(xlsx|txt)$/.test(file))).toHaveLength(3);
}

/** Returns the complete total in cents. */
async function priceProject(shop: Workshop, materials: readonly string[]): Promise<number> {
  const { page, press, textOf } = shop;
  await press("#openCosting");
  const report = await textOf("#vtCostContent");
  for (const material of materials) expect(report).toContain(material);
  expect(report).toContain("GOLA CLAP'N'FIT L profilBastler0,60 m");
  // Without these prices the total would be incomplete. It's later compared with the offer, the
  // invoice and the request.
  await typeMissingPrices(page, "0,37");
  // The pattern allows one amount from 1.000,00 to 9.999,99, so centsIn finds exactly one number
  // in the footer.
  expect(await textOf("#vtCostContent tfoot")).toMatch(/^UKUPNO\d\.\d{3},\d\d €$/);
  const [totalCents] = centsIn(await textOf("#vtCostContent tfoot"));
  await press("#vtCostExcel");
  const workbook = await downloaded(shop.downloads, "Troškovnik.xlsx");
  // The sheet holds euro with fractions, hence a comparison to within half a cent instead of an
  // exact one.
  expect(costSheetTotal(workbook)).toBeCloseTo(totalCents / 100, 2);
  await press("#vtCloseCost");
  return totalCents;
}

/**
 * Returns the paths alone; the texts are read at the test's end, when the PDF tools are known to
 * be there.
 */
async function exportPapers({ page, press, downloads }: Workshop) {
  await press("#workOrder");
  await page.click("#exportWorkOrderPdf");
  const workOrder = await downloaded(downloads, "radni-nalog.pdf");
  await press("#technicalDrawing");
  await page.select("#technicalFormat", "a3");
  await page.click("#exportTechnicalPdf");
  return { workOrder, drawing: await downloaded(downloads, "tehnicki-nacrt-A3.pdf") };
}

/** The project takes the file's name. */
async function saveProject(shop: Workshop, at: PointOnScreen, file: string) {
  await shop.page.mouse.click(...at(2500, 0, -2000));
  await messageOf(shop).toBe("Odabir je poništen.");
  // A step recorded here would raise the counts that undoEverything expects.
  await shop.press('[data-flip-axis="X"]'); // nothing is selected: nothing happens
  shop.answers.savePath = file;
  await shop.press("#exportProject");
  await messageOf(shop).toBe(`Projekt je spremljen: ${file}`);
  await titleOf(shop).toBe("Kuhinja Horvat · dijelova: 12");
  expect(readFileSync(file, "utf8")).toMatch(/^VT-PROTECTED-1\n/);
}

/**
 * Takes the project from its file, not from the open room. It therefore works in an installation
 * without any project, but needs saveProject to have run.
 */
async function writeOffer({ page, openDialog, answers, textOf }: Workshop, projectFile: string) {
  await openDialog("offer");
  await page.type("#offerBuyerName", `${buyer}\n`);
  // The answer must be in place first, because choosing "project" makes the host ask for a file.
  answers.openPath = projectFile;
  await page.select(".add-line", "project");
  await page.waitForSelector(".line-description");
  expect(await textOf(".line-description")).toMatch(/^Kuhinja Horvat.*H1145 ST10/s);
  await page.click("#saveOffer");
  await expect.poll(() => textOf("#offerProjectStatus")).toBe("Ponuda je spremljena.");
}

/**
 * Needs the saved offer and the loaded certificate. Part of a word is enough to find the
 * classification, and the first entry offered is taken.
 */
async function issueInvoice({ page, openDialog, windowOpenedBy, status }: Workshop) {
  await openDialog("invoice");
  await page.click("#microAddOffer");
  await page.type('[data-field="kpd"]', "kuhinj");
  await page.locator(".kpd-list [role=option]").click();
  const window = await windowOpenedBy(() => page.click("#microFiscalProduction"));
  await submitWindow(window);
  await expect.poll(status).toBe("Račun je fiskaliziran i spremljen.");
  await window.close();
}

/** Back through the steps of both runs: a flip, Fx, the move, decor and width, and ten elements. */
async function undoEverything(shop: Workshop) {
  const { press, undo, storedItems } = shop;
  // The first wall is selected when a stored project is opened.
  await press('[data-flip-axis="X"]');
  await messageOf(shop).toBe("Zid · 1 · Flip X uključen.");
  await undo();
  // Fourteen remain: one for Fx, one for the move, two for decor and width, and ten for the
  // elements.
  await messageOf(shop).toBe("Naredba je poništena · preostalo koraka: 14");
  await undo();
  await undo();
  // Two undos took back Fx and the move. Index 4 is the door unit, after two walls, the corner
  // unit and the drawers; it's back at 1925 but still 450 wide.
  await expect.poll(async () => (await storedItems())[4]).toMatchObject({ width: 450, x: 1925 });
  // Fourteen less two leaves twelve, and the last of them must report the initial state.
  for (let left = 12; left > 0; left -= 1) await undo();
  await messageOf(shop).toBe("Naredba je poništena · vraćeno je početno stanje projekta.");
  // The two walls remain. The name given by saving isn't undone.
  await titleOf(shop).toBe("Kuhinja Horvat · dijelova: 2");
}

/** The damaged copy changes nothing. */
async function openFileThenDamagedCopy(shop: Workshop, file: string) {
  const { press, answers, folders } = shop;
  answers.openPath = file;
  await press("#importProject");
  await messageOf(shop).toBe("Projekt „Kuhinja Horvat” je učitan.");
  answers.openPath = join(folders.documents, "damaged.vt");
  writeFileSync(answers.openPath, readFileSync(file, "utf8").replace(/.{8}$/, "AAAAAAAA"));
  await press("#importProject");
  await messageOf(shop).toMatch(/^Projekt nije uvezen\. /);
  await titleOf(shop).toBe("Kuhinja Horvat · dijelova: 12");
  // The list covers this program's whole run, so neither the offer nor the sound file has caused
  // an error.
  expect(shop.errors).toEqual(["Error: Zaštićena datoteka je oštećena ili nije podržana."]);
}

/*
 * Fills a workshop's storage with invoices written as JSON and works through the accounting
 * screens, once for each of two accounting models. The shared opener starts the program and
 * returns its handles together with the storage root and a reader of the status line. Paths put
 * into the answers stand ready for the program's file dialogs, so they are set before the button
 * that asks for them. The files produced are then examined with outside command-line tools.
 */
import { join } from "node:path";
import { expect, test } from "vitest";
import { storageRoot } from "../desktop/documentFolders";
import { writeWhole } from "../desktop/files";
import { runTool } from "./fiscal/officialFiles";
import { openWorkshop } from "./program/openWorkshop";
import { shiftedDate } from "./program/testClock";
import { oibs, sampleInvoice } from "./samples/sampleDocuments";
import { sampleUbl } from "./samples/sampleUbl";

/** A workshop with two fiscalised invoices of 1,000 €, the first paid in cash, and a pending one. */
async function openBooks(accountingModel: string) {
  // The program starts before the invoices are written, because the storage root is derived from
  // its folders.
  const program = await openWorkshop({}, { "#businessAccountingModel": accountingModel });
  const root = storageRoot(program.folders);
  const paid = { paymentStatus: "paid", paymentDate: "2025-03-07", paymentMethod: "G" } as const;
  // The position gives each invoice its number, id and file name. The second customer's name holds
  // markup, which must come out later as plain text.
  for (const [place, change] of [paid, { customerName: "<b>Hotel</b>" }].entries()) {
    const invoice = sampleInvoice({ number: `${place + 1}/POS1/1`, ...change });
    const issued = { ...invoice, id: `id${place}`, fiscalization: { amountCents: 100_000 } };
    writeWhole(join(root, "Računi", `${place}.json`), JSON.stringify(issued));
  }
  // It has the same payment data as the paid invoice, so a missing payment can't be why it is left
  // out later.
  const pending = sampleInvoice({ number: "3/POS1/1", status: "pending", ...paid });
  writeWhole(join(root, "Računi", "2.json"), JSON.stringify({ ...pending, id: "id2" }));
  // Reads the dialog that is open, so the same reader serves both screens.
  const status = () => program.textOf("dialog[open] footer > .books-status");
  return { ...program, root, status };
}

test("incoming invoices are imported and go to the accountant with the period's own", async (context) => {
  const { page, press, fill, fieldValue, textOf, status, root, answers, errors } =
    await openBooks("doo");
  async function choose(name: string, content: string | Uint8Array) {
    writeWhole(join(root, name), content);
    await (await page.$("input#officeFile"))!.uploadFile(join(root, name));
  }
  await press("#invoiceOffice");
  await page.waitForSelector("#officeOverlay[open]");
  // The extension is in capitals, which must not keep the invoice from being read.
  await choose("drvo.XML", sampleUbl({ issueDate: "2025-03-02" }));
  await expect.poll(status).toBe("Dokument 77/P1/1 je uvezen.");

  await choose("okov.pdf", "%PDF-1.7");
  await page.waitForSelector("#pdfDataDialog");
  await fill({
    "#pdfNumber": "5",
    "#pdfIssueDate": "2025-03-09",
    "#pdfPartner": "Okov",
    "#pdfTotal": "1.250,5",
  });
  // The partner's OIB is still missing, so the first press is refused and the dialog stays open
  // with what was typed. The second press, with the OIB filled in, imports the document.
  await press("#pdfDataDialog .primary");
  await expect.poll(() => textOf("#pdfDataDialog .books-status")).toContain("Provjeri broj");
  await fill({ "#pdfPartnerOib": oibs.other });
  await press("#pdfDataDialog .primary");
  await expect.poll(status).toBe("Dokument 5 je uvezen.");
  // The typed 1.250,5 comes back with two decimals. The pattern also fixes the order: the invoice
  // of 9 March stands before that of 2 March.
  expect(await textOf("#officeTable tbody")).toMatch(/Okov1\.250,50 EUR.*Drvo d\.o\.o\.125,00 EUR/);

  answers.savePath = join(root, "izvoz.zip");
  await fill({ "#officeFrom": "2025-03-01", "#officeTo": "2025-03-31" });
  await press("#officeIncludeIncoming");
  await press("#officeExport");
  // Two fiscalised invoices and two incoming ones make the four; the pending one is left out.
  await expect.poll(status).toContain("Izvezeno računa: 4. Izostavljeno");

  // The program stays open for weeks.
  await page.keyboard.press("Escape");
  // The page's clock is moved by the difference between 4 January 2027 and now, without a reload.
  // The dates proposed next must therefore be worked out when the screen opens, not when the
  // program starts.
  await page.evaluate(`Date = (${shiftedDate})(Date.UTC(2027, 0, 4, 11) - Date.now())`);
  await press("#invoiceOffice");
  await page.waitForSelector("#officeOverlay[open]");
  // The proposal is the whole month before the current one, here across the turn of the year.
  expect(await fieldValue("#officeFrom")).toBe("2026-12-01");
  expect(await fieldValue("#officeTo")).toBe("2026-12-31");
  expect(errors).toEqual([]);
  runTool(context, ["unzip", "-t", answers.savePath]);
});

test("a lump-sum trade's receipts are kept and printed as KPR and PO-SD", async (context) => {
  const { page, press, fill, retype, textOf, status, root, answers, errors } =
    await openBooks("pausal");
  async function openYear() {
    await press("#annualAccounting");
    await page.waitForSelector("#accountingOverlay[open]");
    await fill({ "#accountingYear": "2025" });
  }
  const mistyped = { ...sampleInvoice({ number: "4/POS1/1" }), paymentStatus: "paid" };
  // The payment year reads 0025, so these 5,000 € belong to no year in use and the invoice has to
  // be named as left out. These fields are spread last and win over those of the sample.
  const issued = { id: "id3", paymentDate: "0025-12-30", fiscalization: { amountCents: 500_000 } };
  writeWhole(join(root, "Računi", "3.json"), JSON.stringify({ ...mistyped, ...issued }));
  const cell = (row: number, name: string) => `#receiptTable tr:nth-child(${row}) [name=${name}]`;
  await openYear();
  expect(await textOf("#leftOutInvoices")).toMatch(/upisani: 3\/POS1\/1\. .*upisani: 4\/POS1\/1\./);
  // With a date in 2026 the receipt has a proper year of its own: it is no longer reported, and it
  // stays out of the total for 2025.
  await fill({ [cell(2, "date")]: "2026-01-05" });
  expect(await textOf("#leftOutInvoices")).not.toContain("4/POS1/1");
  // The amount ends in two letters O instead of zeros, so it can't be read as a number.
  await retype(cell(1, "amountCents"), "4OO");
  await page.keyboard.press("Escape"); // would discard the refused amount
  expect(await page.$("#accountingOverlay[open] [name=amountCents]:focus")).not.toBeNull();
  await fill({ [cell(1, "date")]: "2025-04-01", [cell(1, "amountCents")]: "400" });
  await press("#addReceipt");
  // The added receipt becomes the first row and pushes the one of 400 down, so the same selector
  // now points to another receipt.
  await fill({ [cell(1, "date")]: "2025-02-01", [cell(1, "amountCents")]: "10.000,55" });
  await press("#saveAnnualForms");
  // The forms are refused while the owner's data is missing, yet the receipts typed so far must be
  // kept.
  await expect.poll(status).toContain("Ispravi označeno polje");
  await fill({
    "[name=taxPaid]": "203,40",
    "[name=ownerName]": "Đuro Brezović",
    "[name=ownerAddress]": "Ilica 1, Zagreb",
    "[name=activityName]": "Proizvodnja namještaja",
    "[name=activityCode]": "31.00",
  });

  // Closing and opening again shows that the entries were stored: 1.000,00 from the invoice,
  // 400,00 and 10.000,55 add up to 11.400,55.
  await page.keyboard.press("Escape");
  await openYear();
  expect(await textOf("#receiptTotal")).toBe("11.400,55\u00a0€");
  answers.folder = join(root, "porezna");
  await press("#saveAnnualForms");
  await expect.poll(status, { timeout: 120_000 }).toContain("Obrasci nisu predani. Izostavljeno");
  expect(errors).toEqual([]);

  const [kpr, posd] = ["KPR", "PO-SD"].map((name) => {
    const file = join(root, "porezna", `${name}-2025.pdf`);
    runTool(context, ["qpdf", "--check", file]);
    // The program's own font: with another machine's, dates and sums break.
    const fonts = runTool(context, ["pdffonts", file]).toString().trim().split("\n").slice(2);
    // An embedded part of a font is listed with a prefix and a plus before its name, so a row
    // without that plus points to a font the document doesn't carry. The two heading rows were cut
    // off above.
    expect(fonts.filter((font) => !font.includes("+DejaVuSansCondensed"))).toEqual([]);
    return runTool(context, ["pdftotext", "-layout", file, "-"]).toString();
  });
  // The receipts are printed by date, although the one from February was entered last. The s flag
  // lets the pattern run across lines.
  expect(kpr).toMatch(/01\.02\.2025\..*07\.03\.2025\..*01\.04\.2025\./s);
  expect(kpr).toContain("<b>Hotel</b>");
  for (const form of [kpr, posd]) {
    expect(form).toContain("Đuro Brezović");
    // The cash invoice stands apart from the other receipts, whose 400,00 and 10.000,55 make
    // 10.400,55.
    expect(form).toMatch(/1\.000,00 +10\.400,55 +11\.400,55/);
  }
  expect(posd).toMatch(/UPLATU\/POVRAT +72,00/); // the second bracket's 275,40 less 203,40
  expect(posd).toContain("Stranica 1 od 1");
});

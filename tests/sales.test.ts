/*
 * Drives the page in a browser against a tax service started for the test, taking one project file
 * through an offer, an invoice, a fiscal number and two printed PDFs. The steps form one chain:
 * each works on what the step before left in the documents folder, the settings and the open
 * dialogs, so their order cannot be changed freely. Midway the browser's IndexedDB is cleared and
 * the page reloaded, and the later checks must find the same records. The PDFs are kept in memory
 * and decoded at the very end, once the invoice's JIR is known.
 */
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, type TestContext, test } from "vitest";
import { computeProjectSignature } from "../page/shell/project/computeProjectSignature";
import { submitWindow } from "./fiscal/fiscalWindows";
import { runTool } from "./fiscal/officialFiles";
import { startTaxAuthority } from "./fiscal/startTaxAuthority";
import { loadCertificate, openWorkshop } from "./program/openWorkshop";
import { oibs, sampleBusiness } from "./samples/sampleDocuments";
import { sampleRoom, unitAt } from "./samples/sampleKitchen";

/**
 * The signature is computed from the very project that is written beside it, so the stored total
 * belongs to that project. The 486,000 cents come back as the 4,860.00 € of the offer's project
 * line.
 */
function writePricedProject(file: string) {
  const project = sampleRoom([unitAt("A", 400)]);
  const offerCostSnapshot = { signature: computeProjectSignature(project), totalCents: 486_000 };
  writeFileSync(file, JSON.stringify({ format: "veltrano-project", project, offerCostSnapshot }));
}

/** The text that an outside decoder reads from a printed document of one page. */
function scan(context: TestContext, pdf: Uint8Array): string {
  // The PDF goes in through standard input, but the picture needs a real folder, as the decoder is
  // given a path.
  const folder = mkdtempSync(join(tmpdir(), "veltrano-paper-"));
  // Registered before the tools run, so the folder goes even when one of them or the check below
  // fails.
  onTestFinished(() => rmSync(folder, { recursive: true }));
  runTool(context, ["pdftoppm", "-r", "300", "-png", "-", join(folder, "page")], Buffer.from(pdf));
  // A second page would add another picture and fail here, so a layout that overflows its page is
  // noticed and not just ignored.
  expect(readdirSync(folder)).toEqual(["page-1.png"]);
  // With -bytes the decoder prints the code's content without any headings, which lets the callers
  // anchor their patterns at the first character.
  return runTool(context, ["ZXingReader", "-bytes", join(folder, "page-1.png")]).toString();
}

test("a project becomes an offer and a fiscalised invoice, and both outlive the page's store", async (context) => {
  const tax = await startTaxAuthority();
  // Closing is registered before the workshop opens, so the service stops even if that fails.
  onTestFinished(tax.close);
  const shop = await openWorkshop(tax.configuration);
  const { page, press, fill, textOf, fieldValue, isDisabled, status } = shop;
  // 4,860.00 for the project and 80.00 for delivery make 4,940.00; 25 % of it is 1,235.00,
  // together 6,175.00. The space before each euro sign is a no-break one, and an ordinary space
  // would not match.
  const total = "Osnovica: 4.940,00\u00a0€ · PDV 25 %: 1.235,00\u00a0€ · Ukupno: 6.175,00\u00a0€";

  await press("#settings");
  expect(await fieldValue("#businessEInvoiceProvider")).toBe("eposlovanje");
  await press("#closeSettings");
  await loadCertificate(shop, tax.production.p12File);

  await shop.openDialog("offer");
  // The letters outside ASCII are chosen to be followed through the invoice, the printed barcode
  // and the customer menu.
  await fill({ "#offerBuyerName": "Đurđa Šćekić" });
  await page.keyboard.press("Enter");
  // The answer to the file dialog and the file itself must be there before "project" is selected,
  // because that choice opens the file.
  shop.answers.openPath = join(shop.folders.documents, "kitchen.json");
  writePricedProject(shop.answers.openPath);
  await page.select(".add-line", "project");
  // The project's line appears only after its file is read; without this wait, the delivery line
  // could come first.
  await page.waitForSelector(".line-description");
  await page.select(".add-line", "delivery");
  // Typed without a selector, so the focus must already be in the new line's field. The newline at
  // the end is a press of Enter.
  await page.keyboard.type("80\n");
  await expect.poll(() => textOf("#offerProjectStatus")).toBe("Ponuda je spremljena.");
  expect(await textOf("#offerProjectTotal")).toBe(total);
  const offerPdf = await shop.print("#printOffer");
  await page.keyboard.press("Escape");

  // The offer's buyer is a stored customer by now, but a new invoice has none.
  await shop.openDialog("invoice");
  expect(await fieldValue("#microBuyerName")).toBe("");
  await press("#microAddOffer");
  await page.type('[data-field="kpd"]', "kuhinj");
  await page.waitForSelector(".kpd-list [role=option]");
  // The arrow picks a suggestion and Enter takes it, so the field ends up with a code in place of
  // the typed word.
  await page.keyboard.press("ArrowDown");
  await page.keyboard.press("Enter");
  expect(await fieldValue('[data-field="kpd"]')).toBe("31.00.20");
  await page.keyboard.press("Escape"); // would discard what was typed
  expect(await page.$("#invoiceOverlay[open]")).not.toBeNull();

  // A refusal of the host is no success.
  await fill({ "#microInvoiceNumber": "R-1" });
  const invoices = join(shop.folders.documents, "Veltrano", "Računi");
  // A file of another record already holds this number, so saving R-1 has to be refused and the
  // list has to stay empty.
  writeFileSync(join(invoices, "R-1.json"), '{"id":"another"}');
  await press("#saveInvoice");
  await expect.poll(status).toMatch("Datoteka za ovaj broj računa već postoji.");
  expect(await textOf("#invoiceList")).toBe("Još nema spremljenih zapisa.");
  await fill({ "#microInvoiceNumber": "R-2" });
  // The first Escape may only close the KPD suggestions, and scrolling hides the note.
  async function noteAfterEscape() {
    await page.keyboard.press("Escape");
    // With no visible note this gives an empty string instead of throwing, so the poll presses
    // Escape again and retries.
    return page.$$eval("[role=alert]:not([hidden])", ([note]) => note?.textContent ?? "");
  }
  await expect.poll(noteAfterEscape).toMatch(/^Upisano nije spremljeno/);
  await press("#saveInvoice");
  await expect.poll(status).toBe("Račun je spremljen.");
  expect(await page.$("[role=alert]:not([hidden])")).toBeNull();

  // The first answer is lost, and the settings are changed before the repeat.
  tax.production.service.next.push("dropAfter");
  const firstTry = await shop.windowOpenedBy(() => press("#microFiscalProduction"));
  await submitWindow(firstTry);
  await firstTry.close();
  await expect.poll(status).toMatch("Račun čeka potvrdu.");
  // While the outcome is unknown, the invoice must not be saved again under the same button.
  expect(await isDisabled("#saveInvoice")).toBe(true);
  await press('[data-close-document="invoiceOverlay"]');
  await press("#settings");
  await fill({ "#businessInvoiceSequence": "N", "#businessAddress": "Nova 7" });
  await fill({ "#businessVatStatus": "outside" });
  // Eleven digits, but the check digit for 1234567890 is 3 and not 1, so the settings answer with
  // a message.
  await fill({ "#businessOib": "12345678901" });
  await press("#confirmCompanySettings");
  // Reading with splice empties the list, so a message is not met twice.
  await expect.poll(() => shop.messages.splice(0)).toEqual([expect.stringMatching("ispravan OIB")]);
  await fill({ "#businessOib": sampleBusiness.oib });
  await press("#confirmCompanySettings");
  await shop.openDialog("invoice");
  await press("#invoiceList button");
  const repeat = await shop.windowOpenedBy(() => press("#microFiscalProduction"));
  await submitWindow(repeat);
  await expect.poll(status).toBe("Račun je fiskaliziran i spremljen.");
  await repeat.close();

  const session = await page.createCDPSession();
  const { origin } = new URL(page.url());
  // Clears just this origin's IndexedDB; the documents folder is left as it is.
  await session.send("Storage.clearDataForOrigin", { origin, storageTypes: "indexeddb" });
  await page.reload();
  // The page is marked busy while it starts, and a dialog opened earlier could show an empty list.
  await page.waitForSelector("body:not([aria-busy])");
  expect(await shop.storedText("ombrel-invoices")).toBeUndefined();
  await shop.openDialog("invoice");
  expect(await textOf("#invoiceOffer")).toMatch(/^P-\d{4}-\d{4}\/0 · Đurđa Šćekić$/);
  expect(await page.$$(".invoice-row")).toHaveLength(1);
  await press("#invoiceList button");
  // The number is still the one from before the lost answer, though the sequence setting was
  // changed ahead of the repeat.
  expect(await fieldValue("#microInvoiceNumber")).toBe("1/POS1/1");
  expect(await textOf("#microInvoiceTotal")).toBe(total);
  expect(await isDisabled("#microFiscalProduction")).toBe(true);
  // Kept for the link in the printed code, which must carry the same JIR that the page shows.
  const [, jir] = /JIR: (\S+)/.exec((await textOf("#microDemoDetails"))!)!;
  const invoicePdf = await shop.print("#printInvoice");
  // Slashes of the numbers turn into hyphens here: 1/POS1/1 is printed as 1-POS1-1. The offer
  // comes first, as it was printed before the reload.
  expect(shop.printedNames).toEqual([
    expect.stringMatching(/^Ponuda P-\d{4}-\d{4}-0$/),
    "Račun 1-POS1-1",
  ]);
  await expect.poll(() => page.title()).toBe("Veltrano v1.0");

  // What is issued keeps the address of its day; an offer has today's.
  expect(await textOf("#microBusinessDetails")).toContain(sampleBusiness.address);
  await press('[data-close-document="invoiceOverlay"]');
  await shop.openDialog("offer");
  await fill({ "#offerSaved": await fieldValue("#offerSaved option:last-child") });
  await expect.poll(() => textOf("#offerBusinessDetails")).toContain("Nova 7");
  // Its prices were agreed with VAT, but a new offer made from it is of today.
  expect(await textOf("#offerProjectTotal")).toBe(total);
  // A number that shares its file is a correction.
  await fill({ "#offerNumber": (await fieldValue("#offerNumber")).replace("/", "-") });
  // With a hyphen for its slash the number still leads to the same file, so the agreed VAT stays
  // in the total.
  expect(await textOf("#offerProjectTotal")).toBe(total);
  // P-2 is a number of its own, so the VAT status set to "outside" applies: 4,940.00 remains and
  // the 1,235.00 of VAT is gone.
  await fill({ "#offerNumber": "P-2", "#offerCustomerOib": oibs.buyer });
  expect(await textOf("#offerProjectTotal")).toBe("UKUPNO: 4.940,00\u00a0€");
  await press("#saveOffer");
  await expect.poll(() => textOf("#offerProjectStatus")).toBe("Ponuda je spremljena.");
  await press('[data-close-document="offerOverlay"]');
  await shop.openDialog("invoice");
  // One entry after the prompt: saving the buyer with an OIB completed the stored customer and did
  // not add a second.
  expect(await textOf("#invoiceCustomer")).toBe(`OdaberiĐurđa Šćekić · ${oibs.buyer}`);
  expect(shop.errors).toEqual([]);

  // The payment code holds the amount in cents, padded to fifteen digits: 6,175.00 € is
  // 000000000617500. The invoice's link has the same cents without padding.
  expect(scan(context, offerPdf)).toMatch(/^HRVHUB30\nEUR\n000000000617500\nĐurđa Šćekić\n/);
  expect(scan(context, invoicePdf)).toMatch(
    new RegExp(`^https://porezna.gov.hr/rn\\?jir=${jir}&datv=\\d{8}_\\d{4}&izn=617500$`),
  );
});

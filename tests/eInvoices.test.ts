import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { strFromU8, unzipSync } from "fflate";
import { expect, test } from "vitest";
import { localDay } from "../desktop/fiscal/localDate";
import { apiKey, startIntermediary } from "./einvoice/startIntermediary";
import { logIn, startPortal } from "./einvoice/startPortal";
import { openWorkshop, type Workshop } from "./program/openWorkshop";
import { oibs } from "./samples/sampleDocuments";

/**
 * Only fills the form; saving and issuing are left to the test. The buyer decides the route:
 * `oibs.other` is the configured test buyer and makes a DEMO invoice. An empty process leaves that
 * choice open.
 */
async function writeInvoice(shop: Workshop, buyerOib: string, process = "P1") {
  await shop.openDialog("invoice");
  await shop.press("#microAddInstallation");
  await shop.fill({
    "#microBuyerName": "Drvo d.o.o.",
    "#microBuyerAddress": "Ilica 1",
    "#microCustomerOib": buyerOib,
    "#microProcess": process,
    '[data-field="unitPrice"]': "100",
    '[data-field="kpd"]': "43.32.01",
  });
}

function copiesOfFirstInvoice({ folders }: Workshop): string[] {
  const file = join(folders.documents, "Veltrano", "Računi", "1-POS1-1.json");
  const { xml, pdf } = JSON.parse(readFileSync(file, "utf8")).eInvoice;
  return [xml, pdf].map((path) => readFileSync(path, "utf8"));
}

test("with a stored key, a real and a DEMO invoice go through the intermediary; the real one is exported", async () => {
  const service = await startIntermediary();
  const shop = await openWorkshop(service.configuration, { "#businessAccountingModel": "doo" });
  const { page, press, fill, textOf, status } = shop;

  await press("#settings");
  await fill({ "#eposlovanjeKey": "stari-kljuc" });
  await press("#saveEposlovanjeKey");
  await expect.poll(() => textOf("#eposlovanjeKeyStatus")).toMatch("ključ je spremljen");
  // The field is emptied once the key is stored, so the form doesn't show it again.
  expect(await shop.fieldValue("#eposlovanjeKey")).toBe("");
  await press("#checkEracunProvider");
  await page.waitForSelector("#checkedApiKey");
  // The check asks for a key of its own and doesn't use the stored one, which this service would
  // refuse. The line break at the end acts as Enter.
  await page.keyboard.type(`${apiKey}\n`);
  await expect.poll(() => textOf("#providerCheckStatus")).toBe("Testni pristup je potvrđen.");
  await press('.question-form [type="button"]');
  // Replaces the old key; every request of the invoice below depends on it.
  await fill({ "#eposlovanjeKey": apiKey });
  await press("#confirmCompanySettings");

  // While the service reports this status, an accepted invoice stays pending; the change to 5
  // further down lets it finish.
  service.state.status = 3;
  // Used up by one request. It is answered with HTTP 200, so the program must notice the errors in
  // the body and stop before sending.
  service.next.validate = [{ body: { errors: ["HR-BR-25"] } }];
  await writeInvoice(shop, oibs.buyer, "P99");
  await press("#microFiscalProduction");
  await page.waitForSelector(".question-form");
  await fill({
    '[name="city"]': "Zagreb",
    '[name="zip"]': "10000",
    '[name="processMark"]': "ABC",
    '[name="operatorOib"]': oibs.issuer,
    '[name="operatorName"]': "Ivan",
    '[name="dueDate"]': "2030-01-31",
  });
  await page.keyboard.press("Enter");
  await expect.poll(status).toBe("HR-BR-25");
  await press("#microFiscalProduction");
  await page.waitForSelector(".question-form");
  // This time validation passes and sending is refused. The service stores nothing, so the invoice
  // is still open to changes.
  service.next.send = [{ status: 400, body: { error: "Kupac nije registriran" } }];
  await page.keyboard.press("Enter"); // the answers are still there
  await expect.poll(status).toBe("ePoslovanje HTTP 400: Kupac nije registriran.");
  expect(await shop.isDisabled("#microAddDelivery")).toBe(false);
  await press("#microFiscalProduction");
  await page.waitForSelector(".question-form");
  await page.keyboard.press("Enter");
  await expect.poll(status).toBe("Račun još čeka potvrdu isporuke ili fiskalizacije.");
  // The service has accepted the document by now, so its lines are locked, unlike after the two
  // refusals.
  expect(await shop.isDisabled("#microAddDelivery")).toBe(true);
  service.state.status = 5;
  // No questions this time: the invoice is already sent, and pressing again only asks for its
  // state.
  await press("#microFiscalProduction");
  await page.waitForSelector("#invoiceOverlay:not([open])");
  expect(await textOf("#invoiceList")).toMatch(/^1\/POS1\/1Drvo d\.o\.o\..* · izdan/);
  expect(copiesOfFirstInvoice(shop)).toEqual([service.documents[0], "%PDF-1.7 kopija"]);
  // Four presses left one document: two were refused, the third was accepted and the last did not
  // send again. The process mark typed in the form is joined to P99.
  expect(service.documents).toEqual([expect.stringContaining(">P99:ABC<")]);

  await writeInvoice(shop, oibs.other);
  await press("#microFiscalProduction");
  await page.waitForSelector(".question-form");
  // A DEMO invoice asks for the key in its form, although one is stored.
  await page.keyboard.type(`${apiKey}\n`);
  await expect.poll(() => shop.messages[0]).toMatch(/^DEMO eRačun \d+\/TEST\/1 je isporučen/);
  // The message ends with the folder of the copies, so the path is whatever follows these words.
  const directory = shop.messages[0].split("spremljene u ")[1];
  expect(readdirSync(directory).sort()).toEqual(["račun.pdf", "račun.xml", "status.json"]);

  // It stored no invoice: what was typed is still there, and another invoice replaces it only if allowed.
  expect(await page.$("#invoiceOverlay[open]")).not.toBeNull();
  // Opening another invoice would replace the text typed for the DEMO one, so the program asks
  // first.
  await press("#invoiceList button");
  await expect.poll(() => shop.messages[1]).toMatch(/^Upisano nije spremljeno/);
  await expect.poll(() => shop.fieldValue("#microInvoiceNumber")).toBe("1/POS1/1");
  await press('[data-close-document="invoiceOverlay"]');

  // The accountant gets the real one with both copies, and nothing of the DEMO one.
  shop.answers.savePath = join(shop.folders.documents, "izvoz.zip");
  await press("#invoiceOffice");
  await page.waitForSelector("#officeOverlay[open]");
  await fill({ "#officeFrom": "2025-01-01", "#officeTo": "2099-12-31" });
  await press("#officeExport");
  await expect.poll(() => textOf("#officeOverlay .books-status")).toMatch("Izvezeno računa: 1.");
  // Relies on the order of the entries in the archive: XML, PDF, then the table. A DEMO invoice
  // exported by mistake would also raise the count checked above.
  const [xml, pdf, table] = Object.values(unzipSync(readFileSync(shop.answers.savePath))).map(
    (bytes) => strFromU8(bytes),
  );
  expect([xml, pdf]).toEqual(copiesOfFirstInvoice(shop));
  // Net 100,00, VAT of 25 % and total 125,00, in the Croatian form with a decimal comma.
  expect(table).toContain(`"Drvo d.o.o.";"${oibs.buyer}";"100,00";"25,00";"125,00"`);
  expect(shop.errors).toEqual([]);
});

test("a lump-sum trade's invoice keeps its number through two closed windows, and ends in KPR", async () => {
  const portal = await startPortal();
  const shop = await openWorkshop(portal.configuration, {
    "#businessAccountingModel": "pausal",
    "#businessVatStatus": "outside",
    "#businessEInvoiceProvider": "",
  });
  const { page, press, status } = shop;
  // Returns the portal window that the press opens; the caller then closes it or logs in.
  const issue = () => shop.windowOpenedBy(() => press("#microFiscalProduction"));
  await writeInvoice(shop, oibs.buyer, "");
  const processField = (await page.$("#microProcess"))!;
  // The field starts outside the visible part, so the check after the refusal proves that the
  // program scrolled to it.
  expect(await processField.isIntersectingViewport()).toBe(false);
  await press("#microFiscalProduction");
  await expect.poll(status).toBe("Odaberi proces izdavanja običnog računa.");
  expect(await processField.isIntersectingViewport()).toBe(true);
  // The classification differs from the final one on purpose: the correction below must be what
  // reaches the portal.
  await shop.fill({ "#microProcess": "P1", '[data-field="kpd"]': "43.32.09" });
  await press("#saveInvoice");
  await expect.poll(status).toBe("Račun je spremljen.");

  const abandoned = await issue();
  // The portal's page must not get the program's own bridge. `typeof` gives "undefined" for a
  // missing name, where reading it directly would throw.
  expect(await abandoned.evaluate("typeof ombrelDesktop")).toBe("undefined");
  await abandoned.close();
  await expect.poll(status).toBe("Prijenos je otkazan.");

  // It has its number now, and can still be corrected.
  expect(await shop.fieldValue("#microInvoiceNumber")).toBe("1/POS1/1");
  // The number was given before the window opened and survives the cancelling. From then on the
  // register is fixed, while the lines can still change.
  expect(await shop.isDisabled("#microRegister")).toBe(true);
  await shop.retype('[data-field="kpd"]', "43.32.01");
  await shop.retype('[data-field="unitPrice"]', "1.200,00");
  await press("#saveInvoice");
  await expect.poll(status).toBe("Račun je spremljen.");
  await press("#invoiceList button");
  // The invoice gets through but its PDF can't be fetched, so issuing stays unconfirmed and the
  // lines are locked, in contrast to the cancelled window.
  portal.failing.add("pdf");
  shop.answers.button = 1;
  await logIn(await issue());
  await expect.poll(status).toMatch("Izdavanje još nije potvrđeno.");
  expect(await shop.isDisabled('[data-field="kpd"]')).toBe(true);

  await logIn(await issue());
  await page.waitForSelector("#invoiceOverlay:not([open])");
  expect(await shop.textOf("#invoiceList")).toMatch(/^1\/POS1\/1Drvo d\.o\.o\..* · izdan/);
  expect(copiesOfFirstInvoice(shop)).toEqual([expect.stringMatching("Invoice"), "%PDF-1.7 kopija"]);
  // The second login must find the invoice that the first one sent; sending again would issue it
  // twice.
  expect(portal.sends).toBe(1);
  // The portal gets the corrected values, and "1.200,00" without its thousands point.
  expect(portal.documents).toMatchObject([{ lines: [{ kpd: "43.32.01", grossPrice: "1200,00" }] }]);

  await press("#annualAccounting");
  await page.waitForSelector("#accountingOverlay[open]");
  // The local day, as the book uses it; its first four characters are the year, such as "2026"
  // from "2026-03-05".
  const today = localDay(new Date());
  await shop.fill({ "#accountingYear": today.slice(0, 4) });
  await shop.fill({ "#receiptTable [name=date]": today });
  // Choosing the date is enough: the issued invoice of that day fills in its own number and
  // amount.
  expect(await shop.fieldValue("#receiptTable [name=document]")).toBe("1/POS1/1");
  // The space before the euro sign is a non-breaking one, so an ordinary space would not match.
  expect(await shop.textOf("#receiptTotal")).toBe("1.200,00\u00a0€");
  expect(shop.errors).toEqual([]);
});

import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { apiKey, startIntermediary } from "./einvoice/startIntermediary";
import { logIn, startPortal } from "./einvoice/startPortal";
import { openWorkshop } from "./openWorkshop";
import { oibs } from "./sampleDocuments";

type Workshop = Awaited<ReturnType<typeof openWorkshop>>;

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

test("with a stored key, a real and a DEMO invoice go through the intermediary", async () => {
  const service = await startIntermediary();
  const shop = await openWorkshop(service.configuration);
  const { page, press, fill, textOf, status } = shop;

  await press("#settings");
  await fill({ "#eposlovanjeKey": "stari-kljuc" });
  await press("#saveEposlovanjeKey");
  await expect.poll(() => textOf("#eposlovanjeKeyStatus")).toMatch("ključ je spremljen");
  expect(await shop.fieldValue("#eposlovanjeKey")).toBe("");
  await press("#checkEracunProvider");
  await page.waitForSelector("#checkedApiKey");
  await page.keyboard.type(`${apiKey}\n`);
  await expect.poll(() => textOf("#providerCheckStatus")).toBe("Testni pristup je potvrđen.");
  await press("#closeProviderCheck");
  await fill({ "#eposlovanjeKey": apiKey });
  await press("#confirmCompanySettings");

  service.state.status = 3;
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
  await page.keyboard.press("Enter"); // the answers are still there
  await expect.poll(status).toBe("Račun još čeka potvrdu isporuke ili fiskalizacije.");
  expect(await shop.isDisabled("#microAddDelivery")).toBe(true);
  service.state.status = 5;
  await press("#microFiscalProduction");
  await page.waitForSelector("#invoiceOverlay:not([open])");
  expect(await textOf("#invoiceList")).toMatch(/^1\/POS1\/1Drvo d\.o\.o\..* · izdan/);
  expect(copiesOfFirstInvoice(shop)).toEqual([service.documents[0], "%PDF-1.7 kopija"]);
  expect(service.documents).toEqual([expect.stringContaining(">P99:ABC<")]);

  await writeInvoice(shop, oibs.other);
  await press("#microFiscalProduction");
  await page.waitForSelector(".question-form");
  await page.keyboard.type(`${apiKey}\n`);
  await expect.poll(() => shop.alerts[0]).toMatch(/^DEMO eRačun \d+\/TEST\/1 je isporučen/);
  const directory = shop.alerts[0].split("spremljene u ")[1];
  expect(readdirSync(directory).sort()).toEqual(["račun.pdf", "račun.xml", "status.json"]);
  expect(shop.errors).toEqual([]);
});

test("a lump-sum trade's invoice keeps its number through two closed windows and ends issued", async () => {
  const portal = await startPortal();
  const shop = await openWorkshop(portal.configuration);
  const { page, press, status } = shop;
  const issue = () => shop.windowOpenedBy(() => press("#microFiscalProduction"));
  await press("#settings");
  await shop.fill({ "#businessVatStatus": "outside", "#businessEInvoiceProvider": "" });
  await press("#confirmCompanySettings");
  await writeInvoice(shop, oibs.buyer);

  const abandoned = await issue();
  expect(await abandoned.evaluate("typeof ombrelDesktop")).toBe("undefined");
  await abandoned.close();
  await expect.poll(status).toBe("Prijenos je otkazan.");

  // The invoice was never saved, but it has its number.
  await press('[data-close-document="invoiceOverlay"]');
  await shop.openDialog("invoice");
  await press("#invoiceList button");
  expect(await shop.fieldValue("#microInvoiceNumber")).toBe("1/POS1/1");
  portal.failing.add("pdf");
  shop.answers.button = 1;
  await logIn(await issue());
  await expect.poll(status).toMatch("Izdavanje još nije potvrđeno.");

  await logIn(await issue());
  await page.waitForSelector("#invoiceOverlay:not([open])");
  expect(await shop.textOf("#invoiceList")).toMatch(/^1\/POS1\/1Drvo d\.o\.o\..* · izdan/);
  expect(copiesOfFirstInvoice(shop)).toEqual([expect.stringMatching("Invoice"), "%PDF-1.7 kopija"]);
  expect(portal.sends).toBe(1);
  expect(shop.errors).toEqual([]);
});

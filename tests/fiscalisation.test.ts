/*
 * Drives the whole program through its pages against the local tax services. One invoice goes to
 * the DEMO service, and another, whose number is reserved in the ledger beforehand, is finished
 * from the list with the production certificate. The end checks that no temporary profiles stay
 * behind and that the written files hold none of the secrets looked for.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { ledgerDirectory } from "../desktop/fiscal/ledger/ledgerFiles";
import { normalizeDraft } from "../desktop/fiscal/ledger/normalizeDraft";
import { reserve } from "../desktop/fiscal/ledger/reserve";
import { submitCertificate, submitWindow } from "./fiscal/fiscalWindows";
import { issuerOib, sampleInvoice } from "./fiscal/sampleInvoice";
import { startTaxAuthority } from "./fiscal/startTaxAuthority";
import { p12Password } from "./fiscal/testAuthority";
import { startWorkshop } from "./program/openWorkshop";

test("a DEMO invoice shows its codes, and a number reserved before a crash is finished from the list", async () => {
  const tax = await startTaxAuthority();
  onTestFinished(tax.close);
  const program = await startWorkshop({ configuration: tax.configuration });
  const { page, folders, windowOpenedBy, press, fill, textOf, openDialog } = program;
  const lost = sampleInvoice();
  // Reserves a number directly, with no request to the service, which is the state a crash would
  // leave behind.
  reserve(ledgerDirectory(folders), await normalizeDraft(lost), lost, new Date());

  async function expectPaperOf({ service }: typeof tax.demo) {
    const [{ jir, zki }] = service.accepted;
    // Polled because the page may show the codes only some time after the window has its answer.
    // The ZKI is in the same element and can then be read at once.
    await expect.poll(() => textOf("#microDemoDetails")).toContain(jir);
    expect(await textOf("#microDemoDetails")).toContain(zki);
  }

  await openDialog("invoice");
  await press("#microAddInstallation");
  await fill({ "#microIssuerOib": issuerOib, '[data-field="unitPrice"]': "80" });
  const demo = await windowOpenedBy(() => press("#microFiscalDemo"));
  // A wrong password must leave the window usable, as the next line submits again in the same one.
  expect(await submitCertificate(program, demo, tax.demo.p12File, "kriva")).toMatch("lozinku");
  expect(await submitCertificate(program, demo, tax.demo.p12File)).toMatch("broj: 1/VTDEMO/1");
  await demo.close();
  await expectPaperOf(tax.demo);
  await page.keyboard.press("Escape"); // would discard what was typed
  expect(await page.$("#invoiceOverlay[open]")).not.toBeNull();
  await press('[data-close-document="invoiceOverlay"]');
  // Exactly one question is expected, so the Escape above must not have asked one too.
  await expect
    .poll(() => program.messages)
    .toEqual(["Upisano nije spremljeno i izgubit će se. Nastaviti bez spremanja?"]);
  await openDialog("invoice");

  // `void` drops the promise. Otherwise `evaluate` would wait for it, while the window still needs
  // the steps below.
  const certificate = await windowOpenedBy(() =>
    page.evaluate((oib) => void window.ombrelDesktop?.loadFiscalCertificate?.(oib), issuerOib),
  );
  await submitCertificate(program, certificate, tax.production.p12File);
  await certificate.close();

  expect(await textOf("#invoiceList")).toMatch(/^1\/POS1\/1Ana Kovač.*nije poslan/);
  await press("#invoiceList button");
  const production = await windowOpenedBy(() => press("#microFiscalProduction"));
  // Still number 1: finishing the invoice uses the reserved number and takes no new one.
  expect(await submitWindow(production)).toMatch("Broj: 1/POS1/1");
  await production.close();
  await expectPaperOf(tax.production);
  await page.waitForSelector('#microFiscalQr[src^="data:image"]', { visible: true });
  expect(program.errors).toEqual([]);

  // Polled, since the profiles may be removed a little after their windows close.
  await expect.poll(() => readdirSync(join(folders.program, "temporary-profiles"))).toEqual([]);
  // 200 base64 characters stand for the first 150 bytes of the file, enough to recognise a stored
  // copy in that encoding.
  const p12Start = readFileSync(tax.production.p12File).toString("base64").slice(0, 200);
  const written = [join(folders.program, "Fiskalizacija"), join(folders.documents, "Veltrano")]
    .flatMap((folder) => readdirSync(folder, { recursive: true, withFileTypes: true }))
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => readFileSync(join(parentPath, name), "utf8"))
    .join();
  // Comparing the list of secrets found with an empty one makes a failure show which of them was
  // written.
  expect(
    [p12Password, p12Start, "PRIVATE KEY"].filter((secret) => written.includes(secret)),
  ).toEqual([]);
});

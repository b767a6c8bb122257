/*
 * Measures how long the document dialogs keep a user waiting, in the whole program with a storage
 * folder full of invoices and offers. The documents are written straight to disk once the program
 * is open, and the timings then run inside its page. All steps share that page, so their order
 * gives each printed name its meaning: the reload separates the first opening from the one after a
 * restart, and a repeated opening follows at once.
 */
import { randomBytes } from "node:crypto";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "puppeteer-core";
import sharp from "sharp";
import { documentFolders, storageRoot } from "../../desktop/documentFolders";
import { documentFileName } from "../../page/sales/storedDocuments";
import { openProgram } from "../../tests/program/openProgram";
import { smallWindow } from "../../tests/program/roomOnScreen";
import { salesScreen } from "../../tests/program/salesScreen";
import {
  sampleBusiness,
  sampleInvoice,
  sampleLine,
  sampleOffer,
} from "../../tests/samples/sampleDocuments";

/** How long a workshop waits with the offers and invoices of many years, each with a logo of 60 KB. */
export async function benchDocuments(): Promise<void> {
  const program = await openProgram();
  try {
    const { page } = program;
    const { press, fill } = salesScreen(page);
    await writeDocuments(storageRoot(program.folders));
    await page.setViewport(smallWindow);
    await page.waitForSelector("body:not([aria-busy])");
    report("first opening, which reads every file", await timeOfOpening(page, "invoice"));
    await page.reload();
    await page.waitForSelector("body:not([aria-busy])");
    report("invoices after a restart", await timeOfOpening(page, "invoice"));
    report("invoices again", await timeOfOpening(page, "invoice"));
    // The next timing needs a unitPrice field under #microInvoiceLines, because $eval throws when
    // its selector finds nothing.
    await press("#microAddOffer");
    report("a key in an invoice's price", await timeOfTyping(page, "#microInvoiceLines"));
    await press('[data-close-document="invoiceOverlay"]');
    report("offers after a restart", await timeOfOpening(page, "offer"));
    report("offers again", await timeOfOpening(page, "offer"));
    await fill({ "#offerSaved": "offer-0" });
    report("a key in an offer's price, with its barcode", await timeOfTyping(page, "#offerPaper"));
    // Errors that the program collected fail the run only here, after the timings have been
    // printed.
    if (program.errors.length > 0) throw new Error(program.errors.join("\n"));
  } finally {
    await program.close();
  }
}

function report(name: string, milliseconds: number) {
  console.log(`${name.padEnd(50)}${milliseconds.toFixed(1).padStart(8)} ms`);
}

async function writeDocuments(root: string) {
  // Noise doesn't compress: three bytes for each pixel.
  const raw = { width: 200, height: 100, channels: 3 } as const;
  // 200 × 100 pixels × 3 channels are exactly the 60,000 random bytes; sharp refuses raw data of
  // another length. Base64 makes about 80,000 characters of the picture.
  const picture = await sharp(randomBytes(60_000), { raw }).png().toBuffer();
  const business = {
    ...sampleBusiness,
    logo: `data:image/png;base64,${picture.toString("base64")}`,
  };
  const lines = ["Kuhinja", "Ormar", "Komoda"].map((name) => sampleLine({ projectId: name, name }));
  const write = (folder: string, document: { id: string; number: string }) =>
    writeFileSync(join(root, folder, documentFileName(document)), JSON.stringify(document));
  for (let count = 0; count < 3000; count++) {
    const invoice = sampleInvoice({ number: `${count + 1}/POS1/1`, business, lines });
    write(documentFolders.invoices, { id: `invoice-${count}`, ...invoice });
    // Counts 0 to 999 write an invoice and an offer, later ones just an invoice: 4,000 files in
    // all.
    if (count >= 1000) continue;
    const offer = sampleOffer({ id: `offer-${count}`, number: `P-${count}`, business, lines });
    write(documentFolders.offers, offer);
  }
}

/** From the click until the dialog is laid out. */
function timeOfOpening(page: Page, kind: "offer" | "invoice"): Promise<number> {
  return page.evaluate(async (kind) => {
    const dialog = document.querySelector<HTMLDialogElement>(`#${kind}Overlay`)!;
    // Closes a dialog that is still open, before the clock starts. Otherwise its open attribute
    // might not change and the wait below would not end.
    dialog.querySelector<HTMLElement>("[data-close-document]")?.click();
    const start = performance.now();
    await new Promise((opened) => {
      // Observes before the click, as the click itself may already set the attribute.
      new MutationObserver(opened).observe(dialog, { attributeFilter: ["open"] });
      document.querySelector<HTMLElement>(`[data-home="${kind}"]`)!.click();
    });
    // Reading the rectangle forces the browser to lay out now, so that work falls within the time.
    dialog.getBoundingClientRect();
    return performance.now() - start;
  }, kind);
}

/** The mean of twenty keys, each with the layout that it causes. */
function timeOfTyping(page: Page, paper: string): Promise<number> {
  return page.$eval(`${paper} [data-field="unitPrice"]`, (field) => {
    const start = performance.now();
    for (let price = 1; price <= 20; price++) {
      (field as HTMLInputElement).value = `${price}`;
      field.dispatchEvent(new Event("input", { bubbles: true }));
      // Without this read the browser could put off the layout and do it once for all twenty keys.
      field.getBoundingClientRect();
    }
    return (performance.now() - start) / 20;
  });
}

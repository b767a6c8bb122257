/*
 * Puts the page's list, the ledger and the invoice files out of step with each other and checks
 * that numbering and issuing still come out right. A shop joins the page's real store to the
 * host's real channel handlers, with fake services behind them. Its methods sell, back up, lose
 * and restore, and a test is a sequence of these followed by a look at the services, the list and
 * the export. Sales begin by merging the host's documents into the list, so damage done between
 * two sales is met at the next one. The tax authority is shared by the whole file, which is why
 * opening a shop empties its record of accepted receipts.
 */
import { cpSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, expect, onTestFinished, test, vi } from "vitest";
import type { InvoiceRecord } from "../../../page/sales/salesRecords";
import { invoiceIdentity, invoiceToSave } from "../../../page/sales/storedDocuments";
import { invoiceStore } from "../../../page/sales/view/documentStore";
import { desktop } from "../../../page/shell/view/desktop";
import { pageStore } from "../../../page/shell/view/pageStore";
import { sampleDetails, sampleEInvoice, vatBusiness } from "../../../tests/einvoice/sampleEInvoice";
import { apiKey, startIntermediary } from "../../../tests/einvoice/startIntermediary";
import { createFakeHost, openFakeWindow } from "../../../tests/fiscal/fakeHost";
import { issuerOib, sampleInvoice } from "../../../tests/fiscal/sampleInvoice";
import { startTaxAuthority } from "../../../tests/fiscal/startTaxAuthority";
import { p12Password } from "../../../tests/fiscal/testAuthority";
import { sampleBusiness, sampleLine } from "../../../tests/samples/sampleDocuments";
import { channels } from "../../channels";
import { storageRoot } from "../../documentFolders";
import {
  handleIssueEposlovanje,
  handleSaveEposlovanjeKey,
} from "../../einvoice/intermediary/handlers";
import { prepareTransfer } from "../../einvoice/portal/prepareTransfer";
import { readUbl } from "../../einvoice/readUbl";
import { documentNames } from "../../files";
import { exportInvoices } from "../../office/exportInvoices";
import { writeProgramSettings } from "../../programSettings";
import type { SourceInvoice } from "../invoiceAmounts";
import { localDay } from "../localDate";
import { saveCertificate } from "./certificateStore";
import { openFiscalProduction, type ProductionBridge } from "./openFiscalProduction";

// Waits made through this module end at once, so repeated attempts don't slow the tests.
vi.mock("node:timers/promises", () => ({ setTimeout: async () => {} }));

const tax = await startTaxAuthority();
afterAll(tax.close);
const { service, p12File } = tax.production;

/** The page's real list of invoices on a host, with the services for private buyers and companies. */
async function openShop() {
  const host = createFakeHost(tax.configuration);
  onTestFinished(() => host.shell.close());
  // Emptied in place, because the service goes on adding to this same array.
  service.accepted.length = 0;
  await saveCertificate(readFileSync(p12File), p12Password, issuerOib, host);
  const intermediary = await startIntermediary();
  // Read before the function is replaced; reading it inside the new function would make that
  // function call itself without end.
  const { fiscal } = host.configuration();
  host.configuration = () => ({ fiscal, ...intermediary.configuration });
  writeProgramSettings(host.shell.folders, { business: vatBusiness });
  await handleSaveEposlovanjeKey(apiKey, host);

  for (const name of [
    "loadInvoices",
    "saveFile",
    "findLostInvoices",
    "returnLostInvoices",
  ] as const) {
    // The page's calls pass through the channel's own reading of arguments before they reach the
    // handler, as a real call would, so the store is tested together with the host's side.
    const { read, handle } = channels[name];
    const ask = async (...args: never[]) => handle(read(...(args as [never])) as never, host);
    Object.assign(desktop, { [name]: ask });
  }
  const clearPage = () => pageStore.keys().forEach(pageStore.remove);
  clearPage();

  const root = storageRoot(host.shell.folders);
  // Lies beside the storage folder and not inside it, so losing or restoring the whole folder
  // leaves the backup whole.
  const backup = `${root}-backup`;
  const shop = {
    root,
    intermediary,
    answers: host.shell.answers,
    clearPage,
    backUp: () => cpSync(root, backup, { recursive: true }),
    lose: (folder: string) => rmSync(join(root, folder), { recursive: true }),
    // An empty name joins to the root itself and so means the whole folder. The folder is removed
    // first, because copying over it would leave the files made since the backup, and an older
    // copy has none of them.
    restore(folder = "") {
      shop.lose(folder);
      cpSync(join(backup, folder), join(root, folder), { recursive: true });
    },
    /** As a synchronised folder does it when two computers have changed a file. */
    copyInvoices() {
      const folder = join(root, "Računi");
      for (const name of documentNames(folder)) {
        // For example, "1-POS1-1.json" gets a twin named "1-POS1-1 (1).json" with the same
        // content.
        cpSync(join(folder, name), join(folder, name.replace(".json", " (1).json")));
      }
    },
    async list() {
      await invoiceStore.mergeHostDocuments();
      return invoiceStore.list();
    },
    // `whileOpen` runs after the window has shown its state and before the send, which lets a test
    // change the files under an open window.
    async sell(invoice: SourceInvoice = sampleInvoice(), whileOpen = () => {}) {
      await shop.list();
      const open = () => openFiscalProduction(host, invoice);
      const { bridge, window, result } = await openFakeWindow<
        ProductionBridge,
        Awaited<ReturnType<typeof open>>
      >(host, open);
      await bridge.state();
      whileOpen();
      const answer = await bridge.send();
      // The result is awaited after the close, since a window whose send failed delivers its
      // pending invoice only then. Pending and issued invoices are both put in the page's list; a
      // window closed without a send gives none.
      await window.close();
      const document = (await result)?.document;
      if (document) invoiceStore.put(document);
      return answer;
    },
    async sellToCompany(invoice: SourceInvoice = sampleEInvoice()) {
      await shop.list();
      // An invoice that already has a status is being continued, so it goes without the details
      // that a new one needs.
      const details = invoice.status ? undefined : sampleDetails;
      const { document } = await handleIssueEposlovanje(invoice, details, host);
      invoiceStore.put(document);
    },
    /** Both stay without a confirmation, though the services have them. */
    async sellUnconfirmed() {
      service.next.push("dropAfter");
      await shop.sell();
      intermediary.state.status = 3;
      await shop.sellToCompany();
      intermediary.state.status = 4;
    },
    async finishPending() {
      // One after the other, because a second fiscalisation window is refused while one is open.
      for (const invoice of await shop.list()) {
        if (invoice.status === "pending") await shop.sell(invoice);
        if (invoice.status === "e-invoice-pending") await shop.sellToCompany(invoice);
      }
    },
    /** The numbers at both services; a receipt that came again with the same code counts once. */
    issuedNumbers() {
      const receipts = new Set(service.accepted.map(({ number, zki }) => `${number} ${zki}`));
      const documents = intermediary.documents.map((xml) => readUbl(Buffer.from(xml)).number);
      // Parsing stops at the slash, so "4/POS1/1" gives 4. The plain sort compares as text, which
      // puts the numbers in order as long as they stay below 10, as they do in these tests.
      return [...receipts, ...documents].map((text) => Number.parseInt(text, 10)).sort();
    },
    async exportAll() {
      const day = localDay(new Date());
      const issued = (await shop.list()).map(invoiceIdentity);
      const options = { accountingModel: "doo", issued };
      // The bytes are left out so that a test can compare the counts as a whole.
      const { bytes, ...counts } = await exportInvoices(
        root,
        issuerOib,
        day,
        day,
        "minimax",
        options,
      );
      return counts;
    },
  };
  return shop;
}

type Shop = Awaited<ReturnType<typeof openShop>>;

const numbers = ({ number }: InvoiceRecord) => Number.parseInt(number, 10);

// The second column lists company invoices that were issued before the mishap and whose files it
// took. Number 2 was sold before the backup and number 4 after it, so an older copy lacks 4 and
// the loss of the folder lacks both. Number 6 is missing from the lists because it is finished
// after the mishap.
test.each<[string, copyless: string[], (shop: Shop) => void]>([
  ["an older copy of the whole folder", ["4/POS1/1"], (shop) => shop.restore()],
  ["an older copy of the invoices", ["4/POS1/1"], (shop) => shop.restore("Računi")],
  ["an older copy of the ledger", [], (shop) => shop.restore("Fiskalizacija")],
  ["the loss of the ledger", [], (shop) => shop.lose("Fiskalizacija")],
  ["the loss of the invoices", ["2/POS1/1", "4/POS1/1"], (shop) => shop.lose("Računi")],
  ["the loss of the page's list", [], (shop) => shop.clearPage()],
  ["second copies of the invoices", [], (shop) => shop.copyInvoices()],
  [
    "the loss of the page's list and the ledger",
    [],
    (shop) => {
      shop.clearPage();
      shop.lose("Fiskalizacija");
    },
  ],
  [
    "the loss of the page's list and the invoices",
    ["2/POS1/1", "4/POS1/1"],
    (shop) => {
      shop.clearPage();
      shop.lose("Računi");
    },
  ],
])(
  "after %s, the services see each number once, and the accountant each invoice",
  async (_name, copylessNumbers, mishap) => {
    // Numbers 1 and 2 come before the backup, 3 to 6 after it, with 5 and 6 left unconfirmed.
    // After the mishap come 7 and 8, then 5 and 6 are finished, and 9 follows.
    const shop = await openShop();
    await shop.sell();
    await shop.sellToCompany();
    shop.backUp();
    await shop.sell();
    await shop.sellToCompany();
    await shop.sellUnconfirmed();
    mishap(shop);

    await shop.sell();
    await shop.sellToCompany();
    // Finished after two new sales on purpose: 7 and 8 must already have kept clear of the pending
    // 5 and 6.
    await shop.finishPending();
    await shop.sell();
    const expected = [1, 2, 3, 4, 5, 6, 7, 8, 9];
    expect(shop.issuedNumbers()).toEqual(expected);
    expect((await shop.list()).map(numbers).sort()).toEqual(expected);
    expect(await shop.exportAll()).toEqual({
      count: 9,
      pendingCount: 0,
      lostNumbers: [],
      copylessNumbers,
    });
  },
);

test("a backup from before the confirmations brings no confirmed invoice back as pending", async () => {
  const shop = await openShop();
  await shop.sellUnconfirmed();
  shop.backUp();
  await shop.finishPending();
  // The files say pending again while the page's list has both invoices as issued. The export
  // merges the two first and has to count them as issued.
  shop.restore();
  expect(await shop.exportAll()).toMatchObject({ count: 2, pendingCount: 0, lostNumbers: [] });
  await shop.sell();
  expect(shop.issuedNumbers()).toEqual([1, 2, 3]);
});

test("a draft saved under a typed number is issued under it, and the others go on after it", async () => {
  const shop = await openShop();
  await shop.sell();
  const drafts = [
    sampleInvoice({ id: "a", fiscalDraftId: "a", number: "2/POS1/1" }),
    sampleEInvoice({ id: "b", fiscalDraftId: "b", number: "3/POS1/1" }),
  ];
  // With 1 sold and 2 and 3 typed into drafts, the next sale gets 4. The drafts then keep their
  // own numbers, in whichever order they are sent, and the last sale gets 5.
  for (const draft of drafts) await invoiceStore.save(draft as InvoiceRecord);
  expect(await shop.sell()).toMatchObject({ receipt: { number: "4/POS1/1" } });
  await shop.sellToCompany(drafts[1]);
  expect(await shop.sell(drafts[0])).toMatchObject({ receipt: { number: "2/POS1/1" } });
  await shop.sellToCompany();
  expect(shop.issuedNumbers()).toEqual([1, 2, 3, 4, 5]);
});

test("an older copy that is restored before the button is pressed gives no number again", async () => {
  const shop = await openShop();
  shop.backUp();
  await shop.sell();
  // `restore` is called without a folder and so brings back the whole older copy, from before
  // number 1 was given. The open window was prepared on newer files and has to refuse, or it could
  // give a number the older ledger no longer knows.
  const refused = await shop.sell(sampleInvoice(), shop.restore);
  expect(refused).toMatchObject({
    ok: false,
    message: expect.stringMatching("Zatvori ovaj prozor"),
  });
  await shop.sell();
  expect(shop.issuedNumbers()).toEqual([1, 2]);
});

test.each(["", "Računi"])(
  "a number given after its draft was renumbered survives an older copy of „%s”",
  async (folder) => {
    const shop = await openShop();
    const draft = sampleInvoice({ id: "a", fiscalDraftId: "a", number: "1/POS1/1" });
    await invoiceStore.save(draft as InvoiceRecord);
    shop.backUp();
    // Renumbering the draft frees number 1, which the next sale takes. The restored file then
    // claims 1 for the draft again, but the number is used, so the draft must end up with 2.
    await invoiceStore.save({ ...draft, number: "R-2026-0002" } as InvoiceRecord);
    await shop.sell();
    shop.restore(folder);
    await shop.sell(draft);
    expect(shop.issuedNumbers()).toEqual([1, 2]);
    expect(await shop.exportAll()).toMatchObject({ count: 2, lostNumbers: [] });
  },
);

// The buyer is "Iva" wherever the correction survives in the list or in a file. The backup was
// made before the correction, so restoring the whole folder brings back the earlier buyer.
test.each<[string, buyer: string, (shop: Shop) => void]>([
  ["a restart", "Iva", () => {}],
  ["the loss of the page's list", "Iva", (shop) => shop.clearPage()],
  ["the loss of the invoices", "Iva", (shop) => shop.lose("Računi")],
  ["an older copy of the ledger", "Iva", (shop) => shop.restore("Fiskalizacija")],
  ["the loss of the ledger", "Iva", (shop) => shop.lose("Fiskalizacija")],
  ["second copies of the invoices", "Iva", (shop) => shop.copyInvoices()],
  ["an older copy of the whole folder", "Drvo & sin d.o.o.", (shop) => shop.restore()],
])("after %s, an unsent invoice has its number and the buyer %s", async (_name, buyer, mishap) => {
  const shop = await openShop();
  const business = { ...sampleBusiness, fiscalSequence: "P" } as const;
  const draft = sampleEInvoice({ id: "a", fiscalDraftId: "a", business });
  await prepareTransfer(draft, shop.root); // the login is closed after that
  await shop.sell();
  shop.backUp();
  const stored = async () => (await shop.list()).find(({ id }) => id === "a")!;
  // The typed number 9 must have no effect: the invoice already holds number 1, and the check
  // below expects it to stay.
  const changed = { ...(await stored()), number: "9/POS1/1", customerOib: "", customerName: "Iva" };
  await invoiceStore.save(invoiceToSave(changed, await shop.list(), { id: "a", createdAt: "" }));
  mishap(shop);

  // The status is taken out so that the invoice goes to the window without one.
  const { status, ...corrected } = await stored();
  expect(corrected).toMatchObject({ number: "1/POS1/1", isUnsent: true, customerName: buyer });
  service.next.push("dropAfter");
  // The changed date and device are there to be ignored. The reservation fixes them, and the last
  // check finds device "1" and not "7".
  await shop.sell({ ...corrected, customerName: "Iva", issueDate: "2027-01-02", device: "7" });
  // The same mishap strikes again, now while the invoice is accepted by the service and
  // unconfirmed here.
  mishap(shop);
  await shop.sell();
  await shop.finishPending();
  expect(shop.issuedNumbers()).toEqual([1, 2, 3]);
  expect(await stored()).toMatchObject({ customerName: "Iva", device: "1", status: "issued" });
  expect(await shop.exportAll()).toMatchObject({ count: 3, pendingCount: 0, lostNumbers: [] });
});

test("an e-invoice that can't be finished without the ledger keeps its number and says so", async () => {
  const shop = await openShop();
  // The attempt fails after the number was reserved, which leaves a pending invoice numbered 1.
  shop.intermediary.next.validate = [null, "dropBefore"];
  await expect(shop.sellToCompany()).rejects.toThrow("ePoslovanje nije dostupno");
  const [pending] = await shop.list();
  shop.lose("Fiskalizacija");
  await expect(shop.finishPending()).rejects.toThrow(
    "Račun 1/POS1/1 već ima svoj broj, ali njegova zapisa nema u mapi „Fiskalizacija”.",
  );
  // Number 1 is still held by the pending invoice, so the new sale gets 2 even though the ledger
  // started empty.
  await shop.sell();
  expect(shop.issuedNumbers()).toEqual([2]);
  expect(await shop.list()).toContainEqual(pending);
});

/**
 * Part of the refusal given when the invoice was sent with a newer text than the one still held
 * here.
 */
const olderText = "ovdje je ostao samo njegov stariji tekst";

// A refusal is expected where the correction came after the backup and the page's list is lost as
// well, because then no local record has the text that was sent. In the other rows either the list
// has it or nothing was changed.
test.each<[string, SourceInvoice, (shop: Shop) => void, refusal?: string]>([
  ["the page's list knows", {}, () => {}],
  ["only the intermediary knows", {}, (shop) => shop.clearPage()],
  ["the page's list knows the new buyer", { customerName: "Iva" }, () => {}],
  [
    "only the intermediary knows the new buyer",
    { customerName: "Iva" },
    (shop) => shop.clearPage(),
    olderText,
  ],
  [
    "only the intermediary knows the new price",
    { lines: [sampleLine()] },
    (shop) => shop.clearPage(),
    olderText,
  ],
])(
  "an e-invoice that was sent after the backup is not sent again: %s",
  async (_name, correction, mishap, refusal) => {
    const shop = await openShop();
    shop.intermediary.next.validate = [null, "dropBefore"];
    await expect(shop.sellToCompany()).rejects.toThrow("ePoslovanje nije dostupno");
    const [unsent] = await shop.list();
    shop.backUp();
    shop.intermediary.state.status = 3;
    await shop.sellToCompany({ ...unsent, ...correction } as SourceInvoice);
    // Kept from before the restore, to serve later as the file from a newer backup.
    const [sent] = await shop.list();
    shop.restore();
    mishap(shop);
    await shop.finishPending();
    shop.intermediary.state.status = 4;
    if (refusal) {
      await expect(shop.finishPending()).rejects.toThrow(refusal);
      expect(await shop.list()).toMatchObject([{ status: "e-invoice-pending" }]);
      const fromNewerBackup = JSON.stringify(sent);
      // Once the file with the sent text is back, the same invoice can be finished without a
      // second send.
      writeFileSync(join(shop.root, "Računi", "1-POS1-1.json"), fromNewerBackup);
    }
    await shop.finishPending();
    // A second send would add a document at the intermediary and make this 1, 1.
    expect(shop.issuedNumbers()).toEqual([1]);
    expect(await shop.list()).toMatchObject([{ ...correction, status: "issued" }]);
    expect(await shop.exportAll()).toMatchObject({ count: 1, pendingCount: 0 });
  },
);

test.each(["before", "after"])(
  "an e-invoice that was refused since the backup is issued as corrected, restored %s its send",
  async (moment) => {
    const shop = await openShop();
    // The first send fails and leaves the invoice pending, which is the state the backup holds.
    // The second is refused, and that frees the invoice for a correction.
    shop.intermediary.next.send = [503, { status: 400, body: {} }];
    await shop.sellToCompany();
    shop.backUp();
    shop.answers.push(1);
    await shop.finishPending();
    const [refused] = await shop.list();
    await invoiceStore.save({ ...refused, customerName: "Iva" });
    // Restored before the send, the old pending file competes with the correction in the page's
    // list; restored after it, with an invoice that is already on its way. In both cases the
    // corrected buyer has to win.
    if (moment === "before") shop.restore();
    shop.intermediary.state.status = 3;
    await shop.finishPending();
    if (moment === "after") shop.restore();
    shop.intermediary.state.status = 4;
    await shop.finishPending();
    expect(shop.issuedNumbers()).toEqual([1]);
    expect(await shop.list()).toMatchObject([{ customerName: "Iva", status: "issued" }]);
  },
);

test("an e-invoice that never arrived is sent under its number, though its XML was lost", async () => {
  const shop = await openShop();
  shop.intermediary.next.send = [503];
  await shop.sellToCompany();
  // The page's list and the ledger remain, and they are enough to send the invoice again under
  // number 1.
  shop.lose("Računi");
  shop.answers.push(1);
  await shop.finishPending();
  expect(shop.issuedNumbers()).toEqual([1]);
});

test("a damaged file of an issued invoice stops the numbers until it is moved away", async () => {
  const shop = await openShop();
  await shop.sell();
  const file = join(shop.root, "Računi", "1-POS1-1.json");
  // An unreadable file might hold an invoice that the numbering must know, so the next sale is
  // refused and no number is guessed.
  writeFileSync(file, "{");
  await expect(shop.sellToCompany()).rejects.toThrow("„1-POS1-1.json” nije moguće pročitati.");
  // With the list and the file both gone, the ledger alone remembers number 1. The export still
  // counts it and the next sale gets 2.
  shop.clearPage();
  rmSync(file);
  expect(await shop.exportAll()).toMatchObject({ count: 1 });
  await shop.sell();
  expect(shop.issuedNumbers()).toEqual([1, 2]);
});

/*
 * Drives the production window through its channel against a fake tax authority and checks the
 * answers, the stored files and the accepted requests. The authority serves the whole file, while
 * a test gets its own host, folder and certificate. Tests that need the window in between open it
 * and use its bridge; the others run one complete pass of opening, sending and closing. The shared
 * host variable and list of accepted requests mean that the tests have to run one after another.
 */
import { readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { afterAll, afterEach, beforeEach, expect, test, vi } from "vitest";
import { documentFileName } from "../../../page/sales/storedDocuments";
import { createFakeHost, type FakeHost, openFakeWindow } from "../../../tests/fiscal/fakeHost";
import { issuerOib, sampleInvoice } from "../../../tests/fiscal/sampleInvoice";
import { startTaxAuthority } from "../../../tests/fiscal/startTaxAuthority";
import type { Mishap } from "../../../tests/fiscal/taxService";
import { p12Password } from "../../../tests/fiscal/testAuthority";
import { saveFile } from "../../channels/documents";
import { openFiscalProduction } from "../../channels/fiscalisation";
import { atomic } from "../durableFiles";
import type { SourceInvoice } from "../invoiceAmounts";
import { ledgerDirectory } from "../ledger/ledgerFiles";
import { normalizeDraft } from "../ledger/normalizeDraft";
import { reserve } from "../ledger/reserve";
import { invoicesFolder } from "../ledger/savedInvoices";
import { certificatePath, saveCertificate } from "./certificateStore";
import type { ProductionBridge } from "./openFiscalProduction";
import { recoverInvoices } from "./recoverInvoices";

const tax = await startTaxAuthority();
const { service, p12File } = tax.production;
let host: FakeHost;
let invoices: string;

beforeEach(async () => {
  host = createFakeHost(tax.configuration);
  invoices = invoicesFolder(host.shell.folders);
  service.accepted.length = 0;
  await saveCertificate(readFileSync(p12File), p12Password, issuerOib, host);
});
afterEach(async () => {
  // One test moves the clock, and the next must not start in that year.
  vi.useRealTimers();
  await host.shell.close();
});
afterAll(tax.close);

/**
 * Goes through the channel's handler, so an invoice that is refused before a window opens rejects
 * here.
 */
const request = async (invoice: SourceInvoice) => openFiscalProduction.handle(invoice, host);
const open = (invoice = sampleInvoice()) =>
  openFakeWindow<ProductionBridge, unknown>(host, () => request(invoice));
const stored = (name = "1-POS1-1.json") => JSON.parse(readFileSync(join(invoices, name), "utf8"));

async function issue(invoice = sampleInvoice()) {
  const { bridge, window } = await open(invoice);
  const answer = await bridge.send();
  // Closed after a failed send as well, because an open window would block the next one.
  await window.close();
  return answer;
}

test("the window previews without reserving, and a send stores and delivers the issued invoice", async () => {
  const unsent = await open();
  expect(await unsent.bridge.state()).toMatchObject({ number: "1/POS1/1", totalCents: 12500 });
  await expect(request(sampleInvoice())).rejects.toThrow("Prozor za fiskalizaciju već je otvoren.");
  await unsent.window.close();
  expect(await unsent.result).toBe(null);

  const { bridge, result } = await open(sampleInvoice({ id: "račun" }));
  await expect(bridge.premise("POS 2")).rejects.toThrow("Provjeri oznaku prostora.");
  expect((await bridge.premise("POS2")).number).toBe("1/POS2/1");
  // Sent together, the second request meets the first still under way and is turned down, so one
  // press too many can't send the invoice twice.
  const answers = await Promise.all([bridge.send(), bridge.send()]);
  expect(answers).toMatchObject([{ ok: true }, { message: "Slanje računa već traje." }]);
  const [{ jir, zki }] = service.accepted;
  const document = stored("1-POS2-1.json");
  expect(document).toMatchObject({
    id: "račun",
    number: "1/POS2/1",
    status: "issued",
    vatCents: 2500,
    fiscalization: { jir, zki },
  });
  // The result is there without closing the window, since a successful send delivers it at once.
  expect(await result).toEqual({ ...document.fiscalization, document });

  // A further send in the same window answers with the receipt it has and makes no new request.
  expect(await bridge.send()).toMatchObject({ ok: true, receipt: { jir } });
  expect(service.accepted).toHaveLength(1);
});

test.each<[Mishap, string]>([
  ["silent", "Porezna nije odgovorila."],
  ["dropBefore", "Provjeri internetsku vezu i ponovi slanje istog računa. (ECONNRESET)"],
  ["dropAfter", "Provjeri internetsku vezu"],
  ["dropMidway", "Provjeri internetsku vezu"],
  ["soapFault", "Nije primljen jednoznačan odgovor"],
  ["refusal", "Porezna: s013Račun sadrži greške."],
  ["forgedSigner", "nije važeći produkcijski certifikat"],
  ["forgedJir", "Potpis odgovora nije valjan."],
  ["replay", "Odgovor ne pripada poslanom zahtjevu."],
  ["endless", "Prevelik odgovor."],
])(
  "after the mishap %s the invoice is pending, and a repeat finishes it",
  async (mishap, message) => {
    // Takes number 1, so the invoice under test is number 2 and the accepted requests are looked
    // at from the second on.
    await issue();
    service.next.push(mishap);
    if (mishap === "silent") host.settings.idleSeconds = 0.5;
    const { bridge, window, result } = await open();
    expect(await bridge.send()).toEqual({ ok: false, message: expect.stringContaining(message) });
    // The number is reserved by now and belongs to its premise, so the premise is fixed.
    await expect(bridge.premise("POS2")).rejects.toThrow("nije moguće mijenjati");
    await window.close();
    const pending = stored("2-POS1-1.json");
    expect(pending.status).toBe("pending");
    expect(await result).toEqual({ pending: true, document: pending });
    // The failed request may have reached the authority, as with "dropAfter", so a repeat with
    // another buyer is refused.
    const changed = await open({ ...pending, customerName: "Iva" });
    await expect(changed.bridge.state()).rejects.toThrow("Podaci se razlikuju");
    await changed.window.close();

    host.settings.idleSeconds = 25;
    service.next.length = 0; // on a busy computer the time can run out before the request arrives
    expect(await issue(pending)).toMatchObject({ ok: true, receipt: { number: "2/POS1/1" } });
    const attempts = service.accepted.slice(1);
    // The code must be the same over all attempts, and the last one carries the original time of
    // issue; otherwise the repeat would count as a new receipt.
    expect(new Set(attempts.map(({ zki }) => zki)).size).toBe(1);
    expect(attempts.at(-1)).toMatchObject({
      isRepeat: true,
      issuedAt: pending.fiscalReservation.issuedAt,
    });
    // An issued invoice has a receipt in place of a reservation: `numberedDocument` strips the
    // reservation and `issuedDocument` adds none.
    expect(stored("2-POS1-1.json").fiscalReservation).toBeUndefined();
  },
);

test("a server of another authority gets no request", async () => {
  // The demo server's certificate fails the check during the TLS handshake, before an invoice
  // could be sent.
  host.settings.production.endpoint = tax.demo.service.endpoint;
  expect(await issue()).toMatchObject({
    message: expect.stringContaining("(UNABLE_TO_VERIFY_LEAF_SIGNATURE)"),
  });
});

test("invoice 1 of a second year leaves invoice 1 of the first year whole", async () => {
  await issue();
  const first = stored();
  const nextYear = Number(first.issueDate.slice(0, 4)) + 1;
  // Called without fake timers, this changes the date and leaves real timers running, which the
  // connection needs.
  vi.setSystemTime(`${nextYear}-01-02T10:00:00Z`);
  expect(await issue()).toMatchObject({ ok: true, receipt: { number: "1/POS1/1" } });
  expect(stored()).toEqual(first);
  // The numbering starts again at 1 and the plain file name is taken, so the second invoice's file
  // has the year at its end.
  expect(stored(`1-POS1-1-${nextYear}.json`).status).toBe("issued");
});

test("a number that was reserved just before a stop comes back as a pending invoice", async () => {
  const { folders } = host.shell;
  for (const fiscalDraftId of ["a", "e-invoice:b"]) {
    const source = sampleInvoice({ fiscalDraftId });
    // Reserving and going no further leaves what a stop at this point would leave: a ledger entry
    // without an invoice file.
    reserve(ledgerDirectory(folders), await normalizeDraft(source), source, new Date());
  }
  recoverInvoices(folders);
  // The prefix of the ledger's id decides the status and is cut off, so "e-invoice:b" comes back
  // as invoice "b".
  expect(stored("2-POS1-1.json")).toMatchObject({ id: "b", status: "e-invoice-pending" });
  const pending = stored();
  expect(pending).toMatchObject({ id: "a", status: "pending", customerName: "Ana Kovač" });

  // No send was begun, so the buyer may still change, unlike after a failed send. The premise is
  // already reserved, and "POS9" is ignored.
  expect(await issue({ ...pending, premise: "POS9", customerName: "Iva" })).toMatchObject({
    receipt: { number: "1/POS1/1" },
  });
  expect(stored()).toMatchObject({ premise: "POS1", customerName: "Iva", status: "issued" });
});

test("a saved draft leaves no file behind that the numbering would count", async () => {
  const draft = sampleInvoice({ id: "a", number: "7/WEB1/1" });
  atomic(join(invoices, "7-WEB1-1.json"), draft);
  expect(await issue(draft)).toMatchObject({ receipt: { number: "1/POS1/1" } });
  // The draft's file with number 7 must be gone by now; if it still counted, this invoice would
  // get 8.
  const next = await issue(sampleInvoice({ premise: "WEB1" }));
  expect(next).toMatchObject({ receipt: { number: "1/WEB1/1" } });
});

test.each(["draft", "unsent invoice"])(
  "a correction of a saved %s stops a window that was opened before it",
  async (kind) => {
    const { folders } = host.shell;
    const draft = sampleInvoice({ id: "a", fiscalDraftId: "a" });
    // Reserving and recovering gives the invoice a number and a stored file without a send,
    // whereas the plain draft has neither yet.
    if (kind !== "draft") {
      reserve(ledgerDirectory(folders), await normalizeDraft(draft), draft, new Date());
      recoverInvoices(folders);
    }
    const earlier = kind === "draft" ? draft : stored();
    const save = (customerName: string) => {
      const data = JSON.stringify({ ...earlier, customerName });
      const fileName = documentFileName(earlier);
      return saveFile.handle({ category: "invoices", fileName, data }, host);
    };
    save("Iva");
    const { bridge, window } = await open({ ...earlier, customerName: "Iva" });
    // The window has to take in the buyer "Iva" before the second save, so that its send meets a
    // newer text than the one it showed.
    await bridge.state();
    save("Marko");
    expect(await bridge.send()).toMatchObject({
      message: expect.stringContaining("Zatvori ovaj prozor"),
    });
    await window.close();
    expect(service.accepted).toEqual([]);
    expect(await issue({ ...earlier, customerName: "Marko" })).toMatchObject({ ok: true });
    expect(stored()).toMatchObject({ customerName: "Marko", status: "issued" });
  },
);

test("a draft that was saved under the number it then reserved comes back as pending too", async () => {
  const { folders } = host.shell;
  const draft = sampleInvoice({ id: "a", number: "1/POS1/1" });
  // The file under the reserved number has the same id as the entry, so recovery replaces it and
  // doesn't take it for another invoice's.
  atomic(join(invoices, "1-POS1-1.json"), draft);
  reserve(ledgerDirectory(folders), await normalizeDraft(draft), draft, new Date());
  recoverInvoices(folders);
  expect(stored().status).toBe("pending");
});

test("nothing is sent for an e-invoice, over another invoice's file, or without a certificate", async () => {
  const eInvoice = sampleInvoice({ status: "e-invoice-pending" });
  await expect(request(eInvoice)).rejects.toThrow("već je obrađen");
  // This file has another id, so number 1 counts as taken and the send stops before a request.
  atomic(join(invoices, "1-POS1-1.json"), { id: "drugi" });
  expect(await issue()).toMatchObject({ message: expect.stringContaining("Broj već postoji") });

  // Without a certificate the window still opens and lets the premise be changed, showing the
  // error beside it; the send is what fails.
  rmSync(certificatePath(issuerOib, host));
  const { bridge } = await open();
  const certificateError = "U postavkama učitaj produkcijski certifikat.";
  expect(await bridge.send()).toEqual({ ok: false, message: certificateError });
  expect(await bridge.premise("POS2")).toMatchObject({ certificate: "", certificateError });
  expect(service.accepted).toEqual([]);
});

test("the window answers only its own page, and only while it is open", async () => {
  const { window, sender, bridge } = await open();
  const refusal = "Nedopušten izvor fiskalizacije.";
  const other = await host.shell.openWindow(window.options);
  // Each wrong sender differs from the real one in a single property, so the window, the frame and
  // the address are shown to be checked separately.
  for (const wrong of [{ window: other }, { mainFrame: false }, { url: "https://example.com" }]) {
    const channel = "veltrano:fiscal-production-send";
    const answer = window.options.bridge?.handle(channel, [], { ...sender, ...wrong });
    await expect(answer).rejects.toThrow(refusal);
  }
  await window.close();
  await expect(bridge.send()).rejects.toThrow(refusal);
});

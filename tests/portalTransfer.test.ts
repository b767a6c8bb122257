/*
 * Plays the whole transfer of an invoice to the e-invoice portal against a portal started by the
 * test, with a real browser in between. openHost() ties the parts together: the shell opens
 * windows that log in by themselves, records each warning and answers it with the next remedy. The
 * tests set up what the portal shows or refuses, call transfer() and compare three things: its
 * result, the stored document, and how often the portal saved and sent. The main rule under test
 * is that no repeat saves or sends an invoice twice.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { build } from "vite";
import { afterAll, expect, onTestFinished, test, vi } from "vitest";
import { storageRoot } from "../desktop/documentFolders";
import type { SourceInvoice } from "../desktop/fiscal/invoiceAmounts";
import { ledgerIn } from "../desktop/fiscal/ledger/ledgerFiles";
import { normalizeDraft } from "../desktop/fiscal/ledger/normalizeDraft";
import { reserve } from "../desktop/fiscal/ledger/reserve";
import { invoicesFolder } from "../desktop/fiscal/ledger/savedInvoices";
import { storeCorrection } from "../desktop/fiscal/ledger/storeCorrection";
import { localDay } from "../desktop/fiscal/localDate";
import { createBrowserShell } from "../desktop/platform/browserShell";
import { createFakeShell } from "../desktop/platform/fakeShell";
import type { Shell } from "../desktop/platform/shell";
import { findOrInstallBrowser } from "../scripts/setup/browser.mjs";
import { sampleEInvoice } from "./einvoice/sampleEInvoice";
import { confirmedState, logIn, startPortal } from "./einvoice/startPortal";
import { trustAnyCertificate } from "./program/trustAnyCertificate";
import { oibs, sampleBusiness } from "./samples/sampleDocuments";

// The portal's routines travel as text, which a bundler could break: so this tests the built host.
const root = join(import.meta.dirname, "..");
mkdirSync(join(root, "dist"), { recursive: true });
/**
 * A folder of its own for each run, so runs side by side do not mix. As it lies under the root, a
 * package import left in the built files still finds the root's node_modules.
 */
const outDir = mkdtempSync(join(root, "dist", "test-host-"));
afterAll(() => rmSync(outDir, { recursive: true }));
await build({
  configFile: join(root, "vite.desktop.config.ts"),
  logLevel: "error",
  build: { outDir },
});
/**
 * The built name goes on after this start, so the file has to be looked up.
 */
const chunk = readdirSync(join(outDir, "assets")).find((name) =>
  name.startsWith("openMicroInvoice"),
);
/**
 * The type comes from the source, while the code that runs is the built one.
 */
const { openMicroInvoice }: typeof import("../desktop/einvoice/portal/openMicroInvoice") =
  await import(join(outDir, "assets", chunk!));

// Shortens the host's pauses between look-ups.
vi.mock("node:timers/promises", () => ({
  // The inner call is the global timer, not this mock, and waits 100 ms whatever delay was asked
  // for. Vitest moves vi.mock to the top, so it is in force before the import above.
  setTimeout: () => new Promise((resume) => setTimeout(resume, 100)),
}));

/**
 * Turns the day into the portal's form: 2026-03-05 is split, reversed and joined to 05.03.2026.
 * with a dot at the end.
 */
const today = `${localDay(new Date()).split("-").reverse().join(".")}.`;
const notSent = "\nDokument nije automatski spremljen ni poslan.";
const neverAgain = "\nProvjeri isti dokument u Izlaznim eRačunima. VT ga neće ponovno poslati.";
const lumpSumInvoice = (change: SourceInvoice = {}) =>
  sampleEInvoice({ business: sampleBusiness, ...change });

async function openHost() {
  const portal = await startPortal();
  const { folders, close } = createFakeShell();
  const browser = createBrowserShell({
    browser: findOrInstallBrowser(root),
    folders,
    headless: true,
  });
  // The browser goes first, as it works in the folders that belong to the fake shell.
  onTestFinished(() => browser.close().then(close));
  /** The details of the warning boxes so far. */
  const warnings: string[] = [];
  /** Before each "Ponovi prijenos" the user does one of these; when none is left, "Zatvori" is pressed. */
  const remedies: (() => unknown)[] = [];
  const shell: Shell = {
    ...browser,
    async openWindow(options) {
      // The window starts blank, whatever address the host asked for, so that the certificate
      // handling is set up before the portal is loaded.
      const opened = await browser.openWindow({ ...options, url: "about:blank" });
      await trustAnyCertificate(opened.page);
      // Not awaited: the host gets its window back while the login is still under way.
      void logIn(opened.page);
      return opened;
    },
    async askButton({ detail, buttons }) {
      warnings.push(detail);
      // The warning is noted first, then the remedy runs to its end, and only then is the button
      // pressed, so the repeat already meets the changed portal. With one remedy and two warnings,
      // the first is repeated and the second closed.
      const remedy = remedies.shift();
      await remedy?.();
      return buttons.indexOf(remedy ? "Ponovi prijenos" : "Zatvori");
    },
  };
  const host = { shell, pageUrl: "http://127.0.0.1/", configuration: () => portal.configuration };
  return {
    portal,
    warnings,
    remedies,
    documents: storageRoot(folders),
    transfer: (draft: SourceInvoice) =>
      openMicroInvoice({ parent: null, draft, storageRoot: storageRoot(folders) }, host),
    /** What an older copy of the documents lacks, apart from the invoice's file. */
    loseJournals() {
      // Without `force` a missing folder throws, so this can only follow a transfer that has
      // written the journals.
      rmSync(join(storageRoot(folders), "Fiskalizacija"), { recursive: true });
      rmSync(join(invoicesFolder(folders), "eRačuni"), { recursive: true });
    },
    // Read from disk at each call, and only for invoice 1/POS1/1, the number the tests here
    // expect.
    stored: () => JSON.parse(readFileSync(join(invoicesFolder(folders), "1-POS1-1.json"), "utf8")),
    profiles: () => readdirSync(join(folders.program, "temporary-profiles")),
  };
}

test("an invoice is typed in, sent and stored with its copies, whatever last year's list shows", async () => {
  const { portal, transfer, stored, warnings, profiles } = await openHost();
  portal.look = "menus";
  portal.failing.add("fetch");
  // Neither entry is this invoice: the first has its number but an earlier year, the second is
  // from today but only contains the number as a part of 11/POS1/1. A look-up by number alone or
  // by partial text would stop here.
  portal.documents.push(
    { id: "1/POS1/1", issueDate: "02.01.2019.", state: "Odbijen" },
    { id: "11/POS1/1", issueDate: today, state: confirmedState },
  );
  const result = await transfer(lumpSumInvoice({ serviceDate: "2026-03-05" }));

  expect(warnings).toEqual([]);
  expect(result).toEqual({ issued: true, document: stored() });
  // The two listed entries take places 0 and 1, so the new document is the third.
  expect(portal.documents[2]).toMatchObject({
    buyerOib: oibs.buyer,
    procesDokumenta: "P1 – Isporuke",
    tipDokumenta: "Komercijalni račun",
    id: "1/POS1/1",
    issueDate: today,
    delivery: "05.03.2026.",
    lines: [
      { name: "Kuhinja", quantity: "1", grossPrice: "1154,57", kpd: "31.00.20" },
      { name: "Polica", quantity: "1", grossPrice: "80,00", kpd: "31.00.99" },
    ],
    iban: "HR12 1001 0051 8630 0016 0",
  });
  const { status, eInvoice } = stored();
  expect(status).toBe("issued");
  expect(readFileSync(eInvoice.xml, "utf8")).toMatch("<ubl:Invoice");
  expect(readFileSync(eInvoice.pdf, "utf8")).toMatch("%PDF-");
  // Polled, because the browser's temporary profile may disappear a moment after the result is
  // there.
  await expect.poll(profiles).toEqual([]);
});

test("after a failure at each step, „Ponovi prijenos” finishes an invoice that is saved once", async () => {
  const { portal, transfer, warnings, remedies } = await openHost();
  portal.taxpayer = oibs.other;
  portal.failing = new Set(["form", "send", "xml", "pdf"]);
  const nothing = () => {};
  // Gives back a function, because the document it changes is not in the list until the invoice
  // has been saved.
  const setState = (state: string) => () => Object.assign(portal.documents[0], { state });
  // One remedy for each expected warning, in the same order: taxpayer, number already used, form,
  // sending, error state, XML copy, PDF copy. The first also adds a draft with the same number,
  // which causes the second warning, and the next one removes it. From then on place 0 is free for
  // the invoice itself. The empty ones suffice where the portal fails a single time.
  remedies.push(
    () => {
      portal.taxpayer = oibs.issuer;
      portal.documents.push({ id: "1/POS1/1", issueDate: today, state: "Nacrt" });
    },
    () => portal.documents.pop(),
    nothing,
    setState("Greška fiskalizacije"),
    setState(confirmedState),
    nothing,
    nothing,
  );
  // The paid sum covers the whole invoice, 1154,57 + 80,00 = 1234,57, which is why the note speaks
  // of full payment.
  const payment = { paymentStatus: "paid", paidCents: 123_457, paymentDate: "2026-03-06" } as const;
  const draft = lumpSumInvoice({ paymentMethod: "K", cardSuffix: "0042", ...payment });

  expect(await transfer(draft)).toMatchObject({ issued: true, document: { number: "1/POS1/1" } });
  expect(warnings).toEqual([
    `Portal ne prikazuje očekivanog poreznog obveznika.${notSent}`,
    `Isti broj već postoji među izlaznim eRačunima. Provjeri postojeći dokument.${notSent}`,
    `Ovaj prijenos podržava račune izdavatelja izvan sustava PDV-a.${notSent}`,
    `Portal nije potvrdio slanje. Provjeri status istog računa u Izlaznim eRačunima.${neverAgain}`,
    `Portal je označio grešku izdavanja.${neverAgain}`,
    `Portal nije vratio očekivanu kopiju računa.${neverAgain}`,
    `Portal nije vratio očekivanu kopiju računa.${neverAgain}`,
  ]);
  // Four of the seven warnings came after the save, and none of the repeats saved again.
  expect(portal.saves).toBe(1);
  expect(portal.documents[0]).toMatchObject({
    "legalMonetaryTotal.prepaidAmount": "1234,57",
    card: "0042",
    note: "Plaćeno u cijelosti 06.03.2026.",
  });
});

test("an invoice that is not fiscalised stays pending, and is only looked up, also without its journals", async () => {
  const { portal, transfer, stored, warnings, loseJournals } = await openHost();
  portal.stateAfterSending = "Isporučen · Nije fiskaliziran";
  const first = await transfer(lumpSumInvoice());
  const pending = stored();
  // Pending comes back as canceled too, but with the document, unlike an invoice that was never
  // saved at the portal.
  expect(first).toEqual({ canceled: true, pending: true, document: pending });
  expect(pending.status).toBe("e-invoice-pending");
  expect(warnings).toEqual([expect.stringMatching(/^Slanje ili fiskalizacija još nisu potvrđeni/)]);

  // A pending invoice may only be taken up again with the same data; another process code is
  // refused before anything reaches the portal.
  await expect(transfer({ ...pending, processCode: "P5" })).rejects.toThrow("s drugim podacima");
  loseJournals();
  // With the journals deleted, the refusal has to come from what is left, such as the invoice's
  // own file.
  await expect(transfer({ ...pending, processCode: "P5" })).rejects.toThrow("s drugim podacima");
  portal.documents[0].state = "Naplaćen · Fiskaliziran";
  expect(await transfer(pending)).toMatchObject({ issued: true, document: { id: pending.id } });
  // Four calls of transfer, yet one save and one sending: the later ones could only look the
  // invoice up.
  expect([portal.saves, portal.sends]).toEqual([1, 1]);
});

type OpenHost = Awaited<ReturnType<typeof openHost>>;

// Each case pairs the words for the title with a change made behind the open window. The second
// reads the stored invoice, so the draft must already be on disk before anything is sent.
test.each<[string, (draft: SourceInvoice, host: OpenHost) => unknown]>([
  [
    "issued as a receipt",
    async (draft, { documents }) =>
      reserve(ledgerIn(documents), await normalizeDraft(draft), draft, new Date()),
  ],
  [
    "corrected",
    (_draft, { documents, stored }) =>
      storeCorrection(documents, { ...stored(), customerName: "Iva" }),
  ],
])("an invoice that is %s while the window is open is not sent", async (_name, change) => {
  const host = await openHost();
  const { portal, transfer, warnings, remedies } = host;
  // The wrong taxpayer is there only to cause a first warning, the moment in which the remedy can
  // change the invoice. The repeat then meets the change, and as no remedy is left, the second
  // warning is closed.
  portal.taxpayer = oibs.other;
  const draft = lumpSumInvoice();
  remedies.push(async () => {
    portal.taxpayer = oibs.issuer;
    await change(draft, host);
  });
  expect(await transfer(draft)).toEqual({ canceled: true, pending: false });
  expect(warnings[1]).toMatch("Račun je u međuvremenu promijenjen ili izdan.");
  expect(portal.saves).toBe(0);
});

test("after a refused save the user is told to send by hand, and the repeat finishes", async () => {
  const { portal, transfer, warnings, remedies } = await openHost();
  portal.failing.add("save");
  // The first repeat finds no document and leads to the advice to type it in by hand. The second
  // remedy plays the user who has done so, and the next look-up finds the confirmed invoice.
  remedies.push(
    () => {},
    () => portal.documents.push({ id: "1/POS1/1", issueDate: today, state: confirmedState }),
  );
  expect(await transfer(lumpSumInvoice({ paymentMethod: "G" }))).toMatchObject({ issued: true });
  expect(warnings).toEqual([
    `Portal nije potvrdio spremanje dokumenta.${neverAgain}`,
    expect.stringMatching(/1\/POS1\/1 prekinut je prije potvrde slanja\.\n.*unesi ga ondje ručno/),
  ]);
  // The invoice counts as issued although the transfer itself neither saved nor sent anything.
  expect([portal.saves, portal.sends]).toEqual([0, 0]);
});

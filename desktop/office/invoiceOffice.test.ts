/*
 * Tests the import of invoices and the ZIP export for the accountant on real files below a fake
 * shell's folders. Some tests call the functions directly; others go through the channel handlers,
 * which also read the settings and ask where to save. Helpers write stored invoices, import
 * samples and unpack the result, each with defaults that a test overrides to isolate one rule.
 * Every test starts with a new shell and its own storage root.
 */
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { strFromU8, unzipSync } from "fflate";
import { afterEach, beforeEach, expect, test } from "vitest";
import { runTool } from "../../tests/fiscal/officialFiles";
import { issuerOib, otherOib } from "../../tests/fiscal/sampleInvoice";
import { sampleUbl } from "../../tests/samples/sampleUbl";
import type { Host } from "../channel";
import { exportInvoicesForAccounting, listIncomingInvoices } from "../channels/invoiceOffice";
import { storageRoot } from "../documentFolders";
import { writeWhole } from "../files";
import { atomic } from "../fiscal/durableFiles";
import { claimArchive } from "../fiscal/ledger/invoiceFile";
import { folderFor, ledgerIn, receiptFile } from "../fiscal/ledger/ledgerFiles";
import { sha256 } from "../fiscal/sha256";
import { createFakeShell, type FakeShell } from "../platform/fakeShell";
import { writeProgramSettings } from "../programSettings";
import { exportInvoices } from "./exportInvoices";
import { importFolder, readImported, saveImported } from "./importedInvoices";

let shell: FakeShell;
let root: string;

beforeEach(() => {
  shell = createFakeShell();
  root = storageRoot(shell.folders);
});

afterEach(() => shell.close());

const pdf = { extension: "pdf", bytes: Buffer.from("%PDF-1.7") };
/**
 * The spaces around the partner and the decimal comma are deliberate: the import must trim the one
 * and parse the other.
 */
const typed = {
  number: "9/1/1",
  issueDate: "2026-03-05",
  partner: " Okov d.o.o. ",
  partnerOib: otherOib,
  total: "62,50",
};
/**
 * Carries the number that `storeInvoice` uses by default, so an outgoing import made from it
 * matches a stored invoice of that year.
 */
const outgoing = { supplierId: issuerOib, buyerId: otherOib, buyer: "Hotel", number: "1/POS1/1" };

const importXml = (change: Parameters<typeof sampleUbl>[0] = {}, direction = "in") =>
  saveImported(root, issuerOib, { extension: "xml", bytes: sampleUbl(change) }, {}, direction);
const importPdf = (change = {}, direction = "in") =>
  saveImported(root, issuerOib, pdf, { ...typed, ...change }, direction);

/**
 * Writes the file as the program would store it. There is no total: 100 and 25,00 in the lines
 * make the 125,00 expected in the table. A change to `undefined` removes the key, since JSON drops
 * it.
 */
function storeInvoice(name: string, change: object = {}) {
  const invoice = {
    id: name,
    number: "1/POS1/1",
    issueDate: "2026-03-07",
    issuerOib,
    customerName: "Hotel",
    customerOib: otherOib,
    lines: [{ unitPrice: "100" }, { unitPrice: "25,00" }],
    eInvoice: { status: "fiscalized" },
    ...change,
  };
  writeWhole(join(root, "Računi", `${name}.json`), JSON.stringify(invoice));
}

/**
 * Unpacks the ZIP and separates the table and the note from the invoice files. `rows` lacks the
 * table's heading.
 */
async function exported(from = "2026-03-01", to = "2026-03-31", includeIncoming = false) {
  const options = { includeIncoming, accountingModel: "doo" };
  const { bytes } = await exportInvoices(root, issuerOib, from, to, "synesis", options);
  const entries = Object.entries(unzipSync(bytes));
  const {
    "Pregled-racuna.csv": table,
    "Procitaj.txt": note,
    ...files
  } = Object.fromEntries(entries.map(([name, data]) => [name, Buffer.from(data).toString()]));
  return { table, rows: table.split("\r\n").slice(1), note, files };
}

test("an import keeps the source and its record, and the list is newest first", () => {
  // For a credit note the typed 50 + 12,5 = 62,50 turns negative in all three amounts, and " eur"
  // is trimmed and put in capitals.
  const record = importPdf({ type: "CreditNote", net: "50", vat: "12,5", currency: " eur" });
  const id = sha256(`["${otherOib}","9/1/1","2026","CreditNote"]`);
  const folder = join(root, "Ulazni računi", issuerOib, id);
  // Comparing entries instead of objects also fixes the order of the keys in the file.
  expect(Object.entries(JSON.parse(readFileSync(join(folder, "račun.json"), "utf8")))).toEqual(
    Object.entries({
      number: "9/1/1",
      issueDate: "2026-03-05",
      supplier: "Okov d.o.o.",
      supplierOib: otherOib,
      buyerOib: issuerOib,
      currency: "EUR",
      totalCents: -6250,
      netCents: -5000,
      vatCents: -1250,
      type: "CreditNote",
      id,
      extension: "pdf",
      direction: "in",
    }),
  );
  expect(readFileSync(join(folder, "izvor.pdf"))).toEqual(pdf.bytes);

  const newer = importXml();
  // Imitates an import that was killed halfway; the list must pass over it.
  mkdirSync(join(importFolder(root, issuerOib, "in"), ".uvoz-killed"));
  expect(readImported(root, issuerOib)).toEqual([newer, record]);
  writeFileSync(join(folder, "račun.json"), "{");
  expect(() => readImported(root, issuerOib)).toThrow("nije moguće pročitati");
});

test("a supplier's invoice and credit note may share a number; outgoing documents may not", () => {
  // Type, year and direction each set one of these four documents apart, so three land in the
  // incoming folder and one in the outgoing.
  importPdf();
  importPdf({ type: "CreditNote" });
  importPdf({ issueDate: "2025-03-05" });
  importPdf({}, "out");
  // The total is not part of the identity, so this is the first invoice again.
  expect(() => importPdf({ total: "1" })).toThrow("već postoji");
  // The type does not count for outgoing documents, so the credit note collides with the invoice.
  expect(() => importPdf({ type: "CreditNote" }, "out")).toThrow("već postoji");
  expect(readdirSync(importFolder(root, issuerOib, "in"))).toHaveLength(3);
});

/**
 * Returns a function, so that the import runs inside the test and not while the table of cases is
 * built.
 */
const importBytes = (extension: string, bytes: Uint8Array) => () =>
  saveImported(root, issuerOib, { extension, bytes }, typed, "in");

// Each case passes the checks before its own: one byte over the size limit, a text that would
// alter the path, 50 + 12,49 against a total of 62,50, a day that February lacks. An empty partner
// OIB fails as the supplier of an incoming invoice; for an outgoing one the partner is the buyer,
// whose OIB has its own message.
test.each([
  ["Odaberi smjer", () => importPdf({}, "")],
  ["najviše 20 MB", importBytes("pdf", new Uint8Array(20_000_001))],
  ["Odaberi XML ili PDF", importBytes("../pdf", pdf.bytes)],
  ["nije PDF", importBytes("pdf", sampleUbl())],
  ["OIB u XML-u", () => importXml({}, "out")],
  ["OIB u XML-u", () => importXml(outgoing)],
  ["Zbroj osnovice", () => importPdf({ net: "50", vat: "12,49" })],
  ["Provjeri broj i datum", () => importPdf({ issueDate: "2026-02-30" })],
  ["Provjeri broj i datum", () => importPdf({ partnerOib: "" })],
  ["Provjeri OIB kupca", () => importPdf({ partnerOib: "12" }, "out")],
])("a refused import writes nothing: %s", (message, attempt) => {
  expect(attempt).toThrow(message);
  // Not even the storage root exists, so the checks ran before any folder was made.
  expect(() => readdirSync(root)).toThrow("ENOENT");
});

test("the export holds the period's confirmed invoices of this issuer, and incoming ones on request", async () => {
  // A receipt fiscalised without an e-invoice; its confirmed amount of 5000 cents gives the 50,00
  // in the table, not the 125,00 of the lines.
  const fiscalised = { fiscalization: { amountCents: 5000 }, eInvoice: undefined };
  // Dated on the last day of the period, as the imported credit note is on the first, so both ends
  // are shown to belong to it.
  storeInvoice("a", { ...fiscalised, customerName: '=Ana "A"', issueDate: "2026-03-31" });
  // This record would qualify by its content, so it is the file name that keeps it out.
  storeInvoice("a-sigurnosna-1", fiscalised);
  storeInvoice("draft", { eInvoice: undefined });
  storeInvoice("april", { issueDate: "2026-04-01" });
  storeInvoice("other", { issuerOib: otherOib });
  const { id } = importXml({ type: "CreditNote" });

  const { table, note, files } = await exported("2026-03-07", "2026-03-31", true);
  // The apostrophe before "=Ana" stops a spreadsheet from reading the name as a formula, and
  // quotes inside a field are doubled. The credit note's amounts are negative, and the receipt
  // without a file gets a remark.
  expect(table.split("\r\n")).toEqual([
    '\ufeff"Smjer";"Broj";"Datum";"Partner";"OIB partnera";"Osnovica";"PDV";"Ukupno";"Valuta";"Vrsta";"Datoteke";"Napomena"',
    `"Ulazni";"77/P1/1";"2026-03-07";"Drvo d.o.o.";"${otherOib}";"-100,00";"-25,00";"-125,00";"EUR";"Odobrenje";"ulazni/${id}.xml";""`,
    `"Izlazni";"1/POS1/1";"2026-03-31";"'=Ana ""A""";"${otherOib}";"";"";"50,00";"EUR";"Račun";"";"Službena kopija nije spremljena u VT-u"`,
  ]);
  expect(files).toEqual({ [`ulazni/${id}.xml`]: sampleUbl({ type: "CreditNote" }).toString() });
  expect(note).toMatch(/^Synesis – uvoz izvornog eRačuna\nXML datoteke.*eIRA\.\n$/);
  // Without the request for incoming invoices only the receipt remains.
  expect((await exported()).rows).toHaveLength(1);
});

test("one number in two years gets each year's own copies; the record's paths come first", async () => {
  // Each file contains its own date and type, so the contents below reveal which year's archive
  // they came from.
  for (const issueDate of ["2025-03-07", "2026-03-07"]) {
    const archive = claimArchive(join(root, "Računi"), issuerOib, "1/POS1/1", issueDate);
    for (const type of ["xml", "pdf"]) writeWhole(join(archive, `račun.${type}`), issueDate + type);
  }
  // One recorded path lies inside the storage root, the other next to it. The first must be used;
  // the second must be passed over for the archive's PDF.
  const [recorded, secret] = [join(root, "Računi", "kopija.xml"), join(root, "..", "tajna.pdf")];
  writeWhole(recorded, "recorded");
  writeWhole(secret, "secret");
  storeInvoice("old", { issueDate: "2025-03-07" });
  storeInvoice("new", { eInvoice: { status: "fiscalized", xml: recorded, pdf: secret } });

  const { files, rows } = await exported("2025-01-01", "2026-12-31");
  const [old, recent] = ["2025-03-07", "2026-03-07"].map(
    (day) => `izlazni/${sha256(`["1/POS1/1","${day}","${issuerOib}"]`)}`,
  );
  expect(files).toEqual({
    [`${old}.xml`]: "2025-03-07xml",
    [`${old}.pdf`]: "2025-03-07pdf",
    [`${recent}.xml`]: "recorded",
    [`${recent}.pdf`]: "2026-03-07pdf",
  });
  expect(rows[0]).toContain(`"125,00";"EUR";"Račun";"${recent}.xml | ${recent}.pdf";""`);
});

test("an imported copy stands for the program's invoice, unless they differ", async () => {
  const { id } = importXml(outgoing, "out");
  storeInvoice("a", { totalCents: 12500 });
  const { rows, files } = await exported();
  // The one file bears the imported document's id, so the copy took the place of the stored
  // invoice and was not added beside it.
  expect([rows.length, ...Object.keys(files)]).toEqual([1, `izlazni/${id}.xml`]);

  // Each change upsets one comparison: one cent in the total, the day, the buyer. The other day is
  // still in 2026, so the two keep the same key and are compared at all.
  for (const change of [{ totalCents: 12501 }, { issueDate: "2026-03-08" }, { customerOib: "1" }]) {
    storeInvoice("a", change);
    await expect(exported()).rejects.toThrow("Račun 1/POS1/1 u VT-u i uvezena kopija");
  }
  // A damaged file stops the export although the imported copy is intact.
  writeFileSync(join(root, "Računi", "a.json"), "{");
  await expect(exported()).rejects.toThrow("„a.json” nije moguće pročitati");
});

const period = {
  from: "2026-03-01",
  to: "2026-03-31",
  profile: "minimax",
  includeIncoming: true,
  issued: [],
};

/**
 * Goes through the channel as the page does, with the business taken from the settings. The spaces
 * around the OIB must not prevent a match with the stored invoices.
 */
function askExport(accountingModel: string, change = {}) {
  writeProgramSettings(shell.folders, { business: { oib: ` ${issuerOib} `, accountingModel } });
  return exportInvoicesForAccounting.handle({ ...period, ...change }, { shell } as unknown as Host);
}

test("a refused export shows no dialog", async () => {
  // No settings have been written yet, so the business has no OIB.
  await expect(
    listIncomingInvoices.handle(undefined, { shell } as unknown as Host),
  ).rejects.toThrow("U Postavkama upiši OIB");
  await expect(askExport("pausal")).rejects.toThrow("Za paušalni obrt koristi KPR i PO-SD.");
  await expect(askExport("")).rejects.toThrow("odaberi oblik poslovanja");
  await expect(askExport("doo", { to: "2026-02-28" })).rejects.toThrow("ispravno razdoblje");
  // Every object inherits `toString`, so a careless lookup would accept it as a profile.
  await expect(askExport("doo", { profile: "toString" })).rejects.toThrow("ispravno razdoblje");
  await expect(askExport("doo")).rejects.toThrow("nema računa");
  // Each refusal, even that of an empty period, comes before the user is asked for a file name.
  expect(shell.questions).toEqual([]);
});

test("an export counts the period's pending invoices that it leaves out", async () => {
  // Both kinds of pending status count. The April invoice, the other issuer's and the draft
  // without a status do not, which leaves 2.
  const pending = { eInvoice: undefined, status: "e-invoice-pending" };
  storeInvoice("e-invoice", { ...pending, number: "2/POS1/1" });
  storeInvoice("receipt", { ...pending, number: "3/POS1/1", status: "pending" });
  storeInvoice("april", { ...pending, number: "4/POS1/1", issueDate: "2026-04-01" });
  storeInvoice("foreign", { ...pending, number: "5/POS1/1", issuerOib: otherOib });
  storeInvoice("draft", { ...pending, number: "R-2026-1", status: undefined });
  await expect(askExport("doo")).rejects.toThrow(/nema računa.*čekaju potvrdu: 2\./);

  // This pending invoice has an imported copy, so it raises the count of exported invoices to 1
  // and leaves the pending ones at 2.
  storeInvoice("imported", pending);
  importXml(outgoing, "out");
  shell.answers.push(join(root, "ožujak.zip"));
  expect(await askExport("doo")).toMatchObject({ count: 1, pendingCount: 2 });
});

test("an export names the issued invoices whose file or official copy is lost", async () => {
  const lost = (id: string, number: string, change = {}) => ({
    ...{ id, number, issuerOib, issueDate: "2026-03-07" },
    ...change,
  });
  // Has a file of its own but no XML or PDF, so it is exported, not lost, and named as copyless.
  storeInvoice("a");
  importXml({ ...outgoing, number: "4/POS1/1" }, "out");
  // Only "b" is really lost: "a" has its file, "c" lies outside the period and "e" belongs to
  // another issuer.
  const issued = [
    lost("a", "1/POS1/1"),
    lost("b", "2/POS1/1"),
    lost("c", "3/POS1/1", { issueDate: "2026-04-01" }),
    lost("d", "4/POS1/1"), // its imported copy stands for it
    lost("e", "5/POS1/1", { issuerOib: otherOib }),
  ];
  // Known from the ledger alone and absent from the page's list, so it shows that both sources are
  // consulted.
  const receipt = { ...lost("", "6/POS1/1"), documentId: "f", operatorOib: issuerOib };
  atomic(receiptFile(folderFor(ledgerIn(root), "f")), receipt);
  writeWhole(receiptFile(folderFor(ledgerIn(root), "a")), "{"); // the invoice's own file has a copy
  shell.answers.push(join(root, "ožujak.zip"));
  const outcome = await askExport("doo", { issued });
  // The two exported are "a" and the imported 4/POS1/1. Lost numbers from the ledger precede those
  // from the page's list.
  expect(outcome).toMatchObject({
    count: 2,
    lostNumbers: ["6/POS1/1", "2/POS1/1"],
    copylessNumbers: ["1/POS1/1"],
  });
});

test("the saved export opens in another ZIP reader", async (context) => {
  const { id } = importPdf();
  // Without a queued answer the save dialog counts as cancelled; the same request succeeds once a
  // path is queued.
  expect(await askExport("dobit")).toEqual({ canceled: true });
  const path = join(root, "ožujak.zip");
  shell.answers.push(path);
  // `toEqual` rejects additional keys, so the ZIP's bytes must not be sent back to the page.
  expect(await askExport("dobit")).toEqual({
    count: 1,
    pendingCount: 0,
    lostNumbers: [],
    copylessNumbers: [],
    path,
  });
  // An independent program must be able to read the entry, because the archive is assembled from
  // precompressed data.
  expect(strFromU8(runTool(context, ["unzip", "-p", path, `ulazni/${id}.pdf`]))).toBe("%PDF-1.7");
});

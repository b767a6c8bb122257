/*
 * Collects one business's invoices of a period, from the program's own files and from imported
 * copies, and packs them into a ZIP with an overview table and a note. Outgoing imports are first
 * indexed by year and number. The walk over the program's files matches each fiscalised invoice
 * against that index, and what remains of the index is added at the end. Pending invoices, lost
 * files and e-invoices without a copy are gathered on the way; they are returned with the archive
 * or worded into the error when no invoice is found.
 */
import { existsSync } from "node:fs";
import { readFile } from "node:fs/promises";
import { join, resolve, sep } from "node:path";
import { isCalendarDay } from "../../page/sales/invoiceRules/isCalendarDay";
import {
  type ExportGaps,
  gapsNote,
  isFiscalisedFor,
  isPendingFor,
  issuedTotalCents,
  storedTotalCents,
} from "../../page/sales/issuedInvoices";
import type {
  Direction,
  ExportProfile,
  ImportedInvoice,
} from "../../page/sales/office/officeRecords";
import type { InvoiceRecord } from "../../page/sales/salesRecords";
import { issueStage } from "../../page/sales/storedDocuments";
import { copiesIn } from "../einvoice/eInvoiceFiles";
import { documentNames } from "../files";
import { archiveTarget, type InvoiceIdentity } from "../fiscal/ledger/invoiceFile";
import { lostInLedger, storedInvoices } from "../fiscal/ledger/lostInvoices";
import { invoicesIn, readSavedInvoice } from "../fiscal/ledger/savedInvoices";
import { parseWithoutLogos } from "../fiscal/parseWithoutLogos";
import { sha256 } from "../fiscal/sha256";
import { createZip } from "./createZip";
import { readImported, sourceFile } from "./importedInvoices";
import { type ExportRow, overviewTable } from "./overviewTable";

/** A lump-sum trade has its annual forms instead. */
const supportedModels: readonly string[] = ["dohodak", "dobit", "doo", "jdoo"];

const profileLines = {
  minimax: "Minimax – Pretinac za dokumente",
  pantheon: "PANTHEON – dokumentacija za obradu XML računa",
  synesis: "Synesis – uvoz izvornog eRačuna",
} satisfies Record<ExportProfile, string>;

const advice =
  "XML datoteke su izvorni eRačuni. U odgovarajući modul učitajte pojedine XML datoteke nakon raspakiravanja. PDF i pregledna tablica služe za evidenciju. Ovaj ZIP nije datoteka knjiženja ni eURA/eIRA.";

const entryFolders = { in: "ulazni", out: "izlazni" } satisfies Record<Direction, string>;

interface ExportOptions {
  includeIncoming?: boolean;
  accountingModel?: string;
  /** The issued invoices in the page's list, to name those whose file is lost. */
  issued?: readonly InvoiceIdentity[];
}

type DatedInvoice = InvoiceRecord & { issueDate: string; currency?: string };

/**
 * `Object.hasOwn` rather than `in`, because a name such as "toString" is inherited by every plain
 * object and would pass as a profile.
 */
const isProfile = (profile: string): profile is ExportProfile =>
  Object.hasOwn(profileLines, profile);

/** Numbers begin anew each year. */
const keyOf = ({ issueDate, number }: { issueDate: string; number: string }) =>
  `${issueDate.slice(0, 4)}/${number}`;

/** A period's invoices as one ZIP. Files are read one by one, so the host answers other requests meanwhile. */
export async function exportInvoices(
  root: string,
  oib: string,
  from: string,
  to: string,
  profile: string,
  options: ExportOptions = {},
): Promise<{ bytes: Uint8Array; count: number } & Required<ExportGaps>> {
  if (!isCalendarDay(from) || !isCalendarDay(to) || from > to || !isProfile(profile)) {
    throw new Error("Odaberi ispravno razdoblje i profil izvoza.");
  }
  checkAccountingModel(options.accountingModel ?? "");

  // Dates of the form YYYY-MM-DD sort as text in calendar order, so plain comparison works. Both
  // the first and the last day belong to the period.
  const isInPeriod = ({ issueDate }: { issueDate: string }) => issueDate >= from && issueDate <= to;
  const importedRows = (direction: Direction) =>
    readImported(root, oib, direction)
      .filter(isInPeriod)
      .map((invoice) => importedRow(root, oib, invoice));
  const importedOutgoing = new Map(importedRows("out").map((row) => [keyOf(row), row]));
  const rows = options.includeIncoming ? importedRows("in") : [];
  const importedKeys = new Set(importedOutgoing.keys());
  // Starts with all candidates from the ledger and the page's list; the loop below strikes out
  // those whose file turns up. The id as key makes an invoice known to both sources count once.
  // One with an imported copy is not lost, since the copy goes into the export.
  const lost = new Map(
    [...lostInLedger(root), ...(options.issued ?? [])]
      .filter(isInPeriod)
      .filter((invoice) => invoice.issuerOib === oib && !importedKeys.has(keyOf(invoice)))
      .map(({ id, number }) => [id, number]),
  );
  const copylessNumbers: string[] = [];
  let pendingCount = 0;
  for await (const invoice of invoicesOfPeriod(root, isInPeriod)) {
    const copy = importedOutgoing.get(keyOf(invoice));
    // An imported copy already brings the invoice into the export, so it does not count as left
    // out.
    if (!copy && isPendingFor(oib, invoice)) pendingCount++;
    // An invoice skipped here leaves its imported copy in the index, and the copy is exported
    // after the loop.
    if (!isFiscalisedFor(oib, invoice)) continue;
    lost.delete(invoice.id);
    if (copy) checkSameInvoice(invoice, copy);
    // Without this the copy would be added a second time after the loop.
    importedOutgoing.delete(keyOf(invoice));
    const row = copy ?? ownRow(root, oib, invoice);
    // Only an e-invoice is expected to have an official copy; a fiscalised receipt without files
    // is no gap.
    if (invoice.eInvoice && row.files.length === 0) copylessNumbers.push(invoice.number);
    rows.push(row);
  }
  rows.push(...importedOutgoing.values());
  const gaps = { pendingCount, lostNumbers: [...lost.values()], copylessNumbers };
  if (rows.length === 0) {
    throw new Error(`U odabranom razdoblju nema računa za odabrani izvoz.${gapsNote(gaps)}`);
  }
  return { bytes: await pack(rows, profile), count: rows.length, ...gaps };
}

function checkAccountingModel(model: string): void {
  if (model === "pausal") throw new Error("Za paušalni obrt koristi KPR i PO-SD.");
  if (!supportedModels.includes(model)) throw new Error("U Postavkama odaberi oblik poslovanja.");
}

/** A damaged file stops the export: without it the accountant would miss an invoice unawares. */
async function* invoicesOfPeriod(
  root: string,
  isInPeriod: (invoice: { issueDate: string }) => boolean,
): AsyncGenerator<DatedInvoice> {
  const folder = invoicesIn(root);
  const stored = storedInvoices(folder);
  const seen = new Set<string>();
  for (const name of documentNames(folder)) {
    const file = join(folder, name);
    const invoice = readSavedInvoice(file) ?? {};
    // A record without an id goes by its file name, so two such files are not taken for copies of
    // one invoice.
    const { id = name, issueDate } = invoice;
    // The host answers other requests between two files.
    await new Promise(setImmediate);
    if (typeof issueDate !== "string" || !isInPeriod({ issueDate })) continue;
    // A synchronised folder can hold a second, older copy of a file.
    if (seen.has(id) || issueStage(invoice) < issueStage(stored.get(id) ?? {})) continue;
    // Marked only here: an older copy skipped above must not block the further advanced one that
    // may come later in the folder.
    seen.add(id);
    yield (await readFile(file).then(parseWithoutLogos)) as DatedInvoice;
  }
}

/**
 * Number and year already agree through the key; this compares the rest. A missing stored total
 * counts as equal, and the buyers are compared only when both sides name one.
 */
function checkSameInvoice(invoice: DatedInvoice, copy: ExportRow): void {
  const buyerOib = invoice.customerOib?.trim();
  const isSame =
    invoice.issueDate === copy.issueDate &&
    (storedTotalCents(invoice) ?? copy.totalCents) === copy.totalCents &&
    (!buyerOib || !copy.buyerOib || buyerOib === copy.buyerOib);
  if (!isSame) {
    throw new Error(`Račun ${invoice.number} u VT-u i uvezena kopija imaju različite podatke.`);
  }
}

function importedRow(root: string, oib: string, invoice: ImportedInvoice): ExportRow {
  // The id and the extension were checked when the record was read, so neither can add a folder to
  // the entry's name.
  const entry = `${entryFolders[invoice.direction]}/${invoice.id}.${invoice.extension}`;
  return { ...invoice, files: [{ entry, path: sourceFile(root, oib, invoice) }] };
}

function ownRow(root: string, oib: string, invoice: DatedInvoice): ExportRow {
  const { number, issueDate, netCents, vatCents, eInvoice } = invoice;
  // Numbers such as 1/POS1/1 contain slashes, which would become folders in the ZIP; a hash avoids
  // that. The date in it keeps the same number of two years apart.
  const id = sha256(JSON.stringify([number, issueDate, oib]));
  const archive = archiveTarget(invoicesIn(root), oib, number, issueDate);
  const files = (["xml", "pdf"] as const).flatMap((extension) => {
    // The recorded path is stale once the documents have moved to another folder or computer.
    const path = [eInvoice?.[extension] ?? "", copiesIn(archive)[extension]].find(
      (path) => isInside(root, path) && path.endsWith(`.${extension}`) && existsSync(path),
    );
    // The recorded path wins over the archive's. When neither is usable the extension adds
    // nothing, so `files` may hold two, one or no entries.
    return path ? [{ entry: `${entryFolders.out}/${id}.${extension}`, path }] : [];
  });
  return {
    direction: "out",
    number,
    issueDate,
    supplierOib: oib,
    buyer: invoice.customerName,
    buyerOib: invoice.customerOib?.trim() ?? "",
    currency: invoice.currency || "EUR",
    netCents,
    vatCents,
    totalCents: issuedTotalCents(invoice),
    type: "Invoice",
    files,
  };
}

/** An invoice file must not be able to put any other file of the computer into the export. */
const isInside = (folder: string, path: string) => resolve(path).startsWith(resolve(folder) + sep);

async function pack(rows: readonly ExportRow[], profile: ExportProfile): Promise<Uint8Array> {
  const zip = createZip();
  for (const { number, files } of rows) {
    for (const { entry, path } of files) {
      // One unreadable file stops the whole export, and the message names the invoice, because the
      // ZIP would otherwise lack a document that the table lists.
      const bytes = await readFile(path).catch((cause) => {
        throw new Error(`Datoteku računa ${number} nije moguće pročitati.`, { cause });
      });
      zip.add(entry, bytes);
    }
  }
  zip.add("Pregled-racuna.csv", Buffer.from(overviewTable(rows)));
  zip.add("Procitaj.txt", Buffer.from(`${profileLines[profile]}\n${advice}\n`));
  return zip.finish();
}

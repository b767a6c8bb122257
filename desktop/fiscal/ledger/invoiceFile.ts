import { existsSync, readdirSync } from "node:fs";
import { dirname, join } from "node:path";
import type { InvoiceRecord } from "../../../page/sales/salesRecords";
import { isIssuedOrPending } from "../../../page/sales/storedDocuments";
import { documentNames, retireFile } from "../../files";
import { readText } from "../../readRequest";
import { atomic, readStoredRecord } from "../durableFiles";
import { sha256 } from "../sha256";
import { readSavedInvoice, type SavedInvoice } from "./savedInvoices";

/**
 * Numbers begin anew each year and for each issuer, so a number alone doesn't name a file. The first
 * invoice of a number gets the plain name, and later ones a longer one.
 */

export interface InvoiceIdentity {
  /** The `id` in the invoice's file. */
  id: string;
  issuerOib: string;
  number: string;
  issueDate: string;
}

const yearOf = ({ issueDate }: SavedInvoice) => readText(issueDate).slice(0, 4);

const plainFile = (invoices: string, number: string, suffix = "") =>
  join(invoices, `${number.replace(/[^\w-]/g, "-")}${suffix}.json`);

/**
 * The file that holds this invoice, or the free name that it gets in the folder `invoices`. Null when
 * another invoice has the same issuer, year and number. Give `besideDrafts` to restore an invoice: the
 * number may have been given to it since a draft, now back from an older backup, was renumbered.
 */
export function invoiceFile(
  invoices: string,
  invoice: InvoiceIdentity,
  { besideDrafts = false } = {},
): string | null {
  const year = yearOf(invoice);
  const places = ["", `-${year}`, `-${year}-${invoice.issuerOib}`].map((suffix) => {
    const file = plainFile(invoices, invoice.number, suffix);
    return { file, holder: readSavedInvoice(file) };
  });
  const own = places.find(({ holder }) => holder?.id === invoice.id);
  if (own) return own.file;
  const isTaken = places.some(
    ({ holder }) =>
      holder && mayHaveSameNumber(holder, invoice) && !(besideDrafts && !isIssuedOrPending(holder)),
  );
  if (isTaken) return null;

  const [plain, dated, datedWithIssuer] = places;
  if (plain.holder === null) return plain.file;
  const isOtherIssuer = differ(plain.holder.issuerOib, invoice.issuerOib);
  const candidates = isOtherIssuer ? [datedWithIssuer] : [dated, datedWithIssuer];
  return candidates.find(({ holder }) => holder === null)?.file ?? null;
}

/** Writes an invoice that has its legal number into the file that `invoiceFile` named. */
export function storeInvoice(file: string, invoice: InvoiceRecord): void {
  atomic(file, invoice);
  // Its draft's file would block the draft's number and, with a typed legal one, the numbering too.
  for (const name of documentNames(dirname(file))) {
    const other = join(dirname(file), name);
    try {
      const saved = readSavedInvoice(other);
      if (saved?.id === invoice.id && !isIssuedOrPending(saved)) retireFile(other);
    } catch (error) {
      // The invoice itself is stored, and the next numbering reports a damaged file.
      console.error(error);
    }
  }
}

/** A value that the stored invoice lacks is no proof of a difference. */
const differ = (stored: string | undefined, value: string) => Boolean(stored) && stored !== value;

const mayHaveSameNumber = (holder: SavedInvoice, invoice: InvoiceIdentity) =>
  !differ(holder.issuerOib, invoice.issuerOib) &&
  !differ(yearOf(holder), yearOf(invoice)) &&
  !differ(holder.number, invoice.number);

const ownerFile = (archive: string) => join(archive, "godina.json");

/** The folder for an e-invoice's journal and official copies. It only reads; see `claimArchive`. */
export function archiveTarget(
  invoices: string,
  issuerOib: string,
  number: string,
  issueDate: string,
): string {
  const year = yearOf({ issueDate });
  const plain = join(invoices, "eRačuni", sha256(JSON.stringify([issuerOib, number])));
  const dated = `${plain}-${year}`;
  if (existsSync(dated)) return dated;
  if (!existsSync(plain) || readdirSync(plain).length === 0) return plain;
  const owner =
    readStoredRecord<SavedInvoice>(ownerFile(plain), "Arhivu eRačuna nije moguće pročitati.") ??
    // A folder of an earlier version belongs to the invoice with the plain file name.
    readSavedInvoice(plainFile(invoices, number));
  return owner && differ(yearOf(owner), year) ? dated : plain;
}

/** Creates the folder of `archiveTarget` and marks it as this year's. Call it before writing there. */
export function claimArchive(
  invoices: string,
  issuerOib: string,
  number: string,
  issueDate: string,
): string {
  const archive = archiveTarget(invoices, issuerOib, number, issueDate);
  if (!existsSync(ownerFile(archive))) atomic(ownerFile(archive), { issueDate });
  return archive;
}

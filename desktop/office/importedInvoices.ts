/*
 * Keeps invoices that come from outside the program as documents on disk, apart for each business
 * and direction. An XML file supplies its own data, while for a PDF the user types them; both then
 * pass the same check. The id is a hash of the invoice's identity and names its folder, so an
 * existing folder is what reveals a duplicate. Reading goes through those folders again and trusts
 * a record only if it agrees with its folder's name.
 */
import { existsSync, mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync } from "node:fs";
import { join } from "node:path";
import { isCalendarDay } from "../../page/sales/invoiceRules/isCalendarDay";
import { hasOibForm } from "../../page/sales/invoiceRules/validOib";
import {
  checkDocumentSize,
  type Direction,
  type ImportedInvoice,
  type InvoiceData,
  type ManualInvoice,
  newestFirst,
  partnerOf,
} from "../../page/sales/office/officeRecords";
import { isPdf } from "../einvoice/eInvoiceFiles";
import { readUbl, signedAmount } from "../einvoice/readUbl";
import { writeWhole } from "../files";
import { readStoredRecord } from "../fiscal/durableFiles";
import { sha256 } from "../fiscal/sha256";
import { readText } from "../readRequest";

/** Each imported document has a folder, named by its id, with its source file and its record. */

const recordName = "račun.json";
const sourceName = (extension: string) => `izvor.${extension}`;

export const importFolder = (root: string, oib: string, direction: Direction): string =>
  join(root, direction === "out" ? "Uvezeni izlazni računi" : "Ulazni računi", oib);

export const sourceFile = (root: string, oib: string, invoice: ImportedInvoice): string =>
  join(importFolder(root, oib, invoice.direction), invoice.id, sourceName(invoice.extension));

export function readImported(
  root: string,
  oib: string,
  direction: Direction = "in",
): ImportedInvoice[] {
  const folder = importFolder(root, oib, direction);
  if (!existsSync(folder)) return [];
  // Only folders named like a SHA-256 hash count, which passes over the `.uvoz-` folder that an
  // interrupted import leaves behind.
  return readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && /^[0-9a-f]{64}$/.test(entry.name))
    .map(({ name: id }) => {
      const file = join(folder, id, recordName);
      const unreadable = `Uvezeni račun nije moguće pročitati: ${file}`;
      const invoice = readStoredRecord<ImportedInvoice>(file, unreadable);
      // Both become parts of a path.
      if (invoice?.id !== id || !["xml", "pdf"].includes(invoice.extension)) {
        // One damaged record fails the whole list, so that an invoice does not go missing from it
        // unnoticed.
        throw new Error(unreadable);
      }
      return invoice;
    })
    .sort(newestFirst);
}

/**
 * Nothing is written before the last check has passed, so a refused import leaves no trace on
 * disk.
 */
export function saveImported(
  root: string,
  oib: string,
  { extension, bytes }: { extension: string; bytes?: Uint8Array },
  manual: ManualInvoice | undefined,
  direction = "in",
): ImportedInvoice {
  // The direction arrives as any text; this check narrows it to the type and also keeps other
  // values away from the choice of folder, where they would count as incoming.
  if (direction !== "in" && direction !== "out") throw new Error("Odaberi smjer računa.");
  const source = bytes ?? new Uint8Array();
  checkDocumentSize(source.length);
  if (extension !== "xml" && extension !== "pdf") throw new Error("Odaberi XML ili PDF račun.");
  const data =
    extension === "xml"
      ? xmlData(source, oib, direction)
      : pdfData(source, manual ?? {}, oib, direction);
  checkData(data, direction);

  const invoice: ImportedInvoice = { ...data, id: idOf(data, direction), extension, direction };
  store(importFolder(root, oib, direction), invoice, source);
  return invoice;
}

function xmlData(bytes: Uint8Array, oib: string, direction: Direction): InvoiceData {
  const data = readUbl(bytes);
  // The business is the supplier of an outgoing invoice and the buyer of an incoming one; the XML
  // must name it on that side.
  if ((direction === "out" ? data.supplierOib : data.buyerOib) !== oib) {
    throw new Error(
      "OIB u XML-u ne odgovara aktivnom poslovnom subjektu za odabrani smjer računa.",
    );
  }
  return data;
}

function pdfData(
  bytes: Uint8Array,
  manual: ManualInvoice,
  oib: string,
  direction: Direction,
): InvoiceData {
  if (!isPdf(bytes)) throw new Error("Datoteka nije PDF.");
  const typed = (name: keyof ManualInvoice) => readText(manual[name]).trim();
  // Anything but the exact word "CreditNote" counts as an invoice. The type sets the sign of the
  // amounts: a total typed as "62,50" becomes 6250 cents for an invoice and -6250 for a credit
  // note.
  const type = manual.type === "CreditNote" ? "CreditNote" : "Invoice";
  const data: InvoiceData = {
    number: typed("number"),
    issueDate: typed("issueDate"),
    ...(direction === "out"
      ? { buyer: typed("partner"), buyerOib: typed("partnerOib"), supplierOib: oib }
      : { supplier: typed("partner"), supplierOib: typed("partnerOib"), buyerOib: oib }),
    currency: typed("currency").toUpperCase() || "EUR",
    totalCents: signedAmount(typed("total"), type),
    ...(typed("net") !== "" && { netCents: signedAmount(typed("net"), type) }),
    ...(typed("vat") !== "" && { vatCents: signedAmount(typed("vat"), type) }),
    type,
  };
  const { netCents, vatCents, totalCents } = data;
  // Checked only when both parts were typed, and in whole cents, so no rounding blurs it: 5000 +
  // 1250 fits 6250, while 5000 + 1249 is refused.
  if (netCents !== undefined && vatCents !== undefined && netCents + vatCents !== totalCents) {
    throw new Error("Zbroj osnovice i PDV-a mora odgovarati ukupnom iznosu s PDF računa.");
  }
  return data;
}

/**
 * The supplier's OIB is required in either direction; the buyer's may be empty but must have the
 * right form when given.
 */
function checkData(data: InvoiceData, direction: Direction): void {
  const fits = (text: string, maxLength: number) => text !== "" && text.length <= maxLength;
  const isValid =
    fits(data.number, 200) &&
    fits(partnerOf(data, direction).name, 300) &&
    isCalendarDay(data.issueDate) &&
    /^[A-Z]{3}$/.test(data.currency) &&
    hasOibForm(data.supplierOib);
  if (!isValid) {
    throw new Error("Provjeri broj i datum računa, podatke poslovnog partnera i valutu.");
  }
  if (data.buyerOib && !hasOibForm(data.buyerOib)) throw new Error("Provjeri OIB kupca.");
}

/** A supplier may number credit notes apart from invoices; the business itself has one sequence. */
function idOf({ supplierOib, number, issueDate, type }: InvoiceData, direction: Direction): string {
  // The year stands in for the full date: the same number on another day of 2026 is a duplicate,
  // in 2025 it is a different invoice. Amounts play no part, so a corrected total does not make a
  // new document.
  const identity = [supplierOib, number, issueDate.slice(0, 4)];
  return sha256(JSON.stringify(direction === "in" ? [...identity, type] : identity));
}

/** The folder gets its name only when it is whole: half a document would fail every later list. */
function store(folder: string, invoice: ImportedInvoice, source: Uint8Array): void {
  const target = join(folder, invoice.id);
  if (existsSync(target)) throw new Error("Taj račun već postoji u evidenciji.");
  mkdirSync(folder, { recursive: true });
  // Made inside the target's parent, so the rename stays on one file system and happens in a
  // single step.
  const temporary = mkdtempSync(join(folder, ".uvoz-"));
  try {
    writeWhole(join(temporary, sourceName(invoice.extension)), source);
    writeWhole(join(temporary, recordName), JSON.stringify(invoice, null, 2));
    renameSync(temporary, target);
  } finally {
    // After a successful rename this path no longer exists, which `force` tolerates; after a
    // failure it clears the half-written folder.
    rmSync(temporary, { recursive: true, force: true });
  }
}

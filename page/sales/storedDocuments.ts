import { escapeHtml } from "../shell/escapeHtml";

/** What stored offers, invoices and customers have in common. */
export interface StoredRecord {
  id?: string;
  name?: string;
  number?: string;
}

/** Proposed for a new invoice: one more than there are, or the next one that nobody has. */
export function nextInvoiceNumber(invoices: readonly StoredRecord[], year: number): string {
  const used = new Set(invoices.map(({ number }) => number));
  for (let count = invoices.length + 1; ; count++) {
    const number = `R-${year}-${String(count).padStart(4, "0")}`;
    if (!used.has(number)) return number;
  }
}

/** Takes in a document that the host issued: it replaces the stored one of its id. */
export function storeDocument<T extends StoredRecord>(documents: T[], document: T): void {
  const place = documents.findIndex(({ id }) => id === document.id);
  documents.splice(place < 0 ? documents.length : place, 1, document);
}

/** Options of a select; `noun` stands in the one that says that there is nothing to choose. */
export function storedRecordOptionsHtml(records: readonly StoredRecord[], noun: string): string {
  if (records.length === 0) return `<option value="">Nema spremljenih ${escapeHtml(noun)}</option>`;
  const option = (record: StoredRecord, index: number) =>
    `<option value="${escapeHtml(record.id ?? index)}">${escapeHtml(record.name || record.number)}</option>`;
  return records.map(option).join("");
}

/** The record of the chosen option; the empty value is none. */
export function selectedRecord<T extends StoredRecord>(
  records: readonly T[],
  value: string,
): T | null {
  return records.find((record, index) => String(record.id ?? index) === value) ?? null;
}

import { safeFileName } from "../shell/safeFileName";
import type { InvoiceFields, InvoiceRecord, OfferFields, OfferRecord } from "./salesRecords";

/** How offers and invoices enter their lists: by a save in the page, or from the host's folders. */

export const documentFileName = ({ number }: { number: string }): string =>
  `${safeFileName(number)}.json`;

/** Proposed for a new invoice: the count of invoices plus one, or the next unused number. */
export function nextInvoiceNumber(invoices: readonly { number: string }[], year: number): string {
  const used = new Set(invoices.map(({ number }) => number));
  for (let count = invoices.length + 1; ; count++) {
    const number = `R-${year}-${String(count).padStart(4, "0")}`;
    if (!used.has(number)) return number;
  }
}

/** The list with this document in the place of the one with its id, or at the end. */
export function withDocument<T extends { id: string }>(documents: readonly T[], document: T): T[] {
  const place = documents.findIndex(({ id }) => id === document.id);
  return place < 0 ? [...documents, document] : documents.with(place, document);
}

/** The id and time that a document gets when it is saved for the first time. */
interface FirstSave {
  id: string;
  createdAt: string;
}

/**
 * Under another number, the stored offer that is being edited stays: it was the template of a new one. Two
 * numbers that share a file, such as "12-2026" and "12/2026", are one offer whose number was corrected.
 */
export function offerToSave(
  fields: OfferFields,
  stored: readonly OfferRecord[],
  { id, createdAt }: FirstSave,
  editingId?: string,
): OfferRecord {
  const earlier =
    stored.find(({ number }) => number === fields.number) ??
    stored.find(
      (offer) => offer.id === editingId && documentFileName(offer) === documentFileName(fields),
    );
  if (earlier && earlier.id !== editingId) throw new Error("Broj ponude već postoji.");
  return {
    id: earlier?.id ?? id,
    name: fields.lines.map(({ name }) => name.split("\n")[0]).join(" / "),
    projectId: fields.projectIds[0],
    createdAt: earlier?.createdAt ?? createdAt,
    ...fields,
  };
}

export function invoiceToSave(
  fields: Partial<InvoiceFields> & { number: string },
  stored: readonly InvoiceRecord[],
  { id, createdAt }: FirstSave,
): InvoiceRecord {
  if (fields.demoFiscalization) {
    throw new Error(
      "DEMO potvrda je spremljena u zasebnu testnu evidenciju. Ne upisuje se u stvarne račune.",
    );
  }
  const earlier = stored.find((invoice) => invoice.id === id);
  if (earlier?.isUnsent) return { ...fields, ...reservationOf(earlier) };
  // A file without a number would never be loaded again.
  if (!fields.number) throw new Error("Upiši broj računa.");
  if (stored.some((invoice) => invoice.id !== id && invoice.number === fields.number)) {
    throw new Error("Broj računa već postoji.");
  }
  if (earlier && isIssuedOrPending(earlier)) {
    throw new Error("Račun je u međuvremenu izdan ili čeka potvrdu. Otvori ga ponovno iz popisa.");
  }
  return { id, createdAt: earlier?.createdAt ?? createdAt, ...fields };
}

/** What a correction can't change of an invoice that has its legal number. */
const reservationOf = (invoice: InvoiceRecord) => ({
  id: invoice.id,
  createdAt: invoice.createdAt,
  number: invoice.number,
  issueDate: invoice.issueDate,
  issuerOib: invoice.issuerOib,
  premise: invoice.premise,
  device: invoice.device,
  status: invoice.status,
  isUnsent: invoice.isUnsent,
  refusals: invoice.refusals,
  eInvoiceProvider: invoice.eInvoiceProvider,
  fiscalReservation: invoice.fiscalReservation,
});

type IssueMarks = { fiscalization?: unknown; eInvoice?: unknown; status?: unknown };

export const isIssued = ({ fiscalization, eInvoice }: IssueMarks): boolean =>
  Boolean(fiscalization || eInvoice);

/** The tax authority knows this invoice, or may know it: only the host changes it from now on. */
export const isIssuedOrPending = (invoice: IssueMarks): boolean =>
  isIssued(invoice) || invoice.status === "pending" || invoice.status === "e-invoice-pending";

/** How far an invoice has come. It only ever rises, so the lower of two copies is the older one. */
export const issueStages = { draft: 0, unsent: 1, pending: 2, issued: Number.MAX_SAFE_INTEGER };

export function issueStage(
  invoice: IssueMarks & Pick<InvoiceRecord, "isUnsent" | "refusals">,
): number {
  if (isIssued(invoice)) return issueStages.issued;
  if (!isIssuedOrPending(invoice)) return issueStages.draft;
  const stage = invoice.isUnsent ? issueStages.unsent : issueStages.pending;
  // An invoice that is unsent again after a refusal has come further than when it was pending.
  return stage + issueStages.pending * (invoice.refusals ?? 0);
}

/** Adds the host's offers that the page has neither by id nor by number. */
export function mergeOffers(
  local: readonly OfferRecord[],
  hostOffers: readonly OfferRecord[],
): OfferRecord[] {
  const merged = [...local];
  for (const offer of hostOffers) {
    if (!merged.some(({ id, number }) => id === offer.id || number === offer.number)) {
      merged.push(offer);
    }
  }
  return merged;
}

/** Adds the host's invoices; one that it has issued or begun to issue replaces the page's draft. */
export function mergeInvoices(
  local: readonly InvoiceRecord[],
  hostInvoices: readonly InvoiceRecord[],
): InvoiceRecord[] {
  const merged = [...local];
  for (const invoice of hostInvoices) {
    const known =
      merged.find(({ id }) => id === invoice.id) ??
      merged.find(
        (other) =>
          hasSameNumber(other, invoice) &&
          !isIssuedOrPending(other) &&
          (!other.fiscalDraftId || other.fiscalDraftId === invoice.fiscalDraftId),
      );
    if (!known) {
      merged.push(invoice);
    } else if (isIssuedOrPending(invoice) && !isIssued(known)) {
      // A file from a backup can be older than the page's copy.
      const isOlder = issueStage(invoice) < issueStage(known);
      if (!isOlder) merged[merged.indexOf(known)] = invoice;
    }
  }
  return merged;
}

/** Legal numbers begin anew each January, and every issuer has its own. */
function hasSameNumber(a: InvoiceRecord, b: InvoiceRecord): boolean {
  const year = (invoice: InvoiceRecord) => invoiceDay(invoice).slice(0, 4);
  return a.number === b.number && year(a) === year(b) && issuerOibOf(a) === issuerOibOf(b);
}

/** YYYY-MM-DD; a bare header has only the day of its save. */
export const invoiceDay = ({ issueDate, createdAt }: InvoiceRecord): string =>
  String(issueDate || createdAt || "").slice(0, 10);

/** What tells one invoice from another in the host's folders. */
export const invoiceIdentity = (
  invoice: InvoiceRecord,
): Record<"id" | "issuerOib" | "number" | "issueDate", string> => ({
  id: invoice.id,
  issuerOib: issuerOibOf(invoice),
  number: invoice.number,
  issueDate: invoice.issueDate ?? "",
});

/** An older invoice names its issuer only in its copy of the business. */
export const issuerOibOf = (invoice: { issuerOib?: string; business?: { oib?: string } }): string =>
  String(invoice.issuerOib || invoice.business?.oib || "").trim();

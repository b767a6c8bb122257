import type { PaymentMethod } from "../../shell/settingsRecords";
import { dotted, formatCents, formatDay, type TotalLine, vatTotalLine } from "../documentTexts";
import {
  calculateInvoiceVat,
  invoiceMoney,
  readTypedCents,
  sumOfPrices,
} from "../invoiceRules/invoiceMoney";
import { paymentMethodLabels } from "../invoiceRules/salesLabels";
import type { FiscalReservation, InvoiceVat } from "../salesRecords";
import type { OpenInvoice } from "./openInvoice";

/** The texts on the invoice's paper besides the typed values. */

/** Once there is a receipt, the paper shows the VAT status that was reported to the tax authority. */
export function hasVat({ issue, business }: OpenInvoice): boolean {
  const receipt = issue.demoFiscalization ?? issue.fiscalization;
  return receipt ? Boolean(receipt.vat) : business.inVatSystem === true;
}

/** Throws when a price or the rate is invalid. */
export function invoiceTotal(invoice: OpenInvoice): TotalLine {
  if (hasVat(invoice)) return vatTotalLine(invoiceVat(invoice));
  return { total: `Ukupno: ${formatCents(sumOfPrices(invoice.lines))}` };
}

function invoiceVat({ issue, business, lines }: OpenInvoice): InvoiceVat {
  const { demoFiscalization, fiscalization, netCents, vatCents, totalCents } = issue;
  const confirmed = (demoFiscalization ?? fiscalization)?.vat;
  if (confirmed) return confirmed;
  if (netCents === undefined || vatCents === undefined || totalCents === undefined) {
    return calculateInvoiceVat(lines, business);
  }
  return { netCents, vatCents, totalCents, rate: business.defaultVatRate ?? 25 };
}

/** Throws like `invoiceTotal`. */
const totalCentsOf = (invoice: OpenInvoice): number =>
  hasVat(invoice) ? invoiceVat(invoice).totalCents : sumOfPrices(invoice.lines);

export function paidLine(invoice: OpenInvoice): string {
  const { isPaid, typed } = invoice;
  if (!isPaid) return "";
  const cents = readTypedCents(typed.paidAmount);
  return dotted([
    cents === null || coversTotal(invoice, cents) ? "PLAĆENO" : "Uplaćeno",
    formatDay(typed.paymentDate),
    cents === null ? "" : formatCents(cents),
  ]);
}

function coversTotal(invoice: OpenInvoice, cents: number): boolean {
  try {
    return cents >= totalCentsOf(invoice);
  } catch {
    return false; // a price is still being typed
  }
}

/** What proves an invoice to its buyer. Until the tax authority answers, that is the ZKI alone. */
interface ReceiptProof {
  issuedAt: string;
  amountCents: number;
  zki: string;
  jir?: string;
}

/** Null for a draft, an unsent invoice and an e-invoice. */
export function receiptProof(invoice: OpenInvoice): ReceiptProof | null {
  const { fiscalization, fiscalReservation, isUnsent } = invoice.issue;
  if (fiscalization) return fiscalization;
  const { zki, issuedAt = "" } = fiscalReservation ?? {};
  return zki && !isUnsent ? { zki, issuedAt, amountCents: totalCentsOf(invoice) } : null;
}

/** Without one of these proofs, a print must not be mistaken for an invoice. */
export const isProven = (invoice: OpenInvoice): boolean =>
  Boolean(invoice.issue.eInvoice || receiptProof(invoice));

/** How far the issuing has come, line by line; a draft has none. */
export function issueDetails(invoice: OpenInvoice): string[] {
  const { status, eInvoice, isUnsent, fiscalReservation, demoFiscalization: demo } = invoice.issue;
  const vatNote = hasVat(invoice)
    ? []
    : ["PDV nije obračunan temeljem članka 90. stavka 1. Zakona o PDV-u."];
  if (eInvoice) return ["eRačun je izdan, fiskaliziran i spremljen.", ...vatNote];
  if (isUnsent && !demo) {
    return [
      "Račun ima svoj broj, ali još nije poslan. Ispravi ga ako treba i odaberi „Izdaj račun”.",
    ];
  }
  if (status === "e-invoice-pending") {
    return ["Izdavanje eRačuna čeka potvrdu portala.", ...vatNote];
  }
  const proof = receiptProof(invoice);
  if (proof) return receiptDetails(invoice, proof, vatNote);
  if (fiscalReservation) return [waitingNote(fiscalReservation)];
  if (!demo) return [];
  return [
    "DEMO — NIJE PRODUKCIJSKI RAČUN",
    `Testni broj: ${demo.number}`,
    `Datum i vrijeme: ${formatMoment(demo.issuedAt)}`,
    `JIR: ${demo.jir}`,
    `ZKI: ${demo.zki}`,
  ];
}

export const waitingNote = ({ number }: FiscalReservation): string =>
  `Račun ${number} čeka potvrdu fiskalizacije. Za ponovni pokušaj koristi isti račun.`;

const formatMoment = (moment: string) => moment.replace("T", " ");

function receiptDetails(
  { issue: { fiscalization }, typed }: OpenInvoice,
  { issuedAt, jir, zki }: ReceiptProof,
  vatNote: readonly string[],
): string[] {
  const payment = fiscalization
    ? (fiscalization.payment ?? "T")
    : (typed.paymentMethod as PaymentMethod);
  return [
    `Datum i vrijeme: ${formatMoment(issuedAt)}`,
    `Operater: ${fiscalization?.operatorOib ?? typed.issuerOib.trim()}`,
    `Plaćanje: ${paymentMethodLabels[payment]}`,
    ...vatNote,
    ...(jir ? [`JIR: ${jir}`] : []),
    `ZKI: ${zki}`,
  ];
}

/** The address in the QR code, at which a buyer checks the invoice with the tax authority. */
export function receiptCheckUrl(
  page: string,
  { issuedAt, jir, zki, amountCents }: ReceiptProof,
): string {
  const time = /^(\d\d)\.(\d\d)\.(\d{4})T(\d\d):(\d\d)/.exec(issuedAt);
  if (!time) throw new Error("Neispravan datum fiskaliziranog računa.");
  const [, day, month, year, hours, minutes] = time;
  const moment = `${year}${month}${day}_${hours}${minutes}`;
  const code = jir ? `jir=${encodeURIComponent(jir)}` : `zki=${zki}`;
  return `${page}?${code}&datv=${moment}&izn=${amountCents}`;
}

/** Throws the reason why the invoice must not be printed as it is. */
export function checkPrintable(invoice: OpenInvoice): void {
  const { issue, typed, lines, isPaid } = invoice;
  // An earlier version didn't keep the ZKI.
  if (issue.fiscalReservation && !issue.isUnsent && !receiptProof(invoice)) {
    throw new Error("Račun čeka potvrdu fiskalizacije. Ponovi slanje istog računa.");
  }
  if (isPaid && typed.paidAmount.trim()) invoiceMoney(typed.paidAmount);
  if (!typed.customerName.trim() || lines.length === 0) {
    throw new Error("Dodaj kupca i stavke računa.");
  }
  for (const { name, unitPrice } of lines) {
    if (!name.trim()) throw new Error("Upiši naziv stavke.");
    invoiceMoney(unitPrice);
  }
  invoiceTotal(invoice);
}

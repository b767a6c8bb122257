import { dotted, formatCents, formatDay, type TotalLine, vatTotalLine } from "../documentTexts";
import {
  calculateInvoiceVat,
  invoiceMoney,
  readCents,
  sumOfPrices,
} from "../invoiceRules/invoiceMoney";
import { paymentMethodLabels } from "../invoiceRules/salesLabels";
import type { FiscalReceipt, InvoiceVat } from "../salesRecords";
import type { IssueState, OpenInvoice } from "./openInvoice";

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

export function paidLine({ isPaid, typed }: OpenInvoice): string {
  if (!isPaid) return "";
  const cents = readCents(typed.paidAmount);
  return dotted([
    "PLAĆENO",
    formatDay(typed.paymentDate),
    cents === null ? "" : formatCents(cents),
  ]);
}

/** How far the issuing has come, line by line; a draft has none. */
export function issueDetails(issue: IssueState): string[] {
  const { status, eInvoice, fiscalization, fiscalReservation, demoFiscalization: demo } = issue;
  if (eInvoice) return ["eRačun je izdan, fiskaliziran i spremljen."];
  if (issue.isUnsent)
    return ["eRačun ima broj, ali još nije poslan. Dovrši ga gumbom Izdaj račun."];
  if (status === "e-invoice-pending") return ["Izdavanje eRačuna čeka potvrdu portala."];
  if (fiscalization) return receiptDetails(fiscalization);
  if (fiscalReservation) {
    return [
      `Račun ${fiscalReservation.number} čeka potvrdu fiskalizacije. Za ponovni pokušaj koristi isti račun.`,
    ];
  }
  if (!demo) return [];
  return [
    "DEMO — NIJE PRODUKCIJSKI RAČUN",
    `Testni broj: ${demo.number}`,
    `Datum i vrijeme: ${demo.issuedAt}`,
    `JIR: ${demo.jir}`,
    `ZKI: ${demo.zki}`,
  ];
}

function receiptDetails(receipt: FiscalReceipt): string[] {
  return [
    `Datum i vrijeme: ${receipt.issuedAt}`,
    `Operater: ${receipt.operatorOib}`,
    `Plaćanje: ${paymentMethodLabels[receipt.payment ?? "T"]}`,
    ...(receipt.vat ? [] : ["PDV nije obračunan temeljem članka 90. stavka 1. Zakona o PDV-u."]),
    `JIR: ${receipt.jir}`,
    `ZKI: ${receipt.zki}`,
  ];
}

/** The address in the QR code, at which a buyer checks the invoice with the tax authority. */
export function receiptCheckUrl(
  page: string,
  { issuedAt, jir, amountCents }: FiscalReceipt,
): string {
  const time = /^(\d\d)\.(\d\d)\.(\d{4})T(\d\d):(\d\d)/.exec(issuedAt);
  if (!time) throw new Error("Neispravan datum fiskaliziranog računa.");
  const [, day, month, year, hours, minutes] = time;
  const moment = `${year}${month}${day}_${hours}${minutes}`;
  return `${page}?jir=${encodeURIComponent(jir)}&datv=${moment}&izn=${amountCents}`;
}

/** Throws the reason why the invoice must not be printed as it is. */
export function checkPrintable(invoice: OpenInvoice): void {
  const { issue, typed, lines, isPaid } = invoice;
  if (issue.fiscalReservation && !issue.fiscalization) {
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

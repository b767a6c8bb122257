import { dotted, formatDay } from "../documentTexts";
import { isPaymentDay } from "../invoiceRules/invoiceDates";
import { validOib } from "../invoiceRules/validOib";
import { isFiscalisedFor, issuedTotalCents } from "../issuedInvoices";
import type { InvoiceRecord } from "../salesRecords";
import type { Receipt } from "./accountingRecords";

/**
 * All receipts of a trade: the stored ones, and those that follow from its issued invoices. The latter
 * are stored only once the user changes them.
 */
export function receiptsOf(
  oib: string,
  stored: readonly Receipt[],
  invoices: readonly InvoiceRecord[],
): Receipt[] {
  // The settings once took a mistyped OIB, and the receipts that were added under it stay in the book.
  const own = stored.filter((receipt) => receipt.oib === oib || !validOib(receipt.oib));
  const byInvoice = new Map<string | undefined, Receipt[]>();
  for (const receipt of own) {
    const others = byInvoice.get(receipt.invoiceId);
    if (others) others.push(receipt);
    else byInvoice.set(receipt.invoiceId, [receipt]);
  }
  const derived = invoices
    .filter((invoice) => isFiscalisedFor(oib, invoice))
    .flatMap((invoice) => missingReceipts(oib, invoice, byInvoice.get(invoice.id) ?? []));
  return [...own, ...derived].filter(({ isRemoved }) => !isRemoved);
}

/** The payment that is marked on the invoice, and a row without a day for what is still owed. */
function missingReceipts(oib: string, invoice: InvoiceRecord, entered: Receipt[]): Receipt[] {
  const { id, number, issueDate = "", paymentStatus, paymentDate = "", paidCents } = invoice;
  const totalCents = issuedTotalCents(invoice);
  const common = {
    oib,
    invoiceId: id,
    document: number,
    description: dotted([invoice.customerName, `račun od ${formatDay(issueDate)}`]),
    // Cards count as cash, as they do in fiscalisation. The user can change it in each row.
    isCash: (invoice.paymentMethod ?? invoice.fiscalization?.payment ?? "T") !== "T",
  };
  const missing: Receipt[] = [];
  if (paymentStatus === "paid" && !entered.some((receipt) => receipt.id === id)) {
    missing.push({ ...common, id, date: paymentDate, amountCents: paidCents ?? totalCents });
  }
  const known = [...entered, ...missing];
  const owedCents = totalCents - sumOf(known);
  if (owedCents > 0) {
    missing.push({ ...common, id: `${id}/${known.length}`, date: "", amountCents: owedCents });
  }
  return missing;
}

const sumOf = (receipts: readonly Receipt[]) =>
  receipts.reduce((sum, { amountCents }) => sum + amountCents, 0);

const naturalOrder = new Intl.Collator("hr", { numeric: true });

/** In the order of the book. A receipt belongs to the year of its payment, not of its invoice. */
export function receiptsOfYear(receipts: readonly Receipt[], year: number): Receipt[] {
  return receipts
    .filter(({ date }) => date.startsWith(`${year}-`))
    .sort((a, b) => a.date.localeCompare(b.date) || naturalOrder.compare(a.document, b.document));
}

/** Those that no year's book would ever hold, because the day of their payment was mistyped. */
export const misdatedReceipts = (receipts: readonly Receipt[], today: string): Receipt[] =>
  receipts.filter(({ date }) => date !== "" && !isPaymentDay(date, today));

interface ReceiptSums {
  cashCents: number;
  cashlessCents: number;
  totalCents: number;
}

export function receiptSums(receipts: readonly Receipt[]): ReceiptSums {
  const cashCents = sumOf(receipts.filter(({ isCash }) => isCash));
  const totalCents = sumOf(receipts);
  return { cashCents, cashlessCents: totalCents - cashCents, totalCents };
}

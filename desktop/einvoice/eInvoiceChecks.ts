import type { EInvoiceDraft } from "../../page/sales/invoiceRules/prepareMicroInvoice";
import type { PaymentMethod } from "../../page/shell/settingsRecords";
import type { SourceInvoice } from "../fiscal/invoiceAmounts";
import { isPaymentMethod } from "../fiscal/ledger/normalizeDraft";

/** The checks that both ways of issuing make beyond `prepareMicroInvoice`, before a number is reserved. */

export function paymentMethodOf(invoice: SourceInvoice, { iban }: EInvoiceDraft): PaymentMethod {
  const method = invoice.paymentMethod || "T";
  if (!isPaymentMethod(method)) throw new Error("Odaberi podržani način plaćanja.");
  if (method === "T" && !iban) throw new Error("Za plaćanje na transakcijski račun upiši IBAN.");
  return method;
}

export function cardSuffixOf({ cardSuffix = "" }: SourceInvoice): string {
  if (/^\d{4}$/.test(cardSuffix)) return cardSuffix;
  throw new Error("Za kartično plaćanje eRačuna upiši zadnje četiri znamenke kartice.");
}

/** `kpdCodes` is absent while the workshop has not loaded the KPD table. */
export function checkKpdCodes({ lines }: EInvoiceDraft, kpdCodes?: ReadonlySet<string>): void {
  const unknown = kpdCodes && lines.find(({ kpd }) => !kpdCodes.has(kpd));
  if (unknown) throw new Error(`KPD oznaka ${unknown.kpd} ne postoji u klasifikaciji KPD 2025.`);
}

/** The number of a document that is only checked, because its own is not reserved yet. */
export const trialNumber = ({ premise, device }: SourceInvoice): string =>
  `1/${premise}/${device || "1"}`;

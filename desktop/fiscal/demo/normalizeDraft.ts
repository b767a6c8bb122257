/*
 * Reduces an invoice from the editor to the data that a DEMO send needs, and refuses one that
 * can't be issued. The checks run from the issuer through the lines to the total, and the first
 * that fails decides the message. The result carries a fingerprint, by which `reserve` tells a
 * repeated send from a changed invoice.
 */
import { validOib } from "../../../page/sales/invoiceRules/validOib";
import { issuerOibOf } from "../../../page/sales/storedDocuments";
import { readText } from "../../readRequest";
import {
  hasIssuableLines,
  type InvoiceAmounts,
  invoiceAmounts,
  isIssuableTotal,
  type SourceInvoice,
} from "../invoiceAmounts";
import { withFingerprint } from "../sha256";

export interface DemoFiscalDraft extends InvoiceAmounts {
  /**
   * Names the draft's folder in the ledger, so it must stay the same between sends.
   */
  fiscalDraftId: string;
  /** The number that the invoice has in the editor. */
  sourceNumber: string;
  issuerOib: string;
  customerName: string;
  payment: "T";
  fingerprint: string;
}

/** A DEMO invoice needs no customer, register or payment method. */
export async function normalizeDraft(draft: SourceInvoice): Promise<DemoFiscalDraft> {
  const issuerOib = issuerOibOf(draft);
  if (!validOib(issuerOib)) throw new Error("Upiši ispravan OIB izdavatelja računa.");
  if (!draft.fiscalDraftId || !hasIssuableLines(draft)) {
    throw new Error("Dodaj od 1 do 100 stavki računa.");
  }
  const amounts = invoiceAmounts(draft, "Upiši naziv svake stavke računa.");
  if (!isIssuableTotal(amounts.totalCents)) {
    throw new Error("Iznos DEMO računa mora biti pozitivan.");
  }
  // What is left out here, such as the premise, doesn't reach the ledger. `vat` is omitted when
  // there is none, not stored as undefined.
  return withFingerprint({
    fiscalDraftId: readText(draft.fiscalDraftId),
    sourceNumber: readText(draft.number),
    issuerOib,
    customerName: readText(draft.customerName),
    lines: amounts.lines,
    totalCents: amounts.totalCents,
    payment: "T" as const,
    inVatSystem: amounts.inVatSystem,
    ...(amounts.vat && { vat: amounts.vat }),
  });
}

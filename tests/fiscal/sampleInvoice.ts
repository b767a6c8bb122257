/*
 * Supplies the fiscal tests with a draft invoice and the two OIBs they share.
 */
import { randomUUID } from "node:crypto";
import type { SourceInvoice } from "../../desktop/fiscal/invoiceAmounts";
import { localDay } from "../../desktop/fiscal/localDate";
import { oibs } from "../samples/sampleDocuments";

export const { issuer: issuerOib, other: otherOib } = oibs;

/** A new draft of today: 100 € and 25 % VAT. */
export function sampleInvoice(change: SourceInvoice = {}): SourceInvoice {
  // Each call has a new `fiscalDraftId`, so two samples are different drafts. `change` comes last
  // and replaces whole fields: new `lines` drop the sample line.
  return {
    fiscalDraftId: randomUUID(),
    number: "R-2026-0001",
    issueDate: localDay(new Date()),
    issuerOib,
    premise: "POS1",
    device: "1",
    customerName: "Ana Kovač",
    business: { oib: issuerOib, inVatSystem: true },
    lines: [{ kind: "custom", lineId: "1", name: "Kuhinja", unitPrice: "100", kpd: "" }],
    ...change,
  };
}

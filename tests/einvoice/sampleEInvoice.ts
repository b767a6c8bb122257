/*
 * Builds the business, invoice and details that e-invoice tests issue; the caller's change is laid
 * over the invoice last, so given lines replace both sample lines.
 */
import type { SourceInvoice } from "../../desktop/fiscal/invoiceAmounts";
import type { EInvoiceDetails } from "../../page/sales/salesRecords";
import { sampleInvoice } from "../fiscal/sampleInvoice";
import { oibs, sampleBusiness, sampleLine } from "../samples/sampleDocuments";

/**
 * These fields follow the spread so that they win over those of `sampleBusiness`.
 */
export const vatBusiness = {
  ...sampleBusiness,
  inVatSystem: true,
  eInvoiceProvider: "eposlovanje",
} as const;

/** A company's new invoice of today: 1,234.57 € and 25 % VAT, paid by transfer. */
export const sampleEInvoice = (change: SourceInvoice = {}): SourceInvoice =>
  sampleInvoice({
    business: vatBusiness,
    iban: sampleBusiness.iban,
    customerName: "Drvo & sin d.o.o.",
    customerOib: oibs.buyer,
    processCode: "P1",
    lines: [
      sampleLine({ name: "Kuhinja\nKorpus: W1000\nFronta: <hrast>", unitPrice: "1154,57" }),
      sampleLine({ projectId: "shelf", name: "Polica", unitPrice: "80", kpd: "310099" }),
    ],
    ...change,
  });

/**
 * Separate from the invoice because issuing takes them as its own argument, which finishing a
 * pending invoice does without.
 */
export const sampleDetails: EInvoiceDetails = {
  dueDate: "2030-01-31",
  buyer: { street: "Ilica 1", city: "Zagreb", zip: "10000", vatId: "" },
  operator: { oib: oibs.issuer, name: "Ivan" },
};

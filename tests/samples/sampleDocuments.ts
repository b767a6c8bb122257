/*
 * Sample sales records that fit together, from the business to the finished invoice. The functions
 * lay `change` over their defaults last, so a test names only the fields that it is about. The
 * invoice is first opened by the program's own code and then gets its buyer and register.
 */
import { invoiceFields, openInvoice } from "../../page/sales/invoice/openInvoice";
import type { InvoiceFields, InvoiceLine, OfferRecord } from "../../page/sales/salesRecords";
import type { BusinessProfile } from "../../page/shell/settingsRecords";

/** Made-up tax numbers with right check digits. */
export const oibs = { issuer: "12345678903", buyer: "98765432106", other: "11111111119" };

/**
 * `sampleInvoice` repeats this register's premise and device, so they have to change together.
 */
export const sampleBusiness = {
  name: "Stolarija Brezović",
  oib: oibs.issuer,
  address: "Ozaljska 48, Zagreb",
  iban: "HR1210010051863000160",
  inVatSystem: false,
  fiscalRegisters: [{ name: "Radionica", premise: "POS1", device: "1" }],
} satisfies BusinessProfile;

export const sampleLine = (change: Partial<InvoiceLine> = {}): InvoiceLine => ({
  projectId: "kitchen",
  name: "Kuhinja",
  unitPrice: "100,00",
  kpd: "31.00.20",
  ...change,
});

/**
 * Lines given in `change` replace the sample line and are not added to it.
 */
export const sampleOffer = (change: Partial<OfferRecord> = {}): OfferRecord => ({
  id: "offer",
  number: "P-2025-0703/0",
  customerName: "Ana Horvat",
  business: sampleBusiness,
  lines: [sampleLine({ kpd: "" })],
  ...change,
});

export const invoiceDefaults = {
  business: sampleBusiness,
  number: "R-2025-0001",
  today: "2025-03-07",
  fiscalDraftId: "draft",
};

/** A private buyer's invoice that is ready to be issued. */
export const sampleInvoice = (change: Partial<InvoiceFields> = {}): InvoiceFields => ({
  ...invoiceFields(openInvoice({ lines: [sampleLine()] }, invoiceDefaults), []),
  customerName: "Ana Horvat",
  premise: "POS1",
  device: "1",
  processCode: "P1",
  ...change,
});

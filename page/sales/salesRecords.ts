import type { BusinessProfile, PaymentMethod } from "../shell/settingsRecords";

/** The records of offers and invoices, as the page and the host exchange and store them. */

export type LineKind = "project" | "delivery" | "installation" | "custom";

/** The buyer of the offer that an invoice line came from. */
export interface SourceCustomer {
  name: string;
  oib: string;
}

/** One line of an offer or invoice. The quantity is always one piece, so the price is the line's total. */
export interface InvoiceLine {
  /** Absent means "project". */
  kind?: LineKind;
  /** Identifies a project line. */
  projectId?: string;
  /** Identifies a line of any other kind. */
  lineId?: string;
  /** The first text line names the item; each further one is a detail, "label: text". */
  name: string;
  /** Euro as typed, with a decimal comma or point. */
  unitPrice: string;
  /** The KPD code, "NN.NN.NN"; empty in offers. */
  kpd: string;
  quantity?: 1;
  unit?: "kom";
  offerId?: string;
  offerNumber?: string;
  sourceCustomer?: SourceCustomer;
}

/** An offer as its form describes it. */
export interface OfferFields {
  lines: InvoiceLine[];
  projectIds: string[];
  customerOib: string;
  /** The sum of the prices, without VAT. */
  totalCents: number;
  /** The same in euro. */
  total: number;
  number: string;
  issueDate: string;
  validUntil: string;
  customerName: string;
  customerAddress: string;
  note: string;
  business: BusinessProfile;
}

/** A stored offer. Older ones have little more than a number and a project. */
export interface OfferRecord extends Partial<OfferFields> {
  id: string;
  number: string;
  name?: string;
  projectId?: string;
  createdAt?: string;
}

export interface InvoiceVat {
  netCents: number;
  vatCents: number;
  totalCents: number;
  /** Per cent. */
  rate: number;
}

/** The tax authority's verified answer to a fiscalised invoice. */
export interface FiscalReceipt {
  environment: "PRODUCTION" | "TEST";
  number: string;
  /** Only in a DEMO receipt: the number that the invoice had in the editor. */
  sourceNumber?: string;
  /** The id of the stored invoice; a DEMO receipt has none. */
  documentId?: string;
  amountCents: number;
  /** Only for an issuer in the VAT system. */
  vat?: InvoiceVat;
  /** Zagreb time, "07.03.2025T14:05:09". */
  issuedAt: string;
  issueDate?: string;
  premise?: string;
  device?: string;
  operatorOib?: string;
  payment?: PaymentMethod;
  jir: string;
  zki: string;
  tlsVerified?: boolean;
  responseSignatureVerified?: boolean;
  fingerprint?: string;
  checkedAt?: string;
}

/** A legal number that is taken for an invoice whose fiscalisation is not confirmed yet. */
export interface FiscalReservation {
  number: string;
  issuedAt: string;
  premise: string;
  device: string;
  /** With it, the buyer's copy can be printed before the tax authority has answered. */
  zki?: string;
}

/** The proof of an issued e-invoice. Each way of issuing adds members of its own. */
export interface IssuedEInvoice {
  number: string;
  status: string;
  confirmedAt: string;
  /** Full paths of the two copies. */
  xml: string;
  pdf: string;
  [member: string]: unknown;
}

/** An invoice as its form describes it. Dates are YYYY-MM-DD or empty. */
export interface InvoiceFields {
  serviceDate: string;
  paymentDate: string;
  paidCents?: number;
  paymentMethod: PaymentMethod;
  /** The card's last digits, for an e-invoice. */
  cardSuffix?: string;
  premise: string;
  device: string;
  /** Provisional ("R-2025-0007") until the host reserves the legal one ("12/POS1/1"). */
  number: string;
  name: string;
  issueDate: string;
  /** Both OIBs are as typed; validators trim them. */
  issuerOib: string;
  customerOib: string;
  processCode: string;
  iban: string;
  /** A copy of the issuer's profile from the day the invoice was begun. */
  business: BusinessProfile;
  customerAddress: string;
  paymentStatus: "paid" | "unconfirmed";
  /** Identifies the invoice in the host's ledgers, so that a repeat finds the first attempt. */
  fiscalDraftId: string;
  eInvoice?: IssuedEInvoice;
  /** Absent for a draft. */
  status?: "pending" | "e-invoice-pending" | "issued";
  /** Only while an e-invoice is pending. */
  eInvoiceProvider?: "eposlovanje" | "";
  /** A pending invoice that has its number, but was never sent or was refused: it can be corrected. */
  isUnsent?: boolean;
  /** How often the intermediary refused it. After each refusal it can be corrected and sent anew. */
  refusals?: number;
  demoFiscalization?: FiscalReceipt;
  fiscalization?: FiscalReceipt;
  offerIds: string[];
  offerId: string;
  projectIds: string[];
  projectId: string;
  customerName: string;
  lines: InvoiceLine[];
}

/** The invoice that the page sends to the host for issuing; it has an id once the invoice is stored. */
export interface InvoiceDraft extends InvoiceFields {
  id?: string;
}

/** A stored invoice. One that was saved without lines is only a header. */
export interface InvoiceRecord extends Partial<InvoiceFields> {
  id: string;
  number: string;
  createdAt?: string;
  /** The host adds this with the status "pending". */
  fiscalReservation?: FiscalReservation;
  /** The host adds these three for an issuer in the VAT system. */
  netCents?: number;
  vatCents?: number;
  totalCents?: number;
}

/** The details that the user adds for an e-invoice that goes through the intermediary. */
export interface EInvoiceDetails {
  dueDate: string;
  /** `vatId` is "HR" and the buyer's OIB unless the user typed another. */
  buyer: { street: string; city: string; zip: string; vatId: string };
  operator: { oib: string; name: string };
  /** Only for the process P99, which is written "P99:" and this mark of the buyer. */
  processMark?: string;
}

/** Null: the window was closed before a number was reserved. */
export type FiscalProductionResult =
  | (FiscalReceipt & { pending?: undefined; document: InvoiceRecord })
  | { pending: true; document: InvoiceRecord }
  | null;

export type DemoEInvoiceResult =
  | { id: string | number; confirmed: true; number: string; reference: string; directory: string }
  | { id: string | number; pending: true }
  | { id: string | number; error: string };

export type EInvoiceIssueResult =
  | { issued: true; document: InvoiceRecord }
  | { pending: true; document: InvoiceRecord; reason: string };

export type PortalTransferResult =
  | { issued: true; document: InvoiceRecord }
  | { canceled: true; pending: boolean; document?: InvoiceRecord };

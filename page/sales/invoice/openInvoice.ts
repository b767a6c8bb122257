import type { BusinessProfile, PaymentMethod } from "../../shell/settingsRecords";
import { currentIssuer, reopenedBusiness } from "../currentIssuer";
import { typedCents } from "../documentTexts";
import { registerKey } from "../invoiceRules/fiscalRegisters";
import { invoiceMoney } from "../invoiceRules/invoiceMoney";
import { validOib } from "../invoiceRules/validOib";
import { addOfferToInvoiceLines, editableLine, type NamedProject } from "../offer/offerLines";
import type {
  InvoiceFields,
  InvoiceLine,
  InvoiceRecord,
  OfferRecord,
  SourceCustomer,
} from "../salesRecords";
import { isIssuedOrPending } from "../storedDocuments";

/** The values that the user types or chooses on the invoice's form, apart from the lines. */
export interface TypedInvoice {
  number: string;
  issueDate: string;
  serviceDate: string;
  customerName: string;
  customerAddress: string;
  customerOib: string;
  issuerOib: string;
  processCode: string;
  paymentMethod: string;
  /** "<premise>/<device>", or empty. */
  register: string;
  cardSuffix: string;
  paymentDate: string;
  paidAmount: string;
}

/** The members of a record that say how far its issuing has come. */
export type IssueState = Pick<
  InvoiceRecord,
  | "status"
  | "eInvoice"
  | "eInvoiceProvider"
  | "demoFiscalization"
  | "fiscalization"
  | "fiscalReservation"
  | "isUnsent"
  | "refusals"
  | "netCents"
  | "vatCents"
  | "totalCents"
>;

/** The invoice in the editor. */
export interface OpenInvoice {
  /** That of the stored invoice; a new one has none yet. */
  id?: string;
  fiscalDraftId: string;
  business: BusinessProfile;
  typed: TypedInvoice;
  isPaid: boolean;
  lines: InvoiceLine[];
  issue: IssueState;
}

/** An invoice's initial values, where it has no values of its own. */
interface InvoiceDefaults {
  business: BusinessProfile;
  number: string;
  today: string;
  fiscalDraftId: string;
}

/** A stored invoice as the editor holds it; the empty record gives a new one. */
export function openInvoice(
  record: Partial<InvoiceRecord>,
  defaults: InvoiceDefaults,
): OpenInvoice {
  const business = openedBusiness(record, defaults);
  const { status, eInvoice, eInvoiceProvider, demoFiscalization, fiscalization } = record;
  const { isUnsent, refusals, paidCents } = record;
  // The amounts of an invoice that can be corrected follow its lines.
  const { netCents, vatCents, totalCents }: Partial<InvoiceRecord> = isUnsent ? {} : record;
  const fiscalReservation = status === "pending" ? record.fiscalReservation : undefined;
  const { premise, device } = fiscalReservation ?? record;
  return {
    id: record.id,
    fiscalDraftId: record.fiscalDraftId || record.id || defaults.fiscalDraftId,
    business,
    typed: {
      number: record.number || defaults.number,
      issueDate: record.issueDate || defaults.today,
      serviceDate: record.serviceDate ?? "",
      customerName: record.customerName ?? "",
      customerAddress: record.customerAddress ?? "",
      customerOib: record.customerOib ?? "",
      issuerOib: (validOib(record.issuerOib?.trim()) && record.issuerOib) || business.oib || "",
      processCode: record.processCode ?? "",
      paymentMethod:
        record.paymentMethod || fiscalization?.payment || business.paymentMethod || "T",
      register: premise && device ? registerKey({ premise, device }) : "",
      cardSuffix: record.cardSuffix ?? "",
      paymentDate: record.paymentDate ?? "",
      paidAmount: Number.isInteger(paidCents) ? typedCents(paidCents!) : "",
    },
    isPaid: record.paymentStatus === "paid",
    lines: (record.lines ?? []).map(editableLine),
    issue: {
      status,
      eInvoice,
      eInvoiceProvider,
      demoFiscalization,
      fiscalization,
      fiscalReservation,
      isUnsent,
      refusals,
      netCents,
      vatCents,
      totalCents,
    },
  };
}

/** Once an invoice may have been sent, it keeps its copy of the business. */
function openedBusiness(
  record: Partial<InvoiceRecord>,
  { business: settings, today }: InvoiceDefaults,
): BusinessProfile {
  const copy = record.business ?? settings;
  if (isIssuedOrPending(record) && !record.isUnsent) return structuredClone(copy);
  // The VAT status of a numbered invoice is that of the day of issue.
  const isOfToday = record.isUnsent && record.issueDate === today;
  if (isOfToday) return structuredClone(currentIssuer(copy, settings));
  return reopenedBusiness(copy, settings);
}

export const isLocked = ({ issue }: OpenInvoice): boolean =>
  (isIssuedOrPending(issue) && !issue.isUnsent) || Boolean(issue.demoFiscalization);

export const asksForCard = ({ paymentMethod, customerOib }: TypedInvoice): boolean =>
  paymentMethod === "K" && customerOib.trim() !== "";

/** The buyer of the offers on the invoice, preferably from an offer that has the OIB. */
export function offerBuyer(lines: readonly InvoiceLine[]): SourceCustomer | undefined {
  const buyers = lines.flatMap(({ sourceCustomer }) => sourceCustomer ?? []);
  return buyers.find(({ oib }) => oib) ?? buyers[0];
}

/** The invoice with an offer's lines and buyer. Throws when the offer doesn't belong on it. */
export function withOffer(
  invoice: OpenInvoice,
  offer: OfferRecord | undefined,
  projects: readonly NamedProject[],
  settings: BusinessProfile,
): OpenInvoice {
  // An offer from before the settings were filled in would drop their VAT status and registers.
  const offerIssuer = offer?.business?.oib ? currentIssuer(offer.business, settings) : undefined;
  const isEmpty = invoice.lines.length === 0;
  const hasIssuer = !isEmpty || invoice.issue.isUnsent;
  const { oib: issuerOib } = invoice.business;
  if (hasIssuer && issuerOib && offerIssuer?.oib && issuerOib !== offerIssuer.oib) {
    throw new Error("Ponude različitih izdavatelja ne mogu biti na istom računu.");
  }
  const typed = { ...invoice.typed };
  const lines = addOfferToInvoiceLines(invoice.lines, offer, projects, { oib: typed.customerOib });
  const buyer = offerBuyer(lines)!;
  // The first offer's empty values count too, or it would keep the OIB of a customer chosen before.
  const earlier = offerBuyer(invoice.lines) ? invoice.typed : undefined;
  typed.customerName = buyer.name || earlier?.customerName || "";
  typed.customerOib = buyer.oib || earlier?.customerOib || "";
  typed.customerAddress = offer?.customerAddress || earlier?.customerAddress || "";
  if (!isEmpty || !offerIssuer) return { ...invoice, typed, lines };

  // Account, address and VAT status may have changed since the offer.
  const business = structuredClone(offerIssuer);
  return { ...invoice, business, typed: { ...typed, issuerOib: business.oib ?? "" }, lines };
}

/** The record of the open invoice. Throws for an invalid paid amount. */
export function invoiceFields(invoice: OpenInvoice, offers: readonly OfferRecord[]): InvoiceFields {
  const { typed, isPaid, business, lines } = invoice;
  const [premise = "", device = ""] = typed.register.split("/");
  const offerIds = distinct(lines.map(({ offerId }) => offerId));
  const offerNumbers = distinct(
    lines.map((line) => line.offerNumber || offers.find(({ id }) => id === line.offerId)?.number),
  );
  const projectIds = lines.flatMap(({ projectId }) => projectId || []);
  return structuredClone({
    serviceDate: typed.serviceDate,
    paymentDate: isPaid ? typed.paymentDate : "",
    ...(isPaid && typed.paidAmount.trim() && { paidCents: invoiceMoney(typed.paidAmount) }),
    paymentMethod: typed.paymentMethod as PaymentMethod,
    ...(asksForCard(typed) && { cardSuffix: typed.cardSuffix.trim() }),
    premise,
    device,
    number: typed.number.trim(),
    name: offerNumbers.join(" / ") || "Račun",
    issueDate: typed.issueDate,
    issuerOib: typed.issuerOib,
    customerOib: typed.customerOib,
    processCode: typed.processCode,
    iban: business.iban ?? "",
    business,
    customerAddress: typed.customerAddress,
    paymentStatus: isPaid ? "paid" : "unconfirmed",
    fiscalDraftId: invoice.fiscalDraftId,
    ...issueFields(invoice.issue),
    offerIds,
    offerId: offerIds[0] ?? "",
    projectIds,
    projectId: projectIds[0] ?? "",
    customerName: typed.customerName.trim(),
    lines,
  });
}

function issueFields(issue: IssueState): Partial<InvoiceFields> {
  const { status, eInvoice, eInvoiceProvider = "", demoFiscalization, fiscalization } = issue;
  if (issue.isUnsent && !demoFiscalization) return { isUnsent: true };
  if (fiscalization) return { fiscalization, status: "issued" };
  if (eInvoice) return { eInvoice, status: "issued" };
  if (status === "e-invoice-pending") return { status, eInvoiceProvider };
  return demoFiscalization ? { demoFiscalization } : {};
}

const distinct = (texts: readonly (string | undefined)[]) => [
  ...new Set(texts.flatMap((text) => text || [])),
];

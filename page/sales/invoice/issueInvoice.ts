import type { BusinessProfile } from "../../shell/settingsRecords";
import { currentIssuer } from "../currentIssuer";
import { businessFiscalRegisters } from "../invoiceRules/fiscalRegisters";
import { checkInvoiceDates } from "../invoiceRules/invoiceDates";
import { checkPaidAmount, payableCents } from "../invoiceRules/invoiceMoney";
import { prepareMicroInvoice } from "../invoiceRules/prepareMicroInvoice";
import { validOib } from "../invoiceRules/validOib";
import type {
  DemoEInvoiceResult,
  EInvoiceDetails,
  EInvoiceIssueResult,
  FiscalProductionResult,
  FiscalReceipt,
  FiscalReservation,
  InvoiceDraft,
  InvoiceRecord,
  PortalTransferResult,
} from "../salesRecords";

/** The host's ways of issuing. Each rejects with the host's message. */
export interface IssuingHost {
  fiscalProduction(draft: InvoiceDraft): Promise<FiscalProductionResult>;
  fiscalDemo(draft: InvoiceDraft): Promise<FiscalReceipt | null>;
  issueEposlovanjeDemo(
    draft: InvoiceDraft,
    key: string,
    dueDate: string,
  ): Promise<DemoEInvoiceResult>;
  issueEposlovanje(draft: InvoiceDraft, details?: EInvoiceDetails): Promise<EInvoiceIssueResult>;
  transfer(draft: InvoiceDraft): Promise<PortalTransferResult>;
}

export interface IssuingServices extends IssuingHost {
  /** The profile in the program's settings. */
  business: BusinessProfile;
  /** The intermediary's test recipient. */
  testBuyerOib: string;
  /** Both return null when the user cancels. */
  askEposlovanjeDetails(draft: InvoiceDraft): Promise<EInvoiceDetails | null>;
  askEposlovanjeDemo(dueDate: string): Promise<{ key: string; dueDate: string } | null>;
  showProgress(text: string): void;
}

export interface IssueOutcome {
  /** Absent: the status line stays as it is. */
  message?: string;
  /** The invoice in its new state; absent when nothing has changed. */
  invoice?: Partial<InvoiceRecord>;
  /** The dialog closes; a message is then shown in a dialog of its own. */
  closesDialog?: true;
}

const cancelled: IssueOutcome = {};

/** "Izdaj račun": chooses the way by the invoice's state, its buyer and the settings. Throws refusals. */
export async function issueInvoice(
  typedDraft: InvoiceDraft,
  reservation: FiscalReservation | undefined,
  services: IssuingServices,
): Promise<IssueOutcome> {
  services.showProgress("Otvaranje pregleda stvarnog računa…");
  const buyerOib = typedDraft.customerOib.trim();
  const isTestBuyer = validOib(services.testBuyerOib) && buyerOib === services.testBuyerOib;
  if (isTestBuyer && typedDraft.business.inVatSystem === true && !reservation) {
    return issueDemoEInvoice(typedDraft, services);
  }

  const issuer = currentIssuer(typedDraft.business, services.business);
  const isPending = typedDraft.status === "e-invoice-pending";
  const draft = draftToIssue(typedDraft, issuer, { isRepeat: isPending || Boolean(reservation) });
  if (reservation || (!isPending && !buyerOib)) return fiscalise(draft, services);
  // An invoice that got its number before the business entered the VAT system can't take its new way.
  const isOfIssuer = draft.business.inVatSystem === issuer.inVatSystem;
  const ownProvider = isOfIssuer ? issuer.eInvoiceProvider : "";
  const provider = isPending ? draft.eInvoiceProvider : ownProvider;
  return provider === "eposlovanje"
    ? issueThroughIntermediary(draft, services)
    : transferToMicroInvoice(draft, services);
}

/** Checks what every real invoice needs, and adds today's registers and numbering. */
function draftToIssue(
  draft: InvoiceDraft,
  issuer: BusinessProfile,
  { isRepeat }: { isRepeat: boolean },
): InvoiceDraft {
  if (!draft.premise || !draft.device) {
    throw new Error("Odaberi blagajnu. Nove blagajne dodaju se u Postavkama obrta.");
  }
  if (draft.paymentStatus === "paid" && !(draft.paymentDate && draft.paidCents)) {
    throw new Error("Za plaćeni račun upiši datum i iznos uplate.");
  }
  const { isUnsent: _, business, ...sent } = draft;
  if (!isRepeat) checkNewInvoice(draft, issuer);
  // The ledger refuses a repeat with another mode than the one its number was reserved in.
  const fiscalSequence = (isRepeat ? business : issuer).fiscalSequence || "P";
  const fiscalRegisters = businessFiscalRegisters(issuer);
  return { ...sent, business: { ...business, fiscalSequence, fiscalRegisters } };
}

/** These checks come before a number is taken; a pending invoice is finished as it was reserved. */
function checkNewInvoice(draft: InvoiceDraft, issuer: BusinessProfile): void {
  checkInvoiceDates(draft);
  const { inVatSystem } = draft.business;
  if (inVatSystem === undefined) {
    throw new Error(
      "U Postavkama obrta odaberi PDV status. Zatim ponovno otvori račun i izdaj ga.",
    );
  }
  const isChanged = issuer.inVatSystem !== undefined && issuer.inVatSystem !== inVatSystem;
  // The status of the day that an invoice got its number stays.
  if (isChanged && !draft.isUnsent) {
    throw new Error(
      "PDV status izdavatelja je promijenjen. Ponovno otvori novi račun prije izdavanja.",
    );
  }
  checkPaidAmount(draft, payableCents(draft.lines, draft.business));
}

async function fiscalise(draft: InvoiceDraft, services: IssuingServices): Promise<IssueOutcome> {
  const result = await services.fiscalProduction(draft);
  if (!result) return { message: "Slanje je otkazano." };
  return {
    invoice: { ...draft, ...result.document },
    message: result.pending
      ? "Račun čeka potvrdu. Za ponovni pokušaj koristi isti račun."
      : "Račun je fiskaliziran i spremljen.",
  };
}

async function issueThroughIntermediary(
  draft: InvoiceDraft,
  services: IssuingServices,
): Promise<IssueOutcome> {
  // The host has kept the document of a pending invoice, with its details.
  const isPending = draft.status === "e-invoice-pending";
  services.showProgress("");
  const details = isPending ? undefined : await services.askEposlovanjeDetails(draft);
  if (details === null) return cancelled;
  services.showProgress("Provjera eRačuna kod ePoslovanja…");
  const result = await services.issueEposlovanje(draft, details);
  const invoice = { ...draft, ...result.document };
  if ("issued" in result) return { invoice, closesDialog: true };
  return { invoice, message: result.reason };
}

export async function transferToMicroInvoice(
  draft: InvoiceDraft,
  services: IssuingServices,
): Promise<IssueOutcome> {
  prepareMicroInvoice(draft);
  services.showProgress("Prijavi se u otvorenom prozoru ePorezne.");
  const result = await services.transfer(draft);
  const invoice = { ...draft, ...result.document };
  if ("issued" in result) return { invoice, closesDialog: true };
  if (!result.pending) return { message: "Prijenos je otkazan." };
  return {
    invoice: { ...invoice, status: "e-invoice-pending", eInvoiceProvider: "" },
    message: "Izdavanje još nije potvrđeno. Ponovni pokušaj provjerava isti račun.",
  };
}

async function issueDemoEInvoice(
  draft: InvoiceDraft,
  services: IssuingServices,
): Promise<IssueOutcome> {
  services.showProgress("");
  const request = await services.askEposlovanjeDemo(draft.issueDate);
  if (!request) return cancelled;
  services.showProgress("Provjera i izdavanje u testnom ePoslovanju…");
  const result = await services.issueEposlovanjeDemo(draft, request.key, request.dueDate);
  if ("error" in result) throw new Error(`Testni eRačun ${result.id} · ${result.error}`);
  if ("pending" in result) {
    return {
      message: `Testni eRačun ${result.id} čeka potvrdu. Gumb Izdaj račun provjerava isti dokument.`,
    };
  }
  return {
    message: `DEMO eRačun ${result.number} je isporučen i fiskaliziran. Kopije su spremljene u ${result.directory}`,
    closesDialog: true,
  };
}

/** "Fiskaliziraj (DEMO)": the receipt stays with the open invoice and is never stored. */
export async function fiscaliseDemo(
  draft: InvoiceDraft,
  services: IssuingServices,
): Promise<IssueOutcome> {
  services.showProgress("Otvaranje DEMO provjere…");
  const demoFiscalization = await services.fiscalDemo(draft);
  if (!demoFiscalization) return { message: "DEMO slanje je otkazano." };
  return {
    invoice: { ...draft, demoFiscalization },
    message: "DEMO račun je prihvaćen. JIR i ZKI pripadaju isključivo testnom sustavu.",
  };
}

/*
 * Prepares a production invoice for sending, but leaves the sending to the caller. The issuer's
 * profile and a trial XML are checked first, then the number is reserved, the record stored as
 * unsent, and the final XML built and validated. The ledger folder links the attempts: a repeat
 * finds there the entry that makes the trial unnecessary and the details that it comes without.
 */
import { join } from "node:path";
import { checkTypedDueDate } from "../../../page/sales/invoiceRules/invoiceDates";
import type { EInvoiceDetails } from "../../../page/sales/salesRecords";
import type { BusinessProfile } from "../../../page/shell/settingsRecords";
import { atomic } from "../../fiscal/durableFiles";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import { folderOf, ledgerIn, ledgerPrefixes, readEntry } from "../../fiscal/ledger/ledgerFiles";
import { lostLedgerMessage } from "../../fiscal/ledger/nextNumber";
import { type FiscalDraft, normalizeDraft } from "../../fiscal/ledger/normalizeDraft";
import { checkStillReserved, reserve } from "../../fiscal/ledger/reserve";
import { invoicesIn, savedInvoices } from "../../fiscal/ledger/savedInvoices";
import { localDate } from "../../fiscal/localDate";
import { pendingEInvoice } from "../../fiscal/production/invoiceDocuments";
import { readText } from "../../readRequest";
import { buildVatInvoiceXml } from "../buildVatInvoiceXml";
import { trialNumber } from "../eInvoiceChecks";
import {
  type InvoiceFile,
  type NumberedInvoice,
  ownInvoiceFile,
  readJournal,
  storeUnsent,
} from "../eInvoiceFiles";
import { readCompanyProfile } from "./answers";
import { api, requireValid, type Transport } from "./client";

export interface ProductionInvoice {
  /** The documents root. */
  root: string;
  business: BusinessProfile;
  /**
   * Its `fiscalDraftId` names the ledger folder, so it must stay the same between attempts.
   */
  draft: SourceInvoice;
  /** Absent on a repeat. */
  details?: EInvoiceDetails;
  key: string;
  now?: Date;
  kpdCodes?: ReadonlySet<string>;
}

export const invoiceFileOf = (root: string, document: NumberedInvoice): InvoiceFile =>
  ownInvoiceFile(root, document, "Broj računa već je zauzet u evidenciji.");

/**
 * The prefix keeps these entries apart from those of the portal, which puts its own prefix before
 * the same draft id.
 */
const ledgerIdOf = ({ fiscalDraftId }: SourceInvoice) =>
  ledgerPrefixes.intermediary + fiscalDraftId;

/**
 * Both a draft and its stored document go through this, so that `checkUnchanged` compares them in
 * the same form.
 */
export const ledgerDraftOf = (draft: SourceInvoice): Promise<FiscalDraft> =>
  normalizeDraft({ ...draft, fiscalDraftId: ledgerIdOf(draft) });

/**
 * Needs no invoice number, so the folder can be found before the reservation.
 */
export const ledgerFolderOf = ({ root, draft }: ProductionInvoice): string =>
  folderOf(ledgerIn(root), ledgerIdOf(draft));

/**
 * Reserves the invoice's number and returns its pending record and validated XML. An invoice that is
 * refused should take no number, so everything that can refuse it runs before the reservation too.
 */
export async function prepareSending(
  invoice: ProductionInvoice,
  transport: Transport,
): Promise<{ document: NumberedInvoice; xml: string }> {
  const { root, draft, key, now = new Date(), kpdCodes } = invoice;
  if (invoice.details) checkTypedDueDate(invoice.details.dueDate, draft);
  const supplier = await readSupplier(invoice, transport);
  if (draft.paymentStatus === "paid") {
    throw new Error(
      "Izdavanje već plaćenog računa preko ovog profila zahtijeva podršku za eIzvještavanje naplate.",
    );
  }
  const normalized = await ledgerDraftOf(draft);
  const folder = ledgerFolderOf(invoice);
  const detailsFile = join(folder, "podaci.json");
  // Details passed in win over the stored ones, which serve only a call without any.
  const details = invoice.details ?? readJournal<EInvoiceDetails>(detailsFile);
  // Only a repeat comes without them, and they can't be typed a second time.
  if (!details) throw new Error(lostLedgerMessage(draft.number));

  const validXml = async (numbered: SourceInvoice, issuedAt: string) => {
    // The name comes from the draft, even if the details carry another.
    const buyer = { ...details.buyer, name: readText(draft.customerName) };
    const issueTime = issuedAt.split("T")[1];
    const xml = buildVatInvoiceXml(numbered, { ...details, supplier, buyer, issueTime, kpdCodes });
    await requireValid(xml, key, transport);
    return xml;
  };

  // With an entry in the ledger the number is already taken, so a trial would no longer save it.
  if (!readEntry(folder)) await validXml({ ...draft, number: trialNumber(draft) }, localDate(now));
  // After a crash right after the reservation, the page repeats the invoice without its details.
  atomic(detailsFile, details);
  const saved = savedInvoices(invoicesIn(root));
  // The entry supplies the issue time used below, so the XML agrees with the ledger and not with
  // the time of this call.
  const { invoice: entry } = reserve(ledgerIn(root), normalized, draft, now, saved);
  const document = pendingEInvoice(draft, entry);
  storeUnsent(invoiceFileOf(root, document), document, entry);
  // The trial had another number, so the final text is validated again. If that fails, the
  // reservation and the unsent record remain for a repeat.
  const xml = await validXml(document, entry.issuedAt);
  // The reservation may have changed while the validation was awaited; the XML must not be
  // returned for a number that is no longer this draft's.
  checkStillReserved(ledgerIn(root), readText(draft.fiscalDraftId), normalized.fingerprint);
  return { document, xml };
}

async function readSupplier({ business, draft, key }: ProductionInvoice, transport: Transport) {
  const answer = await api("company/info", key, transport);
  const profile = readCompanyProfile(answer, readText(business.oib));
  if (!profile.canSend) {
    throw new Error("Produkcijski ključ nema pravo slanja za ovog izdavatelja.");
  }
  const vatStates = [profile.isVatRegistered, business.inVatSystem, draft.business?.inVatSystem];
  // All three must be exactly true, so a missing value is refused like false: true, true and
  // undefined throws.
  if (vatStates.some((inVatSystem) => inVatSystem !== true)) {
    throw new Error("PDV status izdavatelja u VT-u mora odgovarati produkcijskom profilu.");
  }
  if (!profile.canFiscalize) {
    throw new Error(
      "U produkcijskom ePoslovanju uključi automatsku izlaznu fiskalizaciju i potvrdi ovlaštenje ili certifikat.",
    );
  }
  return profile.supplier;
}

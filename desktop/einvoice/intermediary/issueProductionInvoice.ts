import { existsSync, readFileSync, rmSync } from "node:fs";
import { dirname, join } from "node:path";
import { validOib } from "../../../page/sales/invoiceRules/validOib";
import type { EInvoiceIssueResult, InvoiceRecord } from "../../../page/sales/salesRecords";
import { isIssued } from "../../../page/sales/storedDocuments";
import { atomic, writeDurably } from "../../fiscal/durableFiles";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import { claimArchive } from "../../fiscal/ledger/invoiceFile";
import { issuedFile, ledgerIn, readEntry } from "../../fiscal/ledger/ledgerFiles";
import { lostLedgerMessage } from "../../fiscal/ledger/nextNumber";
import { asReserved, checkUnchanged } from "../../fiscal/ledger/reserve";
import { invoicesIn, readNumberedInvoice } from "../../fiscal/ledger/savedInvoices";
import { pendingEInvoice, unsentDocument } from "../../fiscal/production/invoiceDocuments";
import { restoreReservation } from "../../fiscal/production/restoreReservation";
import { readRecord, readText } from "../../readRequest";
import {
  createJournal,
  intermediaryJournalIn,
  type NumberedInvoice,
  readJournal,
} from "../eInvoiceFiles";
import { defaultSettings, type EInvoiceSettings } from "../eInvoiceSettings";
import { bareOib, type Progress, readProgress } from "./answers";
import {
  api,
  documentIdOf,
  HttpError,
  productionTransport,
  readTestInvoiceCopies,
  readTestInvoiceStatus,
  sendPayload,
  type Transport,
} from "./client";
import {
  invoiceFileOf,
  ledgerDraftOf,
  ledgerFolderOf,
  type ProductionInvoice,
  prepareSending,
} from "./prepareSending";
import { missingKey } from "./providerKey";
import { storeCopies } from "./storeCopies";

interface ProductionRequest extends ProductionInvoice {
  settings?: EInvoiceSettings;
  /** The user has seen that the intermediary lacks the document, and wants it sent. */
  sendsIfMissing?: boolean;
}

interface IntermediaryJournal {
  document: NumberedInvoice;
  id?: number;
  /** The answer to a send that was refused, for as long as the document is unknown there. */
  refusal?: string;
}

/** An invoice whose journal exists, so that the intermediary may have it. */
interface Sending {
  root: string;
  key: string;
  transport: Transport;
  journalFile: string;
  document: NumberedInvoice;
  refusal?: string;
}

const unconfirmedAdvice =
  "Slanje još nije potvrđeno. Ponovni pokušaj provjerava isti broj kod posrednika.";
export const notFoundReason = "Račun još nije pronađen kod posrednika. Novi primjerak nije poslan.";

/**
 * One step: sends the invoice unless its journal exists, and stores it as issued once it is confirmed. A
 * refused invoice comes back as unsent, to be corrected.
 */
export async function issueProductionInvoice(
  production: ProductionRequest,
  request: Transport = fetch,
): Promise<EInvoiceIssueResult> {
  const { root, key, settings = defaultSettings, sendsIfMissing } = production;
  if (!key.trim()) throw new Error(missingKey);
  await restoreReservation(root, readText(production.draft.fiscalDraftId));
  const draft = checkedDraft(
    { ...production, draft: asReserved(ledgerIn(root), production.draft) },
    settings,
  );
  const transport = productionTransport(request, settings.productionOrigin);
  const journalFile = intermediaryJournalIn(ledgerFolderOf(production));
  const entry = readEntry(ledgerFolderOf(production));
  const ledgerJournal = readJournal<IntermediaryJournal>(journalFile);
  const journal = ledgerJournal ?? lostJournal(root, draft);

  if (!journal) {
    // A ledger from an older backup doesn't know that the invoice was sent since.
    const isKnown =
      entry && documentIdOf(await lookUp(pendingEInvoice(draft, entry), key, transport));
    const { document, xml } = await prepareSending({ ...production, draft }, transport);
    const sending = { root, key, transport, journalFile, document };
    const file = invoiceFileOf(root, document);
    writeDurably(sentXmlFile(sending), xml);
    createJournal(journalFile, { document });
    file.write(document);
    return (isKnown && (await follow(sending))) || send(sending, xml, { isFirst: true });
  }

  const { document, id, refusal } = journal;
  if (document.issuerOib !== draft.issuerOib || document.customerOib !== draft.customerOib) {
    throw new Error("Spremljeni račun pripada drugim sudionicima.");
  }
  // After a failed request the form is still open to edits, which the sent document would not have.
  // A ledger from an older backup lacks the last corrections.
  const reserved = (ledgerJournal && entry) ?? (await ledgerDraftOf(document));
  checkUnchanged(reserved, await ledgerDraftOf(draft));
  const sending = { root, key, transport, journalFile, document, refusal };
  // A page that missed the last answer still shows the invoice as pending.
  const stored = invoiceFileOf(root, document).read();
  if (stored?.eInvoice) return { issued: true, document: stored };
  const result = await follow(sending, id);
  if (result) return result;
  const xmlFile = sentXmlFile(sending);
  if (!entry && !existsSync(xmlFile)) throw new Error(lostLedgerMessage(document.number));
  if (!sendsIfMissing) return notFound(sending);
  if (!existsSync(xmlFile)) {
    // It was lost with the folder "Računi"; the ledger has all that it was made from.
    const { xml } = await prepareSending({ ...production, draft }, transport);
    writeDurably(xmlFile, xml);
  }
  return send(sending, readFileSync(xmlFile, "utf8"));
}

/** After the ledger was lost, the file of an invoice that may have been sent names the document to look up. */
function lostJournal(root: string, draft: SourceInvoice): IntermediaryJournal | null {
  const document = readNumberedInvoice(invoicesIn(root), readText(draft.fiscalDraftId));
  if (document?.eInvoiceProvider !== "eposlovanje" || document.isUnsent) return null;
  return { document: document as NumberedInvoice };
}

/** The draft with its OIBs trimmed. */
function checkedDraft(
  { draft, business }: ProductionInvoice,
  { testBuyerOib }: EInvoiceSettings,
): SourceInvoice {
  const issuerOib = readText(draft.issuerOib).trim();
  const customerOib = readText(draft.customerOib).trim();
  const belongsHere =
    draft.fiscalDraftId &&
    issuerOib === readText(business.oib) &&
    !["", issuerOib, testBuyerOib].includes(customerOib) &&
    !isIssued(draft) &&
    !draft.demoFiscalization &&
    (draft.status !== "e-invoice-pending" || draft.eInvoiceProvider === "eposlovanje");
  if (!belongsHere) throw new Error("Nacrt ne pripada produkcijskom izdavanju preko ePoslovanja.");
  if (!validOib(customerOib)) throw new Error("Upiši ispravan OIB izdavatelja i primatelja.");
  return { ...draft, issuerOib, customerOib };
}

const archiveOf = ({ root, document }: Sending) =>
  claimArchive(invoicesIn(root), document.issuerOib, document.number, document.issueDate);

const sentXmlFile = (sending: Sending) => join(archiveOf(sending), "priprema.xml");

const pending = ({ document }: Sending, reason: string): EInvoiceIssueResult => ({
  pending: true,
  document,
  reason,
});

const notFound = (sending: Sending) =>
  pending(sending, [sending.refusal, notFoundReason].filter(Boolean).join(" "));

async function send(
  sending: Sending,
  xml: string,
  { isFirst = false } = {},
): Promise<EInvoiceIssueResult> {
  const { root, key, transport, journalFile, document } = sending;
  let answer: unknown;
  try {
    answer = await api("document/send", key, transport, sendPayload(xml));
  } catch (error) {
    if (!(error instanceof HttpError)) return pending(sending, unconfirmedAdvice);
    if (error.reason) atomic(journalFile, { document, refusal: error.message });
    // After an earlier send without an answer, a refusal doesn't prove that the document never arrived.
    const isRefused = isFirst && error.status === 400;
    if (isRefused && !documentIdOf(await lookUp(document, key, transport))) {
      const unsent = unsentDocument(document, readEntry(dirname(journalFile)));
      invoiceFileOf(root, document).write(unsent);
      rmSync(journalFile);
      return pending({ ...sending, document: unsent }, error.message);
    }
    return pending(sending, `${error.message} ${unconfirmedAdvice}`);
  }
  return (await follow(sending, keepId(sending, answer))) ?? notFound(sending);
}

function keepId({ journalFile, document }: Sending, answer: unknown): number | undefined {
  const id = documentIdOf(answer);
  if (id !== undefined) atomic(journalFile, { document, id });
  return id;
}

/** Null when the intermediary doesn't know the document. */
async function follow(sending: Sending, knownId?: number): Promise<EInvoiceIssueResult | null> {
  const { key, transport, document } = sending;
  const status = readRecord(
    await (knownId
      ? readTestInvoiceStatus(knownId, key, transport)
      : lookUp(document, key, transport)),
  );
  if (!knownId && !documentIdOf(status)) return null;
  const isOwn =
    status.documentId === document.number &&
    bareOib(status.supplierPartyVATId) === document.issuerOib &&
    bareOib(status.customerPartyVATId) === document.customerOib;
  if (!isOwn) throw new Error("Status posrednika ne pripada ovom računu.");
  const id = knownId ?? keepId(sending, status)!;

  const progress = readProgress(status);
  switch (progress.type) {
    case "waiting":
      return pending(sending, "Račun još čeka potvrdu isporuke ili fiskalizacije.");
    case "failed":
      return pending(sending, progress.reason);
    case "confirmed":
      return { issued: true, document: await storeIssued(sending, id, progress) };
  }
}

async function lookUp(
  document: NumberedInvoice,
  key: string,
  transport: Transport,
): Promise<unknown> {
  const query = new URLSearchParams({
    documentId: document.number,
    supplierPartyVATId: document.issuerOib,
    customerPartyVATId: readText(document.customerOib),
    issueYear: document.issueDate.slice(0, 4),
  });
  try {
    return await api(`document/statuslookup?${query}`, key, transport);
  } catch (error) {
    if (error instanceof HttpError && [400, 404].includes(error.status)) return null;
    throw error;
  }
}

async function storeIssued(
  sending: Sending,
  id: number,
  { reference, confirmedAt }: Extract<Progress, { type: "confirmed" }>,
): Promise<InvoiceRecord> {
  const { key, transport, document } = sending;
  const { number, issuerOib: supplierOib, customerOib: buyerOib } = document;
  const { totalCents, netCents, vatCents } = document;
  const copies = await readTestInvoiceCopies(id, key, transport);
  const expected = { number, supplierOib, buyerOib, totalCents, netCents, vatCents };
  const paths = storeCopies(archiveOf(sending), copies, expected);
  if (!paths) throw new Error("Preuzeta kopija ne odgovara poslanom računu.");

  const proof = { provider: "eposlovanje", number, status: "fiscalized", id, reference };
  const eInvoice = { ...proof, confirmedAt, ...paths };
  const issued: InvoiceRecord = { ...document, status: "issued", eInvoice };
  atomic(issuedFile(dirname(sending.journalFile)), issued);
  invoiceFileOf(sending.root, document).write(issued);
  return issued;
}

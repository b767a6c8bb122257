import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { isDeepStrictEqual } from "node:util";
import { validOib } from "../../../page/sales/invoiceRules/validOib";
import type { EInvoiceIssueResult, InvoiceRecord } from "../../../page/sales/salesRecords";
import { isIssued } from "../../../page/sales/storedDocuments";
import { atomic, writeDurably } from "../../fiscal/durableFiles";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import { forgetRefusedSend } from "../../fiscal/ledger/forgetRefusedSend";
import { claimArchive } from "../../fiscal/ledger/invoiceFile";
import { issuedFile, ledgerIn, readEntry } from "../../fiscal/ledger/ledgerFiles";
import { lostLedgerMessage } from "../../fiscal/ledger/nextNumber";
import { asReserved, changedMessage, checkUnchanged } from "../../fiscal/ledger/reserve";
import { invoicesIn, readNumberedInvoice } from "../../fiscal/ledger/savedInvoices";
import { pendingEInvoice, unsentDocument } from "../../fiscal/production/invoiceDocuments";
import { restoreReservation } from "../../fiscal/production/restoreReservation";
import { readRecord, readText } from "../../readRequest";
import {
  createJournal,
  intermediaryJournalIn,
  type NumberedInvoice,
  readJournal,
  startedMessage,
} from "../eInvoiceFiles";
import { defaultSettings, type EInvoiceSettings } from "../eInvoiceSettings";
import { isSameInvoice } from "../isSameInvoice";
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
  /** The HTTP status of the last refusal. Absent once any send had no answer: that one may arrive yet. */
  refusedWith?: number;
  /** No send of the invoice is known here, so the intermediary may have it with another text. */
  isUnproven?: boolean;
}

/** An invoice whose journal exists, so that the intermediary may have it. */
interface Sending extends IntermediaryJournal {
  root: string;
  key: string;
  transport: Transport;
  journalFile: string;
}

/** The HTTP status with which the intermediary refuses an invoice for what it says. */
const refusalStatus = 400;
/** With these, a gateway reports that the service itself gave no answer. */
const gatewayErrors = [502, 504];

const unconfirmedAdvice =
  "Slanje još nije potvrđeno. Ponovni pokušaj provjerava isti broj kod posrednika.";
const olderTextMessage = (number: string) =>
  `Račun ${number} kod posrednika ima druge podatke: ovdje je ostao samo njegov stariji tekst. Vrati noviju sigurnosnu kopiju mape „Veltrano” pa pokušaj ponovno.`;
export const notFoundReason = "Račun još nije pronađen kod posrednika. Novi primjerak nije poslan.";

/** The `fiscalDraftId` of each invoice with a step under way. */
const busyDrafts = new Set<string>();

/**
 * One step: sends the invoice unless its journal exists, and stores it as issued once it is confirmed. A
 * refused invoice comes back as unsent, to be corrected.
 */
export async function issueProductionInvoice(
  production: ProductionRequest,
  request: Transport = fetch,
): Promise<EInvoiceIssueResult> {
  const draftId = readText(production.draft.fiscalDraftId);
  // Of two that look for a lost invoice at once, neither finds it, and both would send it.
  if (busyDrafts.has(draftId)) throw new Error(startedMessage);
  busyDrafts.add(draftId);
  try {
    return await takeStep(production, request);
  } finally {
    busyDrafts.delete(draftId);
  }
}

async function takeStep(
  production: ProductionRequest,
  request: Transport,
): Promise<EInvoiceIssueResult> {
  const { root, key, settings = defaultSettings, sendsIfMissing } = production;
  if (!key.trim()) throw new Error(missingKey);
  await restoreReservation(root, readText(production.draft.fiscalDraftId));
  const draft = checkedDraft(
    { ...production, draft: asReserved(ledgerIn(root), production.draft) },
    settings,
  );
  const transport = productionTransport(request, settings.productionOrigin);
  const folder = ledgerFolderOf(production);
  const journalFile = intermediaryJournalIn(folder);
  const entry = readEntry(folder);
  const journal = lastSend(root, draft, journalFile);

  if (!journal) {
    // A ledger from an older backup doesn't know that the invoice was sent since.
    const isUnproven =
      entry !== null &&
      documentIdOf(await lookUp(pendingEInvoice(draft, entry), key, transport)) !== undefined;
    const { document, xml } = await prepareSending({ ...production, draft }, transport);
    const sending = { root, key, transport, journalFile, document, isUnproven };
    const file = invoiceFileOf(root, document);
    writeDurably(sentXmlFile(sending), xml);
    createJournal(journalFile, { document, isUnproven });
    file.write(document);
    if (!isUnproven) return send(sending, xml, { isFirst: true });
    return (await follow(sending)) ?? notFound(sending);
  }

  const isUnproven = journal.isUnproven || journal.refusedWith !== undefined;
  const sending = { root, key, transport, journalFile, ...journal, isUnproven };
  const released = await release(sending);
  if (released) return released;
  const { document } = journal;
  if (document.issuerOib !== draft.issuerOib || document.customerOib !== draft.customerOib) {
    throw new Error("Spremljeni račun pripada drugim sudionicima.");
  }
  // After a failed request the form is still open to edits, which the sent document would not have.
  checkUnchanged(await ledgerDraftOf(document), await ledgerDraftOf(draft));
  // A page that missed the last answer still shows the invoice as pending.
  const stored = invoiceFileOf(root, document).read();
  if (stored?.eInvoice) return { issued: true, document: stored };
  const result = await follow(sending);
  if (result) return result;
  const sentXml = readSentXml(sending);
  // The ledger has all that the XML was made from, unless it is from before another buyer was chosen.
  if (!sentXml && entry?.customerOib !== document.customerOib) {
    throw new Error(lostLedgerMessage(document.number));
  }
  if (!sendsIfMissing) return notFound(sending);
  if (sentXml) return send(sending, sentXml);
  const { xml } = await prepareSending({ ...production, draft }, transport);
  writeDurably(sentXmlFile(sending), xml);
  return send(sending, xml);
}

/**
 * Reads the journal. After the ledger was lost, or replaced by an older copy, the file of an invoice that may
 * have been sent names the document to look up.
 */
function lastSend(
  root: string,
  draft: SourceInvoice,
  journalFile: string,
): IntermediaryJournal | null {
  const journal = readJournal<IntermediaryJournal>(journalFile);
  if (journal && !journal.isUnproven) return journal;
  const document = readNumberedInvoice(invoicesIn(root), readText(draft.fiscalDraftId));
  if (document?.eInvoiceProvider !== "eposlovanje" || document.isUnsent) return journal;
  return { ...journal, document: document as NumberedInvoice, isUnproven: true };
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

/** Null when the file is lost, or holds an earlier text because it comes from a backup. */
function readSentXml(sending: Sending): string | null {
  const file = sentXmlFile(sending);
  const xml = existsSync(file) ? readFileSync(file, "utf8") : null;
  return xml && isSameInvoice(xml, sending.document) ? xml : null;
}

async function send(
  sending: Sending,
  xml: string,
  { isFirst = false } = {},
): Promise<EInvoiceIssueResult> {
  const { key, transport, journalFile, document, refusal, refusedWith } = sending;
  // Until the answer comes, the journal must not say that there was one.
  if (!isFirst) atomic(journalFile, { document, refusal });
  let answer: unknown;
  try {
    answer = await api("document/send", key, transport, sendPayload(xml));
  } catch (error) {
    if (!(error instanceof HttpError)) return pending(sending, unconfirmedAdvice);
    const { status, reason, message } = error;
    const isAnswered = (isFirst || refusedWith !== undefined) && !gatewayErrors.includes(status);
    atomic(journalFile, {
      document,
      refusal: reason || status === refusalStatus ? message : refusal,
      ...(isAnswered && { refusedWith: status }),
    });
    return (await release(sending)) ?? pending(sending, `${message} ${unconfirmedAdvice}`);
  }
  const sent = { ...sending, isUnproven: false };
  return (await follow({ ...sent, id: keepId(sent, answer) })) ?? notFound(sending);
}

/** Lets a refused invoice be corrected. Null when the intermediary has it, or may still get it. */
async function release(sending: Sending): Promise<EInvoiceIssueResult | null> {
  const { root, key, transport, journalFile, document } = sending;
  const journal = readJournal<IntermediaryJournal>(journalFile);
  if (journal?.refusedWith !== refusalStatus) return null;
  if (documentIdOf(await lookUp(document, key, transport))) return null;
  // A page that was started anew may have gone on with the invoice meanwhile.
  if (!isDeepStrictEqual(readJournal(journalFile), journal)) throw new Error(changedMessage);
  const folder = dirname(journalFile);
  const refusals = (document.refusals ?? 0) + 1;
  const unsent = { ...unsentDocument(document, readEntry(folder)), refusals };
  invoiceFileOf(root, document).write(unsent);
  forgetRefusedSend(folder, refusals);
  return pending({ ...sending, document: unsent }, journal.refusal ?? "");
}

function keepId(sending: Sending, answer: unknown): number | undefined {
  const { journalFile, document, isUnproven } = sending;
  const id = documentIdOf(answer);
  if (id !== undefined) atomic(journalFile, { document, id, isUnproven });
  return id;
}

/** Null when the intermediary doesn't know the document. */
async function follow(sending: Sending): Promise<EInvoiceIssueResult | null> {
  const { key, transport, document, id: knownId } = sending;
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
  const { key, transport, document, isUnproven } = sending;
  const { number, issuerOib: supplierOib, customerOib: buyerOib } = document;
  const { totalCents, netCents, vatCents } = document;
  const copies = await readTestInvoiceCopies(id, key, transport);
  const expected = { number, supplierOib, buyerOib, totalCents, netCents, vatCents };
  if (isUnproven && !isSameInvoice(copies.xml, document)) throw new Error(olderTextMessage(number));
  const paths = storeCopies(archiveOf(sending), copies, expected);
  if (!paths) throw new Error("Preuzeta kopija ne odgovara poslanom računu.");

  const proof = { provider: "eposlovanje", number, status: "fiscalized", id, reference };
  const eInvoice = { ...proof, confirmedAt, ...paths };
  const issued: InvoiceRecord = { ...document, status: "issued", eInvoice };
  atomic(issuedFile(dirname(sending.journalFile)), issued);
  invoiceFileOf(sending.root, document).write(issued);
  return issued;
}

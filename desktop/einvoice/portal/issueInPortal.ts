/*
 * Carries one invoice through the portal's web pages in a logged-in window, from the filled form
 * to the stored copies. The transfer's journal decides the path: without one the invoice is sent,
 * with a matching one only its confirmation is awaited. The steps depend on the page that the
 * previous one left open, from the outgoing list through the invoice's details to the downloads.
 * The issued record is written last, to the ledger and then to the invoice file, so an interrupted
 * transfer can be repeated.
 */
import { randomUUID } from "node:crypto";
import { existsSync, readFileSync, rmSync } from "node:fs";
import { setTimeout as pause } from "node:timers/promises";
import type { InvoiceRecord } from "../../../page/sales/salesRecords";
import { atomic, writeDurably } from "../../fiscal/durableFiles";
import { claimArchive } from "../../fiscal/ledger/invoiceFile";
import { folderOf, issuedFile, ledgerIn, ledgerPrefixes } from "../../fiscal/ledger/ledgerFiles";
import { checkStillReserved } from "../../fiscal/ledger/reserve";
import { invoicesIn } from "../../fiscal/ledger/savedInvoices";
import { unsentDocument } from "../../fiscal/production/invoiceDocuments";
import type { ShellWindow } from "../../platform/shell";
import { readText } from "../../readRequest";
import { copiesIn, createJournal, isPdf, portalJournalIn, readJournal } from "../eInvoiceFiles";
import {
  checkNumberIsFree,
  invoiceFileOf,
  type PortalTransferJournal,
  type Transfer,
} from "./prepareTransfer";
import { downloadMicroInvoiceCopy } from "./routines/downloadMicroInvoiceCopy";
import { fillMicroInvoice } from "./routines/fillMicroInvoice";
import { findIssuedMicroInvoice } from "./routines/findIssuedMicroInvoice";
import { issueFilledMicroInvoice } from "./routines/issueFilledMicroInvoice";
import { isApplicationShown } from "./routines/openApplication";
import { type Routine, runInPortal } from "./runInPortal";

/** A window in which the user is logged in to MIKROeRAČUN. */
interface Portal {
  window: ShellWindow;
  origin: string;
}

export const outgoingListPath = "/izlazni-dokumenti";

const writeRecord = (transfer: Transfer, document: InvoiceRecord) =>
  invoiceFileOf(transfer).write(document);

/**
 * A document without a `fiscalDraftId` gets its folder from its own id.
 */
const ledgerFolderOf = ({ root, document }: Transfer) =>
  folderOf(ledgerIn(root), ledgerPrefixes.portal + (document.fiscalDraftId || document.id));

function run<Argument, Result>(
  { window, origin }: Portal,
  routine: Routine<Argument, Result>,
  argument: Argument,
): Promise<Result> {
  return runInPortal(window, routine, argument, origin);
}

/** Sends the invoice unless its journal exists, awaits its confirmation and returns the issued record. */
export async function issueInPortal(portal: Portal, transfer: Transfer): Promise<InvoiceRecord> {
  const { root, invoice, document } = transfer;
  await waitForApplication(portal);
  await showOutgoingList(portal);
  // Claimed before the send, so that a failure to get the folder can't follow an invoice that has
  // already gone out.
  const archive = claimArchive(
    invoicesIn(root),
    invoice.issuerOib,
    invoice.number,
    invoice.issueDate,
  );

  const journal = readJournal<PortalTransferJournal>(transfer.journalFile);
  // A journal means that sending was at least begun. Even without `sentAt` it prevents another
  // send from here.
  if (!journal) await send(portal, transfer);
  else if (journal.fingerprint !== transfer.fingerprint) {
    throw new Error("Spremljeni tijek izdavanja pripada drugom sadržaju računa.");
  }

  // Sending may have left another page open, and the search works on the list.
  await showOutgoingList(portal);
  // Must precede the downloads, because it leaves open the page that offers the copies.
  await waitForConfirmation(portal, transfer);
  const copies = copiesIn(archive);
  await downloadCopy(portal, "xml", copies.xml);
  await downloadCopy(portal, "pdf", copies.pdf);
  const confirmedAt = new Date().toISOString();
  const eInvoice = { number: invoice.number, status: "fiscalized", confirmedAt, ...copies };
  const issued: InvoiceRecord = { ...document, status: "issued", eInvoice };
  atomic(issuedFile(ledgerFolderOf(transfer)), issued);
  writeRecord(transfer, issued);
  return issued;
}

/** Polled from the host, because the login's hand-over can still replace the page. */
async function waitForApplication(portal: Portal): Promise<void> {
  const deadline = Date.now() + 20_000;
  // A routine that fails while the page is being replaced counts as not shown yet. The deadline is
  // checked only after a try, so there is at least one.
  while (!(await run(portal, isApplicationShown, null).catch(() => false))) {
    if (Date.now() > deadline) {
      throw new Error("Pričekaj da se otvori početna stranica MIKROeRAČUN-a pa ponovi prijenos.");
    }
    await pause(100);
  }
}

async function showOutgoingList({ window, origin }: Portal): Promise<void> {
  // Skips the navigation when the list is already open, so the page isn't loaded again.
  if (new URL(window.url()).pathname === outgoingListPath) return;
  await window.navigate(origin + outgoingListPath);
}

const searchFor = ({ invoice: { number, issuerOib, issueDate } }: Transfer) => ({
  number,
  issuerOib,
  issueDate,
});

async function isListed(portal: Portal, transfer: Transfer): Promise<boolean> {
  const search = { ...searchFor(transfer), checkOnly: true };
  const answer = await run(portal, findIssuedMicroInvoice, search);
  // An unloaded list must not pass for one without the invoice, or `send` would take the number as
  // free.
  if (answer === undefined) throw new Error("Popis izlaznih eRačuna nije učitan.");
  return answer === true;
}

async function send(portal: Portal, transfer: Transfer): Promise<void> {
  const { invoice, fingerprint, journalFile, document, reserved } = transfer;
  // Another invoice may have taken a typed number since the window was opened.
  invoiceFileOf(transfer);
  await checkNumberIsFree(transfer.root, document);
  if (await isListed(portal, transfer)) {
    throw new Error("Isti broj već postoji među izlaznim eRačunima. Provjeri postojeći dokument.");
  }
  // Filling comes before the journal, so a form that can't be filled leaves the transfer free to
  // start over.
  await run(portal, fillMicroInvoice, invoice);

  // Filling takes time, in which the reservation may have changed. This is the last check before
  // the journal commits the transfer.
  checkStillReserved(
    ledgerIn(transfer.root),
    readText(document.fiscalDraftId),
    reserved?.fingerprint,
  );
  // The record comes first: only an invoice with the journal's fingerprint can finish the transfer.
  // If a simultaneous transfer has created the journal, its record stays and `createJournal` throws.
  if (!existsSync(journalFile)) {
    writeRecord(transfer, unsentDocument(document, reserved));
  }
  const journal = { fingerprint, number: invoice.number, startedAt: new Date().toISOString() };
  // From here on a repeat only looks for the invoice, whatever happens to the two clicks below.
  createJournal(journalFile, journal);
  atomic(portalJournalIn(ledgerFolderOf(transfer)), journal);
  // Replaces the unsent record, since the portal may have the invoice from the next step on.
  writeRecord(transfer, document);
  await run(portal, issueFilledMicroInvoice, "save");
  await run(portal, issueFilledMicroInvoice, "send");
  // Reached only if both steps succeeded. A journal without `sentAt` therefore tells
  // `unconfirmedReason` that the transfer broke off in between.
  atomic(journalFile, { ...journal, sentAt: new Date().toISOString() });
}

/** Leaves the portal on the invoice's details, where its copies are offered. */
async function waitForConfirmation(portal: Portal, transfer: Transfer): Promise<void> {
  // Ten searches with nine pauses of 2 seconds wait at least 18 seconds. Any state other than the
  // two below means another try.
  for (let attempt = 1; attempt <= 10; attempt++) {
    if (attempt > 1) await pause(2000);
    const state = await run(portal, findIssuedMicroInvoice, searchFor(transfer));
    if (state === "confirmed") return;
    if (state === "rejected") throw new Error("Portal je označio grešku izdavanja.");
  }
  throw new Error(await unconfirmedReason(portal, transfer));
}

/** Waiting doesn't help an invoice that was never sent, and only the user may send it now. */
async function unconfirmedReason(portal: Portal, transfer: Transfer): Promise<string> {
  // With `sentAt` a repeat is enough. Without it the user must finish the work in the portal, and
  // the list shows whether the invoice was saved there.
  if (readJournal<PortalTransferJournal>(transfer.journalFile)?.sentAt) {
    return "Slanje ili fiskalizacija još nisu potvrđeni. Ponovni pokušaj provjerava status istog računa bez ponovnog slanja.";
  }
  const { number } = transfer.invoice;
  const remedy = (await isListed(portal, transfer))
    ? "Račun je spremljen u portalu. Ako još nije poslan, otvori ga ondje i pošalji."
    : "Računa nema na popisu. Ako nije ni među nacrtima u portalu, unesi ga ondje ručno, s istim brojem, datumom i stavkama. Pošalji ga iz portala.";
  return `Prijenos računa ${number} prekinut je prije potvrde slanja.\n${remedy}\nZatim odaberi „Ponovi prijenos”.`;
}

const isCopy = {
  // The name must end right after "Invoice": `<Invoice xmlns=` and `<ubl:Invoice>` match, but
  // `<InvoiceLine>` doesn't.
  xml: (bytes: Buffer) => /<([\w.-]+:)?Invoice[\s>]/.test(bytes.toString()),
  pdf: isPdf,
};

async function downloadCopy(portal: Portal, extension: "xml" | "pdf", path: string): Promise<void> {
  // A repeat keeps a copy it already has: the final path is written only after the content was
  // checked.
  if (existsSync(path)) return;
  const kind = extension.toUpperCase();
  // The random name keeps an unfinished or unexpected download away from the final path.
  const download = `${path}.${randomUUID()}.tmp`;
  const state = await portal.window.download({
    path: download,
    accepts: (fileName) => fileName.toLowerCase().endsWith(`.${extension}`),
    start: () => run(portal, downloadMicroInvoiceCopy, `Preuzmi ${kind}`),
    timeoutMs: 20_000,
  });
  if (state === "timeout") throw new Error(`Isteklo je čekanje na kopiju ${kind}.`);
  if (state !== "completed") throw new Error(`Preuzimanje kopije nije dovršeno: ${state}.`);
  const bytes = readFileSync(download);
  // The file name's extension was all that `accepts` looked at, so the content is checked here
  // before it is stored.
  if (!isCopy[extension](bytes)) throw new Error("Portal nije vratio očekivanu kopiju računa.");
  writeDurably(path, bytes);
  rmSync(download);
}

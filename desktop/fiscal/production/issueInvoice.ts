/*
 * Carries one invoice from draft to issued record, with the ledger's entry as the thread through
 * all steps. The entry, not the source, gives both stored documents their number, date, premise
 * and device. The same directory and reader of saved invoices go to the reservation and to the
 * send.
 */
import type { FiscalReceipt, InvoiceRecord } from "../../../page/sales/salesRecords";
import type { FiscalCredentials } from "../certificates/openPkcs12";
import type { FiscalHost } from "../fiscalSettings";
import type { SourceInvoice } from "../invoiceAmounts";
import { storeInvoice } from "../ledger/invoiceFile";
import { ledgerDirectory } from "../ledger/ledgerFiles";
import type { FiscalDraft } from "../ledger/normalizeDraft";
import { reserve } from "../ledger/reserve";
import { invoicesFolder, readSavedInvoice, savedInvoices } from "../ledger/savedInvoices";
import { protectiveCode } from "../message/signedRequest";
import { fileOfEntry, issuedDocument, pendingDocument } from "./invoiceDocuments";
import { sendDraft } from "./sendDraft";

export type IssuedInvoice = FiscalReceipt & { document: InvoiceRecord };

/**
 * Reserves the number, stores the invoice as pending, fiscalises it and stores it as issued. After a
 * failure or a stop at any step, the same call finishes the same invoice.
 */
export async function issueInvoice(
  draft: FiscalDraft,
  source: SourceInvoice,
  credentials: FiscalCredentials,
  host: FiscalHost,
): Promise<IssuedInvoice> {
  const directory = ledgerDirectory(host.shell.folders);
  const invoices = invoicesFolder(host.shell.folders);
  const saved = savedInvoices(invoices);
  const { invoice: entry } = reserve(directory, draft, source, new Date(), saved);

  // Checked before the send, so a taken number stops the call while nothing has gone out for it.
  const pendingFile = fileOfEntry(invoices, entry);
  if (pendingFile === null) {
    throw new Error("Broj već postoji u evidenciji. Provjeri račune prije slanja.");
  }
  // A repeat must not overwrite a stored confirmation with a pending invoice. Without a private
  // key the pending one is stored without a code.
  if (!readSavedInvoice(pendingFile)?.fiscalization) {
    const zki = credentials.privateKey ? protectiveCode(entry, credentials.privateKey) : undefined;
    storeInvoice(pendingFile, pendingDocument(source, entry, zki));
  }

  const receipt = await sendDraft(directory, draft, source, credentials, saved, host);

  // Asked again because the folder can have changed during the send.
  const issuedFile = fileOfEntry(invoices, entry);
  if (issuedFile === null) {
    throw new Error(
      "Broj već postoji u evidenciji. Potvrda fiskalizacije je sačuvana; provjeri račune.",
    );
  }
  const document = issuedDocument(source, entry, receipt);
  storeInvoice(issuedFile, document);
  return { ...receipt, document };
}

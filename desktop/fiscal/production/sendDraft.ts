/*
 * Takes a draft from its reserved number to a receipt. A stored receipt ends the work early;
 * otherwise the request is signed, written to disk and sent, and that written request tells a
 * later attempt that it is a repeat.
 */
import { existsSync } from "node:fs";
import type { FiscalReceipt } from "../../../page/sales/salesRecords";
import type { FiscalCredentials } from "../certificates/openPkcs12";
import { writeDurably } from "../durableFiles";
import { type FiscalHost, fiscalSettings } from "../fiscalSettings";
import type { SourceInvoice } from "../invoiceAmounts";
import { read, receiptFile, requestFile } from "../ledger/ledgerFiles";
import type { FiscalDraft } from "../ledger/normalizeDraft";
import { reserve } from "../ledger/reserve";
import type { SavedInvoice } from "../ledger/savedInvoices";
import { prepare, send } from "./productionMessage";

/** Safe to repeat: a draft keeps its number, and a confirmed one is not sent again. */
export async function sendDraft(
  directory: string,
  draft: FiscalDraft,
  source: SourceInvoice,
  credentials: FiscalCredentials,
  saved: readonly SavedInvoice[],
  host: FiscalHost,
): Promise<FiscalReceipt> {
  try {
    const { namespace } = fiscalSettings(host);
    const { folder, invoice } = reserve(directory, draft, source, new Date(), saved);
    const receipt = read<FiscalReceipt>(receiptFile(folder));
    if (receipt) return receipt;
    // Must be read before the write below, or a first delivery would also count as a repeat.
    const isRepeat = invoice.isRestored === true || existsSync(requestFile(folder));
    const prepared = prepare(credentials, invoice, new Date(), isRepeat, namespace);
    writeDurably(requestFile(folder), prepared.request);
    return send(prepared, folder, host); // not awaited: the key is dropped before the wait
  } finally {
    // Runs on every way out, including the early return and errors, so another attempt needs
    // credentials that are read anew.
    credentials.privateKey = null;
  }
}

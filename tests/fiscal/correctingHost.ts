/*
 * Runs as a script from top to bottom: it opens the host, prints a line, finishes what the stored
 * list holds, and then makes the requested new invoices, going through the whole list again after
 * each. Each step is chosen from the stored record alone, so a new process can go on from whatever
 * an earlier one left.
 */
import { loadInvoices, saveFile } from "../../desktop/channels/documents";
import { storageRoot } from "../../desktop/documentFolders";
import type { Transport } from "../../desktop/einvoice/intermediary/client";
import { issueProductionInvoice } from "../../desktop/einvoice/intermediary/issueProductionInvoice";
import { prepareTransfer } from "../../desktop/einvoice/portal/prepareTransfer";
import type { SourceInvoice } from "../../desktop/fiscal/invoiceAmounts";
import { ledgerIn } from "../../desktop/fiscal/ledger/ledgerFiles";
import { asReserved } from "../../desktop/fiscal/ledger/reserve";
import type { InvoiceRecord } from "../../page/sales/salesRecords";
import { documentFileName } from "../../page/sales/storedDocuments";
import { sampleDetails, sampleEInvoice, vatBusiness } from "../einvoice/sampleEInvoice";
import { sampleBusiness } from "../samples/sampleDocuments";
import { openIssuingHost } from "./openIssuingHost";

/**
 * A host in a process of its own, to be killed. Each invoice gets its number from a transfer to the
 * portal whose login is closed. Then it is corrected, saved, and issued in one of the other ways.
 */

const { host, job, issue } = await openIssuingHost();
const root = storageRoot(job.folders);
const toStandIn: Transport = (address, options) =>
  fetch(address.replace(/^https:\/\/[^/]+/, `http://${job.intermediary}`), options);

async function finish(invoice: InvoiceRecord): Promise<void> {
  // Tested before the status, so an unsent invoice is corrected first whatever its status says. A
  // record that fits none of the three cases is left as it is.
  if (invoice.isUnsent) return correct(invoice);
  if (invoice.status === "pending") return issue(invoice as SourceInvoice);
  if (invoice.status === "e-invoice-pending") await issueToCompany(invoice as SourceInvoice);
}

async function correct(stored: InvoiceRecord): Promise<void> {
  const invoice = { ...stored, customerName: `${stored.customerName} 2` };
  const fileName = documentFileName(invoice);
  await saveFile.handle({ category: "invoices", fileName, data: JSON.stringify(invoice) }, host);
  // Without its status the record counts as a new draft, and `issueToCompany` then adds
  // `sampleDetails`.
  const { status: _, ...draft } = { ...invoice, business: vatBusiness } as SourceInvoice;
  if (Math.random() < 0.5) return issue(asReserved(ledgerIn(root), { ...draft, customerOib: "" }));
  await issueToCompany(draft);
}

async function issueToCompany(draft: SourceInvoice): Promise<void> {
  const details = draft.status ? undefined : sampleDetails;
  const request = { root, key: job.key, business: vatBusiness, draft, details };
  const result = await issueProductionInvoice({ ...request, sendsIfMissing: true }, toStandIn);
  // An invoice that is still unsent is corrected again, and each round adds to the name: "Ana",
  // "Ana 2", "Ana 2 2".
  if (result.document.isUnsent) await correct(result.document);
}

const list = async () => (await loadInvoices.handle([], host)) as unknown as InvoiceRecord[];

console.log("ready");
for (const invoice of await list()) await finish(invoice);
for (let count = 0; count < job.newInvoices; count++) {
  await prepareTransfer(sampleEInvoice({ business: sampleBusiness }), root);
  for (const invoice of await list()) await finish(invoice);
}

import { loadInvoices } from "../../desktop/channels/documents";
import type { SourceInvoice } from "../../desktop/fiscal/invoiceAmounts";
import { openIssuingHost } from "./openIssuingHost";
import { sampleInvoice } from "./sampleInvoice";

/**
 * A host in a process of its own, to be killed. It finishes the pending invoices of its list, then
 * issues the requested number of new ones.
 */

const { host, job, issue } = await openIssuingHost();

console.log("ready");
for (const invoice of await loadInvoices.handle([], host)) {
  if (invoice.status === "pending") await issue(invoice as SourceInvoice);
}
for (let count = 0; count < job.newInvoices; count++) await issue(sampleInvoice());

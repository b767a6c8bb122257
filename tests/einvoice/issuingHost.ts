import "../program/followTestClock";
import type { Host } from "../../desktop/channel";
import { loadInvoices } from "../../desktop/channels/documents";
import { storageRoot } from "../../desktop/documentFolders";
import type { Transport } from "../../desktop/einvoice/intermediary/client";
import { issueProductionInvoice } from "../../desktop/einvoice/intermediary/issueProductionInvoice";
import type { SourceInvoice } from "../../desktop/fiscal/invoiceAmounts";
import { sampleDetails, sampleEInvoice, vatBusiness } from "./sampleEInvoice";

/**
 * A host in a process of its own, to be killed. It finishes the pending invoices of its list as the
 * page would, without their details, and then issues the requested number of new ones.
 */

const { folders, service, key, newInvoices } = JSON.parse(process.argv[2]);
const production = { root: storageRoot(folders), business: vatBusiness, key };
const toStandIn: Transport = (address, options) =>
  fetch(address.replace(/^https:\/\/[^/]+/, `http://${service}`), options);

console.log("ready");
const stored = await loadInvoices.handle([], { shell: { folders } } as Host);
for (const draft of stored as SourceInvoice[]) {
  if (draft.status !== "e-invoice-pending") continue;
  await issueProductionInvoice({ ...production, draft, sendsIfMissing: true }, toStandIn);
}
for (let count = 0; count < newInvoices; count++) {
  const invoice = { draft: sampleEInvoice(), details: sampleDetails };
  await issueProductionInvoice({ ...production, ...invoice }, toStandIn);
}

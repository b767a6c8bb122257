import "../program/followTestClock";
import { existsSync, readFileSync } from "node:fs";
import { loadInvoices } from "../../desktop/channels/documents";
import type { SourceInvoice } from "../../desktop/fiscal/invoiceAmounts";
import { normalizeDraft } from "../../desktop/fiscal/ledger/normalizeDraft";
import {
  certificatePath,
  readCertificate,
  saveCertificate,
} from "../../desktop/fiscal/production/certificateStore";
import { issueInvoice } from "../../desktop/fiscal/production/issueInvoice";
import { createFakeHost } from "./fakeHost";
import { issuerOib, sampleInvoice } from "./sampleInvoice";
import { p12Password } from "./testAuthority";

/**
 * A host in a process of its own, to be killed. It finishes the pending invoices of its list, then
 * issues the requested number of new ones, and repeats each until it is confirmed.
 */

const { configuration, folders, p12File, newInvoices } = JSON.parse(process.argv[2]);
const fake = createFakeHost(configuration);
await fake.shell.close();
const host = { ...fake, shell: { ...fake.shell, folders } };

if (!existsSync(certificatePath(issuerOib, host))) {
  await saveCertificate(readFileSync(p12File), p12Password, issuerOib, host);
}
const credentials = await readCertificate(issuerOib, host);

async function issue(source: SourceInvoice): Promise<void> {
  const draft = await normalizeDraft(source);
  for (let attempt = 1; ; attempt++) {
    try {
      await issueInvoice(draft, source, { ...credentials }, host);
      return;
    } catch (error) {
      if (attempt === 20) throw error;
    }
  }
}

console.log("ready");
for (const invoice of await loadInvoices.handle([], host)) {
  if (invoice.status === "pending") await issue(invoice as SourceInvoice);
}
for (let count = 0; count < newInvoices; count++) await issue(sampleInvoice());

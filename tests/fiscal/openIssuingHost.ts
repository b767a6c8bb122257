/*
 * Prepares a host inside a script's process from the JSON in its first argument. The folders come
 * from the job, so what one process stores there is found by the next, even after a kill.
 */
import "../program/followTestClock";
import { existsSync, readFileSync } from "node:fs";
import type { SourceInvoice } from "../../desktop/fiscal/invoiceAmounts";
import { normalizeDraft } from "../../desktop/fiscal/ledger/normalizeDraft";
import {
  certificatePath,
  readCertificate,
  saveCertificate,
} from "../../desktop/fiscal/production/certificateStore";
import { issueInvoice } from "../../desktop/fiscal/production/issueInvoice";
import { createFakeHost, type FakeHost } from "./fakeHost";
import { issuerOib } from "./sampleInvoice";
import { p12Password } from "./testAuthority";

/** For the scripts that `runKilledHost` starts: the host on the test's folders, with its job. */
export async function openIssuingHost() {
  const job = JSON.parse(process.argv[2]);
  const fake = createFakeHost(job.configuration);
  await fake.shell.close();
  const host: FakeHost = { ...fake, shell: { ...fake.shell, folders: job.folders } };
  // Only a run that finds no certificate stores one; later runs read what is there.
  if (!existsSync(certificatePath(issuerOib, host))) {
    await saveCertificate(readFileSync(job.p12File), p12Password, issuerOib, host);
  }
  const credentials = await readCertificate(issuerOib, host);

  /** Repeats the invoice until it is confirmed. */
  async function issue(source: SourceInvoice): Promise<void> {
    // Normalised once, outside the loop, so that every attempt repeats the same draft.
    const draft = await normalizeDraft(source);
    for (let attempt = 1; ; attempt++) {
      try {
        // Each attempt gets its own shallow copy of the credentials.
        await issueInvoice(draft, source, { ...credentials }, host);
        return;
      } catch (error) {
        // The twentieth failure is passed on, which ends the script with an error.
        if (attempt === 20) throw error;
      }
    }
  }
  return { host, job, issue };
}

/*
 * Joins the page's e-invoice requests to the stored settings and passes them on to the check, the
 * key store and the two issuing routines. The issuer's OIB is taken from the stored business and
 * not from the caller. Both ways of issuing run inside repeatWhilePending, which asks again while
 * delivery or fiscalisation is outstanding. Production adds a question to the user when
 * ePoslovanje can't find an invoice that was already pending.
 */
import { setTimeout as pause } from "node:timers/promises";
import type {
  DemoEInvoiceResult,
  EInvoiceDetails,
  EInvoiceIssueResult,
} from "../../../page/sales/salesRecords";
import type { Host } from "../../channel";
import { storedKpdCodes } from "../../channels/kpdTable";
import { storageRoot } from "../../documentFolders";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import type { Shell } from "../../platform/shell";
import { storedBusiness } from "../../programSettings";
import { readEInvoiceSettings } from "../eInvoiceSettings";
import { checkProvider, type ProviderCredentials } from "./checkProvider";
import { issueDemoFromDraft } from "./issueDemoFromDraft";
import { issueProductionInvoice, notFoundReason } from "./issueProductionInvoice";
import { readProviderKey, saveProviderKey } from "./providerKey";

export function handleCheckEracunProvider(
  provider: string,
  credentials: ProviderCredentials,
  host: Host,
): Promise<void> {
  const settings = readEInvoiceSettings(host.configuration());
  return checkProvider(
    provider,
    credentials,
    storedBusiness(host.shell.folders).oib,
    fetch,
    settings,
  );
}

export const handleSaveEposlovanjeKey = (key: string, { shell }: Host): Promise<void> =>
  saveProviderKey(key, storedBusiness(shell.folders).oib, shell);

export function handleIssueEposlovanjeDemo(
  draft: SourceInvoice,
  key: string,
  dueDate: string,
  host: Host,
): Promise<DemoEInvoiceResult> {
  const root = host.shell.folders.program;
  const issuerOib = storedBusiness(host.shell.folders).oib;
  const settings = readEInvoiceSettings(host.configuration());
  return repeatWhilePending(() =>
    issueDemoFromDraft({ root, draft, key, dueDate, issuerOib, settings }),
  );
}

export async function handleIssueEposlovanje(
  draft: SourceInvoice,
  details: EInvoiceDetails | undefined,
  host: Host,
): Promise<EInvoiceIssueResult> {
  const { shell } = host;
  const business = storedBusiness(shell.folders);
  // An invoice begun with ePoslovanje must be finished there, so a draft that names it passes even
  // after the setting was changed.
  if (business.eInvoiceProvider !== "eposlovanje" && draft.eInvoiceProvider !== "eposlovanje") {
    throw new Error("U Postavkama odaberi ePoslovanje za izdavanje.");
  }
  // Gathered once and reused for every attempt, so a change of key or settings during the waits
  // has no effect on this call.
  const request = {
    root: storageRoot(shell.folders),
    business,
    draft,
    details,
    key: await readProviderKey(business.oib, shell),
    settings: readEInvoiceSettings(host.configuration()),
    kpdCodes: await storedKpdCodes(shell.folders),
  };
  const result = await repeatWhilePending(() => issueProductionInvoice(request));

  // A send that never arrived would leave the legal number pending forever. The look-up can lag, so
  // only the user can decide that sending again is safe, and is asked only on a repeat.
  const isMissing = "pending" in result && result.reason.endsWith(notFoundReason);
  if (!isMissing || draft.status !== "e-invoice-pending") return result;
  if (!(await confirmSending(result.document.number, shell))) return result;
  // Consent covers one send: sendsIfMissing is true on attempt 1 and false on attempts 2 to 5.
  return repeatWhilePending((attempt) =>
    issueProductionInvoice({ ...request, sendsIfMissing: attempt === 1 }),
  );
}

/** Delivery and fiscalisation usually take a few seconds. */
async function repeatWhilePending<Result extends DemoEInvoiceResult | EInvoiceIssueResult>(
  step: (attempt: number) => Promise<Result>,
): Promise<Result> {
  for (let attempt = 1; ; attempt++) {
    // A step that throws ends the loop at once; only a pending result is tried again.
    const result = await step(attempt);
    // A repeat would send a refused invoice again before it is corrected.
    const isRefused = "document" in result && result.document.isUnsent;
    // Five attempts with four pauses give 4 × 1.5 = 6 seconds of waiting, not counting the
    // requests. After that the pending result goes back to the caller.
    if (!("pending" in result) || isRefused || attempt === 5) return result;
    await pause(1500);
  }
}

async function confirmSending(number: string, shell: Shell): Promise<boolean> {
  const answer = await shell.askButton({
    title: "Slanje eRačuna",
    message: `ePoslovanje ne pronalazi račun ${number}.`,
    detail:
      "Potraži ga među izlaznim dokumentima na portalu ePoslovanja i provjeri stanje sredstava. Pošalji ga samo ako ga ondje nema.",
    // Enter chooses the first button and kdialog can report a dismissed box as the last: neither sends.
    buttons: ["Prvo ću provjeriti", "Nema ga, pošalji", "Odustani"],
  });
  // Buttons count from 0, so 1 is "Nema ga, pošalji"; every other answer counts as no.
  return answer === 1;
}

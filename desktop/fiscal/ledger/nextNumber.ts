import { isSequenceNumber } from "../../../page/sales/invoiceRules/fiscalRegisters";
import { isIssuedOrPending, issuerOibOf } from "../../../page/sales/storedDocuments";
import { readText } from "../../readRequest";
import { localYear } from "../localDate";
import { draftFolders, readEntrySummary, splitLedgerId } from "./ledgerFiles";
import type { FiscalDraft } from "./normalizeDraft";
import type { SavedInvoice } from "./savedInvoices";

/** One more than the highest number in the settings, the ledger and the stored invoices. */
export function nextNumber(
  directory: string,
  draft: FiscalDraft,
  now: Date,
  saved: readonly SavedInvoice[] = [],
): number {
  const year = localYear(now);
  const taken = [
    ...carriedNumbers(draft, year),
    ...reservedNumbers(directory, draft, year),
    ...savedNumbers(saved, draft, year),
  ];
  const next = taken.reduce((highest, number) => Math.max(highest, number), 0) + 1;
  if (!Number.isSafeInteger(next)) throw new Error("Dosegnuta je granica numeracije.");
  return next;
}

const sharesSequence = (draft: FiscalDraft, premise: string, device: string) =>
  premise === draft.premise && (draft.sequenceMode !== "N" || String(device) === draft.device);

function carriedNumbers(draft: FiscalDraft, year: string): number[] {
  return draft.fiscalRegisters
    .filter(({ premise, device }) => sharesSequence(draft, premise, device))
    .filter(({ carryYear }) => readText(carryYear) === year)
    .map(({ lastIssuedNumber }) => {
      if (!isSequenceNumber(readText(lastIssuedNumber))) {
        throw new Error("Provjeri zadnji izdani broj iz prethodne evidencije.");
      }
      return Number(lastIssuedNumber);
    });
}

/** The numbers of the draft's sequence that the ledger has reserved. */
export function reservedNumbers(directory: string, draft: FiscalDraft, year: string): number[] {
  return draftFolders(directory).flatMap((folder) => {
    const entry = readEntrySummary(folder);
    if (entry === null) return [];
    if (entry.environment !== "PRODUCTION") {
      throw new Error("Produkcijska evidencija sadrži drugu okolinu.");
    }
    const { issuerOib, premise, device, sequence, sequenceMode = "P" } = entry;
    if (issuerOib !== draft.issuerOib || premise !== draft.premise || entry.year !== year)
      return [];
    if (sequenceMode !== (draft.sequenceMode ?? "P")) {
      throw new Error("Slijed brojeva za ovaj prostor već je pokrenut s drugom postavkom.");
    }
    if (!sharesSequence(draft, premise, device)) return [];
    if (!Number.isSafeInteger(sequence) || sequence < 1) {
      throw new Error("Neispravna produkcijska numeracija.");
    }
    return [sequence];
  });
}

function savedNumbers(saved: readonly SavedInvoice[], draft: FiscalDraft, year: string): number[] {
  const { fiscalDraftId } = splitLedgerId(draft.fiscalDraftId);
  return saved.flatMap((invoice) => {
    const parts = /^([1-9]\d*)\/([^/]*)\/([^/]*)$/.exec(readText(invoice.number));
    const counts =
      parts !== null &&
      !invoice.demoFiscalization &&
      invoice.status !== "draft" &&
      issuerOibOf(invoice) === draft.issuerOib &&
      readText(invoice.issueDate).startsWith(`${year}-`) &&
      sharesSequence(draft, parts[2], parts[3]);
    if (!counts) return [];
    // A draft that was saved under a typed legal number may keep it; the next one would leave a gap.
    const isOwnDraft =
      (invoice.fiscalDraftId || invoice.id) === fiscalDraftId && !isIssuedOrPending(invoice);
    return [Number(parts[1]) - (isOwnDraft ? 1 : 0)];
  });
}

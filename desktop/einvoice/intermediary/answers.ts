/*
 * Turns loosely typed answers of the intermediary into values that the program can act on. One
 * reader condenses the company data into an issuer's permissions, the other condenses a document's
 * status and its reports into one of three outcomes. Both work on unknown input without side
 * effects, and a flag counts as on only when it is exactly true.
 */
import { readRecord, readText } from "../../readRequest";
import type { InvoiceParty } from "../buildVatInvoiceXml";

/** Readers of the intermediary's two large answers. */

export const bareOib = (vatId: unknown): string => readText(vatId).replace(/^HR/i, "");

interface CompanyProfile {
  supplier: InvoiceParty;
  /** The key belongs to the issuer and may send. */
  canSend: boolean;
  /** The intermediary reports sent invoices to the tax authority, and can sign the reports. */
  canFiscalize: boolean;
  isVatRegistered: boolean;
}

export function readCompanyProfile(answer: unknown, issuerOib: string): CompanyProfile {
  const info = readRecord(answer);
  const isOn = (group: string, name: string) => readRecord(info[group])[name] === true;
  const isAuthorized = readRecord(info.fiscalizationAuthorization).state === 1;
  return {
    supplier: {
      name: readText(info.companyName),
      street: readText(info.address),
      city: readText(info.city),
      zip: readText(info.zip),
    },
    canSend:
      bareOib(info.vatId) === issuerOib &&
      isOn("documents", "canSend") &&
      !isOn("apiKey", "readOnly"),
    canFiscalize:
      isOn("fiscalization", "automaticFiscalizeOutgoingInvoices") &&
      (isOn("certificate", "hasOwnCertificate") || isAuthorized),
    isVatRegistered: info.isVatRegistered === true,
  };
}

export type Progress =
  | { type: "confirmed"; reference: string; confirmedAt: string }
  | { type: "failed"; reason: string; isFinal: boolean }
  | { type: "waiting" };

/** Delivered, approved, paid and partly paid. */
const deliveredStates: readonly unknown[] = [4, 5, 7, 8];

/**
 * Keyed by unknown so that a raw status can be looked up unchecked; a status that isn't listed
 * gives undefined.
 */
const failedStates = new Map<unknown, string>([
  [6, "Kupac je odbio račun. Razlog provjeri među izlaznim dokumentima ePoslovanja."],
  [9, "Isporuka računa kupcu nije uspjela. Provjeri izlazne dokumente ePoslovanja."],
]);

const fiscalisationReport = 1;

/** One successful report is enough: a duplicate that is refused later changes nothing. */
export function readProgress(answer: unknown): Progress {
  const { status, eReportingRequests } = readRecord(answer);
  // An answer without a list counts as no reports. createdOn is compared as text, which follows
  // time only while the stamps share one sortable format.
  const reports = (Array.isArray(eReportingRequests) ? eReportingRequests : [])
    .map(readRecord)
    .filter(({ type }) => type === fiscalisationReport)
    .sort((a, b) => readText(a.createdOn).localeCompare(readText(b.createdOn)));
  // Without a success the newest report decides, so a pending retry hides an older refusal.
  const report = reports.find(({ success }) => success === true) ?? reports.at(-1);

  // A report whose success is missing is still under way and falls through.
  if (report?.success === false) {
    const reason = [report.errorCode, report.errorDescription].filter(Boolean).join(" · ");
    const isFinal = Boolean(report.completedOn);
    return { type: "failed", reason: reason || "Fiskalizacija eRačuna nije uspjela.", isFinal };
  }
  // Looked up after the report, so a refused fiscalisation is given as the reason even for status
  // 6 or 9.
  const reason = failedStates.get(status);
  if (reason) return { type: "failed", reason, isFinal: true };
  if (report?.success !== true || !deliveredStates.includes(status)) return { type: "waiting" };
  return {
    type: "confirmed",
    reference: readText(report.referenceId),
    confirmedAt: readText(report.completedOn),
  };
}

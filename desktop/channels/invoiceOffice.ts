/*
 * Lists and imports invoices kept for the office and exports them as a ZIP for accounting. Every
 * handler starts with `openOffice`, which supplies the storage root and the business's OIB, and
 * passes both on to the office modules. The export also brings recovered invoices up to date and
 * asks the user for a path before it writes.
 */
import { join } from "node:path";
import { hasOibForm } from "../../page/sales/invoiceRules/validOib";
import type { ExportGaps } from "../../page/sales/issuedInvoices";
import { checkDocumentSize, type ManualInvoice } from "../../page/sales/office/officeRecords";
import { askNewPath } from "../askNewPath";
import { channel, nothing } from "../channel";
import { storageRoot } from "../documentFolders";
import { writeWhole } from "../files";
import { readIdentity } from "../fiscal/ledger/lostInvoices";
import { recoverInvoices } from "../fiscal/production/recoverInvoices";
import type { SystemFolders } from "../platform/shell";
import { storedBusiness } from "../programSettings";
import { readList, readRecord, readText } from "../readRequest";

// The office is imported at first use: its XML and ZIP libraries would slow the start.

const refusal = "Nedopušten izvor evidencije.";

/**
 * Throws while the settings hold no well-formed OIB, so the handlers stop before they load a
 * module or touch stored invoices.
 */
function openOffice(folders: SystemFolders) {
  const { oib, accountingModel } = storedBusiness(folders);
  if (!hasOibForm(oib)) throw new Error("U Postavkama upiši OIB obrta ili tvrtke.");
  return { root: storageRoot(folders), oib, accountingModel: readText(accountingModel) };
}

export const listIncomingInvoices = channel({
  name: "veltrano:invoice-office-list",
  refusal,
  read: nothing,
  async handle(_request, { shell }) {
    const { root, oib } = openOffice(shell.folders);
    const { readImported } = await import("../office/importedInvoices");
    // The two directions are joined, not sorted together: all of "in" comes before the first of
    // "out".
    return [...readImported(root, oib, "in"), ...readImported(root, oib, "out")];
  },
});

interface ImportRequest {
  extension: string;
  bytes: Uint8Array;
  manual?: ManualInvoice;
  direction: string;
}

export const importIncomingInvoice = channel({
  name: "veltrano:invoice-office-import",
  refusal,
  // Anything but a `Uint8Array` becomes an empty array of length 0, and the size check runs on
  // that before the request goes further.
  read(request): ImportRequest {
    const { extension, bytes, manual, direction } = readRecord(request);
    const source = bytes instanceof Uint8Array ? bytes : new Uint8Array();
    checkDocumentSize(source.length);
    return {
      extension: readText(extension),
      bytes: source,
      manual: readRecord(manual),
      direction: readText(direction),
    };
  },
  // With `manual` and `direction` taken out, `attachment` holds just `extension` and `bytes`.
  async handle({ manual, direction, ...attachment }, { shell }) {
    const { root, oib } = openOffice(shell.folders);
    const { saveImported } = await import("../office/importedInvoices");
    return saveImported(root, oib, attachment, manual, direction);
  },
});

export const exportInvoicesForAccounting = channel({
  name: "veltrano:invoice-office-export",
  refusal,
  // Only a real `true` includes incoming invoices; the text "true" doesn't. Issued entries without
  // a readable identity are left out: of three entries with one unreadable, two remain.
  read(request) {
    const { from, to, profile, includeIncoming, issued } = readRecord(request);
    return {
      from: readText(from),
      to: readText(to),
      profile: readText(profile),
      includeIncoming: includeIncoming === true,
      /** Those in the page's list. */
      issued: readList(issued).flatMap((invoice) => readIdentity(invoice) ?? []),
    };
  },
  async handle(
    { from, to, profile, includeIncoming, issued },
    { shell },
  ): Promise<({ count: number; path: string } & ExportGaps) | { canceled: true }> {
    const { root, oib, accountingModel } = openOffice(shell.folders);
    const { exportInvoices } = await import("../office/exportInvoices");
    // Has to come before `exportInvoices`, so that whatever is recovered is already in place when
    // the ZIP is put together.
    recoverInvoices(shell.folders);
    const options = { includeIncoming, accountingModel, issued };
    // The bytes are split off for writing; the page gets only the remaining outcome and the path.
    const { bytes, ...outcome } = await exportInvoices(root, oib, from, to, profile, options);
    const path = await askNewPath(shell, "zip", {
      title: "Izvoz računa za računovodstvo",
      startAt: join(shell.folders.documents, `VT-Racuni-${profile}-${from}-${to}.zip`),
      filters: [{ name: "ZIP", extensions: ["zip"] }],
    });
    // The ZIP exists only in memory up to here, so a cancel just drops it, and an export that
    // fails never asks for a path.
    if (path === null) return { canceled: true };
    writeWhole(path, bytes);
    return { ...outcome, path };
  },
});

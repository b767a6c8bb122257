/*
 * Keeps the accounting state in one JSON file under the storage root and exports the annual forms.
 * Loading and saving build the same path through `stateFile`, so one reads what the other wrote.
 * An export request is checked as a whole by `readFormsRequest`, and only its result reaches
 * `exportAnnualForms`.
 */
import { join } from "node:path";
import { firstFormYear } from "../../page/sales/accounting/accountingRecords";
import { hasOibForm } from "../../page/sales/invoiceRules/validOib";
import { channel, nothing } from "../channel";
import { storageRoot } from "../documentFolders";
import { readState, writeState } from "../office/accountingState";
import { type AnnualFormsRequest, exportAnnualForms } from "../office/exportAnnualForms";
import type { SystemFolders } from "../platform/shell";
import { readRecord, readText } from "../readRequest";

const refusal = "Nedopušten izvor računovodstva.";

const stateFile = (folders: SystemFolders) => join(storageRoot(folders), ".accounting.json");

export const loadAccounting = channel({
  name: "veltrano:load-accounting",
  refusal,
  read: nothing,
  handle: (_request, { shell }) => readState(stateFile(shell.folders)),
});

export const saveAccounting = channel({
  name: "veltrano:save-accounting",
  refusal,
  read: (state): object => readRecord(state),
  handle: (state, { shell }) => writeState(stateFile(shell.folders), state),
});

export const exportAnnualAccounting = channel({
  name: "veltrano:export-annual-accounting",
  refusal,
  read: readFormsRequest,
  handle: (request, { shell }) => exportAnnualForms(shell, request),
});

/**
 * Builds a new object from the checked fields, so anything else the page sends along is dropped
 * before the export.
 */
function readFormsRequest(request: unknown): AnnualFormsRequest {
  const { year, oib, html, mode, email } = readRecord(request);
  if (!isFormYear(year) || !hasOibForm(readText(oib)) || !isMode(mode)) {
    throw new Error("Neispravan zahtjev za obrasce.");
  }
  const { kpr, posd } = readRecord(html);
  if (!isForm(kpr) || !isForm(posd)) throw new Error("Neispravan sadržaj obrazaca.");
  return { year, oib: readText(oib), html: { kpr, posd }, mode, email: readText(email) };
}

/**
 * A year sent as text, such as "2025", fails, and so does 2025.5; both bounds are inclusive, so
 * 9998 passes and 9999 doesn't.
 */
const isFormYear = (year: unknown): year is number =>
  typeof year === "number" && Number.isInteger(year) && year >= firstFormYear && year <= 9998;

const isMode = (mode: unknown) => mode === "download" || mode === "email";

/**
 * The limit counts characters as JavaScript does, not bytes, and holds for each form separately.
 */
const isForm = (html: unknown): html is string =>
  typeof html === "string" && html.length <= 15_000_000;

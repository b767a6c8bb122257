/*
 * Keeps the books of receipts and turns one year of them into two forms. The books, the invoices
 * and the chosen year are shared by all the functions inside, so `open` must set them before
 * anything is drawn. An entry changes the books in place and then goes through `commit`, which
 * saves them and refreshes the table, the tax summary and the notes. Receipts are worked out anew
 * from the books and the invoices each time, so there is no second list to keep in step. An export
 * checks the fields, saves and only then hands both forms to the host.
 */
import type { OmbrelDesktop } from "../../../../desktop/bridge";
import { errorText } from "../../../shell/errorText";
import { newId } from "../../../shell/newId";
import type { BusinessProfile } from "../../../shell/settingsRecords";
import { button, el } from "../../../shell/view/dom";
import { showHint } from "../../../shell/view/messageLine";
import {
  type Books,
  firstFormYear,
  type Receipt,
  taxYearKey,
  taxYearOf,
  tradeProfileOf,
} from "../../accounting/accountingRecords";
import type { AnnualData } from "../../accounting/formPage";
import { kprHtml } from "../../accounting/kprHtml";
import { posdHtml } from "../../accounting/posdHtml";
import { misdatedReceipts, receiptsOf, receiptsOfYear } from "../../accounting/receipts";
import { todayDate } from "../../documentTexts";
import { gapsNote, isPendingFor } from "../../issuedInvoices";
import type { InvoiceRecord } from "../../salesRecords";
import { withDocument } from "../../storedDocuments";
import { createBooksFrame, fieldGroup } from "../createBooksFrame";
import { select, setChoices } from "../formControls";
import { createReceiptTable } from "./createReceiptTable";
import { taxSummary } from "./taxSummary";
import { neededField, taxYearFields, tradeFields } from "./tradeFields";

interface AccountingHost {
  saveBooks(books: Books): Promise<unknown>;
  exportForms: OmbrelDesktop["exportAnnualAccounting"];
}

interface OpenBooks {
  oib: string;
  business: BusinessProfile;
  /** Changed in place, and saved after every entry. */
  books: Books;
  invoices: readonly InvoiceRecord[];
}

const receiptAdvice =
  "Plaćeni računi upisani su sami. Računu koji čeka upiši datum uplate; upišeš li manji iznos, ostatak čeka u novom redu.";
const formAdvice =
  "Veltrano obrasce samo priprema, ne predaje ih Poreznoj upravi. Mjesečni porez (VII.6) i zajednička djelatnost (V.) u PO-SD-u ostaju prazni.";

/** A year's receipts of a lump-sum trade, and the two forms that are made of them. */
export function createAccountingEditor(host: AccountingHost): { open(books: OpenBooks): void } {
  let opened: OpenBooks;
  let year: number;

  const table = createReceiptTable({ onChange: storeReceipt, onRemove: removeReceipt });
  const yearChoice = select("accountingYear");
  yearChoice.ariaLabel = "Godina";
  yearChoice.onchange = showYear;
  const add = button("Dodaj primitak", { id: "addReceipt", onclick: addReceipt });
  const restore = button("Vrati uklonjene račune", {
    id: "restoreReceipts",
    onclick: restoreReceipts,
  });
  const [yearBox, tradeBox] = [el("div"), el("div")];
  const summary = el("div", { id: "taxSummary" });
  const leftOut = el("p", { id: "leftOutInvoices", className: "books-status failure" });
  // Returns the click handler. It names `frame` before that is created, which works because it
  // runs only on a click.
  const exportAs = (mode: "download" | "email") => () =>
    frame.attempt(() => exportForms(mode), "Pripremam obrasce…");
  const frame = createBooksFrame({
    id: "accountingOverlay",
    title: "KPR i PO-SD",
    tools: [yearChoice, add, restore],
    main: [el("p", {}, receiptAdvice), leftOut, table.element],
    side: [
      fieldGroup("Porez za godinu", yearBox, summary, el("p", {}, formAdvice)),
      fieldGroup("Podaci obrta", tradeBox),
    ],
    buttons: [
      button("Pripremi e-mail", { id: "mailAnnualForms", onclick: exportAs("email") }),
      button("Spremi PDF", {
        id: "saveAnnualForms",
        className: "primary",
        onclick: exportAs("download"),
      }),
    ],
  });

  const allReceipts = () => receiptsOf(opened.oib, opened.books.receipts, opened.invoices);
  // The books can hold receipts of more than one OIB; only those of the opened one may come back.
  const isRestorable = ({ oib, isRemoved }: Receipt) => oib === opened.oib && isRemoved;
  /** Of any year: the day of its payment decides where an invoice belongs. */
  const pendingInvoices = () =>
    opened.invoices.filter((invoice) => isPendingFor(opened.oib, invoice));

  // The single source for the summary and for both forms, so the screen and the PDFs are worked
  // out from the same figures.
  function annualData(): AnnualData {
    const { oib, books, business } = opened;
    return {
      year,
      oib,
      trade: tradeProfileOf(books, oib, business),
      taxYear: taxYearOf(books, oib, year),
      receipts: receiptsOfYear(allReceipts(), year),
    };
  }

  // Rebuilds the rows and fields, so it runs only when the books are opened or another year is
  // chosen. After an entry `commit` refreshes less, because replacing the fields would take the
  // focus from the one in use.
  function showYear() {
    year = Number(yearChoice.value);
    const { oib, books, business } = opened;
    table.show(allReceipts(), year);
    yearBox.replaceChildren(
      ...taxYearFields(year, taxYearOf(books, oib, year), (change) => {
        // Reads the stored year again at each entry instead of keeping the one that was drawn.
        // Otherwise a second change would be spread over the old values and undo the first.
        books.prepared[taxYearKey(oib, year)] = { ...taxYearOf(books, oib, year), ...change };
        commit();
      }),
    );
    tradeBox.replaceChildren(
      ...tradeFields(tradeProfileOf(books, oib, business), (change) => {
        books.profiles[oib] = { ...books.profiles[oib], ...change };
        commit();
      }),
    );
    showDerived();
  }

  // What depends on the entries but has no fields of its own, so it can be replaced after every
  // change.
  function showDerived() {
    summary.replaceChildren(taxSummary(annualData()));
    restore.hidden = !opened.books.receipts.some(isRestorable);
    leftOut.textContent = leftOutText();
  }

  // Names the invoices that the forms leave out and how to bring them in. A condition that fails
  // leaves `false` in the list, which the filter drops; with nothing to report the text is empty.
  function leftOutText(): string {
    const pending = pendingInvoices().map(({ number }) => number);
    const misdated = misdatedReceipts(allReceipts(), todayDate(new Date()));
    const sentences = [
      pending.length > 0 &&
        `Računi koji čekaju potvrdu nisu upisani: ${pending.join(", ")}. Dovrši ih gumbom Izdaj račun.`,
      misdated.length > 0 &&
        `Računi s pogrešnom godinom uplate nisu upisani: ${misdated.map(({ document }) => document).join(", ")}. Ispravi im datum uplate.`,
    ];
    return sentences.filter(Boolean).join(" ");
  }

  // Does not wait for the host: the screen follows the entry at once, and a failed save is
  // reported later while the entry stays in the opened books.
  function commit() {
    host.saveBooks(opened.books).catch((error) => {
      const message = `Evidencija nije spremljena: ${errorText(error)}`;
      // The last entry is saved while the dialog closes.
      if (frame.dialog.open) frame.showError(message);
      else showHint(message);
    });
    table.update(allReceipts(), year);
    showDerived();
  }

  function storeReceipt(receipt: Receipt) {
    // A receipt whose id is not in the books yet is appended, so one that came from an invoice is
    // stored there from its first edit on.
    opened.books.receipts = withDocument(opened.books.receipts, receipt);
    commit();
  }

  function addReceipt() {
    // Without a date the receipt counts for no year yet, and the table lists it as waiting.
    const empty = { date: "", document: "", description: "", isCash: false, amountCents: 0 };
    const id = newId();
    storeReceipt({ id, oib: opened.oib, ...empty });
    // Works only after the store, because the row is created by the table's update in `commit`.
    table.focusRow(id);
  }

  function removeReceipt(receipt: Receipt) {
    // A receipt of an invoice is only marked: if it were deleted, the invoice would produce it
    // again at the next calculation. The mark also lets `restoreReceipts` bring it back. A receipt
    // typed by hand is gone for good.
    if (receipt.invoiceId) return storeReceipt({ ...receipt, isRemoved: true });
    opened.books.receipts = opened.books.receipts.filter(({ id }) => id !== receipt.id);
    commit();
  }

  function restoreReceipts() {
    // The filter copies the list but not the receipts, so deleting the mark changes the books
    // themselves.
    for (const receipt of opened.books.receipts.filter(isRestorable)) delete receipt.isRemoved;
    commit();
  }

  async function exportForms(mode: "download" | "email"): Promise<string> {
    checkFields(frame.dialog);
    // The host refuses a missing address, and its field is usually scrolled out of sight.
    const email = tradeBox.querySelector<HTMLInputElement>("[name=email]");
    // Only moves the focus and doesn't stop the export.
    if (mode === "email" && email?.value.trim() === "") email.focus();
    // Taken once, before the first wait, so both forms and the year sent with them agree even if
    // an entry is made meanwhile.
    const data = annualData();
    const html = { kpr: kprHtml(data), posd: posdHtml(data) };
    // Unlike in `commit`, this save is awaited: if it fails, nothing is exported that the stored
    // books don't contain.
    await host.saveBooks(opened.books);
    const { oib, trade } = data;
    const result = await host.exportForms({ year: data.year, oib, html, mode, email: trade.email });
    // An export that the user called off is no error and leaves no message.
    if ("canceled" in result) return "";
    const done = result.emailPrepared
      ? "E-mail je pripremljen, ali nije poslan."
      : "Obrasci nisu predani.";
    return `Spremljeno: ${result.files.join(", ")}. ${done}${gapsNote({ pendingCount: pendingInvoices().length })}`;
  }

  return {
    open(books) {
      opened = books;
      const now = new Date();
      // Runs from the first year with forms to this one, newest first. The minimum of one keeps
      // the list from being empty if the computer's clock is set to an earlier year.
      const years = Array.from(
        { length: Math.max(1, now.getFullYear() - firstFormYear + 1) },
        (_, place) => firstFormYear + place,
      ).reverse();
      // Last year's forms are due in January.
      const proposed = now.getFullYear() - (now.getMonth() === 0 ? 1 : 0);
      setChoices(
        yearChoice,
        years.map((year) => [`${year}`, `${year}. godina`]),
        `${proposed}`,
      );
      // Reads the year from the choice that was just filled, so it can't come earlier.
      showYear();
      frame.open();
    },
  };
}

/** A refused entry is not in the books: the forms would differ from the screen. */
function checkFields(dialog: HTMLElement): void {
  for (const field of dialog.querySelectorAll("input")) {
    // Spaces alone would pass the browser's own check for a required field, hence the trimmed
    // comparison.
    if (field.classList.contains(neededField) && field.value.trim() === "") {
      field.setCustomValidity("Ovaj podatak treba za obrasce.");
    }
    // Shows the browser's message at the field, and the error ends the export at the first field
    // that fails.
    if (!field.reportValidity()) throw new Error("Ispravi označeno polje pa pokušaj ponovno.");
  }
}

/*
 * Guards the way into the yearly books: it checks the host's functions once at creation, and the
 * form of business and its OIB at each opening. Only then are the invoices prepared and the books
 * loaded, and both go to one editor that is reused.
 */
import { desktop } from "../../../shell/view/desktop";
import { programSettings } from "../../../shell/view/settingsStore";
import { readBooks } from "../../accounting/accountingRecords";
import { hasOibForm } from "../../invoiceRules/validOib";
import { invoiceStore } from "../documentStore";
import { prepareDocuments } from "../prepareDocuments";
import { createAccountingEditor } from "./createAccountingEditor";

/** Connects "KPR i PO-SD" to the settings, the stored invoices and the host. */
export function createAccountingDialog(): { open(): Promise<void> } {
  const { loadAccounting, saveAccounting, exportAnnualAccounting } = desktop;
  if (!loadAccounting || !saveAccounting || !exportAnnualAccounting) {
    throw new Error("KPR i PO-SD dostupni su u Windows aplikaciji Veltrano.");
  }
  const editor = createAccountingEditor({
    saveBooks: saveAccounting,
    exportForms: exportAnnualAccounting,
  });
  return {
    async open() {
      const { business } = programSettings();
      // Trimmed once here, because the editor uses it as a key in the books.
      const oib = business.oib?.trim() ?? "";
      if (business.accountingModel !== "pausal") {
        throw new Error("KPR i PO-SD vodi paušalni obrt. Provjeri oblik poslovanja u Postavkama.");
      }
      if (!hasOibForm(oib)) throw new Error("U Postavkama upiši OIB obrta.");
      // Must come before the invoices are listed below; a refusal ends the opening without an
      // error.
      if (!(await prepareDocuments(["invoices"]))) return;
      const books = readBooks(await loadAccounting());
      editor.open({ oib, business, books, invoices: invoiceStore.list() });
    },
  };
}

/*
 * Lists the imported invoices, imports an XML or PDF file, and exports a period as a ZIP, all
 * through functions of the Windows host. Each import ends by loading the list again, so the table
 * shows what the host has stored. Both actions run through `frame.attempt` and return the text for
 * the user, empty when there is nothing to report.
 */
import { formatAmount } from "../../../shell/numbers";
import { desktop } from "../../../shell/view/desktop";
import { button, el, labelled, onFileChosen } from "../../../shell/view/dom";
import { settingsWritten } from "../../../shell/view/settingsStore";
import { dotted, formatDay, todayDate } from "../../documentTexts";
import { gapsNote } from "../../issuedInvoices";
import {
  checkDocumentSize,
  type Direction,
  directionLabels,
  exportProfileLabels,
  type ImportedInvoice,
  type ManualInvoice,
  newestFirst,
  partnerOf,
  typeLabel,
} from "../../office/officeRecords";
import { invoiceIdentity, isIssued } from "../../storedDocuments";
import { createBooksFrame, fieldGroup, fieldRow, tableHead } from "../createBooksFrame";
import { invoiceStore } from "../documentStore";
import { dateInput, input, select } from "../formControls";
import { askPdfData } from "./askPdfData";

/** "Evidencija računa": the imported documents, their import, and a period's export for the accountant. */
export function createOfficeDialog(): { open(): Promise<void> } {
  const { listIncomingInvoices, importIncomingInvoice, exportInvoicesForAccounting } = desktop;
  // Checked once at creation; the functions below can then call all three without testing again.
  if (!listIncomingInvoices || !importIncomingInvoice || !exportInvoicesForAccounting) {
    throw new Error("Evidencija računa dostupna je u Windows aplikaciji Veltrano.");
  }

  const rows = el("tbody");
  const direction = select("officeDirection", Object.entries(directionLabels));
  const chooser = input("officeFile", { type: "file", accept: ".xml,.pdf" });
  const [from, to] = [dateInput("officeFrom"), dateInput("officeTo")];
  const profile = select("officeProfile", Object.entries(exportProfileLabels));
  const includeIncoming = input("officeIncludeIncoming", { type: "checkbox" });

  const showList = async () => {
    // Without invoices a single row spans the five columns of `headings`.
    const invoices = (await listIncomingInvoices()).sort(newestFirst);
    const empty = el("tr", {}, el("td", { colSpan: 5 }, "Još nema uvezenih računa."));
    rows.replaceChildren(...(invoices.length > 0 ? invoices.map(invoiceRow) : [empty]));
  };

  const importFile = async (file: File) => {
    // Comes before the file is read, so that one refused for its size is not loaded into memory.
    checkDocumentSize(file.size);
    // The text after the last dot, in lower case: "racun.2.PDF" gives "pdf". The bytes are read
    // once, and another try from the PDF form sends the same ones.
    const request = {
      extension: file.name.split(".").at(-1)!.toLowerCase(),
      bytes: new Uint8Array(await file.arrayBuffer()),
      direction: direction.value as Direction,
    };
    // XML is imported without `manual`; for a PDF, `askPdfData` calls this with the typed data,
    // possibly several times until it is accepted.
    const save = (manual?: ManualInvoice) => importIncomingInvoice({ ...request, manual });
    const invoice =
      request.extension === "pdf"
        ? await askPdfData(file.name, request.direction, save)
        : await save();
    await showList();
    // Null means that the PDF form was cancelled.
    return invoice ? `Dokument ${invoice.number} je uvezen.` : "";
  };

  const exportPeriod = async () => {
    // Has to finish before `invoiceStore.list()` is read below, or documents held by the host
    // could be absent from the export.
    await invoiceStore.mergeHostDocuments();
    const result = await exportInvoicesForAccounting({
      from: from.value,
      to: to.value,
      profile: profile.value,
      includeIncoming: includeIncoming.checked,
      issued: invoiceStore.list().filter(isIssued).map(invoiceIdentity),
    });
    // The user cancelled, which is no failure and needs no message.
    if ("canceled" in result) return "";
    return `Izvezeno računa: ${result.count}.${gapsNote(result)} ZIP: ${result.path}`;
  };

  const headings = ["Smjer", "Broj", "Datum", "Partner", "Ukupno"];
  const frame = createBooksFrame({
    id: "officeOverlay",
    title: "Evidencija računa",
    main: [el("table", { id: "officeTable" }, tableHead(headings), rows)],
    side: [
      fieldGroup(
        "Uvoz",
        el("p", {}, "Računi dobavljača i tvoji računi koji nisu izdani u Veltranu."),
        labelled("Smjer", direction),
        el("label", {}, chooser, el("span", { className: "file-button" }, "Uvezi XML ili PDF")),
      ),
      fieldGroup(
        "Izvoz za računovodstvo",
        el("p", {}, "Računi izdani u Veltranu i uvezeni izlazni računi, u jednoj ZIP datoteci."),
        fieldRow(labelled("Od", from), labelled("Do", to)),
        labelled("Profil", profile),
        el("label", { className: "check" }, includeIncoming, "Uključi ulazne račune"),
      ),
    ],
    buttons: [
      button("Izvezi ZIP", {
        id: "officeExport",
        className: "primary",
        // `frame` is still being created at this point; the handler reads it only on a click, when
        // it exists.
        onclick: () => frame.attempt(exportPeriod, "Pripremam izvoz…"),
      }),
    ],
  });
  onFileChosen(chooser, (file) => frame.attempt(() => importFile(file), ""));

  return {
    async open() {
      await settingsWritten();
      // Awaited before the dialog opens: if the list can't be loaded, `open` rejects and no dialog
      // appears.
      await showList();
      // Set on every opening, so a period chosen earlier is not kept.
      [from.value, to.value] = lastMonth(new Date());
      frame.open();
    },
  };
}

function invoiceRow(invoice: ImportedInvoice): HTMLElement {
  const { direction, type, number, issueDate, totalCents, currency } = invoice;
  // In the order of `headings`. A credit note is named beside its direction, while an ordinary
  // invoice gets no extra word. Amounts are kept in cents: 12345 is formatted as 123.45.
  const texts = [
    dotted([directionLabels[direction], type === "CreditNote" ? typeLabel(type) : ""]),
    number,
    formatDay(issueDate),
    partnerOf(invoice, direction).name,
    `${formatAmount(totalCents / 100)} ${currency}`,
  ];
  return el("tr", {}, ...texts.map((text) => el("td", {}, text)));
}

/** Its first and last day: the period that an accountant usually asks for. */
function lastMonth(now: Date): [from: string, to: string] {
  // Months count from 0, and day 0 is the last day of the month before. In March `month` is 2, so
  // the dates are day 1 of month 1 and day 0 of month 2: the first and last of February. In
  // January, month -1 becomes December of the previous year.
  const [year, month] = [now.getFullYear(), now.getMonth()];
  return [todayDate(new Date(year, month - 1, 1)), todayDate(new Date(year, month, 0))];
}

import { errorText } from "../../../shell/errorText";
import { el } from "../../../shell/view/dom";
import { openSmallDialog } from "../../../shell/view/smallDialog";
import { withoutGrouping } from "../../documentTexts";
import { type Direction, type ManualInvoice, typeLabel } from "../../office/officeRecords";
import { fieldRow } from "../createBooksFrame";
import { dateInput, digitsInput, input, labelled, select } from "../formControls";

/**
 * Asks for the data of a PDF invoice and passes them to `save`. A refusal keeps the dialog open with
 * what was typed. Gives null when cancelled.
 */
export function askPdfData<Saved>(
  fileName: string,
  direction: Direction,
  save: (manual: ManualInvoice) => Promise<Saved>,
): Promise<Saved | null> {
  const amountInput = (id: string) => input(id, { inputMode: "decimal" });
  const types = (["Invoice", "CreditNote"] as const).map(
    (type) => [type, typeLabel(type)] as const,
  );
  const fields = {
    type: select("pdfType", types),
    number: input("pdfNumber", { autofocus: true }),
    issueDate: dateInput("pdfIssueDate"),
    partner: input("pdfPartner"),
    partnerOib: digitsInput("pdfPartnerOib", 11),
    currency: input("pdfCurrency", { value: "EUR", maxLength: 3 }),
    net: amountInput("pdfNet"),
    vat: amountInput("pdfVat"),
    total: amountInput("pdfTotal"),
  } satisfies Record<keyof ManualInvoice, HTMLElement>;
  const [partner, partnerOib] =
    direction === "in" ? ["Dobavljač", "OIB dobavljača"] : ["Kupac", "OIB kupca, ako ga ima"];
  const statusLine = el("p", { className: "books-status failed", role: "alert" });
  const submit = el("button", { type: "submit", className: "primary" }, "Uvezi");

  return new Promise((resolve) => {
    let saved: Saved | null = null;
    async function onsubmit(event: Event) {
      event.preventDefault();
      submit.disabled = true;
      try {
        const typed = Object.entries(fields).map(([name, { value, inputMode }]) => [
          name,
          inputMode === "decimal" ? withoutGrouping(value) : value,
        ]);
        saved = await save(Object.fromEntries(typed));
        modal.close();
      } catch (error) {
        statusLine.textContent = errorText(error);
        submit.disabled = false;
      }
    }
    const form = el(
      "form",
      { className: "question-form", noValidate: true, onsubmit },
      fieldRow(labelled("Broj", fields.number), labelled("Datum", fields.issueDate)),
      labelled(partner, fields.partner),
      labelled(partnerOib, fields.partnerOib),
      fieldRow(labelled("Vrsta", fields.type), labelled("Valuta", fields.currency)),
      fieldRow(
        labelled("Osnovica", fields.net),
        labelled("PDV", fields.vat),
        labelled("Ukupno", fields.total),
      ),
      statusLine,
      el(
        "footer",
        {},
        el("button", { type: "button", onclick: () => modal.close() }, "Odustani"),
        submit,
      ),
    );
    const title = "Podaci s PDF računa";
    const modal = openSmallDialog(
      { id: "pdfDataDialog", ariaLabel: title },
      [el("h2", {}, title), el("p", {}, fileName), form],
      () => resolve(saved),
    );
  });
}

/*
 * Shows a form for the invoice data that accompany a PDF and turns its fields into a
 * `ManualInvoice`. The form's submit hands that object to the caller's `save`, and the promise
 * settles only when the dialog closes, with whatever was saved by then.
 */
import { withoutGrouping } from "../../../shell/numbers";
import { el, labelled } from "../../../shell/view/dom";
import { type Direction, type ManualInvoice, typeLabel } from "../../office/officeRecords";
import { fieldRow } from "../createBooksFrame";
import { createStatusLine } from "../createStatusLine";
import { dateInput, digitsInput, input, select } from "../formControls";
import { openQuestionForm } from "../openQuestionForm";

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
  // The keys become the property names of the object given to `save`; `satisfies` makes the
  // compiler reject a missing or misspelt one.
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
  // An incoming invoice has a supplier as partner, any other a customer, whose OIB is labelled as
  // optional.
  const [partner, partnerOib] =
    direction === "in" ? ["Dobavljač", "OIB dobavljača"] : ["Kupac", "OIB kupca, ako ga ima"];
  const status = createStatusLine({ className: "books-status" });
  const content = [
    el("p", {}, fileName),
    fieldRow(labelled("Broj", fields.number), labelled("Datum", fields.issueDate)),
    labelled(partner, fields.partner),
    labelled(partnerOib, fields.partnerOib),
    fieldRow(labelled("Vrsta", fields.type), labelled("Valuta", fields.currency)),
    fieldRow(
      labelled("Osnovica", fields.net),
      labelled("PDV", fields.vat),
      labelled("Ukupno", fields.total),
    ),
    status.element,
  ];

  return new Promise((resolve) => {
    // Stays null until `save` succeeds, so closing after a refusal counts as cancelling.
    let saved: Saved | null = null;
    openQuestionForm({
      title: "Podaci s PDF računa",
      dialog: { id: "pdfDataDialog" },
      content,
      submitText: "Uvezi",
      async onSubmit(_form, close) {
        // The input mode `decimal` marks the three amounts; only they lose their grouping. Every
        // value is passed on as text.
        const typed = Object.entries(fields).map(([name, { value, inputMode }]) => [
          name,
          inputMode === "decimal" ? withoutGrouping(value) : value,
        ]);
        try {
          // The result must be assigned before closing, because `onClose` resolves the promise
          // with it.
          saved = await save(Object.fromEntries(typed));
          close();
        } catch (error) {
          status.showFailure(error);
        }
      },
      onClose: () => resolve(saved),
    });
  });
}

import { type ElementProps, el, labelled } from "../../../shell/view/dom";
import type { EInvoiceDetails, InvoiceDraft } from "../../salesRecords";
import { openQuestionForm } from "../openQuestionForm";

/** The two questions before an e-invoice goes to the intermediary. Both give null when cancelled. */

/** `earlier` holds the answers of a refused attempt, so that they need not be typed again. */
export async function askEposlovanjeDetails(
  draft: InvoiceDraft,
  earlier?: EInvoiceDetails,
): Promise<EInvoiceDetails | null> {
  const digits = (count: number, title: string, value = "") =>
    ({ inputMode: "numeric", pattern: `\\d{${count}}`, maxLength: count, title, value }) as const;
  const values = await askValues("Podaci za eRačun preko ePoslovanja", "Izdaj račun", {
    street: ["Ulica i kućni broj kupca", { value: earlier?.buyer.street ?? draft.customerAddress }],
    city: ["Mjesto", { value: earlier?.buyer.city ?? "" }],
    zip: ["Poštanski broj", digits(5, "Upiši pet znamenki.", earlier?.buyer.zip)],
    vatId: ["Kupčev PDV ID, ako postoji", { placeholder: "HR + OIB", required: false }],
    // The official rules refuse "P99" without the buyer's own mark of the process.
    ...(draft.processCode === "P99" && {
      processMark: [
        "Kupčeva oznaka procesa (P99)",
        {
          pattern: "\\s*\\S+\\s*",
          title: "Upiši oznaku bez razmaka.",
          value: earlier?.processMark ?? "",
        },
      ],
    }),
    operatorOib: ["OIB operatera", digits(11, "Upiši jedanaest znamenki.", earlier?.operator.oib)],
    operatorName: ["Oznaka operatera", { value: earlier?.operator.name ?? "" }],
    dueDate: ["Datum dospijeća", { type: "date", value: earlier?.dueDate ?? "" }],
  });
  if (!values) return null;
  const { street, city, zip, vatId, processMark, operatorOib, operatorName, dueDate } = values;
  return {
    dueDate,
    // They refuse an empty VAT id too.
    buyer: { street, city, zip, vatId: vatId.toUpperCase() || `HR${draft.customerOib.trim()}` },
    operator: { oib: operatorOib, name: operatorName },
    ...(processMark && { processMark }),
  };
}

export function askEposlovanjeDemo(
  dueDate: string,
): Promise<{ key: string; dueDate: string } | null> {
  return askValues("DEMO eRačun za testnog primatelja ePoslovanja", "Pošalji u DEMO", {
    key: ["Testni API ključ", { type: "password" }],
    dueDate: ["Datum dospijeća", { type: "date", value: dueDate }],
  });
}

type Question = readonly [label: string, field: ElementProps<"input">];

/** Fields are required unless they say otherwise; the answers are trimmed. */
function askValues<Name extends string>(
  title: string,
  submitText: string,
  questions: Partial<Record<Name, Question>>,
): Promise<Record<Name, string> | null> {
  return new Promise((resolve) => {
    let answers: Record<Name, string> | null = null;
    const labels = (Object.entries(questions) as [Name, Question][]).map(([name, [label, props]]) =>
      labelled(label, el("input", { name, required: true, autocomplete: "off", ...props })),
    );
    openQuestionForm({
      title,
      content: labels,
      submitText,
      onSubmit(form, close) {
        const refused = form.querySelector<HTMLInputElement>("input:invalid");
        if (refused) return refuse(refused);
        const typed = [...new FormData(form)].map(([name, value]) => [name, String(value).trim()]);
        answers = Object.fromEntries(typed);
        close();
      },
      onClose: () => resolve(answers),
    });
  });
}

/** Only the first field, and in Croatian: the browser's own messages follow its language. */
function refuse(field: HTMLInputElement): void {
  field.setCustomValidity(field.title || "Ispuni ovo polje.");
  field.reportValidity();
}

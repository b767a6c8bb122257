import type { BusinessProfile } from "../../../shell/settingsRecords";
import { button, el } from "../../../shell/view/dom";
import { businessLine } from "../../documentTexts";
import {
  hasVat,
  invoiceTotal,
  isProven,
  issueDetails,
  paidLine,
  receiptProof,
  waitingNote,
} from "../../invoice/invoiceTexts";
import {
  asksForCard,
  isLocked,
  type OpenInvoice,
  offerBuyer,
  type TypedInvoice,
} from "../../invoice/openInvoice";
import { businessFiscalRegisters, registerKey } from "../../invoiceRules/fiscalRegisters";
import { longestLineName } from "../../invoiceRules/prepareMicroInvoice";
import { type Choice, setChoices } from "../formControls";
import { lineRow } from "../paper/paperParts";
import type { InvoiceForm } from "./buildInvoiceForm";
import { createKpdPicker } from "./createKpdPicker";

/** Writes the open invoice into its form. */

/** `issuer` has the registers to choose from; the only one is chosen at once. */
export function showFields(form: InvoiceForm, invoice: OpenInvoice, issuer: BusinessProfile): void {
  const { typed, business } = invoice;
  const registers = businessFiscalRegisters(issuer).map(
    (register): Choice => [registerKey(register), `${register.name} (${registerKey(register)})`],
  );
  if (!typed.register && registers.length === 1) typed.register = registers[0][0];
  // An invoice keeps its register after that was removed from the settings.
  if (typed.register && !registers.some(([key]) => key === typed.register)) {
    registers.push([typed.register, typed.register]);
  }
  setChoices(form.fields.register, [["", "Odaberi blagajnu"], ...registers]);
  for (const [name, field] of Object.entries(form.fields)) {
    field.value = typed[name as keyof TypedInvoice];
  }
  form.paper.paid.checked = invoice.isPaid;
  form.paper.letterhead.show(business);
  form.paper.businessDetails.textContent = businessLine(business);
  const { fiscalReservation, isUnsent } = invoice.issue;
  const waiting = fiscalReservation && !isUnsent && receiptProof(invoice);
  form.paper.details.replaceChildren(
    el("span", { className: "screen-only" }, waiting ? `${waitingNote(fiscalReservation)}\n` : ""),
    issueDetails(invoice).join("\n"),
  );
  form.paper.draftNote.hidden = isProven(invoice);
  showPayment(form, invoice);
}

export function showPayment({ paper, fields }: InvoiceForm, invoice: OpenInvoice): void {
  paper.cardDetails.hidden = !asksForCard(invoice.typed);
  paper.paymentPrint.textContent = fields.paymentMethod.selectedOptions[0]?.text ?? "";
  paper.receiptFields.hidden = !invoice.isPaid;
  paper.paidLine.textContent = paidLine(invoice);
}

export function showLines(
  form: InvoiceForm,
  invoice: OpenInvoice,
  removeLine: (index: number) => void,
): void {
  const rows = invoice.lines.map((line, index) => {
    const number = index + 1;
    const menu = button("×", {
      className: "close screen-only",
      ariaLabel: `Ukloni stavku ${number}`,
      onclick: () => removeLine(index),
    });
    const picker = createKpdPicker(line.kpd, (code) => {
      line.kpd = code;
    });
    // A kitchen's list of hardware easily exceeds it.
    const warning = el(
      "p",
      { className: "line-warning screen-only" },
      `Za eRačun skrati opis na najviše ${longestLineName} znakova.`,
    );
    const checkLength = () => {
      warning.hidden = line.name.trim().length <= longestLineName || isLocked(invoice);
    };
    checkLength();
    const onInput = () => {
      checkLength();
      showTotal(form, invoice);
      showPayment(form, invoice);
    };
    return lineRow(line, { number, menu, extras: [warning, picker], onInput });
  });
  form.paper.lines.rows.replaceChildren(...rows);
  showTotal(form, invoice);
}

function showTotal({ paper }: InvoiceForm, invoice: OpenInvoice) {
  let line = { total: "" };
  try {
    if (invoice.lines.length > 0) line = invoiceTotal(invoice);
  } catch {
    // No sum is better than a wrong one; printing and issuing name the reason.
  }
  paper.lines.showTotal(line, { hasVat: hasVat(invoice) });
}

/** Locks the form while the host works on the invoice, and once the invoice is pending or issued. */
export function showLock(form: InvoiceForm, invoice: OpenInvoice, { isBusy }: { isBusy: boolean }) {
  const { buttons, fields, sources, paper } = form;
  const isFrozen = isBusy || isLocked(invoice);
  const controls = [
    ...sources.element.querySelectorAll<HTMLButtonElement>("button, select"),
    ...paper.lines.rows.querySelectorAll<HTMLButtonElement>("button, input"),
    ...Object.values(fields),
    paper.paid,
    buttons.save,
    buttons.transfer,
    buttons.demo,
  ];
  for (const control of controls) control.disabled = isFrozen;
  // The number was reserved for this register.
  if (invoice.issue.isUnsent) fields.register.disabled = true;
  // These stay selectable, for copying.
  const { number, issueDate, issuerOib, customerName, customerAddress } = fields;
  for (const field of [number, issueDate, issuerOib, customerName, customerAddress]) {
    Object.assign(field, { disabled: false, readOnly: isFrozen });
  }
  for (const field of [number, issueDate, issuerOib]) {
    field.readOnly ||= Boolean(invoice.issue.isUnsent);
  }
  for (const text of paper.lines.rows.querySelectorAll<HTMLElement>(".line-description")) {
    text.contentEditable = isFrozen ? "false" : "plaintext-only";
  }
  // The buyer of an offer is not chosen again, unless a service has refused it.
  const buyer = offerBuyer(invoice.lines);
  sources.customer.disabled ||= Boolean(buyer?.name);
  fields.customerOib.readOnly = Boolean(buyer?.oib) && !invoice.issue.isUnsent;
  // A pending invoice is finished by issuing it again.
  const { fiscalization, demoFiscalization, eInvoice } = invoice.issue;
  buttons.issue.disabled = isBusy || Boolean(fiscalization || demoFiscalization || eInvoice);
}

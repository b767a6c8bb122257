/*
 * Fills in elements that the pages name by id and connects their forms. Status and failure share
 * the `status` element and differ by a class, so each call replaces the message before it.
 * `accepted` turns a refusal by the host into an exception, which then takes the same path to
 * `showFailure` as a failed call. A page that uses `showInvoice` or `connectCertificateForm` must
 * contain all the ids they look up, such as `lines` or `choose`.
 */
import { formatCents } from "../../../page/sales/documentTexts";
import type { FiscalReceipt, InvoiceVat } from "../../../page/sales/salesRecords";
import { errorText } from "../../../page/shell/errorText";
import { control, el } from "../../../page/shell/view/dom";
import type { FiscalLine } from "../invoiceAmounts";
import type { Failure } from "../smallWindow";

/** Helpers shared by the pages of the three small windows. */

export function showText(id: string, text: string): void {
  control(id).textContent = text;
}

export function showStatus(text: string): void {
  showText("status", text);
  control("status").classList.remove("failure");
}

export function showFailure(error: unknown): void {
  showText("status", errorText(error));
  control("status").classList.add("failure");
}

export function setDisabled(disabled: boolean, ...ids: string[]): void {
  for (const id of ids) control<HTMLButtonElement | HTMLInputElement>(id).disabled = disabled;
}

export function pressOnEnter(field: HTMLInputElement, buttonId: string): void {
  field.addEventListener("keydown", ({ key }) => {
    // Clicking a disabled button does nothing, so Enter cannot start a second request while one is
    // running.
    if (key === "Enter") control(buttonId).click();
  });
}

/** Throws the message of a request that the host has refused. */
export function accepted<Answer extends { ok: true }>(answer: Answer | Failure): Answer {
  if (!answer.ok) throw new Error(answer.message);
  return answer;
}

export const vatText = ({ netCents, rate, vatCents }: InvoiceVat): string =>
  `Osnovica ${formatCents(netCents)} · PDV ${rate} % ${formatCents(vatCents)}`;

interface ShownInvoice {
  number: string;
  customer: string;
  issuerOib: string;
  totalCents: number;
  lines: readonly FiscalLine[];
}

export function showInvoice(invoice: ShownInvoice, dash: string): void {
  showText("number", invoice.number);
  showText("customer", invoice.customer);
  showText("issuerOib", invoice.issuerOib);
  showText("total", formatCents(invoice.totalCents));
  // A name of several lines becomes one: `Rad`, a line break and `Materijal` are shown as `Rad ·
  // Materijal`.
  const rows = invoice.lines.map(({ name, amountCents }) =>
    el("li", {}, `${name.replace(/\s*\n\s*/g, " · ")} ${dash} ${formatCents(amountCents)}`),
  );
  // Replaces the earlier rows, so the invoice can be shown again after a change.
  control("lines").replaceChildren(...rows);
}

export const receiptText = ({ jir, zki }: FiscalReceipt): string =>
  `JIR: ${jir}\nZKI: ${zki}\nPotpis odgovora i TLS veza su provjereni.`;

/** Connects the choice of a P12 file and its password. `submit` returns the text of its success. */
export function connectCertificateForm(
  choose: () => Promise<string>,
  submit: (password: string) => Promise<string>,
): void {
  const field = control<HTMLInputElement>("password");
  pressOnEnter(field, "submit");
  control("choose").addEventListener("click", async () => {
    // The failure is handled here, so the password field gets the focus either way.
    await choose().then((name) => showText("file", name), showFailure);
    field.focus();
  });
  control("submit").addEventListener("click", async () => {
    const password = field.value;
    // Emptied before the request starts, so the page does not keep the password; after a failure
    // it must be typed again.
    field.value = "";
    setDisabled(true, "choose", "submit");
    try {
      showStatus(await submit(password));
      // The buttons stay disabled as well: after a success the form has done its work.
      field.disabled = true;
    } catch (error) {
      showFailure(error);
      setDisabled(false, "choose", "submit");
      field.focus();
    }
  });
}

import { button, el } from "../../../shell/view/dom";
import { formatDay } from "../../documentTexts";
import type { InvoiceRecord } from "../../salesRecords";
import { invoiceDay, isIssued, isIssuedOrPending } from "../../storedDocuments";

/** There may be thousands of rows; the browser skips the layout of a block that is out of sight. */
const rowsPerBlock = 50;

/** Returns the function that shows the stored invoices in the box, the newest first. */
export function createInvoiceList(
  box: HTMLElement,
  open: (invoice: InvoiceRecord) => void,
): (invoices: readonly InvoiceRecord[]) => void {
  let shown: readonly InvoiceRecord[] | undefined;

  const row = (invoice: InvoiceRecord) =>
    el(
      "div",
      { className: "invoice-row" },
      el("b", {}, invoice.number),
      el("small", {}, invoice.customerName || "Kupac nije odabran"),
      // Legal numbers repeat each year, so the date distinguishes them.
      el("span", {}, `${formatDay(invoiceDay(invoice))} · `, stateLabel(invoice)),
      Boolean(invoice.lines?.length || invoice.isUnsent) &&
        button("MIKROeRAČUN", { title: "Otvori račun", onclick: () => open(invoice) }),
    );

  return (invoices) => {
    if (invoices === shown) return;
    shown = invoices;
    const rows = invoices
      .toReversed()
      .sort((a, b) => invoiceDay(b).localeCompare(invoiceDay(a)))
      .map(row);
    const blocks: HTMLElement[] = [];
    for (let start = 0; start < rows.length; start += rowsPerBlock) {
      const block = rows.slice(start, start + rowsPerBlock);
      blocks.push(
        el("div", { className: "invoice-rows", style: `--rows: ${block.length}` }, ...block),
      );
    }
    box.replaceChildren(...(rows.length > 0 ? blocks : ["Još nema spremljenih zapisa."]));
  };
}

function stateLabel(invoice: InvoiceRecord): string | HTMLElement {
  if (isIssued(invoice)) return "izdan";
  if (!isIssuedOrPending(invoice)) return "nacrt";
  return el("strong", {}, invoice.isUnsent ? "nije poslan" : "čeka potvrdu");
}

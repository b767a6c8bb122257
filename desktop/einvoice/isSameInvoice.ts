/*
 * Decides whether an XML and a stored record describe the same invoice by reducing both to JSON
 * text, so the order of lines and of properties counts.
 */
import { prepareMicroInvoice } from "../../page/sales/invoiceRules/prepareMicroInvoice";
import type { InvoiceRecord } from "../../page/sales/salesRecords";
import { readText } from "../readRequest";
import { readUbl, readUblLines } from "./readUbl";

/** Whether an e-invoice has this record's buyer, lines and prices. Blanks and line breaks don't count. */
export function isSameInvoice(xml: string, invoice: InvoiceRecord): boolean {
  const { customerOib, lines } = prepareMicroInvoice(invoice);
  const own = {
    buyer: readText(invoice.customerName).trim(),
    buyerOib: customerOib,
    lines: lines.map(({ name, unitPriceCents, kpd }) => ({ name, cents: unitPriceCents, kpd })),
  };
  const bytes = Buffer.from(xml);
  const { buyer, buyerOib } = readUbl(bytes);
  return plainText(own) === plainText({ buyer, buyerOib, lines: readUblLines(bytes) });
}

/**
 * JSON writes a line break as a backslash and a letter, so the pattern matches those pairs as well
 * as blanks.
 */
const plainText = (value: object) => JSON.stringify(value).replace(/(\\[nrt]|\s)+/g, " ");

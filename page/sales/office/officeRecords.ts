import type { UblInvoiceData } from "../../../desktop/einvoice/readUbl";

/** The register of invoices that were not written in this program, as page and host share it. */

export const directionLabels = { in: "Ulazni", out: "Izlazni" } as const;
export type Direction = keyof typeof directionLabels;

/** The accountants' programs. The export is the same for all; only its note differs. */
export const exportProfileLabels = {
  minimax: "Minimax",
  pantheon: "PANTHEON",
  synesis: "Synesis",
} as const;
export type ExportProfile = keyof typeof exportProfileLabels;

/** The typed data of a PDF name only the partner, not the business itself. */
export type InvoiceData = Omit<UblInvoiceData, "supplier" | "buyer"> & {
  supplier?: string;
  buyer?: string;
};

export interface ImportedInvoice extends InvoiceData {
  id: string;
  extension: "xml" | "pdf";
  direction: Direction;
}

/** The details that the user types for a PDF. Any `type` but "CreditNote" is an invoice. */
export type ManualInvoice = Partial<
  Record<
    | "number"
    | "issueDate"
    | "partner"
    | "partnerOib"
    | "currency"
    | "total"
    | "net"
    | "vat"
    | "type",
    string
  >
>;

export function partnerOf(
  invoice: InvoiceData,
  direction: Direction,
): { name: string; oib: string } {
  return direction === "out"
    ? { name: invoice.buyer ?? "", oib: invoice.buyerOib }
    : { name: invoice.supplier ?? "", oib: invoice.supplierOib };
}

export const typeLabel = (type: InvoiceData["type"]): string =>
  type === "CreditNote" ? "Odobrenje" : "Račun";

export const newestFirst = (a: InvoiceData, b: InvoiceData): number =>
  b.issueDate.localeCompare(a.issueDate) || a.number.localeCompare(b.number);

export function checkDocumentSize(byteCount: number): void {
  if (byteCount < 1 || byteCount > 20_000_000)
    throw new Error("Dokument mora imati najviše 20 MB.");
}

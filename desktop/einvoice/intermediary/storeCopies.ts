import { writeDurably } from "../../fiscal/durableFiles";
import { copiesIn } from "../eInvoiceFiles";
import { readUbl, type UblInvoiceData } from "../readUbl";

/** Stores both official copies and returns their paths. Null when the XML is not the expected invoice. */
export function storeCopies(
  folder: string,
  copies: { xml: string; pdf: Uint8Array },
  expected: Partial<UblInvoiceData>,
): { xml: string; pdf: string } | null {
  const official = readUbl(Buffer.from(copies.xml));
  const names = Object.keys(expected) as (keyof UblInvoiceData)[];
  if (names.some((name) => official[name] !== expected[name])) return null;
  const paths = copiesIn(folder);
  writeDurably(paths.xml, copies.xml);
  writeDurably(paths.pdf, copies.pdf);
  return paths;
}

/*
 * Turns a loosely filled invoice into the fixed record that is issued as an e-invoice, or throws a
 * Croatian message for the user. Invoices that were already issued are refused first; then come
 * the parties, number, date, IBAN and process, and the lines last. Texts are trimmed and prices
 * become cents, so the total is a plain sum over the prepared lines.
 */
import type { InvoiceFields, InvoiceLine, LineKind } from "../salesRecords";
import { compactIban, validateIban } from "./iban";
import { invoiceLineKey, lineIdentity } from "./invoiceLineKey";
import { invoiceMoney } from "./invoiceMoney";
import { isCalendarDay } from "./isCalendarDay";
import { offeredProcessCodes, type ProcessCode } from "./salesLabels";
import { validOib } from "./validOib";

export const processRefusal = "Odaberi proces izdavanja običnog računa.";

export interface EInvoiceDraftLine {
  kind: LineKind;
  projectId?: string;
  lineId?: string;
  offerId: string;
  name: string;
  quantity: 1;
  unit: "kom";
  unitPriceCents: number;
  /** "NN.NN.NN" */
  kpd: string;
}

/** The host fingerprints this record, so the order of its members must stay. */
export interface EInvoiceDraft {
  version: 1;
  issuerOib: string;
  customerOib: string;
  number: string;
  issueDate: string;
  processCode: ProcessCode;
  /** A commercial invoice. */
  documentCode: "380";
  currency: "EUR";
  iban: string;
  lines: EInvoiceDraftLine[];
  /** Without VAT. */
  totalCents: number;
}

/** In characters, for the whole description of a line. */
export const longestLineName = 500;

const trimmed = (value: unknown) => String(value ?? "").trim();

/** Validates an invoice for issuing as an e-invoice; throws at the first failed check. */
export function prepareMicroInvoice(invoice: Partial<InvoiceFields>): EInvoiceDraft {
  checkNotIssued(invoice);
  const issuerOib = trimmed(invoice.issuerOib);
  const customerOib = trimmed(invoice.customerOib);
  if (!validOib(issuerOib) || !validOib(customerOib)) {
    throw new Error("Upiši ispravan OIB izdavatelja i primatelja.");
  }
  const number = trimmed(invoice.number);
  // Three or more parts of 1 to 20 letters or digits, joined by "-", ":", "/" or "_". So "1/1/1"
  // and "P-2025-0703/0" pass, while "12/2025" has only two parts and fails.
  if (!/^[A-Za-z\d]{1,20}([-:/_][A-Za-z\d]{1,20}){2,}$/.test(number)) {
    throw new Error("Broj računa mora imati najmanje tri dijela, primjerice 1/1/1.");
  }
  const issueDate = String(invoice.issueDate);
  if (!isCalendarDay(issueDate)) throw new Error("Upiši ispravan datum izdavanja.");
  // The IBAN may be absent: it is validated only when something is left after compacting, so the
  // draft can carry an empty one.
  const iban = compactIban(invoice.iban);
  if (iban) validateIban(iban);
  // Searching the offered list narrows the type to ProcessCode and refuses "P4", which has a label
  // but isn't offered.
  const processCode = offeredProcessCodes.find((code) => code === invoice.processCode);
  if (!processCode) throw new Error(processRefusal);
  const lines = prepareLines(invoice.lines);
  return {
    version: 1,
    issuerOib,
    customerOib,
    number,
    issueDate,
    processCode,
    documentCode: "380",
    currency: "EUR",
    iban,
    lines,
    totalCents: lines.reduce((sum, line) => sum + line.unitPriceCents, 0),
  };
}

/**
 * Each of the three marks is enough to refuse the invoice, whatever its status says.
 */
function checkNotIssued({ eInvoice, fiscalization, demoFiscalization }: Partial<InvoiceFields>) {
  if (eInvoice) throw new Error("Ovaj eRačun već je izdan.");
  if (fiscalization) {
    throw new Error(
      "Ovaj račun već je fiskaliziran u krajnjoj potrošnji. Ne šalje se ponovno kao eRačun.",
    );
  }
  if (demoFiscalization) throw new Error("DEMO dokument ne šalje se kroz MIKROeRAČUN.");
}

function prepareLines(lines: readonly InvoiceLine[] | undefined): EInvoiceDraftLine[] {
  if (!Array.isArray(lines) || lines.length < 1 || lines.length > 100) {
    throw new Error("Dodaj od 1 do 100 stavki na račun.");
  }
  const keys = new Set<string>();
  return lines.map((line: InvoiceLine, index) => {
    const key = invoiceLineKey(line);
    if (keys.has(key)) throw new Error("Ista stavka već postoji na računu.");
    keys.add(key);
    const name = trimmed(line.name);
    if (!name) throw new Error("Upiši naziv svake stavke računa.");
    // A long name is refused instead of cut, and the message counts lines from 1.
    if (name.length > longestLineName) {
      throw new Error(`Skrati opis stavke ${index + 1} na najviše ${longestLineName} znakova.`);
    }
    // Points are optional in the typed code: "310020" and "31.00.20" both give the groups 31, 00
    // and 20, which are joined again with points. Five digits fail.
    const kpd = /^(\d\d)(\d\d)(\d\d)$/.exec(trimmed(line.kpd).replaceAll(".", "").trim());
    if (!kpd) throw new Error("Za svaki projekt upiši šesteroznamenkastu KPD oznaku.");
    return {
      ...lineIdentity(line),
      offerId: String(line.offerId ?? ""),
      name,
      quantity: 1,
      unit: "kom",
      unitPriceCents: invoiceMoney(line.unitPrice),
      kpd: kpd.slice(1).join("."),
    };
  });
}

/*
 * Turns the page's invoice into the data that a legal number is reserved for, or throws a message
 * for the user. Defaults are filled in and the data is checked before a fingerprint is made from
 * it. `reserve` keeps the result in the ledger entry and later compares fingerprints to tell
 * whether the invoice has changed since. The registers from the settings are added after that
 * step, so they don't count as a change.
 */
import { isDeviceNumber, isPremiseMark } from "../../../page/sales/invoiceRules/fiscalRegisters";
import { validOib } from "../../../page/sales/invoiceRules/validOib";
import { issuerOibOf } from "../../../page/sales/storedDocuments";
import type { FiscalRegister, PaymentMethod } from "../../../page/shell/settingsRecords";
import { readText } from "../../readRequest";
import {
  hasIssuableLines,
  type InvoiceAmounts,
  invoiceAmounts,
  isIssuableTotal,
  type SourceInvoice,
} from "../invoiceAmounts";
import { withFingerprint } from "../sha256";

/** The data of an invoice that its number is reserved for. */
export interface FiscalDraft extends InvoiceAmounts {
  fiscalDraftId: string;
  issuerOib: string;
  premise: string;
  device: string;
  customerName: string;
  customerOib: string;
  payment: PaymentMethod;
  operatorOib: string;
  /** Absent means "P": one sequence for all devices of the premise. */
  sequenceMode?: "N";
  /** Not part of the fingerprint: the settings may change after a reservation. */
  fiscalRegisters: FiscalRegister[];
  /**
   * `storeCorrection` blanks it in the stored entry, so a draft made before the correction no
   * longer matches.
   */
  fingerprint: string;
}

export const isPaymentMethod = (value: string): boolean => ["T", "G", "K"].includes(value);

export async function normalizeDraft(draft: SourceInvoice): Promise<FiscalDraft> {
  if (draft.demoFiscalization) throw new Error("DEMO dokument ne šalje se u produkciju.");
  const issuerOib = issuerOibOf(draft);
  if (!validOib(issuerOib)) throw new Error("Upiši ispravan OIB izdavatelja.");
  const premise = readText(draft.premise).trim();
  // A blank device becomes "1", so leaving the field empty and typing 1 give the same fingerprint.
  const device = readText(draft.device).trim() || "1";
  if (!isPremiseMark(premise) || !isDeviceNumber(device)) {
    throw new Error("Provjeri oznaku poslovnog prostora i broj naplatnog uređaja.");
  }
  const customerName = readText(draft.customerName).trim();
  if (!draft.fiscalDraftId || !customerName || !hasIssuableLines(draft)) {
    throw new Error("Dodaj kupca i od 1 do 100 stavki računa.");
  }
  const { lines, totalCents, inVatSystem, vat } = invoiceAmounts(
    draft,
    "Upiši naziv svake stavke.",
  );
  // Whole cents are compared: with a total of 12500, a paid amount of 10000, the price without 25%
  // VAT, is refused.
  if (inVatSystem && draft.paymentStatus === "paid" && draft.paidCents !== totalCents) {
    throw new Error("Uplaćeni iznos mora odgovarati ukupnom iznosu s PDV-om.");
  }
  if (!isIssuableTotal(totalCents)) throw new Error("Provjeri ukupni iznos računa.");
  const payment = draft.paymentMethod || "T";
  if (!isPaymentMethod(payment)) throw new Error("Odaberi podržani način plaćanja.");
  // "P" is checked here but left out of the fields below; `reservedNumbers` and `asReserved` read
  // an absent key as "P".
  const sequenceMode = draft.business?.fiscalSequence || "P";
  if (!["P", "N"].includes(sequenceMode)) {
    throw new Error("Provjeri postavku sljednosti brojeva računa.");
  }

  // Stored reservations depend on the order of these keys.
  const { fingerprint, ...fields } = withFingerprint({
    fiscalDraftId: readText(draft.fiscalDraftId),
    issuerOib,
    premise,
    device,
    customerName,
    customerOib: readText(draft.customerOib),
    lines,
    totalCents,
    payment,
    operatorOib: issuerOib,
    inVatSystem,
    ...(vat && { vat }),
    ...(sequenceMode === "N" && { sequenceMode }),
  });
  const registers = draft.business?.fiscalRegisters;
  return { ...fields, fiscalRegisters: Array.isArray(registers) ? registers : [], fingerprint };
}

import type { FiscalRegister } from "../../shell/settingsRecords";
import { issuerOibOf } from "../storedDocuments";
import { isSequenceNumber } from "./fiscalRegisters";

/** Legal numbers count on within a premise, or in mode "N" within one of its devices, and anew each year. */
export interface NumberSequence {
  issuerOib: string;
  premise: string;
  device: string;
  year: string;
  sequenceMode?: "N";
}

interface LegalNumber {
  sequence: number;
  premise: string;
  device: string;
}

/** The parts of "12/POS1/1"; null for a provisional number such as "R-2026-0001". */
export function legalNumber(text: unknown): LegalNumber | null {
  const [sequence, premise, device, ...rest] = String(text ?? "")
    .trim()
    .split("/");
  if (!isSequenceNumber(sequence) || !premise || !device || rest.length > 0) return null;
  return { sequence: Number(sequence), premise, device };
}

const sharesSequence = (
  { premise, device, sequenceMode }: NumberSequence,
  other: { premise: string; device: string },
) => premise === other.premise && (sequenceMode !== "N" || device === String(other.device));

/** The numbers that the settings carry over from another program. */
export function carriedNumbers(
  sequence: NumberSequence,
  registers: readonly FiscalRegister[],
): number[] {
  return registers
    .filter((register) => sharesSequence(sequence, register))
    .filter(({ carryYear }) => String(carryYear ?? "") === sequence.year)
    .map(({ lastIssuedNumber = "" }) => {
      if (!isSequenceNumber(String(lastIssuedNumber))) {
        throw new Error("Provjeri zadnji izdani broj iz prethodne evidencije.");
      }
      return Number(lastIssuedNumber);
    });
}

interface StoredNumber {
  number?: string;
  issueDate?: string;
  issuerOib?: string;
  business?: { oib?: string };
  demoFiscalization?: unknown;
  status?: string;
}

/** A saved draft with a legal number counts too, since it may have been issued elsewhere. */
export function storedNumbers(
  sequence: NumberSequence,
  invoices: readonly StoredNumber[],
): number[] {
  return invoices.flatMap((invoice) => {
    const number = legalNumber(invoice.number);
    const counts =
      number !== null &&
      !invoice.demoFiscalization &&
      invoice.status !== "draft" &&
      issuerOibOf(invoice) === sequence.issuerOib &&
      String(invoice.issueDate ?? "").startsWith(`${sequence.year}-`) &&
      sharesSequence(sequence, number);
    return counts ? [number.sequence] : [];
  });
}

import type { BusinessProfile } from "../../shell/settingsRecords";
import { businessFiscalRegisters } from "../invoiceRules/fiscalRegisters";
import { carriedNumbers, legalNumber, storedNumbers } from "../invoiceRules/numberSequence";
import type { InvoiceRecord } from "../salesRecords";
import { invoiceDay, issuerOibOf } from "../storedDocuments";

/**
 * Appended to the message about a saved invoice. Its typed legal number may have been issued elsewhere,
 * so the program's own numbers go on after it. Empty for a provisional number and for a reserved one.
 */
export function takenNumberNote(
  saved: InvoiceRecord,
  stored: readonly InvoiceRecord[],
  issuer: BusinessProfile,
): string {
  const number = legalNumber(saved.number);
  if (!number || saved.isUnsent) return "";
  const sequence = {
    ...number,
    issuerOib: issuerOibOf(saved),
    year: invoiceDay(saved).slice(0, 4),
    ...(issuer.fiscalSequence === "N" && { sequenceMode: issuer.fiscalSequence }),
  };
  const others = stored.filter(({ id }) => id !== saved.id);
  const highest = [
    ...carriedNumbers(sequence, businessFiscalRegisters(issuer)),
    ...storedNumbers(sequence, others),
  ].reduce((highest, other) => Math.max(highest, other), 0);
  const taken = ` Broj ${saved.number} sada je zauzet.`;
  const [first, last] = [highest + 1, number.sequence - 1];
  if (first > last) return taken;
  const skipped = first === last ? `broj ${first}` : `brojeve od ${first} do ${last}`;
  return `${taken} Sljedeći računi preskočit će ${skipped}.`;
}

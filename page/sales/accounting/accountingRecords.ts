import type { AccountingState } from "../../../desktop/office/accountingState";
import type { BusinessProfile } from "../../shell/settingsRecords";
import { type FieldChecks, is } from "../../shell/valueChecks";

/** The entries of a lump-sum trade's books. Dates are YYYY-MM-DD. */

/** The program knows neither the forms nor the tax brackets of earlier years. */
export const firstFormYear = 2025;

export interface Receipt {
  id: string;
  oib: string;
  /** Absent for a row that the user added. */
  invoiceId?: string;
  /** The day on which the money arrived; empty until then. */
  date: string;
  document: string;
  description: string;
  isCash: boolean;
  /** Negative for a refund. */
  amountCents: number;
  /** An invoice's row stays stored when it is removed, or the invoice would bring it back. */
  isRemoved?: boolean;
}

/** The forms' details about the trade and its owner. */
export interface TradeProfile {
  ownerName: string;
  ownerAddress: string;
  activityName: string;
  activityCode: string;
  tradeName: string;
  tradeAddress: string;
  /** Vukovar, the assisted areas of the first group and the islands of the first group. */
  isInAssistedArea: boolean;
  /** Gets the mail with the forms. */
  email: string;
}

/** Both days count; both are empty in an unused period. */
export interface WorkPeriod {
  from: string;
  to: string;
}

/** The user's entries for one year's forms. */
export interface TaxYear {
  periods: WorkPeriod[];
  taxPaidCents?: number;
}

export interface Books extends AccountingState {
  receipts: Receipt[];
  /** By OIB. */
  profiles: Record<string, Partial<TradeProfile>>;
  /** By `taxYearKey`. */
  prepared: Record<string, TaxYear>;
}

export const taxYearKey = (oib: string, year: number): string => `${oib}/${year}`;

const text = is.required(is.text);

const storedReceipt = {
  id: text,
  oib: text,
  date: text,
  document: text,
  description: text,
  isCash: is.required(is.flag),
  amountCents: is.required(Number.isSafeInteger),
} satisfies FieldChecks<Receipt>;

const storedTaxYear = {
  periods: is.required(is.list(is.record({ from: text, to: text }))),
  taxPaidCents: Number.isSafeInteger,
} satisfies FieldChecks<TaxYear>;

const isBooks = is.record({
  receipts: is.list(is.record(storedReceipt), Number.POSITIVE_INFINITY),
  profiles: is.map(is.map(is.either(is.text, is.flag))),
  prepared: is.map(is.record(storedTaxYear)),
});

/** Throws for a damaged entry: a form without it would report too little. */
export function readBooks(state: AccountingState): Books {
  if (!isBooks(state)) {
    throw new Error(
      "Evidencija računovodstva ima neispravan zapis. Sačuvaj datoteku i provjeri sigurnosnu kopiju.",
    );
  }
  return state as Books;
}

/** The settings fill in what the user has not typed here. */
export function tradeProfileOf(books: Books, oib: string, business: BusinessProfile): TradeProfile {
  return {
    ownerName: business.owner ?? "",
    ownerAddress: "",
    activityName: "",
    activityCode: "",
    tradeName: business.name ?? "",
    tradeAddress: business.address ?? "",
    isInAssistedArea: false,
    email: "",
    ...books.profiles[oib],
  };
}

export function taxYearOf(books: Books, oib: string, year: number): TaxYear {
  const wholeYear = { from: `${year}-01-01`, to: `${year}-12-31` };
  return books.prepared[taxYearKey(oib, year)] ?? { periods: [wholeYear] };
}

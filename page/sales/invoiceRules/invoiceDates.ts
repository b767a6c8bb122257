import type { InvoiceFields } from "../salesRecords";
import { isCalendarDay } from "./isCalendarDay";

/** Other years come from typing "12 12 26" into a date field, and no book or e-invoice takes them. */
const [firstYear, lastYear] = [2000, 2099];

const yearOf = (day: string) => Number(day.slice(0, 4));

const isWithin = (day: string, latestYear: number) =>
  isCalendarDay(day) && yearOf(day) >= firstYear && yearOf(day) <= latestYear;

/** The agreed day of a payment may still be to come. */
const latestPaymentYear = (today: string) => Math.min(yearOf(today) + 1, lastYear);

export const isPaymentDay = (day: string, today: string): boolean =>
  isWithin(day, latestPaymentYear(today));

interface InvoiceDates
  extends Partial<Pick<InvoiceFields, "issueDate" | "serviceDate" | "paymentDate">> {
  /** Only an e-invoice has one. */
  dueDate?: string;
}

/**
 * Throws at the first date that the invoice's books or receivers would refuse. Call it before a number is
 * taken, on the day of issue. Only the service and payment dates may be empty.
 */
export function checkInvoiceDates(dates: InvoiceDates): void {
  const { issueDate = "", serviceDate, paymentDate, dueDate = issueDate } = dates;
  check("datum izdavanja", issueDate, lastYear);
  check("datum dospijeća", dueDate, lastYear);
  if (serviceDate) check("datum usluge", serviceDate, lastYear);
  if (paymentDate) check("datum uplate", paymentDate, latestPaymentYear(issueDate));
}

/**
 * Throws for a due date before the day of issue, the usual slip of January. It is for a date that was just
 * typed: an invoice that already waits with an earlier one couldn't be finished any more.
 */
export function checkTypedDueDate(
  dueDate: string,
  { issueDate = "", paymentStatus }: Partial<Pick<InvoiceFields, "issueDate" | "paymentStatus">>,
): void {
  if (paymentStatus === "paid" || dueDate >= issueDate) return;
  throw new Error("Datum dospijeća ne može biti prije datuma izdavanja.");
}

function check(label: string, day: string, latestYear: number): void {
  if (isWithin(day, latestYear)) return;
  throw new Error(`Upiši ${label} iz razdoblja od ${firstYear}. do ${latestYear}. godine.`);
}

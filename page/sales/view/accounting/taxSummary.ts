/*
 * Computes a year's lump-sum tax from the receipts total and returns one element for every
 * outcome: a list of labelled amounts, or a warning paragraph when the calculation throws or gives
 * no amounts.
 */
import { errorText } from "../../../shell/errorText";
import { el } from "../../../shell/view/dom";
import type { AnnualData } from "../../accounting/formPage";
import { type LumpSumTax, lumpSumTax } from "../../accounting/lumpSumTax";
import { receiptSums } from "../../accounting/receipts";
import { formatCents } from "../../documentTexts";

/** The tax as PO-SD will report it, or the reason why it can't be computed. */
export function taxSummary({ year, receipts, taxYear, trade }: AnnualData): HTMLElement {
  let tax: LumpSumTax;
  try {
    tax = lumpSumTax(year, receiptSums(receipts).totalCents, taxYear, trade);
  } catch (error) {
    return warning(errorText(error));
  }
  // This refusal comes without an exception, with its reason in `remark`.
  if (!tax.amounts) return warning(tax.remark);
  const { incomeCents, dueCents, balanceCents } = tax.amounts;
  // The label carries the sign, so a balance of -1250 cents appears under "Razlika za povrat" as
  // 1250 cents, and zero falls under "Razlika za uplatu".
  const lines = {
    [`Paušalni dohodak (${tax.months} mj.)`]: incomeCents,
    "Obveza poreza": dueCents,
    [balanceCents < 0 ? "Razlika za povrat" : "Razlika za uplatu"]: Math.abs(balanceCents),
  };
  return el(
    "dl",
    {},
    ...Object.entries(lines).flatMap(([label, cents]) => [
      el("dt", {}, label),
      el("dd", {}, formatCents(cents)),
    ]),
  );
}

const warning = (text: string | undefined) => el("p", { className: "books-status failure" }, text);

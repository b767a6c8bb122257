/*
 * Lays out the book of receipts: two tables about the taxpayer and the business premises, then one
 * row for each receipt and a closing row of sums. The receipts are printed in the order given, and
 * their numbers come from that order, so the caller must have chosen the year and sorted them.
 */
import { formatDay } from "../documentTexts";
import type { Receipt } from "./accountingRecords";
import {
  type AnnualData,
  amountCell,
  centredCell,
  columnHeading,
  finePrint,
  formPage,
  row,
  section,
  textCell,
  textRows,
} from "./formPage";
import { receiptSums } from "./receipts";

/**
 * Heading, column number and width in millimetres, in the order of the cells in receiptRow. The
 * fixed widths add up to 138 mm, which leaves the description about 43 mm of the page.
 */
const columns = [
  ["R. BR.", "1", 11],
  ["NADNEVAK", "2", 21],
  ["BROJ TEMELJNICE", "3", 24],
  ["OPIS ISPRAVA O PRIMICIMA U GOTOVINI", "4", null],
  ["IZNOS NAPLAĆEN U GOTOVINI / ČEKOVIMA", "5", 27],
  ["IZNOS NAPLAĆEN BEZGOTOVINSKIM PUTEM", "6", 28],
  ["UKUPNO NAPLAĆENI IZNOS", "7 (5+6)", 27],
] as const;

/** The book of receipts, as a whole HTML document. */
export function kprHtml(form: AnnualData): string {
  const { oib, trade, receipts } = form;
  const taxpayer = textRows({
    "1. NAZIV DJELATNOSTI": trade.activityName,
    "ŠIFRA DJELATNOSTI": trade.activityCode,
    "2. IME I PREZIME PODUZETNIKA / NOSITELJA ZAJEDNIČKE DJELATNOSTI": trade.ownerName,
    "3. ADRESA PREBIVALIŠTA/UOBIČAJENOG BORAVIŠTA": trade.ownerAddress,
    "4. OIB PODUZETNIKA/NOSITELJA ZAJEDNIČKE DJELATNOSTI": oib,
  });
  const premises = textRows({ "1. NAZIV": trade.tradeName, "2. ADRESA": trade.tradeAddress });
  const head =
    row(...columns.map(([heading]) => columnHeading(heading))) +
    row(...columns.map(([, number]) => columnHeading(number)));
  const { cashCents, cashlessCents, totalCents } = receiptSums(receipts);
  const sumCells = [cashCents, cashlessCents, totalCents].map(amountCell).join("");
  // Not a <tfoot>: that would print the year's sums under every page.
  const sums = `<tr class="sum"><th scope="row" colspan="4">UKUPNO</th>${sumCells}</tr>`;
  return formPage(
    "KPR",
    "KNJIGA PROMETA",
    form,
    section("I. OPĆI PODACI O POREZNOM OBVEZNIKU", [84, null], taxpayer) +
      section("II. PODACI O POSLOVNOJ JEDINICI", [84, null], premises) +
      section(
        "",
        columns.map(([, , width]) => width),
        `<thead>${head}</thead>${receipts.map(receiptRow).join("")}${sums}`,
      ),
  );
}

/**
 * The place counts from zero, hence the added one. The amount goes into column 5 or 6 and again
 * into 7: a cashless 40,000 cents leaves 5 blank and shows 400 € in the other two.
 */
function receiptRow({ date, document, description, isCash, amountCents }: Receipt, place: number) {
  return row(
    centredCell(`${place + 1}.`),
    centredCell(formatDay(date)),
    textCell(document),
    finePrint("td", description),
    amountCell(isCash ? amountCents : undefined),
    amountCell(isCash ? undefined : amountCents),
    amountCell(amountCents),
  );
}

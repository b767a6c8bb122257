/*
 * Turns a year's receipts and the user's entries into the printed tax report. The receipts are
 * summed first, their total goes through lumpSumTax, and the result fills the period, income and
 * tax tables that formPage finally wraps. When no bracket applies, the form is still produced,
 * with blank amounts and the reason in fine print.
 */
import { formatDay } from "../documentTexts";
import type { WorkPeriod } from "./accountingRecords";
import {
  type AnnualData,
  amountCell,
  centredCell,
  columnHeading,
  finePrint,
  formPage,
  row,
  rowHeading,
  section,
  textRows,
} from "./formPage";
import { type LumpSumTax, lumpSumTax } from "./lumpSumTax";
import { receiptSums } from "./receipts";

/** The form has room for this many periods of work. */
export const periodCount = 5;

/**
 * Part of two labels, in sections II and VII.
 */
const assistedAreas = "JEDINICA LOKALNE SAMOUPRAVE I. SKUPINE I OTOCI I. SKUPINE";

/** The year's report of lump-sum income and tax, as a whole HTML document. */
export function posdHtml(form: AnnualData): string {
  const { year, oib, trade, taxYear } = form;
  const { cashCents, cashlessCents, totalCents } = receiptSums(form.receipts);
  // Cash and cashless receipts together decide the bracket. Unusable periods throw here, so no
  // form is made from them.
  const tax = lumpSumTax(year, totalCents, taxYear, trade);
  // Needs the periods that lumpSumTax returns, which are sorted and never empty; the entered ones
  // may be neither. Gaps do not show: work until 3 February and again from 20 December gives a
  // span from the first day to the last.
  const span = `OD ${formatDay(tax.periods[0].from)} DO ${formatDay(tax.periods.at(-1)!.to)} GODINE`;
  const taxpayer = textRows({
    OIB: oib,
    "IME I PREZIME": trade.ownerName,
    "ADRESA PREBIVALIŠTA/UOBIČAJENOG BORAVIŠTA": trade.ownerAddress,
  });
  const activity = textRows({
    "1. NAZIV I VRSTA DJELATNOSTI": `${trade.tradeName}, ${trade.activityCode} ${trade.activityName}`,
    "2. ADRESA OBAVLJANJA DJELATNOSTI": trade.tradeAddress,
    [`3. GRAD VUKOVAR I POTPOMOGNUTA PODRUČJA ${assistedAreas}`]: trade.isInAssistedArea
      ? "DA"
      : "NE",
  });
  const headings = (...texts: string[]) => row(...texts.map(columnHeading));
  const receipts =
    headings(
      "PRIMICI NAPLAĆENI U GOTOVINI",
      "PRIMICI NAPLAĆENI BEZGOTOVINSKIM PUTEM",
      "UKUPNO NAPLAĆENI PRIMICI",
    ) +
    headings("1", "2", "3 (1+2)") +
    row(...[cashCents, cashlessCents, totalCents].map(amountCell));
  const sections = [
    section("I. PODACI O POREZNOM OBVEZNIKU", [84, null], taxpayer),
    section("II. PODACI O DJELATNOSTI", [84, null], activity),
    periodTable(tax.periods),
    section("III. PODACI O OSTVARENIM PRIMICIMA OD POJEDINAČNE DJELATNOSTI", [], receipts),
    incomeSection("IV. GODIŠNJI PAUŠALNI DOHODAK OD POJEDINAČNE DJELATNOSTI", tax),
    incomeSection("V. GODIŠNJI PAUŠALNI DOHODAK OD ZAJEDNIČKE DJELATNOSTI"),
    section(
      "VI. UKUPNI GODIŠNJI PAUŠALNI DOHODAK",
      [null, 36],
      row(rowHeading("IZNOS (IV. + V.)"), amountCell(tax.amounts?.incomeCents)),
    ),
    taxSection(tax, taxYear.taxPaidCents),
    finePrint("p", `${tax.remark ?? ""} Iznos u retku VII.6 nije izračunat.`),
    `<div class="signature"><p>DATUM</p><p>POTPIS POREZNOG OBVEZNIKA</p></div>`,
  ];
  return formPage(
    "PO-SD",
    `IZVJEŠĆE O PAUŠALNOM DOHOTKU OD SAMOSTALNIH DJELATNOSTI I UPLAĆENOM PAUŠALNOM POREZU NA DOHODAK ${span}`,
    form,
    sections.join(""),
  );
}

function periodTable(periods: readonly WorkPeriod[]): string {
  // Both rows get the same number of cells however many periods were entered, which keeps the
  // columns aligned. Unused places pass an empty day.
  const days = (end: keyof WorkPeriod) =>
    Array.from({ length: periodCount }, (_, place) =>
      centredCell(formatDay(periods[place]?.[end] ?? "")),
    );
  // This heading spans both rows, so the second one starts directly with its DO cell. The widths
  // cover the two heading columns, and the periods share the rest.
  const heading = `<th scope="row" rowspan="2">4. RAZDOBLJE OBAVLJANJA DJELATNOSTI</th>`;
  return section(
    "",
    [48, 10],
    row(heading, columnHeading("OD"), ...days("from")) + row(columnHeading("DO"), ...days("to")),
  );
}

/** Without `tax` its cells stay empty: the program keeps no books of a joint business. */
function incomeSection(heading: string, tax?: LumpSumTax): string {
  // The months are known even when no bracket applies, so they can stand beside a blank amount.
  const cells = row(
    rowHeading("IZNOS"),
    amountCell(tax?.amounts?.incomeCents),
    rowHeading("BROJ MJESECI OBAVLJANJA DJELATNOSTI"),
    centredCell(String(tax?.months ?? "")),
  );
  return section(heading, [48, 36, null, 36], cells);
}

/**
 * Without amounts, row 4 still shows the tax that the user entered. With a tax of 203.40 €, a
 * reduction of 152.55 € and 203.40 € paid, row 3 shows 50.85 € and row 5 is negative, −152.55 €.
 * When no paid tax was entered, row 4 stays blank and the balance counts it as zero.
 */
function taxSection({ amounts }: LumpSumTax, taxPaidCents: number | undefined): string {
  const rows = [
    ["1. IZNOS OBVEZE PAUŠALNOG POREZA NA DOHODAK", amounts?.taxCents],
    [
      `2. UMANJENJE PAUŠALNOG POREZA NA DOHODAK ZA PODRUČJE GRADA VUKOVARA I POTPOMOGNUTIH PODRUČJA ${assistedAreas}`,
      amounts?.reductionCents,
    ],
    ["3. UKUPNA OBVEZA PAUŠALNOG POREZA NA DOHODAK NAKON UMANJENJA", amounts?.dueCents],
    ["4. UKUPNO UPLAĆENI PAUŠALNI POREZ NA DOHODAK", taxPaidCents],
    ["5. RAZLIKA ZA UPLATU/POVRAT", amounts?.balanceCents],
    // The tax authority's formula for it is not known to us.
    ["6. IZNOS MJESEČNOG PAUŠALNOG POREZA NA DOHODAK", undefined],
  ] as const;
  return section(
    "VII. OBRAČUN PAUŠALNOG POREZA NA DOHODAK",
    [null, 36],
    rows.map(([label, cents]) => row(rowHeading(label), amountCell(cents))).join(""),
  );
}

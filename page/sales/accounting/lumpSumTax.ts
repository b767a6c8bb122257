import type { TaxYear, WorkPeriod } from "./accountingRecords";

type Bracket = readonly [receiptsUpToEuro: number, incomeEuro: number];

/** Pravilnik o paušalnom oporezivanju samostalnih djelatnosti, NN 16/25, article 3. */
const bracketsOf2025: readonly Bracket[] = [
  [11_300, 1_695],
  [15_300, 2_295],
  [19_900, 2_985],
  [30_600, 4_590],
  [40_000, 6_000],
  [50_000, 7_500],
  [60_000, 9_000],
];

const bracketsByYear: Partial<Record<number, readonly Bracket[]>> = {
  2025: bracketsOf2025,
  2026: bracketsOf2025,
};

const taxPercent = 12;
const assistedAreaReductionPercent = 75;

export interface LumpSumTax {
  /** Those in use, in order. */
  periods: WorkPeriod[];
  months: number;
  /** Absent when no bracket applies; `remark` then holds the reason. */
  amounts?: {
    incomeCents: number;
    taxCents: number;
    reductionCents: number;
    dueCents: number;
    /** Negative when too much was paid. */
    balanceCents: number;
  };
  remark?: string;
}

/** Throws when the periods of work make no sense. */
export function lumpSumTax(
  year: number,
  receiptsCents: number,
  { periods: entered, taxPaidCents = 0 }: TaxYear,
  { isInAssistedArea }: { isInAssistedArea: boolean },
): LumpSumTax {
  const periods = readPeriods(entered);
  const months = monthsOfWork(periods);
  const brackets = bracketsByYear[year];
  // In a shorter year, the bracket is that of twelve average months.
  const bracket = brackets?.find(([limit]) => receiptsCents * 12 <= limit * 100 * months);
  if (!bracket) {
    const reason = brackets
      ? "Primici na godišnjoj razini prelaze najviši razred paušalnog oporezivanja"
      : `Porezni razredi za ${year}. godinu nisu poznati`;
    return { periods, months, remark: `${reason} pa polja dohotka i poreza ostaju prazna.` };
  }
  const incomeCents = Math.round((bracket[1] * 100 * months) / 12);
  const taxCents = Math.round((incomeCents * taxPercent) / 100);
  const reductionCents = isInAssistedArea
    ? Math.round((taxCents * assistedAreaReductionPercent) / 100)
    : 0;
  const dueCents = taxCents - reductionCents;
  const balanceCents = dueCents - taxPaidCents;
  return {
    periods,
    months,
    amounts: { incomeCents, taxCents, reductionCents, dueCents, balanceCents },
  };
}

function readPeriods(entered: readonly WorkPeriod[]): WorkPeriod[] {
  const periods = entered
    .filter(({ from, to }) => from || to)
    .sort((a, b) => a.from.localeCompare(b.from));
  if (periods.length === 0 || periods.some(({ from, to }) => !from || from > to)) {
    throw new Error("Za razdoblje obavljanja djelatnosti upiši prvi pa zadnji dan.");
  }
  if (periods.some(({ from }, place) => place > 0 && from <= periods[place - 1].to)) {
    throw new Error("Razdoblja obavljanja djelatnosti ne smiju se preklapati.");
  }
  return periods;
}

/** Every full month counts, and so does the last month of a period. */
function monthsOfWork(periods: readonly WorkPeriod[]): number {
  const monthOf = (day: string) => Number(day.slice(5, 7));
  const months = new Set<number>();
  for (const { from, to } of periods) {
    const firstFull = monthOf(from) + (from.endsWith("-01") ? 0 : 1);
    for (let month = firstFull; month < monthOf(to); month++) months.add(month);
    months.add(monthOf(to));
  }
  return months.size;
}

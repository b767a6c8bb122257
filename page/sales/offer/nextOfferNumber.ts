/** The offers of 7 March 2025 are "P-2025-0703/0", "P-2025-0703/1" and so on. */
export function nextOfferNumber(date: string, offers: readonly { number?: unknown }[]): string {
  const [year, month, day] = date.split("-");
  const prefix = `P-${year}-${day}${month}/`;
  const counts = offers
    .map(({ number }) => String(number))
    .filter((number) => number.startsWith(prefix) && /^\d+$/.test(number.slice(prefix.length)))
    .map((number) => Number(number.slice(prefix.length)))
    .filter(Number.isSafeInteger);
  // The -1 gives 0 to the first offer of a day. Otherwise the highest count decides, so the gap
  // left by a deleted offer isn't filled.
  return `${prefix}${Math.max(-1, ...counts) + 1}`;
}

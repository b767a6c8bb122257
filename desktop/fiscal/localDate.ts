const zagrebClock = new Intl.DateTimeFormat("en-GB", {
  timeZone: "Europe/Zagreb",
  year: "numeric",
  month: "2-digit",
  day: "2-digit",
  hour: "2-digit",
  minute: "2-digit",
  second: "2-digit",
  hourCycle: "h23", // `hour12: false` would write midnight as "24"
});

/** A moment as the tax authority writes it, in Zagreb time: "05.03.2026T14:07:09". */
export function localDate(date: Date): string {
  const { day, month, year, hour, minute, second } = Object.fromEntries(
    zagrebClock.formatToParts(date).map(({ type, value }) => [type, value]),
  );
  return `${day}.${month}.${year}T${hour}:${minute}:${second}`;
}

/** The day of such a moment, as YYYY-MM-DD. */
export const dayOf = (moment: string): string => moment.slice(0, 10).split(".").reverse().join("-");

/** The day in Zagreb, as YYYY-MM-DD. */
export const localDay = (date: Date): string => dayOf(localDate(date));

/** The numbering year turns at midnight in Zagreb. */
export const localYear = (date: Date): string => localDay(date).slice(0, 4);

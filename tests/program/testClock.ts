/**
 * A sale's date and number depend on the day, so a test that meets midnight in Zagreb would fail. Tests
 * therefore see a clock that starts at noon, in their own process and in all that they start.
 */

const offsetVariable = "VELTRANO_TEST_CLOCK_OFFSET";

/** The milliseconds by which the test's clock is ahead; 0 outside tests. */
export const clockOffset = (): number => Number(process.env[offsetVariable] ?? 0);

export function setClockOffset(milliseconds: number): void {
  process.env[offsetVariable] = `${milliseconds}`;
}

/** Self-contained, because its text is also sent into pages. */
export function shiftedDate(offsetMs: number): DateConstructor {
  const RealDate = Date;
  const now = () => RealDate.now() + offsetMs;
  return new Proxy(RealDate, {
    construct: (_date, values, shifted) =>
      Reflect.construct(RealDate, values.length > 0 ? values : [now()], shifted),
    get: (_date, name) => (name === "now" ? now : Reflect.get(RealDate, name)),
  });
}

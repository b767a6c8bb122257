import { beforeEach } from "vitest";
import { localDay } from "../../desktop/fiscal/localDate";
import { setClockOffset, shiftedDate } from "./testClock";

/** Runs before each test file. */

const RealDate = Date;
const offsetMs = Date.parse(`${localDay(new Date())}T11:00:00Z`) - Date.now();
setClockOffset(offsetMs);
const TestDate = shiftedDate(offsetMs);
globalThis.Date = TestDate;

beforeEach(() => {
  // `vi.useRealTimers` ends the shift, too.
  if (Date === RealDate) globalThis.Date = TestDate;
});

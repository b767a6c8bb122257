import { clockOffset, shiftedDate } from "./testClock";

/** Imported first by scripts that a test starts. */
globalThis.Date = shiftedDate(clockOffset());

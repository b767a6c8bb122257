/*
 * Checks, with a stubbed worker and a fake clock, that a silent worker is given up at the time
 * limit and ended once.
 */
import { expect, test, vi } from "vitest";
import { readWorkbook } from "./workbooks";

test("a worker that never answers is ended", async () => {
  const terminate = vi.fn();
  vi.useFakeTimers();
  vi.stubGlobal(
    "Worker",
    class {
      terminate = terminate;
      /**
       * The clock jumps while the task is posted, which works because the timer is already set by
       * then.
       */
      postMessage = () => vi.advanceTimersByTime(60_000);
    },
  );
  await expect(readWorkbook(new Blob())).rejects.toThrow("traje predugo");
  expect(terminate).toHaveBeenCalledOnce();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

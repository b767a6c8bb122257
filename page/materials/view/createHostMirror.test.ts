import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createHostMirror } from "./createHostMirror";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("the host gets the last of a run of changes, and a refused one again", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const refused = vi.fn();
  const send = vi
    .fn()
    .mockRejectedValueOnce(new Error("Baza je prevelika."))
    .mockResolvedValue(true);
  const mirror = createHostMirror(send, refused);
  const text = JSON.stringify({ "iverali::Elgrad": [], "ploce::X": [] });

  mirror("{}");
  await vi.advanceTimersByTimeAsync(100);
  mirror(text);
  await vi.advanceTimersByTimeAsync(119);
  expect(send).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  // A group of an unknown kind would make the host refuse all of them.
  expect(send.mock.calls).toEqual([[{ "iverali::Elgrad": [] }]]);
  expect(refused).toHaveBeenCalledWith(new Error("Baza je prevelika."));

  for (const _ of [1, 2]) {
    mirror(text);
    await vi.advanceTimersByTimeAsync(500);
  }
  expect(send).toHaveBeenCalledTimes(2);
});

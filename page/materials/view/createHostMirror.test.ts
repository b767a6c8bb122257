/*
 * Exercises the mirror's delay, its retry after a refusal and its skip of a database the host
 * already has. The fake host keeps the version and the sent mark in a closure, and each startPage
 * call builds a new mirror on them, which plays a page restart. Fake timers drive the 120 ms
 * delay.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createHostMirror } from "./createHostMirror";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** The host's file gets a new version with each database. */
function startHost() {
  let version = "";
  let mark: string | null = null;
  const send = vi.fn(async (_database: object): Promise<unknown> => {
    version += "1";
    return true;
  });
  const onRefused = vi.fn();
  const sentMark = {
    get: () => mark,
    set: (text: string) => {
      mark = text;
    },
  };
  return {
    send,
    onRefused,
    startPage: () => createHostMirror({ send, onRefused, version: async () => version }, sentMark),
    replaceFile: () => {
      version += "2";
    },
  };
}

test("the host gets the last of a run of changes, and a refused one again", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const { send, onRefused, startPage } = startHost();
  send.mockRejectedValueOnce(new Error("Baza je prevelika."));
  const mirror = startPage();
  const text = JSON.stringify({ "iverali::Elgrad": [], "ploce::X": [] });

  mirror("{}");
  await vi.advanceTimersByTimeAsync(100);
  mirror(text);
  // The second text at 100 ms restarts the delay, so 119 ms later, at 219, its send is still 1 ms
  // away.
  await vi.advanceTimersByTimeAsync(119);
  expect(send).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(onRefused).toHaveBeenCalledWith(new Error("Baza je prevelika.")));
  // A group of an unknown kind would make the host refuse all of them.
  expect(send.mock.calls).toEqual([[{ "iverali::Elgrad": [] }]]);

  // The refusal cleared the remembered text, so the first pass sends again; the second finds it
  // unchanged and the count stays 2.
  for (const _ of [1, 2]) {
    mirror(text);
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2));
  }
});

test("a restart sends the database only when it or the host's file has changed", async () => {
  const { send, startPage, replaceFile } = startHost();
  const sentBy = async (text: string) => {
    const before = send.mock.calls.length;
    startPage()(text);
    vi.advanceTimersByTime(120);
    // The digest settles outside the fake clock, so once the delay has fired a real 50 ms wait
    // lets the send finish.
    vi.useRealTimers();
    await new Promise((passed) => setTimeout(passed, 50));
    vi.useFakeTimers();
    return send.mock.calls.length - before;
  };
  expect([await sentBy("{}"), await sentBy("{}"), await sentBy('{"okovi::X":[]}')]).toEqual([
    1, 0, 1,
  ]);
  replaceFile();
  expect(await sentBy('{"okovi::X":[]}')).toBe(1);
});

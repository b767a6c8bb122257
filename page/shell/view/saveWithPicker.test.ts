/*
 * Checks each outcome of saveWithPicker against a stubbed window, so no browser dialog is needed.
 */
import { afterEach, expect, test, vi } from "vitest";
import { saveWithPicker } from "./saveWithPicker";

afterEach(() => vi.unstubAllGlobals());

function saveWith(showSaveFilePicker?: () => Promise<unknown>) {
  // Without an argument the property is undefined, which saveWithPicker takes for a browser
  // without the dialog.
  vi.stubGlobal("window", { showSaveFilePicker });
  return saveWithPicker("a.json", "{}", { description: "JSON", accept: {} });
}

test("the text is written and the file closed", async () => {
  const stream = { write: vi.fn(), close: vi.fn() };
  expect(await saveWith(async () => ({ createWritable: () => stream }))).toBe(true);
  expect(stream.write).toHaveBeenCalledWith("{}");
  expect(stream.close).toHaveBeenCalled();
});

test("a missing dialog, a cancelled one and a failure are told apart", async () => {
  // The name is passed twice: saveWithPicker compares the error's name, while toThrow looks in its
  // message.
  const failing = (name: string) => () => Promise.reject(new DOMException(name, name));
  expect(await saveWith()).toBeNull();
  expect(await saveWith(failing("AbortError"))).toBe(false);
  await expect(saveWith(failing("NotAllowedError"))).rejects.toThrow("NotAllowedError");
});

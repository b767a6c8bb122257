/*
 * Filters shortcuts and editing keys together and expects just the shortcuts back, so a missed one
 * and a wrongly claimed one both fail.
 */
import { expect, test } from "vitest";
import { isBrowserShortcut } from "./isBrowserShortcut";

/**
 * The key is what follows the last plus sign, so the plus key itself can't be written this way.
 */
const pressOf = (keys: string) => ({
  key: keys.split("+").at(-1)!,
  ctrlKey: keys.includes("Ctrl"),
  metaKey: keys.includes("Meta"),
  altKey: keys.includes("Alt"),
  shiftKey: keys.includes("Shift"),
});

test("the browser's shortcuts are told from the keys that edit or find text", () => {
  const browsers =
    "Ctrl+s Meta+s Ctrl+t F5 F12 Ctrl+Shift+C Ctrl+Shift+Delete Ctrl+- Alt+ArrowLeft";
  const editing =
    "s Ctrl+f Ctrl+c Ctrl+x Meta+v Ctrl+Shift+Z Ctrl+Shift+ArrowLeft Ctrl+Alt+@ Alt+F4 Escape";
  const found = `${browsers} ${editing}`
    .split(" ")
    .filter((keys) => isBrowserShortcut(pressOf(keys)));
  expect(found.join(" ")).toBe(browsers);
});

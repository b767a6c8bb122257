type KeyPress = Pick<KeyboardEvent, "key" | "ctrlKey" | "metaKey" | "altKey" | "shiftKey">;

const caretKeys = /^(Arrow\w+|Home|End|Backspace|Enter|Insert)$/;

/**
 * True for keys with which the browser saves, reloads, zooms or opens something. Keys that edit text are
 * not, and neither is Ctrl+F, which finds an invoice in a long list.
 */
export function isBrowserShortcut({
  key = "",
  ctrlKey,
  metaKey,
  altKey,
  shiftKey,
}: KeyPress): boolean {
  if (/^F\d+$/.test(key)) return !altKey; // Alt+F4 belongs to the system
  if (key.startsWith("Browser")) return true;
  // Windows reports AltGr, which types "@" and "€", as Ctrl+Alt.
  if (altKey) return !ctrlKey && /^(ArrowLeft|ArrowRight|Home)$/.test(key);
  if (!ctrlKey && !metaKey) return shiftKey && key === "Escape";
  if (metaKey && /^[qhm]$/.test(key)) return false; // macOS: quit, hide, minimise
  return !caretKeys.test(key) && !(shiftKey ? /^[vz]$/i : /^([acfvxyz]|Delete)$/i).test(key);
}

import { control, elementById } from "../../../shell/view/dom";

interface PressedKey {
  event: KeyboardEvent;
  field: HTMLInputElement;
  character: string | null;
  text: string;
  selection: readonly [start: number, end: number];
  arrived: boolean;
}

/** By key code: they may overlap when one types fast. */
const pressed = new Map<string, PressedKey>();
/** Where the user last pressed in the new-project dialog: its fields get keys that no field has. */
let lastSetupInput: HTMLInputElement | null = null;

/**
 * Some input methods and remote desktops lose keys on their way to a field. A key that has caused no
 * input by its release is inserted here; one that a field rejected is not.
 */
export function installKeystrokeRepair(): void {
  window.addEventListener("keydown", remember, true);
  for (const name of ["beforeinput", "input"]) {
    window.addEventListener(name, () => pressed.forEach(markArrived), true);
  }
  window.addEventListener("keyup", repair, true);
  control("setupOverlay").addEventListener(
    "pointerdown",
    ({ target }) => {
      if (!(target instanceof HTMLInputElement)) return;
      lastSetupInput = target;
      target.disabled = false;
      target.readOnly = false;
    },
    true,
  );
}

const markArrived = (key: PressedKey) => {
  key.arrived = true;
};

function remember(event: KeyboardEvent) {
  const { code, isComposing, ctrlKey, metaKey, altKey } = event;
  pressed.delete(code);
  const character = characterOf(event);
  if (character === undefined || isComposing || ctrlKey || metaKey || altKey) return;
  const field = fieldFor(event);
  // Number fields and check boxes have no selection to write into.
  if (!field || field.disabled || field.readOnly || field.selectionStart === null) return;
  const selection = [field.selectionStart, field.selectionEnd ?? field.selectionStart] as const;
  pressed.set(code, { event, field, character, text: field.value, selection, arrived: false });
}

/** Null for the two deleting keys, undefined for all that write nothing. */
function characterOf({ code, key }: KeyboardEvent): string | null | undefined {
  const digit = /^Numpad(\d)$/.exec(code)?.[1];
  if (digit) return digit;
  if (code === "NumpadDecimal") return ",";
  if (key === "Backspace" || key === "Delete") return null;
  return key.length === 1 ? key : undefined;
}

function fieldFor({ target, key }: KeyboardEvent): HTMLInputElement | null {
  if (target instanceof HTMLInputElement) return target;
  // The space bar presses the button that has the focus.
  const isAnswered = target instanceof HTMLButtonElement && key === " ";
  const isSetupOpen = elementById("setupOverlay")?.checkVisibility();
  return isSetupOpen && !isAnswered && lastSetupInput?.isConnected ? lastSetupInput : null;
}

function repair({ code }: KeyboardEvent) {
  const key = pressed.get(code);
  pressed.delete(code);
  if (!key || key.arrived || key.event.defaultPrevented) return;
  const { field, character, text, selection } = key;
  if (!field.isConnected || field.value !== text) return;
  let [start, end] = selection;
  if (character === null && start === end) {
    if (key.event.key === "Backspace") start -= 1;
    else end += 1;
    if (start < 0 || end > text.length) return;
  }
  const repaired = text.slice(0, start) + (character ?? "") + text.slice(end);
  if (field.maxLength >= 0 && repaired.length > field.maxLength) return;
  field.focus({ preventScroll: true });
  field.value = repaired;
  const caret = start + (character?.length ?? 0);
  field.setSelectionRange(caret, caret);
  field.dispatchEvent(new Event("input", { bubbles: true }));
}

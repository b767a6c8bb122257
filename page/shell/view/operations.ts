import { showError } from "./messageLine";

/**
 * A control's handler, by the control's id. A key in brackets, such as "[data-flip-axis]", serves
 * every control with that attribute. Buttons start on a click, inputs and lists on a change.
 * An error that the operation throws appears in the message line.
 */
export type Operations = Record<string, (control: HTMLElement, event: Event) => unknown>;

/** Every subsystem brings its list. A key that is used twice stops the start. */
export function bindOperations(lists: readonly Operations[]): void {
  const bound = new Set<string>();
  for (const [key, operation] of lists.flatMap((list) => Object.entries(list))) {
    if (bound.has(key)) throw new Error(`Kontrola „${key}” ima dvije operacije.`);
    bound.add(key);
    const controls = controlsOf(key);
    if (controls.length === 0) console.error(`Operacija „${key}” nema kontrolu u prozoru.`);
    for (const control of controls) {
      const eventName = control instanceof HTMLButtonElement ? "click" : "change";
      control.addEventListener(eventName, (event) => run(operation, control, event));
    }
  }
}

function controlsOf(key: string): HTMLElement[] {
  return [...document.querySelectorAll<HTMLElement>(key.startsWith("[") ? key : `#${key}`)];
}

async function run(operation: Operations[string], control: HTMLElement, event: Event) {
  try {
    await operation(control, event);
  } catch (error) {
    showError(error);
  }
}

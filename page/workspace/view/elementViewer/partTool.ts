import type { Intersection } from "three";
import { button } from "../../../shell/view/dom";
import type { ClientPoint } from "../screen";

/** A tool of the part dialog. At most one is on. */
export interface PartTool {
  /** Its buttons and fields in the dialog's header. */
  controls: readonly HTMLElement[];
  isOn(): boolean;
  click(event: ClientPoint, hit: Intersection | undefined): void;
  /** Cancels the operation in progress; false when there is none. */
  escape(): boolean;
  turnOff(): void;
}

export function toggleButton(
  text: string,
  dataset: Record<string, string>,
  onclick: () => void,
): HTMLButtonElement {
  return button(text, { ariaPressed: "false", dataset, onclick });
}

export function setPressed(button: HTMLButtonElement, isPressed: boolean): void {
  button.ariaPressed = `${isPressed}`;
  button.classList.toggle("active", isPressed);
}

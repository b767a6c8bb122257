import { errorText, isRefusal } from "../errorText";
import { elementById } from "./dom";

export const startHint =
  "Lijevi klik: odabir i odabrani alat · kotačić povuci: zakretanje pogleda · okretanje kotačića: zoom · desni klik: uređivanje i brisanje";

/** Replaces the text of the message line, the program's one status line. */
export function showHint(text: string): void {
  const line = elementById("viewerHint");
  if (!line) return;
  line.textContent = text;
  line.title = text;
  // The background flashes, also when the same text is shown again.
  line.classList.remove("fresh");
  void line.offsetWidth;
  if (text) line.classList.add("fresh");
}

const textsAfterAction = new Set<string>();

/**
 * Shows a text that an action causes, together with others of the same action. Its own message and those of
 * the rebuild in the next frame come first, or they would replace this one.
 */
export function showHintAfterAction(text: string): void {
  if (textsAfterAction.size === 0) requestAnimationFrame(() => setTimeout(showTextsAfterAction));
  textsAfterAction.add(text);
}

function showTextsAfterAction(): void {
  showHint([...textsAfterAction].join(" "));
  textsAfterAction.clear();
}

/** Shows a thrown message. Faults also go to the console; refusals of the user's input don't. */
export function showError(error: unknown): void {
  if (!isRefusal(error)) console.error(error);
  showHint(errorText(error));
}

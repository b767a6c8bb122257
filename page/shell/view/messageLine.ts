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

/** Shows a text that an action causes. The action's own message comes first, or it would replace this one. */
export function showHintAfterAction(text: string): void {
  setTimeout(() => showHint(text));
}

/** Shows a thrown message. Faults also go to the console; refusals of the user's input don't. */
export function showError(error: unknown): void {
  if (!isRefusal(error)) console.error(error);
  showHint(errorText(error));
}

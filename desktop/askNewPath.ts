import { existsSync } from "node:fs";
import { basename } from "node:path";
import type { FileQuestion, Shell } from "./platform/shell";

/**
 * Asks where to save and adds the extension when the user left it out. The dialog asked about the
 * typed name only, so a file that already has the full name needs a question of its own.
 */
export async function askNewPath(
  shell: Shell,
  extension: string,
  question: FileQuestion,
): Promise<string | null> {
  const chosen = await shell.askSavePath(question);
  if (chosen === null) return null;
  if (chosen.toLowerCase().endsWith(`.${extension}`)) return chosen;
  const path = `${chosen}.${extension}`;
  if (!existsSync(path)) return path;
  const answer = await shell.askButton({
    title: "Veltrano",
    message: `Datoteka „${basename(path)}” već postoji.`,
    detail: "Želiš li je zamijeniti?",
    buttons: ["Zamijeni", "Odustani"],
  });
  return answer === 0 ? path : null;
}

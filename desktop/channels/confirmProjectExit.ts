/*
 * Asks whether to save the project before leaving and turns the pressed button into a word for the
 * page.
 */
import { channel } from "../channel";
import { readText } from "../readRequest";

const answers = ["save", "discard", "cancel"] as const;

export const confirmProjectExit = channel({
  name: "veltrano:confirm-project-exit",
  read: readText,
  async handle(projectName, { shell }) {
    const answer = await shell.askButton({
      title: "Veltrano",
      message: `Spremiti projekt „${projectName || "Novi projekt"}” prije izlaska?`,
      detail: "Odaberi što želiš učiniti s trenutačnim projektom.",
      buttons: ["Spremi", "Nemoj spremati", "Odustani"],
    });
    // Follows the order of `buttons`, so index 1 gives "discard"; a missing answer counts as 2,
    // "cancel".
    return answers[answer ?? 2] ?? "cancel";
  },
});

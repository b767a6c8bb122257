/*
 * Presses the portal's save or send button and polls the page until it shows the outcome. A table
 * gives each action its way of finding the command, its sign of success and its messages, so both
 * share one sequence of click and wait. Apart from browser globals it uses only its arguments and
 * its own body, as a routine sent to the page as source text must.
 */
import type { PageTools } from "./createPageTools";

/** Saves the filled form, or sends the saved document. */
export async function issueFilledMicroInvoice(
  action: "save" | "send",
  { isOnPortal, wait, findButton, pageText }: PageTools,
): Promise<"saved" | "submitted"> {
  if (!isOnPortal()) throw new Error("Nije otvoren službeni MIKROeRAČUN.");
  const steps = {
    save: {
      findCommand: () => findButton("Spremi dokument"),
      noCommand: "Nije pronađeno spremanje dokumenta.",
      isDone: () => findButton("Pregledaj dokument prije slanja"),
      notDone: "Portal nije potvrdio spremanje dokumenta.",
      outcome: "saved",
    },
    send: {
      findCommand: () => findButton("Pošalji dokument") ?? findButton("Pošalji"),
      noCommand: "Nije pronađena naredba za slanje spremljenog dokumenta.",
      isDone: () => pageText().includes("Slanje dokumenta je u tijeku"),
      notDone: "Portal nije potvrdio slanje. Provjeri status istog računa u Izlaznim eRačunima.",
      outcome: "submitted",
    },
  } as const;
  const { findCommand, noCommand, isDone, notDone, outcome } = steps[action];
  const refusals = /Dokument sadrži greške|nije registriran za zaprimanje|Primatelj nije pronađen/i;
  const polling = { everyMs: 150 };

  (await wait(findCommand, noCommand, polling)).click();
  const isConfirmed = () => {
    // Tested before `isDone`, so a refusal on the page outweighs a sign of success shown beside
    // it.
    if (refusals.test(pageText())) throw new Error(notDone);
    return Boolean(isDone());
  };
  await wait(isConfirmed, notDone, polling);
  return outcome;
}

/**
 * A failed request as a message for the user: what has failed, what to check and do next, and the
 * system's code, which helps whoever is asked for advice.
 */
export function connectionError(failure: string, nextStep: string, cause: unknown): Error {
  const code = codeOf(cause);
  // An expired or not yet valid certificate is usually a wrong clock.
  const check = /CERT|LEAF_SIGNATURE/.test(code)
    ? "Poslužitelj nije potvrđen: provjeri datum i vrijeme na računalu"
    : "Provjeri internetsku vezu";
  const text = `${failure} ${check} i ${nextStep}`;
  return new Error(code ? `${text} (${code})` : text, { cause });
}

/** `fetch` hides the system's error in the cause of its own. */
function codeOf(error: unknown): string {
  if (!(error instanceof Error)) return "";
  const { code } = error as NodeJS.ErrnoException;
  return typeof code === "string" ? code : codeOf(error.cause);
}

/** The message of something thrown, for the user. */
export function errorText(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}

/** The program refuses with a plain `Error`. A `TypeError` or the like, also as a cause, is a fault. */
export function isRefusal(error: unknown): boolean {
  if (!(error instanceof Error) || error.name !== "Error") return false;
  return error.cause === undefined || isRefusal(error.cause);
}

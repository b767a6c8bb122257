/** The message of something thrown, for the user. */
export function errorText(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}

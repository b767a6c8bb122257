type SharedDatabase = Record<string, Record<string, string>[]>;

/**
 * Keeps the host's copy of the supplier database up to date. A run of changes is sent once, 120 ms
 * after the last; after a refusal the next read of the database sends it again.
 */
export function createHostMirror(
  send: (database: SharedDatabase) => Promise<unknown>,
  onRefused: (error: unknown) => void,
): (text: string) => void {
  let lastSent = "";
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function sendNow(text: string) {
    try {
      await send(sharedGroups(JSON.parse(text)));
    } catch (error) {
      lastSent = "";
      console.error("Piecewright baza:", error);
      onRefused(error);
    }
  }

  return (text) => {
    if (text === lastSent) return;
    lastSent = text;
    clearTimeout(timer);
    timer = setTimeout(() => sendNow(text), 120);
  };
}

/** The host refuses the whole database for one group of a kind that the shared file doesn't know. */
function sharedGroups(database: SharedDatabase): SharedDatabase {
  return Object.fromEntries(
    Object.entries(database).filter(([group]) => /^(iverali|okovi)::/.test(group)),
  );
}

type SharedDatabase = Record<string, Record<string, string>[]>;

interface MirrorHost {
  send(database: SharedDatabase): Promise<unknown>;
  /** Changes whenever the host's file does. */
  version(): Promise<string>;
  onRefused(error: unknown): void;
}

/** Keeps a text from one start to the next. */
interface SentMark {
  get(): string | null;
  set(text: string): void;
}

/**
 * Keeps the host's copy of the supplier database up to date. A run of changes is sent once, 120 ms
 * after the last; after a refusal the next read of the database sends it again. What the host has from
 * an earlier start isn't sent: with years of prices that takes seconds.
 */
export function createHostMirror(host: MirrorHost, sentMark: SentMark): (text: string) => void {
  let lastSent = "";
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function sendNow(text: string) {
    try {
      const content = await digestOf(text);
      const currentMark = async () => `${await host.version()} ${content}`;
      if (sentMark.get() === (await currentMark())) return;
      await host.send(sharedGroups(JSON.parse(text)));
      sentMark.set(await currentMark());
    } catch (error) {
      lastSent = "";
      console.error("Piecewright baza:", error);
      host.onRefused(error);
    }
  }

  return (text) => {
    if (text === lastSent) return;
    lastSent = text;
    clearTimeout(timer);
    timer = setTimeout(() => sendNow(text), 120);
  };
}

async function digestOf(text: string): Promise<string> {
  const digest = await crypto.subtle.digest("SHA-256", new TextEncoder().encode(text));
  return new Uint8Array(digest).join();
}

/** The host refuses the whole database for one group of a kind that the shared file doesn't know. */
function sharedGroups(database: SharedDatabase): SharedDatabase {
  return Object.fromEntries(
    Object.entries(database).filter(([group]) => /^(iverali|okovi)::/.test(group)),
  );
}

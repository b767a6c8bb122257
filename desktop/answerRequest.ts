import type { Channel, Host } from "./channel";
import { channels } from "./channels";
import { explainFileError } from "./files";
import type { Sender } from "./platform/shell";

const byName = new Map<string, Channel<unknown, unknown>>();
for (const entry of Object.values(channels)) {
  if ("event" in entry) continue;
  if (byName.has(entry.name)) throw new Error(`Kanal ${entry.name} postoji dvaput.`);
  // Each `handle` gets only what its own `read` returned.
  byName.set(entry.name, entry as unknown as Channel<unknown, unknown>);
}

/** Answers one request of the page at `pageOrigin` in the main window, and of no other. */
export async function answerRequest(
  name: string,
  args: readonly unknown[],
  sender: Sender,
  host: Host,
  pageOrigin: string,
): Promise<unknown> {
  const channel = byName.get(name);
  if (!channel) throw new Error("Nepoznat zahtjev programa.");
  const fromMainPage =
    host.mainWindow !== null &&
    sender.window === host.mainWindow &&
    sender.mainFrame &&
    URL.canParse(sender.url) &&
    new URL(sender.url).origin === pageOrigin;
  if (!fromMainPage) throw new Error(channel.refusal ?? "Nedopušten izvor zahtjeva.");
  try {
    return await channel.handle(channel.read(...args), host);
  } catch (error) {
    throw explainFileError(error);
  }
}

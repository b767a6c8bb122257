import { setTimeout } from "node:timers/promises";
import { run } from "./run";

const openers: Partial<Record<NodeJS.Platform, string>> = { win32: "explorer.exe", darwin: "open" };

/** An opener fails at once. On some Linux desktops a successful one runs as long as the opened program. */
const failureTimeMs = 3000;

/** Opens a file or an address with its default program. */
export async function openExternally(
  target: string,
  platform = process.platform,
  start = run,
): Promise<void> {
  const opener = openers[platform] ?? "xdg-open";
  const stillRunning = setTimeout(failureTimeMs, { code: 0 }, { ref: false });
  const outcome = await Promise.race([start(opener, [target]), stillRunning]);
  if (outcome === null) throw new Error(`Program ${opener} nije pronađen.`);
  // Explorer ends with 1 also when it has opened the file.
  if (outcome.code !== 0 && platform !== "win32") {
    throw new Error(`Program ${opener} javlja pogrešku ${outcome.code}.`);
  }
}

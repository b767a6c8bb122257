import { statSync } from "node:fs";
import { readStoredRecord } from "../durableFiles";
import { parseWithoutLogos } from "../parseWithoutLogos";

/**
 * Numbering looks at every invoice ever written. The returned reader parses a file again only when its
 * time or size has changed, and keeps only the summary: a whole invoice carries the business's logo.
 * It gives null for a missing file and throws for an unreadable one, every time.
 */
export function createSummaryReader<Stored, Summary>(
  unreadableMessage: (file: string) => string,
  summarize: (stored: Stored) => Summary,
): (file: string) => Summary | null {
  const cache = new Map<string, { version: string; summary: Summary }>();

  function versionOf(file: string): string | undefined {
    try {
      const status = statSync(file, { throwIfNoEntry: false });
      return status && `${status.mtimeMs} ${status.ctimeMs} ${status.size}`;
    } catch (cause) {
      throw new Error(unreadableMessage(file), { cause });
    }
  }

  return (file) => {
    const version = versionOf(file);
    if (version === undefined) return null;
    const cached = cache.get(file);
    if (cached?.version === version) return cached.summary;
    const stored = readStoredRecord<Stored>(file, unreadableMessage(file), parseWithoutLogos);
    if (stored === null) return null;
    const summary = summarize(stored);
    cache.set(file, { version, summary });
    return summary;
  };
}

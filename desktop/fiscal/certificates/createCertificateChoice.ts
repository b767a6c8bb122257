import { basename } from "node:path";
import type { Shell } from "../../platform/shell";

interface CertificateChoice {
  /** The full path; empty while none is chosen. */
  file(): string;
  name(): string;
  /** Shows the system's dialog and returns the name. Cancelling keeps the earlier file. */
  ask(): Promise<string>;
}

export function createCertificateChoice(
  shell: Shell,
  { title, filter, preselected = "" }: { title: string; filter: string; preselected?: string },
): CertificateChoice {
  let file = preselected;
  return {
    file: () => file,
    name: () => basename(file),
    async ask() {
      const filters = [{ name: filter, extensions: ["p12", "pfx"] }];
      const startAt = file || shell.folders.downloads;
      file = (await shell.askOpenPath({ title, startAt, filters })) ?? file;
      return basename(file);
    },
  };
}

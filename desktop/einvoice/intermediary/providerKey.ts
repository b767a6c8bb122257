/*
 * Keeps one encrypted API key file per issuer in the program folder. Saving and reading build the
 * path with the same function, so a key is found only under the OIB it was saved for.
 */
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { hasOibForm } from "../../../page/sales/invoiceRules/validOib";
import { writeDurably } from "../../fiscal/durableFiles";
import type { Shell } from "../../platform/shell";

/** The production API key of each issuer, encrypted for this user of this computer. */

export const missingKey = "Spremi produkcijski API ključ ePoslovanja u Postavkama.";

export function providerKeyFile(oib: string, { folders }: Shell): string {
  // Checked before the OIB becomes part of a file name.
  if (!hasOibForm(oib)) throw new Error("Prvo spremi OIB izdavatelja.");
  return join(folders.program, `eposlovanje-${oib}.bin`);
}

export async function saveProviderKey(typedKey: string, oib: string, shell: Shell): Promise<void> {
  const key = typedKey.trim();
  // The key is trimmed first, so one of blanks alone is refused. A refusal leaves an earlier key
  // file untouched.
  if (key === "" || key.length > 4096 || !(await shell.secrets.isAvailable())) {
    throw new Error("Produkcijski ključ nije moguće sigurno spremiti.");
  }
  writeDurably(providerKeyFile(oib, shell), await shell.secrets.encrypt(key));
}

export async function readProviderKey(oib: string, shell: Shell): Promise<string> {
  const file = providerKeyFile(oib, shell);
  if (!existsSync(file) || !(await shell.secrets.isAvailable())) throw new Error(missingKey);
  try {
    // The `await` is needed here: without it a failed decryption would bypass the `catch`.
    return await shell.secrets.decrypt(readFileSync(file));
  } catch (cause) {
    // The file was copied from another computer, whose key store encrypted it.
    throw new Error(
      "API ključ ePoslovanja nije moguće pročitati na ovom računalu. Spremi ga ponovno u Postavkama.",
      { cause },
    );
  }
}

import { createHash } from "node:crypto";

/** In lower-case hexadecimal digits; a text counts as its UTF-8 bytes. */
export const sha256 = (data: string | Uint8Array): string =>
  createHash("sha256").update(data).digest("hex");

/** The fingerprint depends on the order of the keys, and an absent member differs from a null one. */
export function withFingerprint<Fields extends object>(
  fields: Fields,
): Fields & { fingerprint: string } {
  return { ...fields, fingerprint: sha256(JSON.stringify(fields)) };
}

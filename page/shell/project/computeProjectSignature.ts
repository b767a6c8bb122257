import type { ProjectRecord } from "./projectRecord";

/**
 * Fingerprint of everything in a project that its price depends on. Stored prices and summaries carry
 * it, so text and hash must stay as they are: the length in UTF-16 units, ":", the FNV-1a hash.
 */
export function computeProjectSignature({ id, defaults, items }: ProjectRecord): string {
  const hasMetalBase = items.some((item) => item.type === "tableBase" && item.baseFamily);
  const priced = { id, defaults, items, metalBaseCostVersion: hasMetalBase ? 1 : undefined };
  // The scene writes these two on its own.
  const text = JSON.stringify(priced, (name, value) =>
    name === "groupTemplateId" || name === "groupSchemaVersion" ? undefined : value,
  );
  return `${text.length}:${fnv1a(text)}`;
}

/**
 * 64-bit FNV-1a over UTF-16 units, in lower-case hexadecimal. The hash is kept in two halves, as a big
 * integer for each character takes seconds on elements with embedded models. The prime is 2^40 + 0x1b3.
 */
function fnv1a(text: string): string {
  let high = 0xcbf29ce4;
  let low = 0x84222325;
  for (let index = 0; index < text.length; index++) {
    low = (low ^ text.charCodeAt(index)) >>> 0;
    const product = low * 0x1b3;
    high = (Math.imul(high, 0x1b3) + Math.floor(product / 2 ** 32) + (low << 8)) >>> 0;
    low = product >>> 0;
  }
  return ((BigInt(high) << 32n) | BigInt(low)).toString(16);
}

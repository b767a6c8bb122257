/** Browsers since 2025 have it, and it is many times faster than `atob` with a copy. */
const { fromBase64 = decodeWithAtob } = Uint8Array as { fromBase64?: typeof decodeWithAtob };

/** White space anywhere and missing padding are forgiven. */
export function base64ToBytes(text: string): Uint8Array<ArrayBuffer> {
  try {
    return fromBase64(text);
  } catch (cause) {
    throw new Error("Datoteka nije ispravna.", { cause });
  }
}

function decodeWithAtob(text: string): Uint8Array<ArrayBuffer> {
  const binary = atob(text);
  const bytes = new Uint8Array(binary.length);
  for (let index = 0; index < binary.length; index++) bytes[index] = binary.charCodeAt(index);
  return bytes;
}

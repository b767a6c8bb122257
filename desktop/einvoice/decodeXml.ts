/**
 * The text of an XML file. What is valid UTF-8 is read as such whatever it declares, because a text that
 * was converted on its way often keeps its old declaration. Throws when neither encoding fits.
 */
export function decodeXml(bytes: Uint8Array): string {
  for (const encoding of possibleEncodings(bytes)) {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(bytes); // drops a byte order mark
    } catch {
      // an unknown encoding, or bytes that it doesn't have
    }
  }
  throw new Error("Slova u XML-u nisu čitljiva. Zatraži ispravan XML ili uvezi PDF računa.");
}

function possibleEncodings(bytes: Uint8Array): string[] {
  const [first, second] = bytes;
  // UTF-16 begins with a byte order mark or with "<" in two bytes.
  if (first === 0xff || second === 0) return ["utf-16le"];
  if (first === 0xfe || first === 0) return ["utf-16be"];
  const start = new TextDecoder("latin1").decode(bytes.subarray(0, 200));
  const declared = /^<\?xml\s[^>]*\bencoding\s*=\s*["']([^"']+)/.exec(start)?.[1];
  return declared ? ["utf-8", declared] : ["utf-8"];
}

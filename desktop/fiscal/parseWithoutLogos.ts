/** By length. A business has few logos, and each was parsed once as a part of its file. */
const knownLogos = new Map<number, Buffer>();
const logoStart = Buffer.from('"data:image/');
const quote = '"'.charCodeAt(0);

/**
 * Parses a stored record, its pictures replaced by empty texts: an invoice is a few hundred bytes of data
 * and a logo of a hundred thousand. A damaged file throws all the same.
 */
export function parseWithoutLogos(bytes: Buffer): unknown {
  const pieces: Buffer[] = [];
  let end = 0;
  for (;;) {
    const start = bytes.indexOf(logoStart, end);
    const close = start < 0 ? -1 : bytes.indexOf(quote, start + 1);
    if (close < 0) break;
    if (!isWhole(bytes.subarray(start, close + 1))) break;
    pieces.push(bytes.subarray(end, start + 1));
    end = close;
  }
  return JSON.parse(Buffer.concat([...pieces, bytes.subarray(end)]).toString());
}

function isWhole(logo: Buffer): boolean {
  if (knownLogos.get(logo.length)?.equals(logo)) return true;
  try {
    JSON.parse(logo.toString());
  } catch {
    return false;
  }
  knownLogos.set(logo.length, Buffer.from(logo));
  return true;
}

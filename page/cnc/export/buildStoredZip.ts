export interface ArchiveEntry {
  name: string;
  /** A text is written as UTF-8. */
  content: string | Uint8Array;
}

const most16 = 0xffff;
const most32 = 0xffffffff;
const zipVersion = 20;
const utf8NamesFlag = 0x0800;

/**
 * An uncompressed ZIP without time stamps, so that the same job always gives the same bytes. The
 * program's ZIP library can't leave the date out, which is why the headers are written here.
 */
export function buildStoredZip(entries: readonly ArchiveEntry[]): Uint8Array<ArrayBuffer> {
  if (entries.length === 0) throw new Error("Nema datoteka za ZIP");
  const encoder = new TextEncoder();
  const names = new Set<string>();
  const files: Uint8Array[] = [];
  const directory: Uint8Array[] = [];
  let offset = 0;
  for (const { name, content } of entries) {
    if (/^$|^\/|\.\.|\\/.test(name) || names.has(name)) {
      throw new Error("Neispravno ili ponovljeno ime u ZIP-u");
    }
    names.add(name);
    const nameBytes = encoder.encode(name);
    const data = typeof content === "string" ? encoder.encode(content) : content;
    if (!(data instanceof Uint8Array) || data.length > most32 || nameBytes.length > most16) {
      throw new Error("Neispravni podaci ZIP-a");
    }
    const description = [
      words(zipVersion, utf8NamesFlag, 0, 0, 0), // then method, time and date
      doubleWords(crc32(data), data.length, data.length),
      words(nameBytes.length, 0), // no extra field
    ];
    const file = [doubleWords(0x04034b50), ...description, nameBytes, data];
    files.push(...file);
    directory.push(
      ...[doubleWords(0x02014b50), words(zipVersion), ...description],
      // No comment, first disk, no attributes.
      ...[words(0, 0, 0), doubleWords(0, offset), nameBytes],
    );
    offset += byteCount(file);
  }
  if (entries.length > most16) throw new Error("Previše datoteka");
  const end = [
    doubleWords(0x06054b50),
    words(0, 0, entries.length, entries.length),
    doubleWords(byteCount(directory), offset),
    words(0),
  ];
  return joinBytes([...files, ...directory, ...end]);
}

const littleEndian =
  (size: number) =>
  (...values: number[]) =>
    Uint8Array.from(
      { length: size * values.length },
      (_, at) => values[Math.floor(at / size)] >>> (8 * (at % size)),
    );
const words = littleEndian(2);
const doubleWords = littleEndian(4);

const byteCount = (pieces: readonly Uint8Array[]) =>
  pieces.reduce((sum, { length }) => sum + length, 0);

function joinBytes(pieces: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const joined = new Uint8Array(byteCount(pieces));
  let at = 0;
  for (const piece of pieces) {
    joined.set(piece, at);
    at += piece.length;
  }
  return joined;
}

const crcTable = Uint32Array.from({ length: 256 }, (_, byte) => {
  let crc = byte;
  for (let bit = 0; bit < 8; bit += 1) crc = crc & 1 ? 0xedb88320 ^ (crc >>> 1) : crc >>> 1;
  return crc;
});

const crc32 = (data: Uint8Array) =>
  ~data.reduce((crc, byte) => crcTable[(crc ^ byte) & 0xff] ^ (crc >>> 8), most32) >>> 0;

import { type UnzipFileInfo, unzipSync, zipSync } from "fflate";

/** The largest price lists have a tenth of it. A small archive can unpack to gigabytes. */
const maxUnpackedBytes = 200_000_000;

/**
 * A zip archive packed anew from its parts, after each part's CRC-32 was compared with the stored one:
 * the spreadsheet library checks none, and reads other prices from a damaged part or never comes to an
 * end. Throws for a damaged or too large archive. Other files, such as older workbooks, are returned as
 * they are.
 */
export function verifiedArchive(bytes: Uint8Array, maxBytes = maxUnpackedBytes): Uint8Array {
  const isArchive = bytes[0] === 0x50 && bytes[1] === 0x4b;
  if ((isArchive ? unpackedSize(bytes) : bytes.length) > maxBytes) {
    throw new Error("Radna knjiga je prevelika ili oštećena.");
  }
  if (!isArchive) return bytes;
  let cause: unknown;
  try {
    // Packing computes the checksums of what was really read.
    const repacked = zipSync(unzipSync(bytes), { level: 0 });
    if (checksumsOf(repacked) === checksumsOf(bytes)) return repacked;
  } catch (error) {
    cause = error;
  }
  throw new Error("Radna knjiga je oštećena. Spremi je ili preuzmi ponovno.", { cause });
}

/** As the archive states it; 0 for one without a directory. */
function unpackedSize(zip: Uint8Array): number {
  let size = 0;
  const filter = ({ originalSize }: UnzipFileInfo) => {
    size += originalSize;
    return false;
  };
  try {
    unzipSync(zip, { filter });
  } catch {
    // reported as damaged by the caller
  }
  return size;
}

const directoryEndMark = 0x06054b50;

/** The CRC-32 values in the archive's central directory, sorted. Throws when there is no directory. */
function checksumsOf(zip: Uint8Array): string {
  const view = new DataView(zip.buffer, zip.byteOffset, zip.byteLength);
  const short = (offset: number) => view.getUint16(offset, true);
  const long = (offset: number) => view.getUint32(offset, true);
  let end = zip.length - 22;
  while (long(end) !== directoryEndMark) end--;
  const checksums: number[] = [];
  for (let entry = long(end + 16); checksums.length < short(end + 10); ) {
    checksums.push(long(entry + 16));
    // An entry's fixed fields are followed by its name, extra field and comment.
    entry += 46 + short(entry + 28) + short(entry + 30) + short(entry + 32);
  }
  return checksums.sort().join();
}

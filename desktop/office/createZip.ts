import { deflateRawSync } from "node:zlib";
import { Zip, ZipPassThrough } from "fflate";

/** Node's native compressor packs a year's PDFs faster than fflate's own. */
class DeflatedEntry extends ZipPassThrough {
  override compression = 8; // the format's number for DEFLATE

  protected override process(wholeFile: Uint8Array): void {
    this.ondata(null, deflateRawSync(wholeFile), true);
  }
}

/** Builds a ZIP in memory, file by file. */
export function createZip(): { add(name: string, bytes: Uint8Array): void; finish(): Uint8Array } {
  const chunks: Uint8Array[] = [];
  const zip = new Zip((error, chunk) => {
    if (error) throw error;
    chunks.push(chunk);
  });
  return {
    add(name, bytes) {
      const entry = new DeflatedEntry(name);
      zip.add(entry);
      entry.push(bytes, true);
    },
    finish() {
      zip.end();
      return Buffer.concat(chunks);
    },
  };
}

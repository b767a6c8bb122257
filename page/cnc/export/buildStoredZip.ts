import { strToU8, zipSync } from "fflate";

export interface ArchiveEntry {
  name: string;
  /** A text is written as UTF-8. */
  content: string | Uint8Array;
}

const most16 = 0xffff;
const most32 = 0xffffffff;
const utf8NamesFlag = 0x0800;

/** The two headers of a ZIP entry: their length without the name, and where their flags lie. */
const localHeader = { length: 30, flagsAt: 6 };
const directoryHeader = { length: 46, flagsAt: 8 };

/** An uncompressed ZIP without time stamps, so that the same job always gives the same bytes. */
export function buildStoredZip(entries: readonly ArchiveEntry[]): Uint8Array<ArrayBuffer> {
  if (entries.length === 0) throw new Error("Nema datoteka za ZIP");
  const files = new Map<string, Uint8Array>();
  for (const { name, content } of entries) {
    if (/^$|^\/|\.\.|\\/.test(name) || files.has(name)) {
      throw new Error("Neispravno ili ponovljeno ime u ZIP-u");
    }
    const data = typeof content === "string" ? strToU8(content) : content;
    if (!(data instanceof Uint8Array) || data.length > most32 || strToU8(name).length > most16) {
      throw new Error("Neispravni podaci ZIP-a");
    }
    files.set(name, data);
  }
  if (files.size > most16) throw new Error("Previše datoteka");
  return zipWithoutDates(Object.fromEntries(files));
}

/** The library always writes a date and flags only non-ASCII names as UTF-8: both are set afterwards. */
function zipWithoutDates(files: Record<string, Uint8Array>): Uint8Array<ArrayBuffer> {
  const zip = zipSync(files, { level: 0 });
  const view = new DataView(zip.buffer);
  let offset = 0;
  for (const header of [localHeader, directoryHeader]) {
    for (const [name, data] of Object.entries(files)) {
      view.setUint16(offset + header.flagsAt, utf8NamesFlag, true);
      view.setUint32(offset + header.flagsAt + 4, 0); // time and date follow flags and method
      offset += header.length + strToU8(name).length + (header === localHeader ? data.length : 0);
    }
  }
  return zip;
}

import { base64ToBytes } from "../base64ToBytes";
/**
 * The sealed envelope of the program's own files: AES-256-GCM with the one key that all installations
 * share, so that a file opens everywhere and any change to it makes it unreadable, not silently wrong.
 *
 * Binary form: "VTMOD001", version 1, type (these 10 bytes are authenticated), 12 bytes IV, then the
 * ciphertext with its tag. Text form: a header line, then the binary in base64.
 */
export interface ProtectedContainer {
  packProtectedContainer(payload: Uint8Array, type: number): Promise<Uint8Array>;
  openProtectedContainer(bytes: Uint8Array): Promise<{ type: number; data: Uint8Array }>;
  writeProtectedText(value: unknown, kind?: "project" | "element"): Promise<string>;
  /** The value of a project or element file, sealed or plain. Callers check its format tag. */
  readProjectOrElementText(text: unknown): Promise<unknown>;
  /** Bytes without the envelope pass through unchanged. */
  readProtectedModel(bytes: Uint8Array): Promise<Uint8Array>;
}

const magic = new TextEncoder().encode("VTMOD001");
const version = 1;
const elementType = 1;
const projectType = 2;
const modelType = 3;
const headerLength = 10;
const ivLength = 12;
const shortestLength = headerLength + ivLength + 16;
const textHeader = "VT-PROTECTED-1\n";

export const missingKeyMessage = "Ključ za zaštićene datoteke nije postavljen.";

/** `readKey` gives the configured key as 64 hexadecimal digits; it is asked on first use. */
export function createProtectedContainer(readKey: () => Promise<unknown>): ProtectedContainer {
  let importedKey: Promise<CryptoKey> | null = null;

  function key(): Promise<CryptoKey> {
    importedKey ??= importKey().catch((cause) => {
      importedKey = null; // the key may be set while the program runs
      throw new Error(missingKeyMessage, { cause });
    });
    return importedKey;
  }

  async function importKey() {
    const digits = String(await readKey());
    if (!/^[0-9a-f]{64}$/i.test(digits)) throw new Error("Expected 64 hexadecimal digits.");
    const bytes = Uint8Array.from(digits.match(/../g)!, (pair) => Number.parseInt(pair, 16));
    return crypto.subtle.importKey("raw", bytes, "AES-GCM", false, ["encrypt", "decrypt"]);
  }

  async function packProtectedContainer(payload: Uint8Array, type: number) {
    const header = new Uint8Array([...magic, version, type]);
    const iv = crypto.getRandomValues(new Uint8Array(ivLength));
    const sealed = await crypto.subtle.encrypt(
      { name: "AES-GCM", iv, additionalData: header },
      await key(),
      payload as BufferSource,
    );
    const container = new Uint8Array(headerLength + ivLength + sealed.byteLength);
    container.set(header);
    container.set(iv, headerLength);
    container.set(new Uint8Array(sealed), headerLength + ivLength);
    return container;
  }

  async function openProtectedContainer(bytes: Uint8Array) {
    if (!hasProtectedMagic(bytes) || bytes[8] !== version || bytes.length < shortestLength) {
      throw new Error("Nepodržana zaštićena datoteka.");
    }
    const header = bytes.slice(0, headerLength);
    const iv = bytes.slice(headerLength, headerLength + ivLength);
    const sealed = bytes.subarray(headerLength + ivLength) as BufferSource;
    const containerKey = await key();
    try {
      const algorithm = { name: "AES-GCM", iv, additionalData: header };
      const data = await crypto.subtle.decrypt(algorithm, containerKey, sealed);
      return { type: header[9], data: new Uint8Array(data) };
    } catch (cause) {
      throw new Error("Zaštićena datoteka je oštećena ili nije podržana.", { cause });
    }
  }

  return {
    packProtectedContainer,
    openProtectedContainer,
    async writeProtectedText(value, kind = "element") {
      const payload = new TextEncoder().encode(JSON.stringify(value));
      const type = kind === "project" ? projectType : elementType;
      return textHeader + bytesToBase64(await packProtectedContainer(payload, type));
    },
    async readProjectOrElementText(text) {
      if (typeof text !== "string") return text;
      if (!text.startsWith(textHeader)) return readJson(text);
      const { type, data } = await openProtectedContainer(
        base64ToBytes(text.slice(textHeader.length)),
      );
      if (type !== projectType && type !== elementType) {
        throw new Error("Datoteka nije VT projekt ili element.");
      }
      return readJson(new TextDecoder().decode(data));
    },
    async readProtectedModel(bytes) {
      if (!hasProtectedMagic(bytes)) return bytes;
      const { type, data } = await openProtectedContainer(bytes);
      if (type !== modelType) throw new Error("Datoteka nije zaštićeni 3D model.");
      return data;
    },
  };
}

function hasProtectedMagic(bytes: Uint8Array): boolean {
  return bytes.length >= headerLength && magic.every((byte, index) => bytes[index] === byte);
}

function readJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch (cause) {
    throw new Error("Datoteka nije ispravna.", { cause });
  }
}

/** In pieces: a whole file is too long for one argument list. Spreading would be several times slower. */
export function bytesToBase64(bytes: Uint8Array): string {
  let binary = "";
  for (let start = 0; start < bytes.length; start += 32_768) {
    const piece = bytes.subarray(start, start + 32_768);
    binary += Reflect.apply(String.fromCharCode, null, piece);
  }
  return btoa(binary);
}

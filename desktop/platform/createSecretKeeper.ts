import { createCipheriv, createDecipheriv, randomBytes } from "node:crypto";
import type { SecretKeeper } from "./shell";

/** The place of the one encryption key. Both calls throw where the system has no such place. */
export interface KeyStore {
  read(): Promise<Uint8Array | null>;
  write(key: Uint8Array): Promise<void>;
}

/**
 * The key lies in the system's key store, which opens for the signed-in user only; the encrypted
 * texts lie in files. Layout: 12 bytes nonce, 16 bytes tag, text (AES-256-GCM).
 */
export function createSecretKeeper(store: KeyStore = systemKeyStore): SecretKeeper {
  let pendingKey: Promise<Uint8Array> | undefined;

  async function readOrCreateKey(): Promise<Uint8Array> {
    const stored = await store.read();
    if (stored) return stored;
    const key = randomBytes(32);
    await store.write(key);
    return key;
  }

  return {
    isAvailable: () =>
      store.read().then(
        () => true,
        () => false,
      ),
    async encrypt(text) {
      // Simultaneous first calls share one key: a second key would replace the first in the store.
      pendingKey ??= readOrCreateKey().finally(() => {
        pendingKey = undefined;
      });
      const key = await pendingKey.catch(throwUnavailable);
      const nonce = randomBytes(12);
      const cipher = createCipheriv("aes-256-gcm", key, nonce);
      const sealed = Buffer.concat([cipher.update(text, "utf8"), cipher.final()]);
      return Buffer.concat([nonce, cipher.getAuthTag(), sealed]);
    },
    async decrypt(bytes) {
      const key = await store.read().catch(throwUnavailable);
      if (!key) throw new Error(unreadable);
      try {
        const decipher = createDecipheriv("aes-256-gcm", key, bytes.subarray(0, 12));
        decipher.setAuthTag(bytes.subarray(12, 28));
        const text = [decipher.update(bytes.subarray(28)), decipher.final()];
        return Buffer.concat(text).toString("utf8");
      } catch (cause) {
        throw new Error(unreadable, { cause });
      }
    },
  };
}

const unreadable = "Spremljenu tajnu nije moguće pročitati na ovom računalu.";

function throwUnavailable(cause: unknown): never {
  throw new Error("Sigurna pohrana ključeva ovog računala nije dostupna.", { cause });
}

const systemKeyStore: KeyStore = {
  async read() {
    const stored = await (await systemEntry()).getSecret();
    return stored && Uint8Array.from(stored);
  },
  write: async (key) => (await systemEntry()).setSecret(key),
};

async function systemEntry() {
  const { AsyncEntry } = await import("@napi-rs/keyring");
  // The library's fallback on Linux, the kernel's keyring, is emptied by a reboot.
  return new AsyncEntry("Veltrano", "encryption-key", { linux: { store: "secret-service" } });
}

import { createCipheriv, createDecipheriv, randomBytes } from "node:crypto";
import type { SecretKeeper } from "./shell";

/**
 * The key lies in the system's key store, which opens for the signed-in user only; the encrypted
 * texts lie in files. Layout: 12 bytes nonce, 16 bytes tag, text (AES-256-GCM).
 */
export function createSecretKeeper(loadKey = keyFromSystem): SecretKeeper {
  return {
    async encrypt(text) {
      const key = await loadKey();
      const nonce = randomBytes(12);
      const cipher = createCipheriv("aes-256-gcm", key, nonce);
      const sealed = Buffer.concat([cipher.update(text, "utf8"), cipher.final()]);
      return Buffer.concat([nonce, cipher.getAuthTag(), sealed]);
    },
    async decrypt(bytes) {
      const key = await loadKey();
      try {
        const decipher = createDecipheriv("aes-256-gcm", key, bytes.subarray(0, 12));
        decipher.setAuthTag(bytes.subarray(12, 28));
        const text = [decipher.update(bytes.subarray(28)), decipher.final()];
        return Buffer.concat(text).toString("utf8");
      } catch (cause) {
        throw new Error("Spremljenu tajnu nije moguće pročitati na ovom računalu.", { cause });
      }
    },
  };
}

async function keyFromSystem(): Promise<Buffer> {
  try {
    const { AsyncEntry } = await import("@napi-rs/keyring");
    const entry = new AsyncEntry("Veltrano", "encryption-key");
    const stored = await entry.getSecret();
    if (stored) return Buffer.from(stored);
    const key = randomBytes(32);
    await entry.setSecret(key);
    return key;
  } catch (cause) {
    throw new Error("Sigurna pohrana ključeva ovog računala nije dostupna.", { cause });
  }
}

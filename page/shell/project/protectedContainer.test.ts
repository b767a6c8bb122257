/*
 * Checks the sealed envelope from both sides: what one container writes another with the same key
 * reads, while a wrong key, a wrong type or a changed byte ends in the message meant for it. Plain
 * JSON and plain models must get through without a key.
 */
import { expect, test } from "vitest";
import { bytesToBase64, createProtectedContainer } from "./protectedContainer";

const key = "0123456789abcdef".repeat(4);
/**
 * Every call makes a container with a key cache of its own, so reading through a second one proves
 * that the text and the key suffice.
 */
const installation = (digits = key) => createProtectedContainer(async () => digits);
const header = "VT-PROTECTED-1\n";
const unsupported = "Nepodržana zaštićena datoteka.";
const damaged = "Zaštićena datoteka je oštećena ili nije podržana.";

test("a file sealed by one installation opens in another", async () => {
  // Over 65,536 bytes, so bytesToBase64 has to join three pieces of at most 32,768.
  const project = { format: "veltrano-project", name: "Đurina kuhinja", data: "x".repeat(70_000) };
  const text = await installation().writeProtectedText(project, "project");
  expect(text).toMatch(/^VT-PROTECTED-1\n[\w+/]+=*$/);
  expect(await installation().readProjectOrElementText(text)).toEqual(project);
  // The same base64 after a blank, without padding and broken into lines of 76 characters, must
  // still be read; only the header line stays exact.
  const wrapped = `${header} ${text.slice(header.length).replace(/=+$/, "").replace(/.{76}/g, "$&\r\n")}\n`;
  expect(await installation().readProjectOrElementText(wrapped)).toEqual(project);
  const other = installation("f".repeat(64));
  await expect(other.readProjectOrElementText(text)).rejects.toThrow(damaged);
});

test("files of earlier installations open", async () => {
  // Made apart from this program: the ten header bytes, IV 0 to 11, AES-256-GCM with this key.
  const sealed = "VlRNT0QwMDEBAgABAgMEBQYHCAkKC/om9HxrggAyuA5oMQr30UkI9Dvewe4hG183i9bC";
  expect(await installation().readProjectOrElementText(header + sealed)).toEqual({ name: "š" });
});

test("3D models are of their own type, or plain", async () => {
  const { packProtectedContainer, readProtectedModel } = installation();
  const model = new Uint8Array([1, 2, 3]);
  expect(await readProtectedModel(model)).toBe(model);
  expect(await readProtectedModel(await packProtectedContainer(model, 3))).toEqual(model);
  // Type 2 is a project: it decrypts properly and is refused only for its type.
  const project = await packProtectedContainer(model, 2);
  await expect(readProtectedModel(project)).rejects.toThrow("Datoteka nije zaštićeni 3D model.");
});

test("without a key only plain files open", async () => {
  const missing = "Ključ za zaštićene datoteke nije postavljen.";
  // No key, one too short, and one of the right length that isn't hexadecimal.
  for (const digits of ["", "12", "g".repeat(64)]) {
    const { writeProtectedText, readProjectOrElementText } = installation(digits);
    await expect(writeProtectedText({}, "project")).rejects.toThrow(missing);
    expect(await readProjectOrElementText('{"a":1}')).toEqual({ a: 1 });
  }
  for (const text of ["{", `${header}ab-_`]) {
    await expect(installation().readProjectOrElementText(text)).rejects.toThrow("nije ispravna");
  }
});

// Bytes 0 to 7 are the magic, 8 the version, and 38 bytes the least length (10 + 12 + 16); these
// are checked before decrypting. The type in byte 9, the ciphertext from byte 22 on and the tag at
// the end are covered by the authentication, so changes there fail only in decryption.
for (const [change, message] of [
  [(bytes: Uint8Array) => bytes.with(7, 50), unsupported],
  [(bytes: Uint8Array) => bytes.with(8, 2), unsupported],
  [(bytes: Uint8Array) => bytes.slice(0, 37), unsupported],
  [(bytes: Uint8Array) => bytes.with(9, 1), damaged],
  [(bytes: Uint8Array) => bytes.with(30, bytes[30] ^ 1), damaged],
  [(bytes: Uint8Array) => bytes.slice(0, -1), damaged],
] as const) {
  test(`refuses a changed file (${change})`, async () => {
    const sealed = await installation().packProtectedContainer(new Uint8Array(20), 2);
    const text = header + bytesToBase64(change(sealed));
    await expect(installation().readProjectOrElementText(text)).rejects.toThrow(message);
  });
}

/*
 * Reads the archive back with a separate unzip function and looks at raw header bytes where
 * unpacking alone would prove too little.
 */
import { unzipSync } from "fflate";
import { expect, test } from "vitest";
import { buildStoredZip } from "./buildStoredZip";

test("another reader finds the entries, and the checksum is the standard's", () => {
  const bytes = Uint8Array.of(0, 255);
  const zip = buildStoredZip([
    { name: "č.txt", content: "123456789" },
    { name: "b", content: bytes },
  ]);
  expect(unzipSync(zip)).toEqual({ "č.txt": new TextEncoder().encode("123456789"), b: bytes });
  // Bytes 14 to 17 of a local header hold the CRC-32, lowest byte first; this is its well-known
  // check value for "123456789".
  expect(new DataView(zip.buffer).getUint32(14, true)).toBe(0xcbf43926);
});

test.each(["", "../a", "/a", "a\\b", "first"])("the name %j is refused", (name) => {
  // "first" comes twice here and fails as a duplicate; the other names fail by their form.
  const entries = ["first", name].map((each) => ({ name: each, content: "" }));
  expect(() => buildStoredZip(entries)).toThrow("Neispravno ili ponovljeno ime u ZIP-u");
});

test("every header says UTF-8, stored and no date", () => {
  const zip = buildStoredZip(["č.txt", "b.txt"].map((name) => ({ name, content: "123" })));
  // Behind each signature and its versions: flags, method, time and date.
  const headers = /504b(?:03041400|010214001400)0008000000000000/g;
  // Two entries with a local and a directory header each make 4.
  expect(Buffer.from(zip).toString("hex").match(headers)).toHaveLength(4);
});

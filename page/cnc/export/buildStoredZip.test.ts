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
  expect(new DataView(zip.buffer).getUint32(14, true)).toBe(0xcbf43926);
});

test.each(["", "../a", "/a", "a\\b", "first"])("the name %j is refused", (name) => {
  const entries = ["first", name].map((each) => ({ name: each, content: "" }));
  expect(() => buildStoredZip(entries)).toThrow("Neispravno ili ponovljeno ime u ZIP-u");
});

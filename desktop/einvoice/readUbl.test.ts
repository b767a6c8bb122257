/*
 * Checks that `readUbl` turns the bytes of an e-invoice into the expected record, and that
 * `amounts` turns text into cents. Official sample files cover real documents. The other cases
 * start from `sampleUbl` and change a few details, so that each reaches one rule: a fallback, a
 * character encoding or a reason for refusal.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { officialFile } from "../../tests/fiscal/officialFiles";
import { sampleUbl } from "../../tests/samples/sampleUbl";
import { amounts, readUbl } from "./readUbl";

const croatian = { currency: "EUR", supplierOib: "12345678901" };

// A credit note's amounts come out negative whichever sign the file uses. The reversed invoice has
// type "Invoice", whose sign is never changed, so its minus must stand in the file.
for (const [name, [netCents, vatCents, totalCents], more] of [
  ["eRacun_PDV25", [10000, 2500, 12500], croatian],
  ["eRacun_Nije_u_sustavu_PDV", [10000, 0, 10000], croatian],
  ["eRacun_PDV25_i_Neoporeziva_naknada_trosak", [11000, 2500, 13500], croatian],
  ["Odobrenje", [-10000, -2500, -12500], { ...croatian, type: "CreditNote" }],
  ["Storno_racuna_za_predujam_negativni_racun", [-40000, -10000, -50000], { type: "Invoice" }],
  ["ubl-tc434-example5", [400000, 67500, 467500], { currency: "DKK", supplierOib: "" }],
] as const) {
  test(`reads the official sample ${name}`, (context) => {
    const bytes = readFileSync(officialFile(context, `einvoice/samples/${name}.xml`));
    expect(readUbl(bytes)).toMatchObject({ netCents, vatCents, totalCents, ...more });
  });
}

test("reads past a byte order mark, falls back to the endpoint and leaves unknown amounts out", () => {
  const xml = sampleUbl({
    supplierId: "hr11111111119",
    buyerId: "SI1",
    net: "",
    vatCurrency: "DKK",
  });
  // Strict equality also fails on a key that holds undefined, so `netCents` and `vatCents` must be
  // absent. The net is empty, and the VAT in DKK does not match the document's EUR. "SI1" lacks
  // the form of an OIB, so the buyer's comes from the endpoint.
  expect(readUbl(Buffer.from(`\ufeff${xml}`))).toStrictEqual({
    number: "77/P1/1",
    issueDate: "2026-03-07",
    supplier: "Drvo d.o.o.",
    supplierOib: "11111111119",
    buyer: "Stolarija Hrast",
    buyerOib: "00000000001",
    currency: "EUR",
    totalCents: 12500,
    type: "Invoice",
  });
});

const valid = sampleUbl().toString();
/**
 * Changes only the encoding that the text declares. The caller picks the real bytes, so the two
 * can disagree.
 */
const declaring = (encoding: string, supplier: string) =>
  sampleUbl({ supplier }).toString().replace("UTF-8", encoding);
const letters = "čćŠšž";
/**
 * Each character has the code of one windows-1250 byte, and "latin1" writes it out as that byte.
 */
const lettersIn1250 = "\xe8\xe6\x8a\x9a\x9e";

test.each<[string, Buffer]>([
  ["windows-1250", Buffer.from(declaring("windows-1250", lettersIn1250), "latin1")],
  ["ISO-8859-2", Buffer.from(declaring("ISO-8859-2", "\xe8\xe6\xa9\xb9\xbe"), "latin1")],
  ["UTF-16", Buffer.from(`\ufeff${declaring("UTF-16", letters)}`, "utf16le")],
  [
    "big-endian UTF-16 without a mark",
    Buffer.from(declaring("UTF-16", letters), "utf16le").swap16(),
  ],
  ["UTF-8 under another name", Buffer.from(declaring("utf-16", letters))],
  ["UTF-8 under an unknown name", Buffer.from(declaring("X-MOJE", letters))],
])("Croatian letters in %s are read", (_name, bytes) => {
  expect(readUbl(bytes).supplier).toBe(letters);
});

test("letters in an unknown encoding are refused", () => {
  for (const encoding of ["UTF-8", "X-MOJE"]) {
    // Not valid UTF-8: E8 opens a three-byte sequence, but E6 cannot continue one.
    const bytes = Buffer.from(declaring(encoding, lettersIn1250), "latin1");
    expect(() => readUbl(bytes)).toThrow("Slova u XML-u nisu čitljiva.");
  }
});

test.each([
  ["a document type", valid.replace("<Invoice", "<!doctype Invoice><Invoice"), "entiteta"],
  ["an entity", `<!ENTITY a SYSTEM "file:///etc/passwd">`, "entiteta"],
  ["another root", sampleUbl({ type: "Order" }), "nije UBL"],
  ["another namespace", valid.replace("Invoice-2", "Invoice-3"), "nije UBL"],
  ["a cut-off file", valid.slice(0, -40), "nije UBL"],
  ["three decimals", sampleUbl({ total: "125.001" }), "dvije decimale"],
  ["no total", sampleUbl({ total: "" }), "dvije decimale"],
])("refuses %s", (_name, xml, message) => {
  expect(() => readUbl(Buffer.from(xml))).toThrow(message);
});

test("amounts become exact cents", () => {
  // Plain floating point would give 1.15 * 100 = 114.99999999999999. `toEqual` tells -0 from 0, so
  // "-0.00" must lose its sign.
  expect([" 1,15 ", "-0.5", "7", "-0.00"].map(amounts)).toEqual([115, -50, 700, 0]);
  expect(() => amounts("1.234,56")).toThrow("dvije decimale");
  // This is 2^53 cents, one more than the largest safe integer.
  expect(() => amounts("90071992547409.92")).toThrow("izvan raspona");
});

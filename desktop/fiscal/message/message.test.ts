/*
 * Checks the signed requests to the tax service and the verification of its answers, for
 * production and demo. The requests are built once, while the module loads, from invoices reserved
 * in a temporary ledger and signed with throwaway certificates; the tests then share them. Outside
 * tools confirm the schema, the signature and the ZKI, so the code isn't only compared with
 * itself. Answers are either recorded ones from the real test service or made here for the id of
 * the shared production request, and most are spoiled in one way that must be refused.
 */
import { X509Certificate } from "node:crypto";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, afterEach, expect, test, vi } from "vitest";
import { officialFile, runTool } from "../../../tests/fiscal/officialFiles";
import { issuerOib, otherOib, sampleInvoice } from "../../../tests/fiscal/sampleInvoice";
import { signedAnswer } from "../../../tests/fiscal/taxService";
import { makeCertificate } from "../../../tests/fiscal/testAuthority";
import { pinOf } from "../certificates/x509";
import { reserve as reserveDemo } from "../demo/demoLedger";
import * as demo from "../demo/demoMessage";
import { normalizeDraft as normalizeDemoDraft } from "../demo/normalizeDraft";
import { defaultFiscalSettings } from "../fiscalSettings";
import { normalizeDraft } from "../ledger/normalizeDraft";
import { reserve } from "../ledger/reserve";
import { prepare, verifyResponse } from "../production/productionMessage";

const folder = mkdtempSync(join(tmpdir(), "veltrano-message-"));
afterAll(() => rmSync(folder, { recursive: true }));
// Puts the clock back even when a test fails halfway, or later certificate checks would run on its
// date.
afterEach(() => vi.useRealTimers());

const business = makeCertificate("FISKAL 1");
const signer = makeCertificate("fiskalcis");
const credentials = { privateKey: business.key, certPem: business.cert, oib: issuerOib };
/**
 * In Zagreb this is 14:07:09, as winter time is one hour ahead of UTC; the requests must show the
 * local time.
 */
const now = new Date("2026-03-05T13:07:09Z");

async function entryOf(change = {}) {
  // `reserve` refuses a new invoice unless this is the Zagreb day of `now`.
  const source = sampleInvoice({ issueDate: "2026-03-05", ...change });
  return reserve(join(folder, "production"), await normalizeDraft(source), source, now).invoice;
}
const prepared = prepare(credentials, await entryOf({ paymentMethod: "K" }), now);
/**
 * Differs from `prepared` in two ways: the empty business puts it outside the VAT system, and the
 * last argument sets `NakDost` to true.
 */
const outsideVat = prepare(credentials, await entryOf({ business: {} }), now, true);
const demoEntry = reserveDemo(folder, await normalizeDemoDraft(sampleInvoice()), now).invoice;
const preparedDemo = demo.prepare(credentials, demoEntry, now);

function fileWith(name: string, content: string): string {
  writeFileSync(join(folder, name), content);
  return join(folder, name);
}

/**
 * Takes the elements whose opening tag is followed directly by text, as pairs of name and text.
 * Elements that only hold others are passed over, and of a repeated name the last value stays.
 */
const valuesOf = ({ request }: { request: string }) =>
  Object.fromEntries([...request.matchAll(/<tns:(\w+)>([^<]+)/g)].map((match) => match.slice(1)));

test("a request carries the reserved invoice", () => {
  expect(valuesOf(prepared)).toEqual({
    IdPoruke: prepared.messageId,
    DatumVrijeme: "05.03.2026T14:07:09",
    Oib: issuerOib,
    USustPdv: "true",
    DatVrijeme: "05.03.2026T14:07:09",
    OznSlijed: "P",
    BrOznRac: "1",
    OznPosPr: "POS1",
    OznNapUr: "1",
    Stopa: "25.00",
    Osnovica: "100.00",
    Iznos: "25.00",
    IznosUkupno: "125.00",
    NacinPlac: "K",
    OibOper: issuerOib,
    ZastKod: prepared.zki,
    NakDost: "false",
  });
  expect(valuesOf(outsideVat)).toMatchObject({ USustPdv: "false", NakDost: "true" });
  expect(outsideVat.request).not.toContain("<tns:Pdv>");
  // Marks the demo request alone: the exact comparison above would fail if the production request
  // had this element.
  expect(valuesOf(preparedDemo).SpecNamj).toBe("Veltrano DEMO — nije produkcijski račun");
  // The certificate's OIB has to be that of the entry's issuer, in both environments.
  const foreign = { ...credentials, oib: otherOib };
  expect(() => prepare(foreign, prepared.invoice, now)).toThrow("Neispravni produkcijski podaci.");
  expect(() => demo.prepare(foreign, demoEntry, now)).toThrow("Neispravni DEMO podaci.");
});

test("requests pass the official schema and xmlsec1", (context) => {
  const schema = officialFile(context, "receipts/envelope.xsd");
  const trusted = ["--trusted-pem", fileWith("business.pem", business.cert)];
  for (const { request } of [prepared, outsideVat, preparedDemo]) {
    const file = fileWith("request.xml", request);
    runTool(context, ["xmllint", "--noout", "--schema", schema, file]);
    // Without a DTD, xmlsec1 has to be told which attribute is the id that the signature refers
    // to.
    runTool(context, ["xmlsec1", "--verify", ...trusted, "--id-attr:Id", "RacunZahtjev", file]);
  }
});

test("openssl computes the same ZKI", (context) => {
  const signing = ["openssl", "dgst", "-sha256", "-sign", fileWith("business.key", business.key)];
  // The signed text joins its parts without separators: OIB, time with a space for the "T", number
  // 1, premise POS1, device 1, amount 125.00. The ZKI is the MD5 of the raw signature bytes, in
  // hexadecimal.
  const signature = runTool(context, signing, `${issuerOib}05.03.2026 14:07:091POS11125.00`);
  const digest = runTool(context, ["openssl", "dgst", "-md5", "-binary"], signature);
  expect(prepared.zki).toBe(digest.toString("hex"));
});

test("the real test service's answers give their JIR and their error", (context) => {
  const official = (name: string) => readFileSync(officialFile(context, name));
  const authorities = defaultFiscalSettings().demo.signingAuthorities.map(({ file }) =>
    String(new X509Certificate(official(`trust/fiscal-demo-ca/${file}`))),
  );
  // A recorded answer names the request it was given to, so that id replaces the one of
  // `preparedDemo`. The check comes back as a function, to be run under different dates.
  const verify = (name: string, messageId: string) => () => {
    const body = String(official(`receipts/answers/demo-${name}.xml`));
    return demo.verifyResponse(body, { ...preparedDemo, messageId }, authorities).jir;
  };
  const accepted = verify("accepted", "9c608e11-1b97-4425-a89d-3ad4bcbba2e9");
  // The signer's certificate is judged by the clock. A fixed date keeps the recorded answer
  // acceptable whenever the tests run; the later date below makes the same answer fail.
  vi.setSystemTime("2026-11-10");
  expect(accepted()).toBe("289852fe-11f3-42a1-8091-14118c9d887e");
  expect(verify("refused", "3c4b381b-c6d7-41ad-9fca-1a0bf3836283")).toThrow(
    "Porezna: s013Račun sadrži restriktivne greške: 179",
  );
  vi.setSystemTime("2028-07-08");
  expect(accepted).toThrow("Potpisnik odgovora nema važeći DEMO certifikat.");
});

test("the default pins are those of the official certificates", (context) => {
  const pin = (name: string) =>
    pinOf(new X509Certificate(readFileSync(officialFile(context, `trust/${name}`))));
  const { production, demo } = defaultFiscalSettings();
  for (const trustFile of [production.root, ...production.intermediates]) {
    expect(trustFile.pin).toBe(pin(`fiscal-production-ca/${trustFile.file}`));
  }
  for (const trustFile of demo.signingAuthorities) {
    expect(trustFile.pin).toBe(pin(`fiscal-demo-ca/${trustFile.file}`));
  }
  // The other pins are compared one to one; this list may hold further signers.
  expect(production.signerPins).toContain(pin("signers/fiskalcis-2026.cer"));
});

const jir = "0A1B2C3D-1111-2222-3333-444455556666";
const jirXml = `<tns:Jir>${jir}</tns:Jir>`;
/**
 * By default an acceptance that passes, so each refusal below comes from what its case changes.
 */
const answer = (content = jirXml, by = signer) => signedAnswer(prepared.messageId, content, by);
/**
 * Its pin is in the list too, so only the validity period can refuse it.
 */
const expired = makeCertificate("fiskalcis", { validDays: -1 });
const pins = [expired.pin, signer.pin];

test("an answer from any pinned signer gives the receipt; text outside the signature is ignored", () => {
  // An unsigned error placed after the signed answer must not turn the acceptance into a refusal.
  const stray = `<Greska xmlns="${defaultFiscalSettings().namespace}">x</Greska></soap:Body>`;
  expect(verifyResponse(answer().replace("</soap:Body>", stray), prepared, pins)).toMatchObject({
    environment: "PRODUCTION",
    number: "1/POS1/1",
    amountCents: 12500,
    issuedAt: "05.03.2026T14:07:09",
    jir,
    zki: prepared.zki,
  });
});

const errors = "<tns:Greska>a</tns:Greska><tns:Greska>b</tns:Greska>";
const signatureOf = (xml: string) => /<Signature .*<\/Signature>/s.exec(xml)![0];
const bodyOf = (xml: string) => /<tns:RacunOdgovor.*<\/tns:RacunOdgovor>/s.exec(xml)![0];
/**
 * Correctly signed, so it gets as far as its two errors, which are reported joined by " | ".
 */
const refusal = answer(errors);

// In the wrapped case the signed refusal sits inside an element that claims a JIR, so two answers
// are found and neither is taken. An enveloped signature doesn't cover its own element: a JIR
// added there leaves it valid, yet must not be read.
test.each([
  ["a document type", `<!doctype x>${answer()}`, "Nedopušten XML odgovor."],
  ["an error page", "<html><br>Bad Gateway", "Nije primljen jednoznačan odgovor"],
  ["no signature", refusal.replace(signatureOf(refusal), ""), "nema jednoznačan potpis"],
  ["an unpinned signer", answer(jirXml, business), "nije važeći produkcijski"],
  ["an expired pinned signer", answer(jirXml, expired), "nije važeći produkcijski"],
  ["a changed JIR", answer().replace("0A1B", "FFFF"), "Potpis odgovora nije valjan."],
  ["another request's id", signedAnswer("a", jirXml, signer), "ne pripada poslanom zahtjevu"],
  [
    "a signed refusal wrapped in an acceptance",
    refusal.replace(errors, jirXml + bodyOf(refusal).replace(signatureOf(refusal), "")),
    "Nije primljen jednoznačan odgovor",
  ],
  [
    "a JIR hidden in the signature",
    answer("").replace("</Signature>", `<Object>${jirXml}</Object></Signature>`),
    "Odgovor nema ispravan JIR.",
  ],
  ["a malformed JIR", answer("<tns:Jir>1</tns:Jir>"), "Odgovor nema ispravan JIR."],
  ["two errors", refusal, "Porezna: a | b"],
])("an answer with %s is refused", (_name, body, message) => {
  // `toThrow` with a text looks for it within the message, so the table needs only the telling
  // part.
  expect(() => verifyResponse(body, prepared, pins)).toThrow(message);
});

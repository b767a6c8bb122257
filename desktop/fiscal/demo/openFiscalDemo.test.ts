/*
 * Runs the DEMO window from the choice of a certificate to the receipt, against a local tax
 * authority and a fake host. The authority is started once and shared by the tests, while each
 * test gets its own host. The helper `send` plays a whole visit to the window and reduces it to
 * one text, a number or an error message, which most of the expectations compare.
 */
import { copyFileSync, existsSync, mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, afterEach, beforeEach, expect, test } from "vitest";
import { createFakeHost, type FakeHost, openFakeWindow } from "../../../tests/fiscal/fakeHost";
import { issuerOib, otherOib, sampleInvoice } from "../../../tests/fiscal/sampleInvoice";
import { startTaxAuthority } from "../../../tests/fiscal/startTaxAuthority";
import { makeCertificate, makeP12, p12Password } from "../../../tests/fiscal/testAuthority";
import { atomic } from "../durableFiles";
import { demoDirectory } from "./demoLedger";
import { trustedCAs } from "./demoTrust";
import { type DemoBridge, openFiscalDemo } from "./openFiscalDemo";

/**
 * It has to run before the tests are declared, because the table of certificates below uses its
 * `intermediate` and production authorities.
 */
const tax = await startTaxAuthority();
const { service, p12File, intermediate } = tax.demo;
let host: FakeHost;
let downloads: string;

beforeEach(() => {
  host = createFakeHost(tax.configuration);
  downloads = host.shell.folders.downloads;
  mkdirSync(downloads);
  // The service outlives a test, so its list is emptied in place.
  service.accepted.length = 0;
});
afterEach(() => host.shell.close());
afterAll(tax.close);

const open = (invoice = sampleInvoice()) =>
  openFakeWindow<DemoBridge, unknown>(host, () => openFiscalDemo(host, invoice));

/** The receipt's number, or the message of the failure. */
async function send(invoice = sampleInvoice(), file = p12File): Promise<string> {
  const { bridge, window } = await open(invoice);
  // The file is queued as the dialog's answer, so this comes before `choose`. With nothing queued
  // the dialog counts as cancelled.
  host.shell.answers.push(file);
  await bridge.choose();
  const answer = await bridge.send(p12Password);
  await window.close();
  return answer.ok ? answer.receipt.number : answer.message;
}

test("DEMO invoices count for themselves, keep their number, and leave the documents alone", async () => {
  const invoice = sampleInvoice({ customerName: "", premise: "" });
  service.next.push("forgedSigner");
  // The refused answer comes after the number was reserved: this invoice keeps 1, the next one
  // gets 2, and sending this one again gives 1.
  expect(await send(invoice)).toBe("Potpisnik odgovora nema važeći DEMO certifikat.");
  expect(await send()).toBe("2/VTDEMO/1");
  expect(await send(invoice)).toBe("1/VTDEMO/1");
  expect(await send(invoice)).toBe("1/VTDEMO/1");
  // The retry after the forged answer also goes out with `isRepeat` false.
  expect(service.accepted.map(({ isRepeat }) => isRepeat)).toEqual([false, false, false]);
  // The draft id is the same but the content isn't, so the stored fingerprint no longer matches.
  expect(await send({ ...invoice, business: {} })).toContain("već ima drugi iznos");
  expect(existsSync(host.shell.folders.documents)).toBe(false);

  atomic(join(demoDirectory(host.shell.folders), "index.json"), { nextNumber: 0 });
  // This needs a new draft: one that has an entry is returned before the counter is read.
  expect(await send()).toBe("Neispravna DEMO numeracija.");
});

// The rows follow the checks in `certificate`. The first shows that the OIB may stand inside a
// longer name. The last has an issuer called "Test CA", which passes the check of the name and
// fails only at the chain.
test.each([
  [{ organization: `Stolarija Čavlić HR${issuerOib}` }, "1/VTDEMO/1"],
  [{ organization: `HR${otherOib}` }, "OIB izdavatelja ne odgovara DEMO certifikatu."],
  [{ validDays: -1 }, "DEMO certifikat nije važeći."],
  [{ issuer: tax.production.intermediate }, "Dopušten je isključivo DEMO certifikat."],
  [{ issuer: makeCertificate("Test CA", { authoritiesBelow: 0 }) }, "nema potvrđen lanac"],
])("the certificate of row %# is judged by the DEMO rules", async (change, outcome) => {
  // `change` comes last, so a row can replace the default issuer or organization.
  const options = { issuer: intermediate, organization: issuerOib, ...change };
  // The upper-case extension must be accepted as well.
  const file = join(downloads, "demo.PFX");
  writeFileSync(file, makeP12(makeCertificate("FISKAL 1", options)));
  expect(await send(sampleInvoice(), file)).toContain(outcome);
});

test("FINA's download is preselected when it is the only one", async () => {
  const name = `${issuerOib}.F1.1.p12`;
  copyFileSync(p12File, join(downloads, name));
  const first = await open();
  expect(await first.bridge.choose()).toBe(name); // the dialog is cancelled
  await first.bridge.send(p12Password);
  expect(await first.result).toMatchObject({ environment: "TEST", sourceNumber: "R-2026-0001" });
  await first.window.close();

  // With two matching names neither is preselected, so `send` stops before it uses the password.
  // The lower-case "f1" and ".pfx" count as a match too.
  copyFileSync(p12File, join(downloads, `${issuerOib}.f1.2.pfx`));
  const { bridge } = await open();
  expect(await bridge.send("a")).toEqual({ ok: false, message: "Odaberi DEMO certifikat." });
});

test("a TLS authority is trusted once its pin is set", async () => {
  expect(await trustedCAs(host)).toHaveLength(2);
  const [tlsRoot] = host.settings.demo.tlsAuthorities;
  const { cert, pin } = tax.production.root;
  // The certificate is put in place beforehand, so nothing has to be downloaded.
  writeFileSync(join(host.shell.folders.program, "fiscal-demo-ca", tlsRoot.file), cert);
  // The settings are read anew at each call, and a pin in capitals is brought to lower case.
  tlsRoot.pin = pin.toUpperCase();
  expect(await trustedCAs(host)).toHaveLength(3);
  // A pin that belongs to another certificate rejects the whole list; the authority isn't just
  // skipped.
  tlsRoot.pin = intermediate.pin;
  await expect(trustedCAs(host)).rejects.toThrow("Javni DEMO CA certifikat nije ispravan.");
});

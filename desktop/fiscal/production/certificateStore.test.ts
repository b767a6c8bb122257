/*
 * Tests how production certificates are stored, read again and refused, using certificates made
 * for the tests. The authority `tax` is shared by all tests and closed at the end, while each test
 * gets its own host and trust folder. Most cases take a certificate that would pass and change one
 * property, then expect the message of the check that this property should fail.
 */
import { copyFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterAll, afterEach, beforeEach, expect, test, vi } from "vitest";
import { createFakeHost, type FakeHost } from "../../../tests/fiscal/fakeHost";
import { runTool } from "../../../tests/fiscal/officialFiles";
import { issuerOib, otherOib } from "../../../tests/fiscal/sampleInvoice";
import { startTaxAuthority } from "../../../tests/fiscal/startTaxAuthority";
import {
  makeAuthority,
  makeCertificate,
  makeP12,
  p12Password,
} from "../../../tests/fiscal/testAuthority";
import { certificatePath, readCertificate, saveCertificate } from "./certificateStore";
import { productionTrust, rootCertificate } from "./productionTrust";

const tax = await startTaxAuthority();
const { root, intermediate, business } = tax.production;
let host: FakeHost;
let trustFolder: string;

beforeEach(() => {
  host = createFakeHost(tax.configuration);
  trustFolder = join(host.shell.folders.program, "fiscal-production-ca");
  mkdirSync(trustFolder, { recursive: true });
});
afterEach(async () => {
  // Gives back the clock that the first test moves, so later tests judge validity by the real
  // date.
  vi.useRealTimers();
  await host.shell.close();
});
afterAll(tax.close);

const save = (p12: Buffer, password = p12Password) =>
  saveCertificate(p12, password, issuerOib, host);
/**
 * Passes every check unless an option says otherwise; the options come last and so replace the
 * issuer or the organization.
 */
const issued = (options = {}) =>
  makeCertificate("FISKAL 1", { issuer: intermediate, organization: issuerOib, ...options });

test("a saved certificate opens again, is checked each time, and leaves the earlier one as a copy", async () => {
  const path = certificatePath(issuerOib, host);
  await expect(readCertificate(issuerOib, host)).rejects.toThrow("U postavkama učitaj");
  // Uses one of the accepted prefixes before the OIB, where the next save uses `business`.
  await save(makeP12(issued({ organization: `VATHR-${issuerOib}` })));
  const first = readFileSync(path);
  const metadata = await save(makeP12(business));
  expect(metadata).toMatchObject({ oib: issuerOib, subject: "FISKAL 1", issuer: "Proba CA" });
  // The pin is the same SHA-256 value in lower case and without colons.
  expect(metadata.fingerprint.replaceAll(":", "").toLowerCase()).toBe(business.pin);
  expect(readFileSync(`${path}.bak`)).toEqual(first);
  expect((await readCertificate(issuerOib, host)).metadata).toEqual(metadata);

  // A file renamed for another business still decrypts, but the OIB stored inside gives it away.
  copyFileSync(path, certificatePath(otherOib, host));
  await expect(readCertificate(otherOib, host)).rejects.toThrow("pripada drugom OIB-u");
  // One second past the end: validity is judged at every reading, not just when saving.
  vi.setSystemTime(Date.parse(metadata.validTo) + 1000);
  await expect(readCertificate(issuerOib, host)).rejects.toThrow("Certifikat nije važeći.");
  // The clock is still past the expiry, so this message also shows that unlocking comes before the
  // check of validity.
  writeFileSync(path, "tuđe");
  await expect(readCertificate(issuerOib, host)).rejects.toThrow("nije moguće otključati");
  host.shell.secrets.isAvailable = async () => false;
  await expect(save(makeP12(business))).rejects.toThrow("zaštita lozinke nije dostupna");
});

/** The same names as the real ones, with other keys. */
const impostor = makeAuthority("Proba");
/**
 * Issued directly by the right root, but made without `authoritiesBelow`, so it may not issue
 * certificates itself.
 */
const notAnAuthority = makeCertificate("Obrt", { issuer: root });
/**
 * May issue certificates itself, but stands below `intermediate`, which makes the chain one level
 * too long.
 */
const tooDeep = makeCertificate("Poslovnica", { issuer: intermediate, authoritiesBelow: 0 });
/**
 * The message for a chain that could be put together by names but failed verification. A chain
 * with a gap gives `Nedostaje međucertifikat` instead.
 */
const untrusted = "nema potvrđen produkcijski FINA lanac";

// The rows follow the order of the checks in `inspect`. The name `A` plus the OIB contains the
// right number but is refused, because a subject value must match as a whole. The unknown issuer
// and the chain too deep use the same certificates; only the second file includes the issuer.
test.each([
  ["an empty file", () => Buffer.alloc(0), "Odaberi ispravnu P12/PFX"],
  ["a cut file", () => makeP12(business).subarray(0, 900), "nije moguće otvoriti"],
  ["another's key", () => makeP12({ ...business, key: root.key }), "ključ ne odgovara"],
  ["a DEMO certificate", () => makeP12(tax.demo.business), "Odabran je DEMO"],
  ["an expired one", () => makeP12(issued({ validDays: -1 })), "Certifikat nije važeći."],
  ["the OIB in a name", () => makeP12(issued({ organization: `A ${issuerOib}` })), "OIB cert"],
  ["an unknown issuer", () => makeP12(issued({ issuer: tooDeep })), "Nedostaje međucertifikat"],
  [
    "an impostor's chain",
    () => makeP12(issued({ issuer: impostor.intermediate }), impostor.intermediate, impostor.root),
    untrusted,
  ],
  [
    "an issuer that is no authority",
    () => makeP12(issued({ issuer: notAnAuthority }), notAnAuthority),
    untrusted,
  ],
  ["a chain too deep", () => makeP12(issued({ issuer: tooDeep }), tooDeep), untrusted],
])("%s is refused and nothing is stored", async (_name, p12, message) => {
  await expect(save(p12())).rejects.toThrow(message);
  // Holds because inspection comes before the first write.
  expect(existsSync(certificatePath(issuerOib, host))).toBe(false);
});

// Both styles are tried with letters outside ASCII too, since a password has to be encoded before
// a key is derived from it.
test.for([
  ["new", "lozinka"],
  ["new", "čćžšđ"],
  ["old", "lozinka"],
  ["old", "čćžšđ"],
])(
  "openssl’s %s-style file opens with the password %s only",
  async ([style, password], context) => {
    const pem = join(host.shell.folders.program, "business.pem");
    writeFileSync(pem, business.key + business.cert);
    const options = [
      "-in",
      pem,
      "-passout",
      `pass:${password}`,
      ...(style === "old" ? ["-legacy"] : []),
    ];
    const p12 = runTool(context, ["openssl", "pkcs12", "-export", ...options]);
    expect((await save(p12, password)).subject).toBe("FISKAL 1");
    // One added character is enough to fail, so the success above was not independent of the
    // password.
    await expect(save(p12, `${password}1`)).rejects.toThrow("Provjeri lozinku i datoteku.");
  },
);

test("any intermediate in the folder completes a chain, but only one below the pinned root", async () => {
  const newer = makeCertificate("Proba CA 2025", { issuer: root, authoritiesBelow: 0 });
  // The impostor's certificates lie in the same folder under names that match the real ones, so a
  // name alone must not be enough.
  for (const [name, { cert }] of Object.entries({ newer, ...impostor })) {
    writeFileSync(join(trustFolder, `${name}.cer`), cert);
  }
  // Something other than a certificate in the folder must not disturb the reading.
  writeFileSync(join(trustFolder, "procitaj.txt"), "nije certifikat");
  expect((await save(makeP12(issued({ issuer: newer })))).issuer).toBe("Proba CA 2025");
  expect((await productionTrust(host)).intermediates).toHaveLength(2);
});

test("a missing trust file is fetched once, and counts only with its pin", async () => {
  const { root: rootFile, intermediates } = host.settings.production;
  const { address } = rootFile;
  // The download succeeds but brings the intermediate's file, which does not have the root's pin.
  rootFile.address = intermediates[0].address;
  await expect(rootCertificate(host)).rejects.toThrow(
    `Datoteku FinaRootCA.cer nije moguće dohvatiti. Preuzmi je s adrese ${rootFile.address} i spremi u mapu ${trustFolder}.`,
  );
  rootFile.address = address;
  await rootCertificate(host);
  // From here on the root has to come from the trust folder. The error below names the
  // intermediate, so the root was found there.
  rootFile.address = "";
  // Now the intermediate's address delivers the root, which again fails the pin.
  intermediates[0].address = address;
  await expect(save(makeP12(business))).rejects.toThrow(/Nedostaje među.*FinaRDCCA2020\.cer/);

  // A file placed in the folder by hand is held to the pin as well.
  writeFileSync(join(trustFolder, rootFile.file), impostor.root.cert);
  await expect(save(makeP12(business))).rejects.toThrow(
    "FINA korijenski certifikat nije ispravan.",
  );
});

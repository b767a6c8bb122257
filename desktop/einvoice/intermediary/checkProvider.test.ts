/*
 * Runs checkProvider against a mocked transport, so no request leaves the machine. The first test
 * pins the exact requests for both intermediaries, and the table changes one or two inputs at a
 * time and expects the matching message.
 */
import { expect, test, vi } from "vitest";
import { oibs } from "../../../tests/samples/sampleDocuments";
import { checkProvider } from "./checkProvider";
import type { Transport } from "./client";

/**
 * The blanks show which fields are trimmed: the MER password keeps them, the user name and the
 * ePoslovanje key lose them.
 */
const credentials = { username: " ana ", key: " lozinka ", softwareId: "VT" };
/**
 * Builds a new Response for every call, because a body can be read only once.
 */
const answering = (body: unknown, status = 200) =>
  vi.fn<Transport>(async () => Response.json(body, { status }));

test("MER gets the password untrimmed, and ePoslovanje the bare key", async () => {
  const mer = answering([]);
  await checkProvider("mer", credentials, oibs.issuer, mer);
  expect(mer.mock.calls[0][1].body).toBe(
    `{"Username":"ana","Password":" lozinka ","SoftwareId":"VT","CompanyId":"${oibs.issuer}","ElectronicId":2147483647}`,
  );
  const eposlovanje = answering({ vatId: `hr${oibs.issuer}` });
  await checkProvider("eposlovanje", credentials, oibs.issuer, eposlovanje);
  expect(eposlovanje.mock.calls[0]).toMatchObject([
    "https://test.eposlovanje.hr/api/v2/company/info",
    { method: "GET", redirect: "error", headers: { Authorization: "lozinka" } },
  ]);
});

test.each([
  [{ oib: "" }, "Prvo spremi OIB"],
  [{ provider: "" }, "Odaberi posrednika."],
  [{ key: " " }, "Upiši testni API ključ."],
  [{ provider: "mer", key: "" }, "Upiši testno korisničko ime"],
  [{ provider: "mer" }, "Neočekivan odgovor MER-a."],
  [{ transport: answering({ oib: oibs.other }) }, "OIB testnog računa nije potvrđen."],
  [{ transport: answering({}, 401) }, "(HTTP 401)"],
  [{ transport: () => Promise.reject(new Error("fetch failed")) }, "Testni servis nije dostupan."],
])("check %# fails: %j", async (change, message) => {
  // The empty answer confirms no OIB, so these defaults pass the input checks but not the
  // comparison; each row overrides what it tests.
  const valid = { provider: "eposlovanje", key: "a", oib: oibs.issuer, transport: answering({}) };
  const { provider, key, oib, transport } = { ...valid, ...change };
  const check = checkProvider(provider, { ...credentials, key }, oib, transport);
  await expect(check).rejects.toThrow(message);
});

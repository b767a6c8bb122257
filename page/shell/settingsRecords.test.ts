/*
 * Checks how the page's settings are merged with the host's copy, and how a buyer is remembered in
 * the customer list and found again by name. Both parts are tables of cases; the second compares
 * the whole list, so order matters too.
 */
import { expect, test } from "vitest";
import {
  type ContactEntry,
  customerNamed,
  defaultSettings,
  mergeSettings,
  rememberCustomer,
} from "./settingsRecords";

const page = { ...defaultSettings(), business: { name: "Stolarija" } };
const host = { business: { name: "Stari naziv" }, savedAt: 10 };

// The page's business wins only with the later stamp, 11 against 10; without a stamp the host's
// does.
for (const [pageStamp, hostCopy, name] of [
  [undefined, host, "Stari naziv"],
  [undefined, { business: host.business }, "Stari naziv"],
  [9, host, "Stari naziv"],
  [11, host, "Stolarija"], // the host's write failed, or its answer came late
] as const) {
  test(`page stamp ${pageStamp}, host ${hostCopy.savedAt}: ${name}`, () => {
    const merged = mergeSettings({ ...page, savedAt: pageStamp }, hostCopy);
    expect(merged).toMatchObject({ business: { name }, renderQuality: "quality", autosave: true });
  });
}

test("a page that starts afresh does not erase the host's business", () => {
  // The page's stamp is the later one, so its autosave holds, yet its default business doesn't
  // replace the host's.
  const merged = mergeSettings({ ...defaultSettings(), savedAt: 11, autosave: false }, host);
  expect(merged).toMatchObject({ business: { name: "Stari naziv" }, autosave: false });
});

const ana = { name: "Ana Šarić", oib: "11111111111", address: "Ulica 1" };
const corrected = { ...ana, oib: "22222222222" };

const [ivo, bareName] = ["Ivo Horvat", "Ana Šarić"].map((name) => ({ name }));

// Unless a row says otherwise, the list starts with ana alone and the look-up must find the last
// customer. Empty fields of a buyer keep the known values, while another OIB makes another entry.
for (const [buyer, customers, known = [ana], found = customers.at(-1)] of [
  [{ name: "ANA ŠARIĆ", oib: "", address: "" }, [{ ...ana, name: "ANA ŠARIĆ" }]],
  [{ ...ana, address: "Ulica 2" }, [{ ...ana, address: "Ulica 2" }]],
  [corrected, [ana, corrected]],
  [ana, [corrected, ana], [ana, corrected]], // the first OIB was right after all
  [{ ...ana, oib: "" }, [ana, corrected], [ana, corrected]],
  [ivo, [ana, bareName, ivo], [ana, bareName], ana], // the settings ask for no OIB
] as const) {
  test(`remembers ${JSON.stringify(buyer)}`, () => {
    // The list is changed in place, and the rows share their contacts, so each test works on a
    // copy.
    const list = structuredClone<ContactEntry[]>([...known]);
    rememberCustomer(list, buyer);
    expect(list).toEqual(customers);
    expect(customerNamed(list, "ana šarić")).toEqual(found);
  });
}

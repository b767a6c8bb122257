/*
 * Opens a supplier database over an in-memory text store with the real hardware seeds and checks
 * what reading does to the rows a workshop has stored. A test hands `open` the stored tables, then
 * looks up the rows that `read` returns by their code. Expected prices and notes follow the
 * bundled price data, so a change there can fail these tests as well.
 */
import { expect, test } from "vitest";
import {
  createSupplierDatabase,
  deletedRowsKey,
  supplierDatabaseKey,
} from "../materials/database/supplierDatabase";
import type { SupplierDatabase, SupplierRow } from "../materials/database/supplierRow";
import { hardwareSeeds } from "./hardwareSeeds";

function open(stored: SupplierDatabase, deleted = "{}") {
  const texts = new Map([
    [supplierDatabaseKey, JSON.stringify(stored)],
    [deletedRowsKey, deleted],
  ]);
  const source = {
    get: (key: string) => texts.get(key) ?? null,
    set: (key: string, text: string) => void texts.set(key, text),
  };
  // Builds a new database over the same map at each call, so a second call stands for a second
  // start of the program.
  const read = () => createSupplierDatabase(source, hardwareSeeds).read();
  return { read, text: () => texts.get(supplierDatabaseKey) };
}

/**
 * Trims and capitalises only the stored code, so `code` must be given in capitals. It returns all
 * matches, which lets a test see duplicates as well as absence.
 */
const find = (rows: readonly Readonly<SupplierRow>[], code: string) =>
  rows.filter(({ Šifra }) => Šifra.trim().toUpperCase() === code);

const legNote =
  "Forest Katalog 2025, 15.19 (PDF 702). Plastična noga za ormare, crna; proizvođač Camar. ";

// Pairs of a stored row and the cells expected after reading. An empty price is filled even beside
// the user's own note, but that note stays; a typed price such as "1,10" stays too. The unit
// changes to "gar" for the basket, not for the other article.
for (const [stored, expected] of [
  [
    { Šifra: "10014101040", Napomena: `${legNote}Cijena nije navedena u katalogu.` },
    {
      "Cijena EUR": "0.95",
      Napomena: `${legNote}MPC s PDV-om 25%, redovna cijena bez rabata; provjera 2026-10-31. Webshop jedinica: kom.`,
    },
  ],
  [
    { Šifra: "10014101040", Napomena: "moja nogica" },
    { "Cijena EUR": "0.95", Napomena: "moja nogica" },
  ],
  [{ Šifra: "10014101040", "Cijena EUR": "1,10" }, { "Cijena EUR": "1,10" }],
  [
    { Šifra: "10009702000", Jedinica: "kom" },
    { Jedinica: "gar", "Cijena EUR": "63.1" },
  ],
  [{ Šifra: "10003240500", Jedinica: "kom" }, { Jedinica: "kom" }],
  [
    { Šifra: "10003201110", Napomena: "Zasun; 2 kom na lijevim vratima." },
    { Napomena: expect.stringMatching(/ na desnim vratima\.$/) },
  ],
  [
    { Šifra: "vt-ogledalo", "Cijena EUR": "75" },
    { Šifra: "vt-ogledalo", "Cijena EUR": "75" },
  ],
] as [SupplierRow, SupplierRow][]) {
  test(`the workshop's row ${JSON.stringify(stored)}`, () => {
    const rows = open({ "okovi::Ostali": [stored] }).read()["okovi::Ostali"];
    const same = find(rows, stored.Šifra.toUpperCase());
    // A stored "vt-ogledalo" must keep the built-in "VT-OGLEDALO" out, or the article would stand
    // in the table twice.
    expect(same).toHaveLength(1);
    expect(same[0]).toMatchObject(expected);
  });
}

test("retired articles go, deleted ones stay away, and a second start changes nothing", () => {
  const { read, text } = open(
    { "okovi::Ostali": [{ Šifra: " vt-ruc-gumb " }, { Šifra: "VT-RUC-GUMB-2" }] },
    '{"okovi::Ostali":["10003201110"]}',
  );
  const database = read();
  const others = database["okovi::Ostali"];
  const left = ["VT-RUC-GUMB", "VT-RUC-GUMB-2", "10003201110", "10003240000"];
  // In order: the retired handle goes despite its blanks and small letters, the longer code stays
  // because a retired code must match whole, the deleted bolt does not return, and a catalogue
  // article is added.
  expect(left.map((code) => find(others, code).length)).toEqual([0, 1, 0, 1]);
  expect(database["okovi::FDS"]).toHaveLength(48);
  const first = text();
  read();
  expect(text()).toBe(first);
});

test("handles without a known code have no row", () => {
  const rows = open({}).read()["okovi::Ostali"];
  const handles = rows.filter(({ Kategorija }) => Kategorija === "Ručkice");
  // Keeps the next check from passing on an empty list.
  expect(handles.length).toBeGreaterThan(0);
  expect(handles.filter(({ Šifra }) => Šifra === "")).toEqual([]);
  expect(find(rows, "10007655320")[0]).toMatchObject({ "Cijena EUR": "1.2875" });
});

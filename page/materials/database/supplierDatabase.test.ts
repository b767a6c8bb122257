/*
 * Runs the supplier database and the cell check against small built-in tables and a store kept in
 * memory. `createStore` holds the texts, counts writes, can refuse them and collects what was set
 * aside or mirrored. Each `start` builds a new database over the same texts, like a page restart:
 * what was saved before must be found again, while the memory of merged seeds begins empty.
 */
import { expect, test } from "vitest";
import { cellRefusal } from "./cellRefusal";
import { createSupplierDatabase, deletedRowsKey, supplierDatabaseKey } from "./supplierDatabase";
import type { SupplierRow } from "./supplierRow";
import type { SupplierSeed } from "./supplierSeed";

const seed = (group: string, ...rows: SupplierRow[]): SupplierSeed => ({ group, rows: () => rows });
const board: SupplierRow = {
  Šifra: "Ploča 18",
  Dekor: "F121 FS15",
  "Debljina mm": "18",
  Jedinica: "m²",
  "Cijena EUR": "18.40",
};
/**
 * `appendOnly` keeps the first seed due at every load; the second is merged once per database
 * object, so it refills a saved table only after a restart.
 */
const seeds = [
  { ...seed("okovi::Ostali", { Šifra: "VT-OGLEDALO", "Cijena EUR": "60" }), appendOnly: true },
  seed("iverali::Conty", board),
];

function createStore(texts: Record<string, string> = {}) {
  const store = {
    texts,
    full: false,
    writes: 0,
    aside: [] as string[],
    sent: [] as string[],
    get: (key: string) => texts[key] ?? null,
    // Reads `store.full` at the time of the call, so a test can fill or free the store after
    // `start` has copied these functions.
    set(key: string, text: string) {
      if (store.full) throw new Error("Nema mjesta.");
      store.writes += 1;
      texts[key] = text;
    },
    setAside: (_key: string, text: string) => void store.aside.push(text),
    mirror: (text: string) => void store.sent.push(text),
    /** The page starts again over the same store. */
    start: (more: { hostText?: string } = {}) =>
      createSupplierDatabase({ ...store, ...more }, seeds),
  };
  return store;
}

test("the first read stores all built-in rows in one write, with their sheet sizes", () => {
  const store = createStore();
  const database = store.start();
  expect(database.read()["iverali::Conty"][0]).toMatchObject({
    "Cijena EUR": "18.40",
    "Dužina mm": "2800",
    "Širina mm": "2070",
  });
  // The same object, not just an equal one: a read of unchanged text must not build the rows
  // again.
  expect(database.read()).toBe(database.read());
  expect(store.writes).toBe(1);
  expect(JSON.parse(store.sent[0])).toEqual(database.read());
});

test("a price that the user typed survives seeds and restarts, an emptied one is filled again", () => {
  const store = createStore();
  const save = (price: string) =>
    store
      .start()
      .saveGroup("iverali::Conty", [{ ...board, Šifra: " ploča 18 ", "Cijena EUR": price }]);
  // The code differs from the built-in one in case and outer spaces, yet both must meet in one
  // row.
  save("5,43");
  expect(
    store
      .start()
      .read()
      ["iverali::Conty"].map((row) => row["Cijena EUR"]),
  ).toEqual(["5,43"]);
  // Zero is a price of its own; only an empty cell is filled again with 18.40.
  save("0");
  expect(store.start().read()["iverali::Conty"][0]["Cijena EUR"]).toBe("0");
  save("");
  expect(store.start().read()["iverali::Conty"][0]["Cijena EUR"]).toBe("18.40");
});

test("a built-in row fills none of the user's row for another thickness under its code", () => {
  const store = createStore();
  const thicker = { Šifra: "Ploča 18", "Debljina mm": "25" };
  store.start().saveGroup("iverali::Conty", [board, thicker]);
  // Compares the whole row, so neither price, decor nor sheet size may come in from the 18 mm
  // board.
  expect(store.start().read()["iverali::Conty"][1]).toEqual(thicker);
});

test("a built-in row that the user deleted stays away until a row with its code is saved", () => {
  const store = createStore();
  const database = store.start();
  for (const group of ["okovi::Ostali", "iverali::Conty"]) database.saveGroup(group, []);
  expect(JSON.parse(store.texts[deletedRowsKey])["okovi::Ostali"]).toEqual(["VT-OGLEDALO"]);
  expect(store.start().read()).toEqual({ "okovi::Ostali": [], "iverali::Conty": [] });

  // Lower case still matches the deleted code, so it leaves the list, and the built-in row adds no
  // second row beside this one.
  store.start().saveGroup("okovi::Ostali", [{ Šifra: "vt-ogledalo", "Cijena EUR": "" }]);
  expect(JSON.parse(store.texts[deletedRowsKey])["okovi::Ostali"]).toEqual([]);
  expect(store.start().read()["okovi::Ostali"]).toHaveLength(1);
});

test.each([undefined, "{damaged", "[]", "null"])(
  "without a readable text (%s) the prices come from the host's file",
  (text) => {
    const store = createStore(text === undefined ? {} : { [supplierDatabaseKey]: text });
    const hostText = JSON.stringify({ "iverali::Elgrad": [{ Šifra: "A", "Cijena EUR": "7" }] });
    const rows = store.start({ hostText }).read();
    expect(rows["iverali::Elgrad"]).toEqual([{ Šifra: "A", "Cijena EUR": "7" }]);
    expect(rows["okovi::Ostali"]).toHaveLength(1);
    expect(store.aside).toEqual(text === undefined ? [] : [text]);
    expect(JSON.parse(store.sent[0])["iverali::Elgrad"]).toHaveLength(1);
  },
);

test("a refused write keeps the rows in use, sizes included, and is tried again", () => {
  const store = createStore();
  store.full = true;
  const database = store.start();
  // The second read loads anew, as the store still holds nothing. Seeds count as merged only after
  // a successful write, so the sizes must appear again.
  for (const _ of [1, 2]) expect(database.read()["iverali::Conty"][0]["Dužina mm"]).toBe("2800");
  expect(() => database.saveGroup("iverali::Conty", [])).toThrow("Nema mjesta.");
  store.full = false;
  database.read();
  // One row again: the refused deletion left no trace in the list of deleted rows.
  expect(JSON.parse(store.texts[supplierDatabaseKey])["iverali::Conty"]).toHaveLength(1);
});

test("a table takes 20,000 rows, and an older one that has more can still be edited", () => {
  const rows = (count: number) =>
    Array.from({ length: count }, (_, place) => ({ Šifra: `${place}` }));
  const database = createStore().start();
  expect(() => database.saveGroup("okovi::Blum", rows(20_001))).toThrow(
    "Tablica može imati najviše 20.000 redaka, a imala bi ih 20.001.",
  );
  database.saveGroup("okovi::Blum", rows(20_000));

  const older = createStore({
    [supplierDatabaseKey]: JSON.stringify({ "okovi::Blum": rows(20_002) }),
  });
  // The limit is the larger of 20,000 and the stored count, here 20,002, so a table over the limit
  // may shrink but not grow.
  older.start().saveGroup("okovi::Blum", rows(20_001));
  expect(older.start().read()["okovi::Blum"]).toHaveLength(20_001);
});

test.each([
  ["okovi::Blum", "Šifra", "0917.5h3100", "Tablica već ima šifru „0917.5h3100”."],
  ["okovi::Eurolam", "Šifra", "09175h3100", ""],
  ["iverali::Conty", "Šifra", " 09175H3100 ", "Tablica već ima šifru „09175H3100”."],
  ["iverali::Conty", "Naziv", "09175H3100", ""],
  ["okovi::Blum", "Cijena EUR", "1.234,50 €", ""],
  ["okovi::Blum", "Cijena EUR", "na upit", "Upiši cijenu od 0 € naviše."],
  ["okovi::Blum", "Cijena EUR", "-1", "Upiši cijenu od 0 € naviše."],
  ["okovi::Blum", "Cijena EUR", "", ""],
])("%s, %s: a typed %j is refused with %j", (group, column, text, refusal) => {
  const row = { [column]: text };
  // The cases show that the first group ignores dots and case, while the second tells case apart.
  // The message quotes the typed text without its outer spaces.
  expect(cellRefusal(row, column, [{ Šifra: "09175H3100" }, row], group)).toBe(refusal);
});

test.each([
  ["18", true],
  ["", true],
  ["8 mm", false],
])("beside a board of 18 mm, its code is taken for one of %j: %s", (thickness, isTaken) => {
  const row = { Šifra: "W960", "Debljina mm": thickness };
  // "18,0" and "18" are one thickness, and an empty one is no other thickness, so both clash; 8 mm
  // is another article.
  const rows = [{ Šifra: "W960", "Debljina mm": "18,0" }, row];
  expect(cellRefusal(row, "Šifra", rows, "iverali::Elgrad") !== "").toBe(isTaken);
});

test("damaged groups and rows do no harm, other groups stay untouched", () => {
  // The "x" in place of a list becomes an empty group that the seed fills; null and 3 are dropped,
  // the number 12 turns into text and the null cell goes.
  const stored = { "okovi::Ostali": "x", "iverali::Moj": [null, 3, { Šifra: 12, id: null }] };
  const store = createStore({ [supplierDatabaseKey]: JSON.stringify(stored) });
  const rows = store.start().read();
  expect(rows["okovi::Ostali"]).toHaveLength(1);
  expect(rows["iverali::Moj"]).toEqual([{ Šifra: "12" }]);
});

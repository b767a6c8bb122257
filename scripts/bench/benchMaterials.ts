/*
 * Times the work on supplier price lists with made-up rows: reading the database, pricing decors
 * and hardware, looking up boards and tapes, and importing a workbook. One database over an
 * in-memory Map serves all steps, so no disk is involved. The order matters: the first read must
 * come before the others, and the import comes last because it saves into a group that the earlier
 * steps read.
 */
import { priceHardware } from "../../page/hardware/prices/priceHardware";
import { importSupplierRows } from "../../page/materials/database/importSupplierRows";
import { createSupplierDatabase } from "../../page/materials/database/supplierDatabase";
import { type SupplierRow, supplierColumns } from "../../page/materials/database/supplierRow";
import {
  readSupplierWorkbook,
  writeSupplierWorkbook,
} from "../../page/materials/database/supplierWorkbook";
import { attachDecorPrices, listBoardDecors } from "../../page/materials/decors/decorLibrary";
import { lookupContyBoardPrice, lookupContyEdgeTape } from "../../page/materials/supplierPrices";

/**
 * Four places in a row share a decor: 0 to 3 give "100 FS01", 4 to 7 give "101 FS01".
 */
const decorOf = (place: number) => `${100 + Math.floor(place / 4)} FS01`;
/**
 * In each group of four the first row is an 18 mm board and the other three are tapes of 1, 2 and
 * 3 mm. Place 4 is a board of 101 FS01 for 18.04, place 5 its 1 mm tape for 18.05.
 */
const boards = (count: number, maker: string): SupplierRow[] =>
  Array.from({ length: count }, (_, place) => ({
    Šifra: `${place % 4 ? "ABS " : ""}${maker} ${decorOf(place)} | ${place % 4 || 18} mm`,
    Naziv: `${maker} dekorativna iverica ${decorOf(place)} – 18 mm`,
    Proizvođač: maker,
    Dekor: decorOf(place),
    "Debljina mm": String(place % 4 || 18),
    "Dužina mm": place % 4 ? "" : "2800",
    "Širina mm": place % 4 ? "23" : "2070",
    "Smjer goda": "",
    Jedinica: place % 4 ? "m" : "m²",
    "Cijena EUR": (18 + place / 100).toFixed(2),
    Napomena: `Conty MPC 04/2026, str. 12. Šifra dekora: ${decorOf(place)}. Oznaka retka uključuje izvedbu. Format prema cjeniku: 2800x2070 mm`,
  }));
const hardware = Array.from({ length: 900 }, (_, place) => ({
  Šifra: `1000${place}`,
  Naziv: `Okov ${place}`,
  "Cijena EUR": "5",
  Napomena: "MPC s PDV-om, provjera 2026-10-14. Webshop jedinica: kom.",
}));

/**
 * The callback must be synchronous: a promise would not be awaited, and its work would be missing
 * from the time.
 */
function measure(name: string, run: () => void) {
  const start = performance.now();
  run();
  console.log(`${name.padEnd(50)}${(performance.now() - start).toFixed(1).padStart(8)} ms`);
}

/** How long a workshop with full price lists waits: about 3,100 supplier rows and 1,300 decors. */
export function benchMaterials(): void {
  const texts = new Map<string, string>();
  const database = createSupplierDatabase(
    { get: (key) => texts.get(key) ?? null, set: (key, text) => void texts.set(key, text) },
    [
      { group: "okovi::Ostali", rows: () => hardware },
      { group: "iverali::Conty", rows: () => conty },
      { group: "iverali::Iverpan", rows: () => iverpan },
    ],
  );
  // The rows functions above refer to these two constants, so they may not be called before both
  // are set.
  const conty = boards(1300, "Falco");
  const iverpan = boards(927, "Kaindl");

  measure("first read with all built-in rows", () => database.read());
  measure("1,000 further reads", () => {
    for (let i = 0; i < 1000; i += 1) database.read();
  });
  // Repeats the library until there are 1,323 entries. Their decors run from 100 to 430, while the
  // Iverpan rows end at 331, so prices are also sought for decors without a row.
  const library = listBoardDecors();
  const full = Array.from({ length: 1323 }, (_, place) => ({
    ...library[place % library.length],
    code: `IVERPAN · ${decorOf(place)}`,
    supplier: "Iverpan",
    thicknesses: ["18"],
  }));
  measure("decor library with prices", () =>
    attachDecorPrices(full, database.read()["iverali::Iverpan"]),
  );
  const kinds = [
    { supplier: "Forest Agram", name: "Okov", catalogConfirmed: true },
    { supplier: "Iverpan", name: "BLUM AVENTOS HK top par spremnika energije" },
    { supplier: "Nije odabran", name: "SPAX 4 × 20 za podložne pločice", priceUnit: "c" },
  ];
  // Reads the database anew at each call, so that cost is part of every price that asks for rows.
  const rowsOf = (group: string) => database.read()[group] ?? [];
  measure("2,000 hardware prices, 15 boards, 40 tapes", () => {
    for (let i = 0; i < 2000; i += 1) {
      const kind = kinds[i % kinds.length];
      // Matches the codes of the hardware rows, "10000" to "1000899", which are not padded. The
      // other two kinds carry no code and leave just their name to go by.
      const code = kind.catalogConfirmed ? `1000${i % 900}` : "";
      priceHardware({ ...kind, code, qty: 4, unit: "kom" }, rowsOf);
    }
    for (let i = 0; i < 40; i += 1) {
      const rows = database.read()["iverali::Conty"];
      if (i < 15) lookupContyBoardPrice(`${decorOf(i * 4)} 18 mm`, rows);
      lookupContyEdgeTape(`${decorOf(i * 4)} 18 mm`, "ABS 1", rows);
    }
  });
  const columns = supplierColumns.iverali;
  // Written outside the measurement. The first 1,300 of these rows equal the built-in ones, so the
  // import meets known rows as well as 3,700 further ones.
  const workbook = writeSupplierWorkbook(boards(5000, "Falco"), columns);
  measure("import of 5,000 rows", () => {
    const sheet = readSupplierWorkbook(workbook);
    database.saveGroup("iverali::Conty", importSupplierRows(conty, sheet, columns).rows);
  });
}

/*
 * Checks which articles a table base needs and how their prices are read from supplier rows. The
 * cases go through one helper that changes a grey BOR base of 600 and supplies two price rows. The
 * last test covers the rows in which the workshop enters prices.
 */
import { expect, test } from "vitest";
import {
  blazicTableLegSets,
  metalBaseCostEntries,
  metalBaseSupplierRows,
  type TableBaseFields,
} from "./metalTableBases";

const base = { type: "tableBase", baseFamily: "bor", baseColor: "grey", depth: 600 };

/**
 * The first code is lower case with spaces around it, so a match shows that the lookup ignores
 * both.
 */
function entries(change: Partial<TableBaseFields>, price = "12,50", Jedinica = "par") {
  const rows = [
    { Šifra: " nobor600str ", Jedinica, "Cijena EUR": price },
    { Šifra: "VEZMI140STR", Jedinica: "par", "Cijena EUR": "30" },
  ];
  return metalBaseCostEntries({ ...base, ...change }, blazicTableLegSets, rows);
}

test("a base is a pair of legs and a pair of connectors", () => {
  expect(entries({})).toMatchObject([
    { key: "metalBase:Blažič:NOBOR600STR", label: "Par nogu BOR 600 siva", unitPrice: 12.5 },
    { key: "metalBase:Blažič:VEZMI140STR", label: "Par veznika MIHA 1400", unitPrice: 30 },
  ]);
  // A negative price, an empty one and a row sold by "kom" instead of "par" must each leave the
  // price unknown, not 0.
  for (const [price, unit] of [["-3"], [""], ["12", "kom"]]) {
    expect(entries({}, price, unit)[0].unitPrice).toBeNull();
  }
});

// A "VT-" code still identifies the entry in its key, but it is withheld as supplier code and no
// price is looked up.
test("nobody can order by the program's own codes", () => {
  expect(entries({ baseColor: "black" })[0]).toMatchObject({
    key: "metalBase:Blažič:VT-BLAZIC-BOR600-BLACK",
    supplierCode: "",
    unitPrice: null,
  });
});

// Without a code the key falls back to the set's id and the length, and the label takes LEA from
// the set's default connector code.
test("a connector that is not made keeps its family's name", () => {
  expect(entries({ baseFamily: "lea", connectorNominal: 2600 })[1]).toMatchObject({
    key: "metalBase:Blažič:lea600:connectors:2600",
    label: "Par veznika LEA 2600",
  });
});

test("a round base is one article, whose grey code is not known", () => {
  const round = (change: Partial<TableBaseFields>) =>
    entries({ baseFamily: undefined, baseColor: undefined, ...change }).map(
      ({ label, supplierCode, qty, unit }) => [label, supplierCode, qty, unit],
    );
  // Clearing `baseFamily` selects the round base; a missing colour counts as black.
  expect(round({ pedestalDiameter: 300 })).toEqual([["Blažič MAX Ø300", "SMAX300C", 1, "kom"]]);
  expect(round({ pedestalDiameter: 400, baseColor: "grey" })).toEqual([
    ["Blažič MAX Ø400 siva", "", 1, "kom"],
  ]);
  expect(entries({ type: "cabinet" })).toEqual([]);
});

// A code shared by several sets is listed once, under the first name it was added with.
test("each code has one row to enter its price", () => {
  const rows = metalBaseSupplierRows(blazicTableLegSets);
  expect(rows).toHaveLength(32);
  expect(rows.filter(({ Šifra }) => Šifra.startsWith("VT-"))).toEqual([]);
  expect(rows[2]).toMatchObject({ Šifra: "VEZMI80STR", Naziv: "Par veznika MIHA 800" });
});

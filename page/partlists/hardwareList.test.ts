/*
 * Checks the order list in two forms: as the text from writeHardwareList, read back into rows
 * keyed by column title, and as the lines that collectProjectHardware and orderedHardware return
 * before any text is made. Hand-made lines test how numbers, units and quotes are written, while
 * sample elements test which articles are bought and in what quantity. One test also holds the
 * amounts of the list against those of the cost report.
 */
import { expect, test } from "vitest";
import { sampleCabinet } from "../../scripts/gallery/sampleItems";
import { newElement } from "../../tests/samples/newElement";
import { contextOf } from "../../tests/samples/sampleUnits";
import type { HardwareLine } from "../elements/partListRecords";
import { sumCostShares } from "./costs/costEntries";
import { hardwareCosts } from "./costs/elementCosts";
import { collectProjectHardware, writeHardwareList } from "./hardwareList";
import { orderedHardware } from "./orderedHardware";

/** Rows by the names of their columns. */
function readList(text: string): Record<string, string>[] {
  expect(text.startsWith('\uFEFF"Dobavljač";')).toBe(true);
  // Drops the byte order mark, then the outer quotes of a row, and splits at the quoted
  // semicolons. Doubled quotes inside a value stay doubled, so expected values must be written
  // that way too.
  const [columns, ...rows] = text
    .slice(1)
    .split("\r\n")
    .map((row) => row.slice(1, -1).split('";"'));
  return rows.map((row) => Object.fromEntries(columns.map((name, index) => [name, row[index]])));
}

const line: HardwareLine = { supplier: "", code: "", name: "Vijak", qty: 1, unit: "kom" };
const listOf = (...hardware: Partial<HardwareLine>[]) =>
  readList(
    writeHardwareList([{ code: "", hardware: hardware.map((own) => ({ ...line, ...own })) }]),
  );

// For the first case, 40 * 3.01 per hundred gives 120.4 cents, rounded to 1.20 and written "1,2".
// The three lengths must also merge into a single row, as toMatchObject compares the array's
// length.
for (const [what, hardware, row] of [
  [
    "pieces priced per hundred are ordered by the piece",
    [{ qty: 40, unitPrice: 3.01, priceUnit: "c" }],
    { "Iznos utroška (€)": "1,2", "Za narudžbu": "40", "Prodajna JM": "kom" },
  ],
  [
    "summed lengths are rounded",
    [0.576, 0.576, 0.576].map((qty) => ({ qty, unit: "m" })),
    { Količina: "1,728", "Za narudžbu": "1,728", "Jedinična MPC (€)": "", "Iznos utroška (€)": "" },
  ],
  ["quotes are doubled", [{ name: 'Vijak 1/2"' }], { "Naziv artikla": 'Vijak 1/2""' }],
] as const)
  test(`order list: ${what}`, () => {
    expect(listOf(...hardware)).toMatchObject([row]);
  });

test("the order list holds the handles, and every article at the cost report's price", () => {
  const unit = sampleCabinet("D3L", { handleModel: "reling" });
  const rows = readList(writeHardwareList(collectProjectHardware(contextOf(unit))));
  expect(rows).toContainEqual(
    expect.objectContaining({ "Šifra dobavljača": "10007650836", Količina: "3", JM: "kom" }),
  );
  const report = sumCostShares(hardwareCosts(orderedHardware(unit, contextOf(unit))));
  // Sorted, because the two sides may come in different orders. A row without a price reads as
  // Number("") = 0, which equals the report's fallback of 0.
  const amounts = (entries: [string, number][]) =>
    entries.map(([name, amount]) => `${name} ${amount.toFixed(2)}`).sort();
  expect(
    amounts(
      rows.map((row) => [row["Naziv artikla"], Number(row["Iznos utroška (€)"].replace(",", "."))]),
    ),
  ).toEqual(amounts(report.map(({ label, qty, unitPrice }) => [label, qty * (unitPrice ?? 0)])));
});

test("sliding doors without a place are named with the reason, and nothing is ordered for them", () => {
  const doors = { id: "1", type: "slidingDoors", name: "Vrata", slidingError: "Razlog." } as const;
  // A quantity of 0 alone would be filtered out of the project's hardware; the line stays because
  // it is marked as impossible.
  expect(readList(writeHardwareList(collectProjectHardware(contextOf(doors))))).toMatchObject([
    { "Naziv artikla": "Nedostaje element „Vrata”. Razlog.", Količina: "0", "Za narudžbu": "0" },
  ]);
});

test("a metal table base is ordered as legs and connectors", () => {
  const base = { id: "1", type: "tableBase", baseFamily: "miha", depth: 800 } as const;
  const [list, ...others] = collectProjectHardware(contextOf(base));
  expect(others).toEqual([]);
  expect(list.code).toBe("Metalno postolje");
  // Eight characters are enough to tell the two articles apart without fixing their full names.
  expect(list.hardware.map(({ name, qty, unit }) => [name.slice(0, 8), qty, unit])).toEqual([
    ["Par nogu", 1, "par"],
    ["Par vezn", 1, "par"],
  ]);
});

const led = { face: "y-", axis: "x" };
test.each([
  ["basket_corpus-240", {}, ["1 Košara 240"]],
  ["blazicMax400", {}, ["1 Blažič MAX Ø400"]],
  // The third board doesn't exist.
  [
    "doorcab",
    { ledPlacements: ["bocna-stranica-1-1", "pod-1", "x"].map((partKey) => ({ ...led, partKey })) },
    ["2 LED rasvjeta"],
  ],
  ["doorcab", { ledSide: "both" }, ["2 LED rasvjeta u boku elementa"]],
  ["upper1", { ledSide: "left" }, ["1 LED rasvjeta u boku elementa"]],
])("%s with %j is on the order list", (kind, fields, expected) => {
  const { item, context } = newElement(kind, fields);
  const lines = orderedHardware(item, context).map(({ qty, name }) => `${qty} ${name}`);
  // The pattern leaves out the element's other fittings, and toEqual then fails on an extra or
  // doubled light as well as on a lacking one.
  expect(lines.filter((line) => /Košara|MAX|LED/.test(line))).toEqual(expected);
});

/*
 * Checks a default table's connectors: their counts, their matching holes in both boards, and the
 * refusal of screws in the top.
 */
import { expect, test } from "vitest";
import { chipboardTableGeometry } from "../../elements/families/table/chipboardTableGeometry";
import { tableJoineryHoles } from "./tableJoineryHoles";

// Legs 550 deep with 1104 between them, under a top whose underside is at 725; the rail is 100 high.
const table = chipboardTableGeometry({ id: "1", type: "chipboardTable" });

// The rail is 100 high, so each leg gets one screw and one biscuit. The screw lies 25 above the
// rail's lower edge, 725 - 100 + 25 = 650. Legs take four dowels each, and the 1104 rail takes
// seven.
test("every connector of a table has a hole in both boards", () => {
  const { holes, counts } = tableJoineryHoles(table);
  expect(counts).toEqual({
    "noga–veznik:screw": 2,
    "noga–veznik:biscuit": 2,
    "ploča–noga:dowel": 8,
    "ploča–veznik:dowel": 7,
  });
  const screw = { kind: "screw", x: -552, y: 650, z: 241 };
  expect(holes.slice(0, 2)).toEqual([
    { part: "Desna noga", ...screw, normal: { x: 1, y: 0, z: 0 } },
    { part: "Zadnji veznik", ...screw, normal: { x: -1, y: 0, z: 0 } },
  ]);
  const inTop = holes.filter(({ part, x }) => part === "Ploča stola" && x === 561);
  expect(inTop.map(({ z }) => z)).toEqual([-230, -60, 110, 280]);
});

test("a top is never screwed on", () => {
  expect(() => tableJoineryHoles(table, "standard", "standard")).toThrow(
    "Gornja ploča: samo tipl ili tipl/ekscentar",
  );
});

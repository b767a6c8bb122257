/*
 * Checks which caster stands at each of a unit's four positions, and how it is drawn. `castersOf`
 * resolves positions 0 to 3 for a height and optional rows; the drawing tests pass such a result
 * on to `casterNodes`.
 */
import { expect, test } from "vitest";
import { casterNodes, pedestalCasterNodes, resolveCasterSpec } from "./casters";
import type { SupportSelection } from "./supports";

type Rows = SupportSelection["rows"];

function castersOf(height: number, rows?: Rows, mode: SupportSelection["mode"] = "casters") {
  const item = rows && { supportSelection: { mode, rows, previousHeight: 0 } };
  return [0, 1, 2, 3].map((position) => resolveCasterSpec(item ?? {}, position, height));
}

const [braked, free] = ["10002305230", "10002305220"];

// Rows fill the positions in turn: six of A take all four and leave none for B, while one A and
// one B leave positions 2 and 3 to the default pair. A height of 70 has no such pair, so its codes
// are empty.
for (const [height, rows, codes] of [
  [65, undefined, [braked, free, braked, free]],
  [70, undefined, ["", "", "", ""]],
  // in the order of the rows; what is left open stands on the pair for its height
  [
    65,
    [
      { code: "A", qty: 2 },
      { code: "B", qty: 2 },
    ],
    ["A", "A", "B", "B"],
  ],
  [
    65,
    [
      { code: "A", qty: 6 },
      { code: "B", qty: 1 },
    ],
    ["A", "A", "A", "A"],
  ],
  [
    65,
    [
      { code: "A", qty: 1 },
      { code: "B", qty: 1 },
    ],
    ["A", "B", braked, free],
  ],
] as [number, Rows | undefined, string[]][]) {
  test(`casters at ${height} mm for ${JSON.stringify(rows)}`, () => {
    expect(castersOf(height, rows).map(({ code }) => code)).toEqual(codes);
  });
}

test("a pedestal stands on four casters, those with a brake in front", () => {
  const casters = pedestalCasterNodes({}, 400, 500, 65);
  // The number of nodes serves as the mark of a brake, which works only while a caster without one
  // has a different number.
  const braked = casterNodes(resolveCasterSpec({}, 0, 65)).length;
  expect(casters.map(({ at, children }) => [at?.x, at?.z, children.length === braked])).toEqual([
    [-155, -195, true],
    [-155, 195, false],
    [155, -195, true],
    [155, 195, false],
  ]);
});

test("chosen legs say nothing about casters", () => {
  expect(castersOf(65, [{ code: "A", qty: 4 }], "legs")[0].code).toBe(braked);
});

test("a caster looks like its article, else like one of its height", () => {
  expect(castersOf(64, [{ code: "10002305201", qty: 4 }])[3]).toEqual({
    code: "10002305201",
    height: 64,
    diameter: 50,
    plate: [43, 43],
    brake: false,
    white: true,
  });
  // Without a code the height alone decides the wheel, even at 70, where no default article
  // exists.
  expect([45, 70, 80, 40].map((height) => castersOf(height)[0].diameter)).toEqual([37, 50, 50, 40]);
});

test("a caster reaches from the floor to its plate, whatever its wheel", () => {
  for (const height of [45, 65]) {
    const nodes = casterNodes(castersOf(height)[0]);
    const boxes = nodes.filter((node) => node.type === "box");
    // `centre` is a box's middle, so half its height is added to find its top.
    expect(Math.max(...boxes.map(({ centre, size }) => centre.y + size.y / 2))).toBe(height);
  }
});

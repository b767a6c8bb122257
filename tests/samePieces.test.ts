/*
 * Lays out one small kitchen and checks that every output made from it lists the same pieces. The
 * placements on the sheets serve as the reference; the saw file and both workbooks are read back
 * as text or cells and brought to the same sorted form. The cost report is compared by its metres
 * of edge tape instead.
 */
import { expect, test } from "vitest";
import type { ElementContext } from "../page/elements/elementFamily";
import { familyOf } from "../page/elements/families";
import { collectJobCosts } from "../page/partlists/costs/costReport";
import { sawImportProbe } from "../page/production/saw/exports/sawImportProbe";
import { buildSawInterchange } from "../page/production/saw/sawInterchange";
import { sampleCabinet } from "../scripts/gallery/sampleItems";
import { layOutProject } from "./samples/layOutProject";
import { sampleRoom, unitAt } from "./samples/sampleKitchen";

/** Part name and sizes of single pieces, sorted; a piece may lie turned on its sheet. */
const sorted = (pieces: readonly [name: string, a: number, b: number, qty?: number][]) =>
  pieces
    .flatMap(([name, a, b, qty = 1]) =>
      Array<string>(qty).fill(`${name} ${Math.max(a, b)} × ${Math.min(a, b)}`),
    )
    .sort();

// Sorting expands quantities and puts the longer side first, so a row of two doors 298 × 716
// equals two placements of 716 × 298.
test("cutting plan, saw file, both workbooks and cost report hold the same pieces", async () => {
  const fronts = { frontMaterial: "U702 ST9" };
  const project = sampleRoom([
    // Doors of 298.5 mm: sizes with fractions become whole once, for everybody.
    unitAt("doors", 500, { width: 605, doorCount: 2, ...fronts }),
    sampleCabinet("D3L", { id: "drawers", x: 1200, z: -350, ...fronts }),
    sampleCabinet("UPPER_1", { id: "upper", x: 500, z: -200, shelfType: "glass", ...fronts }),
  ]);
  const context: ElementContext = {
    project,
    optimizerTrim: 10,
    familyOf,
    // No grain is locked, so the optimiser may turn pieces.
    isGrainLocked: () => false,
  };
  const { groups, placements, readWorkbook } = await layOutProject(context);
  const plan = sorted(placements.map(({ partName, w, h }) => [partName!, w, h]));
  // A fixed count keeps the comparisons below from passing on empty lists.
  expect(plan).toHaveLength(9 + 15 + 6);
  expect(plan).toContain("Vrata 716 × 298");

  const saw = sawImportProbe.write(buildSawInterchange(groups), { profile: "CAD4" }).text;
  const panels = saw.split(/\r?\n/).filter((row) => row.startsWith("PNL2,"));
  expect(
    sorted(
      panels.map((panel) => {
        // The name field holds more than the part's name, which follows the " · "; the sizes are
        // the fourth and fifth fields and the quantity the sixth.
        const [, name, , first, second, qty] = panel.split(",");
        return [name.split(" · ")[1], Number(first), Number(second), Number(qty)];
      }),
    ),
  ).toEqual(plan);

  const order = readWorkbook("PW");
  expect(sorted(order.map(({ G, I, J, H }) => [`${G}`, +I, +J, +H]))).toEqual(plan);
  const list = readWorkbook("EXCEL");
  expect(sorted(list.map(({ E, G, H, F }) => [`${E}`, +G, +H, +F]))).toEqual(plan);

  // The report has no pieces of its own, but it pays for the tape on each of their edges.
  const taped = order.reduce((sum, { H, I, J, L, M, N, O }) => {
    // L and M mark tape on the edges of length I, N and O on those of length J. Two pieces of 716
    // × 298 taped all round need 2 × (1432 + 596) / 1000 = 4.056 m.
    const along = [L, M].filter(Boolean).length * +I;
    const across = [N, O].filter(Boolean).length * +J;
    return sum + (+H * (along + across)) / 1000;
  }, 0);
  const { entries } = collectJobCosts(groups, context);
  const banded = entries.filter(({ key }) => key.startsWith("edgeService:"));
  // Lengths are added up in a different order on each side, so tiny rounding differences are
  // allowed.
  expect(banded.reduce((sum, { qty }) => sum + qty, 0)).toBeCloseTo(taped, 6);
});

/*
 * Takes a small kitchen with oak fronts from its part lists through cutting to a saw program, once
 * for each grain direction. The solver runs directly in the test.
 */
import { expect, test } from "vitest";
import { sampleCabinet } from "../../scripts/gallery/sampleItems";
import { contextOf } from "../../tests/samples/sampleUnits";
import { isWoodMaterial } from "../materials/isWoodMaterial";
import { collectProjectPartLists } from "../partlists/elementPartList";
import { buildOptimizerGroups } from "./cutting/buildOptimizerGroups";
import { type CuttingStrategy, optimizeCutting } from "./cutting/optimizeCutting";
import { writeHomagSaw } from "./saw/exports/homagSaw";
import { buildSawInterchange } from "./saw/sawInterchange";
import { solveCutting } from "./solver/solveCutting";

const models = ["D3L", "SINK", "D2D", "LOWER_CORNER_90", "UPPER_2", "UPPER_FLAP", "HIGH_OVEN"];
const solver = {
  solve: (_type: string, instance: string, parameters: string) =>
    solveCutting(instance, parameters),
};

for (const frontGrain of ["vertical", "horizontal"] as const) {
  test(`oak fronts with a ${frontGrain} grain keep it, and the simpler cutting gives a saw program`, async () => {
    const items = models.map((id) =>
      sampleCabinet(id, { id, frontMaterial: "H1145 ST10", frontGrain }),
    );
    const lists = collectProjectPartLists(contextOf(...items));
    const oak = buildOptimizerGroups(lists, isWoodMaterial).filter(({ material }) =>
      material.startsWith("H1145"),
    );
    const fronts = lists.flatMap(({ parts }) => parts).filter(({ group }) => group === "Fronte");
    // Lists one length for each piece, so a quantity of 3 gives three entries. A front 597 wide
    // and 720 high counts as 720 with a vertical grain and as 597 with a horizontal one.
    const alongGrain = fronts.flatMap(({ qty, w, h }) =>
      Array(qty).fill(Math.floor(frontGrain === "vertical" ? h : w)),
    );
    const layOut = (strategy: CuttingStrategy) =>
      optimizeCutting(oak, async () => solver, { timeLimit: 1, strategy });

    const [{ result }] = await layOut("auto");
    // A placement's `w` must equal the piece's length along the grain. A turned, missing or extra
    // piece would make the lists differ. Both are sorted as text, which is enough to compare them.
    const alongSheet = result.sheets.flatMap(({ placements }) => placements).map(({ w }) => w);
    expect(alongSheet.sort()).toEqual(alongGrain.sort());
    expect(writeHomagSaw(buildSawInterchange(await layOut("simple"))).patterns).toBeGreaterThan(0);
  });
}

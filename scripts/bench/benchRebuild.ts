import type { CabinetItem, ProjectItem } from "../../page/shell/projectRecord";
import { sampleCabinet } from "../gallery/sampleItems";

/**
 * How long the 3D models of a large project take after each change. Model files are left out: every
 * load waits for ever.
 */

Object.assign(globalThis, {
  document: {
    getElementById: () => null,
    createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
  },
  fetch: () => new Promise(() => {}),
});
/**
 * Loaded dynamically, because static imports would run before the globals above are set.
 */
const { elementFamilies } = await import("../../page/elements/families");
const { rebuildScene } = await import("../../page/elements/view/rebuildScene");
const { workspace } = await import("../../page/shell/view/workspaceState");

const models = elementFamilies.flatMap(({ models = [] }) => models);
/**
 * Whatever the pattern doesn't name counts as kitchen. ORMARIC models are in none of the three
 * lists.
 */
const kitchen = models.filter((model) => !/^(WARDROBE|KOMODA|KUPAONSKA|ORMARIC)/.test(model));
const wardrobes = models.filter((model) => model.startsWith("WARDROBE"));
const chests = models.filter((model) => /^(KOMODA|KUPAONSKA)/.test(model));

function row(count: number, from: readonly string[], z: number): CabinetItem[] {
  // Without models, place % 0 would be NaN and the model undefined.
  if (from.length === 0) return [];
  return Array.from({ length: count }, (_, place) => {
    const model = from[place % from.length];
    return sampleCabinet(model, { id: `${model}-${z}-${place}`, x: place * 900, z });
  });
}

function project(times: number): ProjectItem[] {
  // Each round fills three lines, 3,000 apart, and the next round starts 9,000 further on. The
  // position in the id keeps ids of different lines apart.
  const units = Array.from({ length: times }, (_, place) => [
    ...row(40, kitchen, place * 9000),
    ...row(15, wardrobes, place * 9000 + 3000),
    ...row(5, chests, place * 9000 + 6000),
  ]);
  const runs: ProjectItem[] = [
    { id: "top", type: "worktop", thickness: 38, autoLayout: true },
    { id: "plinth", type: "plinth", height: 95, depth: 18, width: 0, autoLayout: true },
    { id: "bottom", type: "doubleBottom", thickness: 18, autoLayout: true, segments: [] },
  ];
  // Leaves out runs whose type has no element family.
  const known = new Set(elementFamilies.map(({ type }) => type));
  return [...units.flat(), ...runs.filter(({ type }) => known.has(type))];
}

for (const [times, aimMs] of [
  [1, 100],
  [4, 400],
]) {
  const items = project(times);
  workspace.currentProject = { name: "Velika kuhinja", selected: null, items };
  const runs = Array.from({ length: 15 }, (_, run) => {
    // Widths 500 to 514, so that each run rebuilds after a real change.
    items[0].width = 500 + run;
    const start = performance.now();
    rebuildScene();
    return performance.now() - start;
  }).sort((a, b) => a - b);
  let objects = 0;
  workspace.itemRootGroup.traverse(() => {
    objects += 1;
  });
  // The eighth of fifteen sorted times is the median, so a slow first run hardly counts.
  const median = runs[7].toFixed(1).padStart(8);
  console.log(`${median} ms  (aim ${aimMs} ms)  ${items.length} elements, ${objects} objects`);
}
process.exit(0);

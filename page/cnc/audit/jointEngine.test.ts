/*
 * Runs the joint engine on a side and a bottom panel. The `joint` helper fixes the bottom's half
 * as one valid dowel and lets a test change the side's half, so a test can show that a fault on
 * one side leaves the other intact.
 */
import { expect, test } from "vitest";
import { type CncJoint, type JointSide, runJointEngine } from "./jointEngine";

const parts = [
  { id: "side", dimensionsMm: [18, 720, 540] },
  { id: "bottom", dimensionsMm: [564, 18, 540] },
] as const;
const pattern = {
  type: "dowel",
  axis: "u",
  count: 3,
  fromMm: 20,
  toMm: 520,
  fixedMm: 9,
  depthMm: 12,
};
/**
 * The v of 540 lies exactly on the edge of the bottom's end face, which still counts as on the
 * face.
 */
const dowel = { type: "dowel", uvMm: [9, 540], depthMm: 27 };
const joint = (side: JointSide): CncJoint => ({
  sides: [
    { partId: "side", face: "X-", ...side },
    { partId: "bottom", face: "X+", operations: [dowel] },
  ],
});

// Three points from 20 to 520 are 20, 270 and 520. Less half the height of 720 they become -340,
// -90 and 160, and the fixed 9 less half of 540 becomes -261.
test("a raster becomes points on the face and in the part", () => {
  const { operations, findings } = runJointEngine(parts, [joint({ pattern })]);
  expect(findings).toEqual([]);
  expect(operations.map(({ localPointMm }) => localPointMm)).toEqual([
    [-9, -340, -261],
    [-9, -90, -261],
    [-9, 160, -261],
    [282, 0, 270],
  ]);
});

// The joint has no id, so its findings carry `joint-1`, made from its place.
test.each<[JointSide, string]>([
  [{ pattern: { ...pattern, count: 1001 } }, "Nevaljan parametarski raster"],
  [{ pattern: { ...pattern, toMm: 800 } }, "Parametarski raster izvan plohe"],
  [{}, "Nisu definirane CNC operacije"],
  [{ partId: "top" }, "Ploča ne postoji"],
  [{ face: "W+", operations: [dowel] }, "Nepostojeća ploha ili dimenzije ploče"],
  [{ operations: [{ ...dowel, uvMm: [720.001, 9] }] }, "Točka je izvan plohe"],
  [{ operations: [{ ...dowel, type: "drill" }] }, "Nepoznata vrsta CNC operacije"],
  [{ operations: [{ ...dowel, depthMm: 0 }] }, "Nedostaje valjana dubina operacije"],
])("a side with %j is reported, and the other side is still placed", (side, issue) => {
  const { operations, findings } = runJointEngine(parts, [joint(side)]);
  expect(findings).toMatchObject([{ jointId: "joint-1", issue }]);
  expect(operations).toMatchObject([{ partId: "bottom" }]);
});

// The four operations come from the first `j1`: three raster points and one dowel. Joints without
// an id are numbered by their place in the list, rejected ones included.
test("stored joints that are repeated or damaged are skipped", () => {
  const twice = { ...joint({ pattern }), id: "j1" };
  const { findings, operationCount } = runJointEngine(parts, [
    twice,
    twice,
    null as never,
    joint({ partId: "bottom" }),
  ]);
  expect(operationCount).toBe(4);
  expect(findings).toEqual([
    { jointId: "j1", issue: "Ponovljeni identitet spoja" },
    { jointId: "joint-3", issue: "Spoj mora imati točno dvije strane" },
    { jointId: "joint-4", issue: "Spoj ne može povezivati ploču samu sa sobom" },
  ]);
});

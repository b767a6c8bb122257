/*
 * Takes one 8 mm dowel on face X+ of a single part through the job builders, the placement audit
 * and the compatibility audit. The tables spread small changes over a correct base, so an expected
 * issue comes from the change in its row.
 */
import { expect, test } from "vitest";
import type { PreviewMarkerLink } from "../audit/auditRecords";
import { auditPanelPlacement, type FaceMachineSetup } from "./auditPanelPlacement";
import {
  auditPostprocessorCompatibility,
  type MachineConfiguration,
} from "./auditPostprocessorCompatibility";
import { buildLinkedMarkerJob } from "./buildLinkedMarkerJob";
import { buildNeutralCncJob } from "./buildNeutralCncJob";
import type { ReferenceOperation } from "./jobRecords";

/**
 * Half of 18 puts the plane of X+ at x = 9, and the face measures 720 x 560.
 */
const parts = [{ id: "side", dimensionsMm: [18, 720, 560] }] as const;
/**
 * The two points agree: -350 + 720 / 2 = 10 and -260 + 560 / 2 = 20. Changing one without the
 * other makes the operation inconsistent.
 */
const dowel: ReferenceOperation = {
  ...{ partId: "side", face: "X+", type: "dowel", diameterMm: 8, depthMm: 13 },
  ...{ uvFromMinEdgeMm: [10, 20], localPointMm: [9, -350, -260] },
};

// The issues must match in order as well. One change can raise several: an unknown part also
// leaves the operation unplanned and its coordinates in error. A biscuit slot may lack a diameter,
// a dowel may not.
test.each<[Partial<ReferenceOperation>, string[]]>([
  [{}, []],
  [{ type: "biscuit_slot", diameterMm: null }, []],
  [{ diameterMm: null }, ["INVALID_DIAMETER"]],
  [{ type: "hinge_cup", depthMm: 0 }, ["UNSUPPORTED_OPERATION", "INVALID_DEPTH"]],
  [{ type: "rear_groove", widthMm: 4 }, ["MISSING_GROOVE_LENGTH"]],
  [{ uvFromMinEdgeMm: [10.1, 20] }, ["LOCAL_COORDINATE_ERRORS"]],
  [{ partId: "top" }, ["INVALID_PART_OR_FACE", "UNPLANNED_OPERATIONS", "LOCAL_COORDINATE_ERRORS"]],
])("an operation with %j gives the errors %j", (change, issues) => {
  const { errors, status } = buildNeutralCncJob(parts, [{ ...dowel, ...change }]);
  expect(errors.map(({ issue }) => issue)).toEqual(issues);
  expect(status).toBe(issues.length > 0 ? "BLOCKED_NEUTRAL_JOB_INVALID" : "NEUTRAL_JOB_ONLY");
});

test("the minus face of a part is set up before its plus face", () => {
  // The local point moves to x = -9 with the face, while the face point stays, since u and v run
  // the same way on both X faces. The plus face is passed first, so the expected order can't come
  // from the input.
  const outside = { ...dowel, face: "X-", localPointMm: [-9, -350, -260] } as const;
  expect(buildNeutralCncJob(parts, [dowel, outside]).setups.map(({ face }) => face)).toEqual([
    "X-",
    "X+",
  ]);
});

test("a marker joins the job only when it lies on its face", () => {
  // With the plane at 9, 9.06 is 0.06 away and refused, while 9.05 lies on the 0.05 limit and is
  // accepted. Its `sourceIndex` of 1 shows that refused markers count too.
  const at = (x: number) =>
    ({ ...dowel, localPointMm: [x, -350, -260] }) as unknown as PreviewMarkerLink;
  expect(buildLinkedMarkerJob(parts, [at(9.06), at(9.05)])).toMatchObject({
    unresolved: [{ index: 0, reason: "OFF_FACE_PLANE" }],
    setups: [{ operations: [{ sourceIndex: 1, uvFromMinEdgeMm: [10, 20] }] }],
  });
});

// Mirroring makes u = 710, and one turn gives [560 - 20, 710]. Three turns take [10, 20] to [20,
// 710], and the origin adds 100 to X. An area of 700 is too short for the 720 mm panel.
test.each<[Partial<FaceMachineSetup>, object]>([
  [{ mirrorU: true, quarterTurns: 1 }, { machinePointMm: [540, 710] }],
  [{ originMm: [100, 0], quarterTurns: 3 }, { machinePointMm: [120, 710] }],
  [{ workAreaMm: [700, 600] }, { status: "PANEL_OUTSIDE_WORK_AREA" }],
  [{ toolApproachLocal: [1, 0, 0] }, { status: "WRONG_FACE_APPROACH" }],
  [{ quarterTurns: 4 }, { status: "INVALID_SETUP" }],
])("placed on the machine with %j", (setup, record) => {
  // The key must name the dowel's part and face, or the record would be SETUP_REQUIRED.
  const { records } = auditPanelPlacement(parts, [dowel], {
    "side:X+": { originMm: [0, 0], ...setup },
  });
  expect(records).toMatchObject([record]);
});

/**
 * Fits the dowel in type and diameter; `toolByType` in the fixture refers to it by id.
 */
const tool = { id: "d8", verified: true, supportedTypes: ["dowel"], diameterMm: 8 };
const fixture = {
  partId: "side",
  face: "X+",
  toolInwardLocal: [-1, 0, 0],
  toolByType: { dowel: "d8" },
  fixtureVerified: true,
  clearanceVerified: true,
  placementVerified: true,
} as const;
const machine: MachineConfiguration = {
  ...{ machineId: "1", postprocessorId: "mpr", tools: [tool], setups: [fixture] },
  datum: { originMm: [0, 0, 0], handedness: "right-handed" },
  workEnvelopeMm: { width: 1200, length: 3000, height: 100 },
};

// The empty change proves that the base machine has no issues, so the other rows show the effect
// of their change. An explicit `undefined` replaces the base's datum when spread over it. Listing
// the same fixture twice is enough to make the face's setup ambiguous.
test.each<[MachineConfiguration, string[]]>([
  [{}, []],
  [{ machineId: " ", datum: undefined }, ["MACHINE_ID_MISSING", "DATUM_UNVERIFIED"]],
  [{ setups: [fixture, fixture] }, ["FACE_SETUP_NOT_UNIQUE"]],
  [{ setups: [{ ...fixture, toolInwardLocal: [1, 0, 0] }] }, ["TOOL_APPROACH_MISMATCH"]],
  [{ tools: [{ ...tool, verified: false }] }, ["TOOL_NOT_VERIFIED"]],
  [{ tools: [{ ...tool, diameterMm: 5 }] }, ["TOOL_DIAMETER_MISMATCH"]],
])("a machine with %j has the issues %j", (change, codes) => {
  const { issues } = auditPostprocessorCompatibility(buildNeutralCncJob(parts, [dowel]), {
    ...machine,
    ...change,
  });
  expect(issues.map(({ code }) => code)).toEqual(codes);
});

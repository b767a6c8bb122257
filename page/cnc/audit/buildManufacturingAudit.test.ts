/*
 * Builds audits of sample cabinets and compares them with expected results: part identity,
 * cut-list links, marker faces near a joint, repeated keys, notched panels and the D60 checks.
 * Three tests run the whole path through `auditOf`; the other two call `buildManufacturingAudit`
 * directly, so that they can swap in their own markers or boxes.
 */
import { expect, test } from "vitest";
import { machinedModel, paletteItem } from "../../../tests/samples/machinedElement";
import { contextOf } from "../../../tests/samples/sampleUnits";
import { point } from "../../elements/geometry";
import { splitEdgeTapes } from "../../elements/parts/splitEdgeTapes";
import { elementPartList } from "../../partlists/elementPartList";
import { buildManufacturingAudit } from "./buildManufacturingAudit";

/**
 * Passing `splitEdgeTapes` is what switches the cut-list linking on; without a splitter
 * `cutListAudit` would be null. The kind must be one for which `elementPartList` gives a list.
 */
function auditOf(kind: string, changes = {}) {
  const item = paletteItem(kind, changes);
  const lines = elementPartList(item, contextOf(item))!.parts;
  return buildManufacturingAudit(item, machinedModel(item), lines, splitEdgeTapes);
}

test("parts are named after their own list line and take their edges from it", () => {
  const { parts, cutListAudit, d60NeutralJob } = auditOf("doorcab");
  expect(
    parts.map(
      ({ manufacturingId, cutListReference }) => `${manufacturingId} ${cutListReference?.name}`,
    ),
  ).toEqual([
    "side-1 Bočna stranica",
    "side-2 Bočna stranica",
    "bottom-1 Pod",
    "tie-1 Prednji veznik",
    "tie-2 Zadnji veznik",
    "hardboard_back-1 Leđa elementa",
    "shelf-1 Pomična polica",
    "front-1 Vrata",
  ]);
  // The name comes from the classification, while `legacyName` keeps the model's own slot name, so
  // the two may differ for one panel.
  expect(parts[6]).toMatchObject({ name: "Pomična polica", legacyName: "Leđa elementa" });
  expect(parts.slice(0, 2).map(({ edgesStatus }) => edgesStatus)).toEqual([
    "Iz krojne liste – uparena jedna od jednakih kopija",
    "Iz postojeće krojne liste – jednoznačno upareno",
  ]);
  expect(cutListAudit).toEqual({ linkedCount: 8, unmatchedCutListCopies: [] });
  expect(d60NeutralJob).toEqual({ status: "NOT_APPLICABLE" });
});

// The side's inner face lies at x = -282, so -278 is 4 mm away and still links, while -277.5 is
// 4.5 mm away and stays unlinked even with the side's name. On the joint itself two panels touch,
// and the part name decides between them.
test.each([
  ["on the joint, named after the side", "Bočna stranica 1", point(-282, 109, 0), "X+"],
  ["on the joint, named after the bottom", "Pod", point(-281.3, 109, 0), "X-"],
  ["on the joint, without a name", "", point(-282, 109, 0), null],
  ["4 mm from the side", "", point(-278, 300, 0), "X+"],
  ["4.5 mm from the side", "Bočna stranica 1", point(-277.5, 300, 0), null],
])("a marker %s", (_, partName, position, face) => {
  const item = paletteItem("doorcab");
  const markers = [
    { position, operation: { type: "pilot", partName, previewOnly: true as const } },
  ];
  const audit = buildManufacturingAudit(item, { ...machinedModel(item), markers });
  expect(audit.cncPreviewAudit.operations[0].face).toBe(face);
  expect(audit.machineFaceAudit.issues).toHaveLength(face ? 0 : 1);
});

test("a repeated part key gets the part's place in the list", () => {
  const item = paletteItem("doorcab");
  const { boxes } = machinedModel(item);
  const { parts, findings } = buildManufacturingAudit(item, {
    boxes: [...boxes, boxes[2]],
    markers: [],
  });
  // The sample has eight parts, so the extra box becomes the ninth and its id ends in #9.
  expect(parts[8].id).toBe("pod-1#9");
  expect(findings).toEqual([
    { severity: "warning", partId: "pod-1#9", issue: "Dupli partKey u 3D prikazu" },
  ]);
});

test("points on a notched side are measured from its blank", () => {
  const [side] = auditOf("golaCabinet3").parts;
  expect(side.dimensionsMm).toEqual([18, 777, 560]);
  // Points count from the panel's centre. Half of 777 is 388.5, so -379.5 lies 9 mm from the lower
  // edge; half of 18 is 9, so 9.7 puts the marker 0.7 mm outside the face.
  expect(side.machining[0]).toMatchObject({ face: "X+", localPointMm: [9.7, -379.5, -255] });
});

// Every matched pair replays as two operations, one per panel, hence `2 * pairCount`: 10 pairs
// give 20 in the standard mode.
test.each([
  ["standard", 32, 10],
  ["dowel_glue", 36, 18],
  ["dowel_cam", 62, 26],
])("the rules of a D3L in mode %s agree with its markers", (mode, jointCount, pairCount) => {
  const audit = auditOf("cabinet3", { cncSettings: { left: mode, right: mode } });
  expect(audit).toMatchObject({
    d60GeneratedCoordinateAudit: { matchedCount: jointCount, mismatchedCount: 0 },
    d60AuxiliaryAudit: { comparison: { matchedCount: 26, mismatchedCount: 0 } },
    d60LocalFaceCoordinateAudit: { issueCount: 0 },
    d60PostprocessorAudit: { issues: [{ code: "MACHINE_CONFIGURATION_MISSING" }] },
    d60JointMap: { matchedPairCount: pairCount, rejectedPairs: 0 },
    d60JointReplayAudit: { matchingOperationCount: 2 * pairCount, maximumPreviewFaceOffsetMm: 0.7 },
  });
});

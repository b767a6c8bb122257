/*
 * Packs exports of sample elements, unpacks the ZIP again and checks what it holds. Two tests pin
 * down file names, report fields and cautions for chosen elements. The large one runs cabinet
 * kinds through two joint settings and each format: it reads the cuts back from the program texts,
 * compares them with the operations that the report does not list as skipped and, where the format
 * drills edges, puts the holes back into the element to see that the joints meet.
 */
import { strFromU8, unzipSync } from "fflate";
import { expect, test } from "vitest";
import { programReaders, type ReadCut } from "../../../tests/inspection/readCncProgram";
import { machinedModel, paletteItem, preparedExport } from "../../../tests/samples/machinedElement";
import { elementFamilies } from "../../elements/families";
import { toXyz } from "../audit/linkMarker";
import { faceSize } from "../faces";
import { cncFormats } from "../formats";
import type { CncFaceSetup, JobOperation } from "../job/jobRecords";
import { fromOwnFrame, type PartBox } from "../partBox";
import { buildCncArchive } from "./buildCncArchive";
import type { SkippedOperation } from "./planCncPrograms";
import { type CncExport, prepareCncExport } from "./prepareCncExport";

/**
 * Setups and skipped operations are read from the archive's own JSON files, not from `prepared`,
 * so the tests also cover what was written there.
 */
function unpack(prepared: CncExport) {
  const entries = Object.entries(unzipSync(buildCncArchive(prepared).bytes));
  const texts = new Map(entries.map(([name, bytes]) => [name, strFromU8(bytes)]));
  const json = (name: string) => JSON.parse(texts.get(name)!);
  const setups: CncFaceSetup[] = json("PUNI-CNC-NALOG-NEUTRALNI.json").setups;
  const skipped: SkippedOperation[] = json("IZVJESTAJ-O-IZVOZU.json").skipped;
  return { texts, json, setups, skipped };
}

test("an archive holds programs, drawings of what they lack, and three reports", () => {
  const prepared = preparedExport(paletteItem("upper1", { name: "Kuhinja č 60" }), "biesse");
  const { texts, json } = unpack(prepared);
  // The space, "č" and space form one run of characters outside \w, which is ASCII here, so a
  // single hyphen replaces them.
  expect(buildCncArchive(prepared).fileName).toBe("VT-Kuhinja-60-biesse-CNC-TEST.zip");
  // The list is compared in order, so moving an entry within the archive fails here too. The
  // filter leaves out the top and the second side to keep the list short.
  expect([...texts.keys()].filter((name) => !/strop|stranica-2/.test(name))).toEqual([
    "bocna-stranica-1-1-Xplus.cix",
    "bocna-stranica-1-1-Xplus-LAMELLO-SIMULACIJA.cix",
    "pod-1-Xminus.cix",
    "pod-1-Xplus.cix",
    "PREGLED-vrata-1-Zplus.svg",
    "PREGLED-bocna-stranica-1-1-Xplus.svg",
    "LAMELLO-20-KONTROLA.json",
    "PUNI-CNC-NALOG-NEUTRALNI.json",
    "IZVJESTAJ-O-IZVOZU.json",
  ]);
  // With a depth of 12.3 and a disk of 100 the chord is 2 * sqrt(12.3 * 87.7) = 65.687.
  expect(json("LAMELLO-20-KONTROLA.json").slots[0].theoreticalPlungeChordMm).toBe(65.687);
  expect(json("IZVJESTAJ-O-IZVOZU.json")).toMatchObject({
    ...{ partCount: 8, exportedOperationCount: 24, totalOperations: 44, notGenerated: [] },
    partNames: { "pod-1": "Pod", "vrata-1": "Vrata" },
    simulationOnly: {
      warning: expect.stringContaining("NE POKREĆI NA STROJU"),
      files: ["pod-1-Xminus.cix", "strop-1-Xminus.cix", "pod-1-Xplus.cix", "strop-1-Xplus.cix"],
    },
    mirroredFiles: [
      "bocna-stranica-2-1-Xminus.cix",
      "bocna-stranica-2-1-Xminus-LAMELLO-SIMULACIJA.cix",
    ],
  });
});

test("the report repeats the confirmation's cautions", () => {
  const chest = paletteItem("drawerChest", { cncSettings: { left: "dowel_glue" } });
  expect(unpack(preparedExport(chest, "biesse")).json("IZVJESTAJ-O-IZVOZU.json").cautions).toEqual([
    expect.stringMatching(/^Rupe vodilica nisu potvrđene: ladice su AXIS PRO/),
    expect.stringMatching(/^Bočna bušenja u CIX/),
  ]);
});

/**
 * Kinds come from the families themselves, so a new cabinet kind is tested without a change here.
 */
const kindsWithCarcass = elementFamilies
  .filter(({ type }) => type === "cabinet")
  .flatMap(({ kinds = {} }) => Object.keys(kinds))
  .filter((kind) => !/dishwasher/i.test(kind));
const mixedJoints = [
  { left: "standard", right: "dowel_cam" },
  { left: "dowel_glue", right: "standard" },
];

test.each(kindsWithCarcass)(
  "every operation of %s is in a program or among the skipped",
  (kind) => {
    for (const cncSettings of mixedJoints) {
      const item = paletteItem(kind, { cncSettings });
      const model = machinedModel(item);
      for (const { id, ext, drillsEdges } of cncFormats) {
        const prepared = prepareCncExport(item, model, [], id);
        if ("refusal" in prepared) throw new Error(prepared.refusal);
        const { texts, setups, skipped } = unpack(prepared);
        const placed = setups.flatMap((setup) => {
          // Must repeat the archive's naming: part "pod-1" and face "X-" give "pod-1-Xminus".
          const stem = `${setup.partId}-${setup.face[0]}${setup.face[1] === "+" ? "plus" : "minus"}`;
          // The plain program is read before the simulation, and a file that does not exist adds
          // no cuts. The order matters for the comparison below.
          const programs = [stem, `${stem}-LAMELLO-SIMULACIJA`]
            .flatMap((name) => texts.get(`${name}.${ext}`) ?? [])
            .map(programReaders[ext]);
          const cuts = programs.flatMap(({ cuts, size }) =>
            cuts.filter((cut) => liesInPanel(cut, size, setup)),
          );
          const carried = setup.operations.filter(
            ({ sourceIndex }) => !skipped.some((entry) => entry.sourceIndex === sourceIndex),
          );
          const isSlot = ({ type }: JobOperation) => Number(type === "biscuit_slot");
          // Slots move to the end because their simulation file is read last. The sort is stable,
          // so the other operations keep the order of the setup.
          carried.sort((a, b) => isSlot(a) - isSlot(b));
          // Arrays must agree in length as well as order, so a surplus cut fails just as a missing
          // one does.
          expect(cuts, `${stem}.${ext}`).toMatchObject(carried.map((op) => expectedCut(op, setup)));
          return carried.map((op) => inElement(op, setup, model.boxes));
        });
        // Both halves of a joint can be compared only if the format also writes the holes in the
        // panel ends.
        if (drillsEdges) expectJointsToMeet(placed, model.boxes);
      }
    }
  },
);

function liesInPanel(cut: ReadCut, header: number[], { face, partDimensionsMm }: CncFaceSetup) {
  const { from, to = from, direction, depth } = cut;
  // A slot in an edge is written for simulation only, with the edge laid along X whatever the header says.
  const [u, v] = faceSize(partDimensionsMm, face);
  // For an edge whose u is the thickness, the sizes are swapped: a face of 18 x 720 is checked as
  // 720 long and 18 wide.
  const size = cut.to && u === header[2] ? [v, u, header[2]] : header;
  // A cut with a direction is a hole drilled sideways, and its bottom is the start plus depth
  // along that direction; it must stay within the panel too.
  const end = direction ? direction.map((step, axis) => from[axis] + step * depth) : to;
  const isInside = [from, end].every((at) =>
    at.every((value, axis) => value >= 0 && value <= size[axis]),
  );
  // A cut from above may run up to 2 mm past the thickness, so 20 mm is accepted in an 18 mm
  // panel.
  return isInside && (direction !== undefined || depth <= size[2] + 2);
}

/** The operation's point along the part's own axes, from its minimum corner. */
function cornerPoint({ uvFromMinEdgeMm }: JobOperation, { face, partDimensionsMm }: CncFaceSetup) {
  const axis = "XYZ".indexOf(face[0]);
  // Inserts the missing coordinate at the face's own axis: on "Y-" the point (30, 40) becomes [30,
  // 0, 40]. This relies on u and v being the other two axes in X, Y, Z order.
  return {
    axis,
    at: uvFromMinEdgeMm.toSpliced(axis, 0, face[1] === "+" ? partDimensionsMm[axis] : 0),
  };
}

function expectedCut(op: JobOperation, setup: CncFaceSetup): Partial<ReadCut> {
  const { axis, at } = cornerPoint(op, setup);
  const thin = setup.partDimensionsMm.indexOf(Math.min(...setup.partDimensionsMm));
  const [u, v] = op.uvFromMinEdgeMm;
  const depth = op.depthMm!;
  if (op.segmentUvMm) return { from: [...op.segmentUvMm[0]], to: [...op.segmentUvMm[1]], depth };
  if (op.type === "biscuit_slot") {
    // The cut runs 28 mm to each side of the centre: a slot at (9, 65) goes from 37 to 93. In an
    // edge the two coordinates change places, since the edge lies along X.
    const ends = [v - 28, v + 28].map((end) => expect.closeTo(end, 3));
    const [from, to] = ends.map((end) => (axis === thin ? [u, end] : [end, u]));
    return { from, to, depth };
  }
  // Dropping the thickness axis gives the point on the table. Holes in an edge carry the height
  // within the thickness as a third coordinate.
  const onTable = at.toSpliced(thin, 1);
  return {
    from: axis === thin ? onTable : [...onTable, at[thin]],
    depth,
    diameter: op.diameterMm!,
  };
}

/** The operation with its panel put back in place. */
function inElement(op: JobOperation, setup: CncFaceSetup, boxes: readonly PartBox[]) {
  const box = boxes.find(({ id }) => id === setup.partId)!;
  // The panel's own frame starts at its centre, so half of each dimension is taken off: a corner
  // value of 560 on a 560 mm panel becomes 280.
  const [x, y, z] = cornerPoint(op, setup).at.map(
    (at, axis) => at - setup.partDimensionsMm[axis] / 2,
  );
  return { op, partId: setup.partId, at: toXyz(fromOwnFrame(box, { x, y, z })) };
}

function expectJointsToMeet(placed: ReturnType<typeof inElement>[], boxes: readonly PartBox[]) {
  const halves = placed.filter(({ op }) => /^(dowel|pilot|cam_bolt)/.test(op.type));
  // A half is lonely if no half on another part lies within 0.01 mm of it on each axis.
  const lonely = halves.filter(
    (half) =>
      !halves.some(
        (other) =>
          other.partId !== half.partId &&
          other.at.every((at, axis) => Math.abs(at - half.at[axis]) < 0.01),
      ),
  );
  // A screw has no hole in the second panel; it must hit the middle of that panel's end.
  const strayScrews = placed.filter(
    ({ op, partId, at }) =>
      op.type === "screw_through" &&
      !boxes.some(({ id, min, max }) => {
        const ranges = [
          [min.x, max.x],
          [min.y, max.y],
          [min.z, max.z],
        ];
        const isInside = ranges.every(
          ([from, to], axis) => at[axis] > from - 0.01 && at[axis] < to + 0.01,
        );
        // Only a dimension under 30 mm counts as a thickness; in an 18 mm panel the screw must
        // arrive 9 mm from either surface.
        const isCentred = ranges.some(
          ([from, to], axis) => to - from < 30 && Math.abs(at[axis] - (from + to) / 2) < 0.01,
        );
        return id !== partId && isInside && isCentred;
      }),
  );
  // Without this, an element that lost all its joint holes would pass, because there would be
  // nothing lonely to find.
  expect(halves.length).toBeGreaterThan(0);
  expect([...lonely, ...strayScrews]).toEqual([]);
}

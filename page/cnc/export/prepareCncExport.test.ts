/*
 * Takes sample elements through the whole preparation, from model and job to plan and files, and
 * checks what the user would be told. An element is either refused with one sentence or gives a
 * prepared export. Some tests read that export's fields, others the confirmation text made from
 * it. Changes passed to `paletteItem` bring about the case that a row is about.
 */
import { expect, test } from "vitest";
import {
  exportOf,
  machinedModel,
  paletteItem,
  preparedExport,
} from "../../../tests/samples/machinedElement";
import { confirmationText, prepareCncExport } from "./prepareCncExport";

/**
 * Spelled out here, so that a changed wording of `nothingToExport` fails the tests.
 */
const nothingLinked = "Odabrani element nema geometrijski povezane CNC operacije za izvoz.";

// The first three are refused for their kind, before a job is built. The dishwasher passes that
// check and is refused because its job has no operations.
test.each([
  ["wardrobeSlope", { wardrobeSlopeDrop: 300 }, "Strojni CNC izvoz kosog ormara nije potvrđen."],
  ["drawerChest", { chestMount: "wall" }, "Strojni CNC izvoz viseće komode nije potvrđen."],
  ["cabinet3", { corpusConstruction: "B" }, "Strojni CNC izvoz korpusa B nije potvrđen."],
  ["dishwasher", {}, nothingLinked],
])("%s %j is refused", (kind, changes, refusal) => {
  expect(exportOf(paletteItem(kind, changes))).toEqual({ refusal });
});

test("only the D3L is exported without markers", () => {
  const unmarked = (kind: string) => {
    const item = paletteItem(kind);
    // The boxes stay and only the markers go. The D3L's job comes ready-made from the audit and
    // keeps its 58 operations, while the cabinet2's is built from markers and ends up empty.
    return prepareCncExport(item, { ...machinedModel(item), markers: [] }, [], "homag");
  };
  expect(unmarked("cabinet3")).toMatchObject({ exportedOperationCount: 58 });
  expect(unmarked("cabinet2")).toEqual({ refusal: nothingLinked });
});

test("hinge plates on a top unit behind the same doors are counted with the skipped ones", () => {
  const lower = paletteItem("wardrobeLower", { doorsIncludeTop: true });
  const model = machinedModel(lower, paletteItem("wardrobeTop", { y: 1880 }));
  const prepared = prepareCncExport(lower, model, [], "homag");
  // Narrows the result to an export; an unexpected refusal fails the test with its own sentence.
  if ("refusal" in prepared) throw new Error(prepared.refusal);
  // Two doors with six hinges each, the uppermost on the top unit. A plate has two spots.
  const plates = prepared.skipped.filter(({ type }) => type === "blum_plate_spot");
  // 2 doors × 6 hinges × 2 spots are 24. The 2 uppermost hinges account for 4 of them, which
  // leaves 20. The plan's skipped operations precede those on the top unit, so the order is fixed.
  expect(plates.map(({ reason }) => reason)).toEqual([
    ...Array(20).fill("UNSUPPORTED_TYPE"),
    ...Array(4).fill("ON_TOP_UNIT"),
  ]);
  // The sentence counts everything skipped: these 24 spots and 42 other operations.
  expect(confirmationText(prepared)).toContain(`podržava (npr. Lamello/utor): ${42 + 24}.`);
});

test.each([
  ["sinkCab", "biscuit_slot", "MISSING_TOOLPATH_GEOMETRY", 8], // two rails, each into both sides
  ["lowerCorner90", "biscuit_slot", "MISSING_TOOLPATH_GEOMETRY", 12], // the right arm of bottom and top
  ["lowerCorner90", "L_NOTCH", "UNSUPPORTED_TYPE", 4],
  ["doorcab", "biscuit_slot", "", 0],
  ["tableWithPedestal", "runner_spot", "UNSUPPORTED_TYPE", 24], // four for each drawer and side
])("%s skips %s as %s %i times", (kind, type, reason, count) => {
  const skipped = preparedExport(paletteItem(kind)).plan.skipped.filter(
    (entry) => entry.type === type,
  );
  // Comparing whole lists checks number and reason at once. With a count of 0 the list is empty,
  // and the row's reason plays no part.
  expect(skipped.map((entry) => entry.reason)).toEqual(Array(count).fill(reason));
});

const withCams = { cncSettings: { left: "dowel_cam", right: "dowel_cam" } };
// A lying board's edges are drilled in the same mirror image as its upper face.
const unflipped = [
  ...["Xminus", "Xplus", "Yplus"].map((face) => `cabinet-bottom-${face}`),
  "side-right-Xminus",
  ...["Xminus", "Xplus", "Yplus"].map((face) => `tie-front-${face}`),
  ...["Xminus", "Xplus", "Yplus"].map((face) => `tie-rear-${face}`),
];

// One flip makes a mirror image and turns the choice round: side-right's X- is mirrored without
// it, side-left's X+ with it. Two flips amount to a rotation, so the first list holds again.
test.each([
  [{}, unflipped],
  [{ flipX: true }, ["side-left-Xplus"]],
  [{ flipX: true, flipZ: true }, unflipped],
])("with %j the mirrored programs are %j", (flips, stems) => {
  const { mirroredFiles } = preparedExport(paletteItem("cabinet3", { ...withCams, ...flips }));
  expect(mirroredFiles).toEqual(stems.map((stem) => `${stem}.mpr`));
});

const bottomIssue = "Dimenzije ploča nisu kompatibilne s referentnim pravilom D60";

// The two numbers are the runner holes and the rear grooves in the job; an unchanged D3L has 24
// and 2. A setting can cost one kind and leave the other: marked runners lose the holes but keep
// both grooves.
test.each([
  [{}, [], 24, 2],
  [
    { drawerLength: 450 },
    ["Potrebna zasebna potvrda rasporeda vodilica za sustav i duljinu"],
    0,
    0,
  ],
  [{ height: 760 }, ["Raspored vodilica nije potvrđen za ove dimenzije stranica"], 0, 0],
  [
    { cncSettings: { runnerFixing: "mark" } },
    ["Vodilice su postavljene na točkanje, rupe nisu u nalogu"],
    0,
    2,
  ],
  [
    { cncSettings: { left: "glue" } },
    ["Desna stranica: nepoznata postavka glue; generiranje preskočeno"],
    24,
    2,
  ],
  [
    { cncSettings: { hanger: "lama" } },
    [
      "Leđa nisu na referentnom mjestu, utor za leđa nije u nalogu",
      `Desna stranica: ${bottomIssue}`,
      `Lijeva stranica: ${bottomIssue}`,
    ],
    24,
    0,
  ],
])("a D3L with %j says what its job lacks", (changes, findings, holeCount, grooveCount) => {
  const { notGenerated, job } = preparedExport(paletteItem("cabinet3", changes));
  // Counted in the job and not in the programs, so the format has no influence on the numbers.
  const types = job.setups.flatMap(({ operations }) => operations.map(({ type }) => type));
  const counts = ["runner_pilot_5", "rear_groove"].map(
    (type) => types.filter((each) => each === type).length,
  );
  expect([notGenerated, counts]).toEqual([findings, [holeCount, grooveCount]]);
});

// Boards without joints, a table, runners without holes and shaped boards each have their own
// finding. Shaped boards share one sentence, so two of them still make a single entry.
test.each([
  ["cabinet2", {}, []],
  ["highOven", {}, []],
  ["sinkCab", {}, []],
  ["wardrobeLower", { wardrobeFullBack: true }, ["Puna leđa ormara: nema spoja sa stranicama"]],
  ["drawerDoorCabinet", {}, ["Pod ispod gornje ladice: nema spoja sa stranicama"]],
  ["highPantry", { interiorType: "drawers" }, ["Vodilice: nema sheme bušenja"]],
  ["tableWithPedestal", {}, ["Ploča, noga i veznik stola: nema spojeva"]],
  ["golaDoor1", {}, ["Bočna stranica 1, Bočna stranica 2: izrez ili kosi rub"]],
  [
    "lowerCornerDiagonal",
    {},
    ["Pod, Strop, Pomična polica 1, Pomična polica 2: izrez ili kosi rub"],
  ],
])("the job of %s %j lacks %j", (kind, changes, findings) => {
  expect(preparedExport(paletteItem(kind, changes)).notGenerated).toEqual(findings);
});

test.each([
  ["cabinet2", {}, []],
  ["doorChest", {}, []],
  ["wardrobeLowerDrawers", {}, []],
  ["wardrobeLowerDrawers", { drawerSystem: "axis-pro" }, ["AXIS PRO"]],
  ["drawerPedestal", {}, ["visina"]],
  ["bathroomBase", {}, ["AXIS PRO", "visina"]],
  ["tableWithPedestal", { pedestalLock: "central" }, ["METABOX", "visina"]],
])("the runner holes of %s %j are exported with doubts about %j", (kind, changes, doubts) => {
  const confirmation = confirmationText(preparedExport(paletteItem(kind, changes)));
  // Picks the telling words out of the whole text in the order in which they appear; `match` gives
  // null when there are none.
  expect(confirmation.match(/AXIS PRO|METABOX|visina/g) ?? []).toEqual(doubts);
});

test("the holes in a D3L's sides follow a bottom that was made thicker", () => {
  const partOverrides = { "cabinet-bottom": { h: 25, anchorY: "min" } };
  const { setups } = preparedExport(paletteItem("cabinet3", { partOverrides })).job;
  const [firstScrew] = setups.find(({ partId }) => partId === "side-left")!.operations;
  // The screw sits in the middle of the thickened bottom: 25 / 2 = 12.5.
  expect(firstScrew.uvFromMinEdgeMm).toEqual([12.5, 25]);
});

test("the confirmation names everything that the user must see to", () => {
  const item = paletteItem("cabinet3", {
    cncSettings: { left: "dowel_glue", right: "dowel_glue", runnerFixing: "mark" },
  });
  // Paragraphs are joined by a blank line, so splitting there gives back the single messages in
  // their order.
  const paragraphs = (format: string) =>
    confirmationText(preparedExport(item, format)).split("\n\n");
  // All 38 operations fit this format, so the paragraph about skipped ones is absent, as are those
  // about simulation and thickness.
  expect(paragraphs("biesse")).toEqual([
    "Izvoz Biesse / CIX: datoteka 8, obrada 38.",
    "Zrcalni programi: side-right-Xminus.cix. Prije obrade ih zrcali u upravljačkom softveru stroja.",
    "Nije u nalogu: Vodilice su postavljene na točkanje, rupe nisu u nalogu",
    "Nazivi datoteka ne prate nazive dijelova: side-left je Desna stranica; side-right je Lijeva stranica.",
    "Bočna bušenja u CIX datotekama nisu potvrđena: provjeri stranu i položaj svake rupe.",
    "Svaku datoteku prije proizvodnje obvezno provjeri u upravljačkom softveru stroja. Nastaviti?",
  ]);
  // The same job in a format that drills no edges: of the 38 operations 20 remain and 18 are
  // skipped, and the edge programs disappear from the files.
  expect(paragraphs("mach3").slice(0, 3)).toEqual([
    "Izvoz Mach3 (G-kod): datoteka 2, obrada 20.",
    "Zrcalni programi: side-right-Xminus.nc. Prije obrade ih zrcali u upravljačkom softveru stroja.",
    "Obrada koje taj format ne podržava (npr. Lamello/utor): 18. NEĆE biti u datotekama. Ovo nije kompletan CNC nalog.",
  ]);
});

test("the confirmation first names the files that would spoil a board", () => {
  // The bottom becomes thicker, but the door only changes its height, so the thickness paragraph
  // names the bottom alone.
  const partOverrides = { "pod-1": { h: 25 }, "vrata-1": { h: 700 } };
  const item = paletteItem("doorcab", { partOverrides });
  // The slice passes over the heading. Three boards with slots in two edges each make the 6 files.
  expect(confirmationText(preparedExport(item)).split("\n\n").slice(1, 3)).toEqual([
    "Samo za simulaciju, NE POKREĆI NA STROJU: Lamello utori u rubu zapisani su kao utori u širokoj plohi i uništili bi ploču. Datoteke (6): pod-1 (Xminus, Xplus), prednji-veznik-1 (Xminus, Xplus), zadnji-veznik-1 (Xminus, Xplus).",
    "Debljina nije ista u programu i u krojnoj listi: Pod (program 25 mm, krojna lista 18 mm). Uskladi je prije krojenja.",
  ]);
});

test("files that bear another part's name are pointed out", () => {
  const confirmation = (kind: string) => confirmationText(preparedExport(paletteItem(kind)));
  expect(confirmation("lowerCorner90")).toContain("pomicna-polica-l-2-1 je Desna stranica");
  // Only a control picture: the door's cups are in no program.
  expect(confirmation("wardrobeLowerDrawers")).toContain("fronta-ladice-1-1 je Vrata 2");
  // A paragraph with nothing to list is left out entirely, so looking for its opening words is
  // enough.
  expect(confirmation("sinkCab")).not.toContain("Nazivi datoteka");
});

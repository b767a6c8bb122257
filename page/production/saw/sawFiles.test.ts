/*
 * Tests the way from a placed layout to the saw's files: numbering, import probe, program, pattern
 * text, neutral cut plan, audit and file names. Short lists of boxes become full records through
 * `layout`, which numbers the pieces P1, P2 and so on. The loops register one test for each row of
 * a table. Expected texts are compared whole where the exact form matters, while refusals are
 * recognised by their message.
 */
import { assert, expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import { buildCutAudit } from "./cutAudit";
import { sawExports } from "./exports";
import { type CadmaticProfile, writeHomagSaw } from "./exports/homagSaw";
import { writeSawImportProbe } from "./exports/sawImportProbe";
import { buildNeutralCutPlan } from "./guillotinePlan";
import { buildPtn3Pattern, validatePtn3Pattern } from "./ptn3Pattern";
import { buildSawInterchange, type SawInterchange, type SawSheet } from "./sawInterchange";

/**
 * Coordinates count from the sheet's corner, not from the trim, so a piece in the usable corner is
 * at 10, 10.
 */
type Box = [name: string, x: number, y: number, width: number, height: number];

/** One sheet with these pieces. */
function layout(boxes: Box[], change: Partial<SawSheet> = {}): SawInterchange {
  const material = "Bijela 18 mm";
  // An empty record from the real builder supplies the fields that these tests don't set.
  const record = buildSawInterchange([]);
  const sheet = {
    sheetId: "S001-001",
    material,
    thickness: 18,
    stockWidth: 2800,
    stockHeight: 2070,
  };
  // With these values the usable area runs from 10 to 2790 and from 10 to 2060, and a neighbour of
  // a piece ending at 510 may begin at 514. `change` is spread last, so it overrides them.
  const details = { kerf: 4, trim: 10, utilization: 50, layoutStrategy: "" };
  return {
    ...record,
    projectName: "Kuhinja",
    sheets: [{ ...sheet, ...details, ...change }],
    pieces: boxes.map(([name, x, y, width, height], index) => ({
      ...{ pieceId: `P${index + 1}`, barcode: "", sheetId: "S001-001", material, name },
      ...{ sourcePartId: "", copy: 1, x, y, width, height, rotated: false, grain: "" },
      ...{ cncReference: "", cncLinked: false, edgeReference: "" },
    })),
  };
}

/** The sheet whose cuts were confirmed at the saw. */
const reference = layout(
  [
    ["K1 · Bok", 10, 10, 867, 582],
    ["K1 · Bok", 881.8, 10, 867, 582],
    ["K1 · Polica", 1753.6, 10, 75, 474],
    ["K1 · Leđa", 1833.4, 10, 585, 470],
    ["K1 · Bok", 10, 596.8, 867, 582],
    ["K1 · Bok", 881.8, 596.8, 867, 582],
    ["K1 · Leđa", 1753.6, 596.8, 585, 470],
  ],
  { stockWidth: 2440, stockHeight: 1220, kerf: 4.8 },
);

test("sheets and pieces are numbered; barcodes only with CNC", () => {
  // The same group is passed twice below, which shows that the sheets are numbered by group and
  // the piece numbers start again on each sheet.
  const group = layInStrips({ material: "Iverica bijela", thickness: null }, [{}, {}]);
  const plain = buildSawInterchange([group, group]);
  expect(plain.sheets.map(({ sheetId }) => sheetId)).toEqual(["S001-001", "S002-001"]);
  // The key must be absent, not merely undefined, when the thickness is unknown.
  expect(plain.sheets[0]).not.toHaveProperty("thickness");
  expect(plain.pieces[3]).toMatchObject({ pieceId: "S002-001-P0002", barcode: "" });
  expect(buildSawInterchange([group], { cncEnabled: true }).pieces[0]!.barcode).toBe(
    "S001-001-P0001",
  );
  // Without a given thickness the number is taken from the material's name, here with a decimal
  // comma and capital letters.
  const named = layInStrips({ material: "Hrast 18,5 MM", thickness: null }, [{}]);
  expect(buildSawInterchange([named]).sheets[0]!.thickness).toBe(18.5);
});

test("the import probe holds boards and parts, nothing to cut", () => {
  const text = writeSawImportProbe(
    layout([
      ["K1 · Bok", 10, 10, 720, 560],
      ["K1 · Bok", 734, 10, 720, 560],
    ]),
  );
  // The two equal pieces become one line with the count 2.
  const lines = [
    ...["1,0", "", "BRD1,", "BRD2,1,2800,2070,999,0.00,18,Bijela 18 mm,", "", "PNL1,"],
    ...["PNL2,K1 · Bok,1,720.0,560.0,2,0,,,,,1,0.0,0.0", ""],
  ];
  // Checks the byte-order mark and a CRLF after each line, including the empty last one.
  expect(text).toBe(`\uFEFF${lines.map((line) => `${line}\r\n`).join("")}`);
  expect(() => writeSawImportProbe(layout([]))).toThrow("Neispravna ili nepotpuna krojna shema");
});

/**
 * The whole program for `reference`. Its pieces lie in two rows, so the board is turned: each row
 * becomes a strip, and each part number carries "!". Parts 2 and 3 measure 474 and 470 in strips
 * of 582 and therefore stand in parentheses. In the names "·" and "đ" become "_".
 */
const referenceProgram = [
  ...["1,0", "", "BRD1,Kuhinja", "BRD2,Bijela 18 mm/01,2440,1220,1,0,18,Bijela 18 mm,", ""],
  "PNL1,Kuhinja",
  "PNL2,K1 _ Bok,Bijela 18 mm,867,582,4,0,,,,,1,867,582",
  "PNL2,K1 _ Polica,Bijela 18 mm,75,474,1,0,,,,,1,75,474",
  "PNL2,K1 _ Le_a,Bijela 18 mm,585,470,2,0,,,,,1,585,470",
  "",
  "MAT2,Bijela 18 mm,Bijela 18 mm,18,0,1,4.8,4.8,4.8,,,,10,10,10,10,,,,",
  "",
  "PTN2,1,1,1,1,0:00,0:00,2,7,0,0",
  "PTN3,1!,1!,(2!),(3!)/1!,1!,(3!)/",
  ...["", "INFO1,,,,", ""],
].join("\r\n");

// The first two profiles give the same text; the third differs only in the end of its PTN2 line.
for (const [profile, text] of [
  ["CAD3", referenceProgram],
  ["CAD4", referenceProgram],
  ["CAD5", referenceProgram.replace("2,7,0,0", "2,7,0,0,,2")],
] as [CadmaticProfile, string][]) {
  test(`the confirmed sheet as ${profile} reads it`, () => {
    const program = writeHomagSaw(reference, { profile });
    expect(program.text).toBe(text);
    // Besides the text, the program returns the stored sequence, because this sheet is the one
    // that `matchReferenceHodogram` knows.
    expect(program.referenceHodograms[0]?.operations).toHaveLength(15);
  });
}

// A string is the exact pattern, an expression the expected refusal. With trim 10 and kerf 4, a
// strip after 710 can't begin before 714, so 711 counts as an overlap; 10 + 2785 = 2795 passes the
// usable end at 2790.
for (const [what, boxes, pattern] of [
  [
    "a single row isn't turned",
    [
      ["a", 10, 10, 700, 500],
      ["b", 714, 10, 600, 500],
    ],
    "1/2/",
  ],
  [
    "waste between strips",
    [
      ["a", 10, 10, 700, 500],
      ["b", 726.5, 10, 600, 500],
    ],
    "1/M12.5/2/",
  ],
  ["waste before a piece", [["a", 10, 30, 700, 500]], "M20,1/"],
  [
    "a narrower piece",
    [
      ["a", 10, 10, 700, 500],
      ["b", 10, 514, 600, 500],
    ],
    "1,(2)/",
  ],
  [
    "a shifted piece",
    [
      ["a", 10, 10, 700, 500],
      ["b", 50, 514, 600, 500],
    ],
    /pomaknuti recut/,
  ],
  ["a first strip off the trim", [["a", 20, 10, 700, 500]], /nepoznat početni otpad/],
  [
    "no kerf between strips",
    [
      ["a", 10, 10, 700, 500],
      ["b", 711, 10, 600, 500],
    ],
    /preklapanje uzdužnih/,
  ],
  ["a piece off the board", [["a", 10, 10, 2785, 500]], /izvan ploče/],
] as [string, Box[], string | RegExp][]) {
  test(`pattern: ${what}`, () => {
    const { sheets, pieces } = layout(boxes);
    // Each piece gets a number of its own here, even if names and sizes are equal.
    const numbers = new Map(pieces.map(({ pieceId }, index) => [pieceId, index + 1]));
    // Wrapped in a function so that `toThrow` can catch the error.
    const build = () => buildPtn3Pattern(sheets[0]!, pieces, numbers);
    if (typeof pattern === "string") expect(build()).toBe(pattern);
    else expect(build).toThrow(pattern);
  });
}

// Null marks a text that must be accepted. That row also covers the optional prefix, a space and a
// repeat after "/"; the others break one rule each.
for (const [text, fault] of [
  ["PTN3, 1!,(2),M12.5/*2", null],
  ["", /nepoznat znak/],
  ["1,(2/", /zagrade/],
  ["1,0", /nepotpun ili nepoznat/],
  ["*2,1", /ponavljanje/],
  ["1,+", /čeoni rez bez prethodne/],
  ["+5,1", /čeoni rez bez početnog/],
  ["M12/", /nema gotovih/],
] as const) {
  test(`pattern text "${text}"`, () => {
    if (fault) expect(() => validatePtn3Pattern(text)).toThrow(fault);
    else {
      // The accepted text has "(" and "!" but no "+".
      const facts = { hasHeadCuts: false, hasRecuts: true, hasRotation: true };
      expect(validatePtn3Pattern(text)).toMatchObject(facts);
    }
  });
}

/** The piece "a" once on each of two sheets of one material, which differ in this. */
function onTwoSheets(change: Partial<SawSheet>): SawInterchange {
  const { sheets, pieces, ...rest } = layout([["a", 10, 10, 700, 500]]);
  // `change` comes last, so it can replace any value copied from the first sheet, while the second
  // piece differs from the first only in its id and sheet.
  const other = { ...sheets[0]!, sheetId: "S002-001", ...change };
  return {
    ...rest,
    sheets: [...sheets, other],
    pieces: [...pieces, { ...pieces[0]!, pieceId: "P9", sheetId: "S002-001" }],
  };
}

test("boards of one material in two sizes are two materials for the saw", () => {
  const lines = writeHomagSaw(onTwoSheets({ stockWidth: 2500 })).text.split("\r\n");
  // The size is added to the material's name on both boards, which keeps them apart.
  const [wide, narrow] = ["Bijela 18 mm 2800x2070", "Bijela 18 mm 2500x2070"];
  expect(lines).toEqual(
    expect.arrayContaining([
      `BRD2,${wide}/01,2800,2070,1,0,18,${wide},`,
      `BRD2,${narrow}/01,2500,2070,1,0,18,${narrow},`,
      `PNL2,a,${wide},700,500,1,0,,,,,1,700,500`,
      `PNL2,a,${narrow},700,500,1,0,,,,,1,700,500`,
    ]),
  );
  // The equal pieces belong to different materials, so they are parts 1 and 2 and not one part
  // with the count 2.
  expect(lines.filter((line) => line.startsWith("PTN3"))).toEqual(["PTN3,1/", "PTN3,2/"]);
});

test("boards of one material must have one thickness, which is known", () => {
  expect(() => writeHomagSaw(onTwoSheets({ thickness: 19 }))).toThrow("neujednačeni parametri");
  // An explicit undefined replaces the 18 that `layout` would otherwise set.
  const unknown = layout([["a", 10, 10, 700, 500]], { thickness: undefined });
  expect(() => writeHomagSaw(unknown)).toThrow("nije poznata debljina");
});

test("two pieces are parted by one cut, a grid first along the sheet", () => {
  const pair = buildNeutralCutPlan(
    layout([
      ["a", 10, 10, 500, 500],
      ["b", 514, 10, 500, 500],
    ]),
  );
  expect(pair.allFeasible).toBe(true);
  // The gap from 510 to 514 is exactly one kerf, so the band begins right at the first piece's
  // end.
  expect(pair.plans[0]!.cuts).toMatchObject([
    { axis: "x", positionMm: 510, kerfMm: 4, pieceIdsBefore: ["P1", "P2"], number: 1 },
  ]);
  // Four equal pieces split evenly both ways. The tie goes to "y", and each half then needs one
  // "x" cut.
  const grid: Box[] = [10, 514].flatMap((x) => [10, 514].map((y): Box => ["a", x, y, 500, 500]));
  const { cuts } = buildNeutralCutPlan(layout(grid)).plans[0]!;
  expect(cuts.map(({ axis }) => axis)).toEqual(["y", "x", "x"]);
});

/**
 * Four pieces in a ring, each blocking the gap beside another: the gap along x from 610 to 614,
 * between a and b, is closed by c, which runs from 314 to 914.
 */
const pinwheel: Box[] = [
  ["a", 10, 10, 600, 300],
  ["b", 614, 10, 300, 600],
  ["c", 314, 614, 600, 300],
  ["d", 10, 314, 300, 600],
];

test("a layout without a way through names all pieces, at once", () => {
  const { allFeasible, plans } = buildNeutralCutPlan(layout(pinwheel));
  expect(allFeasible).toBe(false);
  expect(plans[0]!.reason).toBe("Nema ravnog razdjelnog reza za P1, P2, P3, P4");
  const audit = buildCutAudit(layout(pinwheel)).sheets[0]!;
  // The audit must pass on the plan's own reason.
  expect(audit).toMatchObject({ feasible: false, error: plans[0]!.reason });

  // Beside many loose pieces the search must not try every order of cuts.
  const loose = Array.from({ length: 60 }, (_, i): Box => ["x", 1000 + 29 * i, 10, 25, 40]);
  // The loose pieces are 25 wide and 29 apart, so a kerf of 4 fits between them and offers many
  // candidate cuts. The last one ends at 1000 + 59 × 29 + 25 = 2736, still inside the trim.
  const began = process.cpuUsage();
  expect(buildNeutralCutPlan(layout([...pinwheel, ...loose])).allFeasible).toBe(false);
  // Processor time, in microseconds: the clock would also count a busy computer's other work.
  expect(process.cpuUsage(began).user).toBeLessThan(5e6);
});

// A gap of 513 − 510 = 3 is less than the kerf of 4; the second pair overlaps by 110 both ways;
// the last piece begins at 5, inside the trim of 10.
for (const [boxes, message] of [
  [
    [
      ["a", 10, 10, 500, 500],
      ["b", 513, 10, 500, 500],
    ],
    "Nema prostora za rez između P1 i P2",
  ],
  [
    [
      ["a", 10, 10, 500, 500],
      ["b", 400, 400, 500, 500],
    ],
    "Preklapanje komada: P1 i P2",
  ],
  [[["a", 5, 10, 500, 500]], "Komad P1 izlazi iz ploče ili krajcanja"],
] as [Box[], string][]) {
  test(`cut plan refuses: ${message}`, () => {
    expect(() => buildNeutralCutPlan(layout(boxes))).toThrow(message);
  });
}

test("the audit frees every piece, strips first", () => {
  const sheet = buildCutAudit(reference).sheets[0]!;
  expect(sheet).toMatchObject({
    ...{ partsFound: 7, homagReference15: { cutCount: 15 } },
    stripFirstSequence: { stripSeparationCount: 1 },
  });
  // Narrows the type as well as checking it: without this line `operations` couldn't be read
  // below.
  assert("operations" in sheet);
  expect(sheet.operations).toHaveLength(sheet.isolationCutCount);

  // Left, right and below; 514.8 − 4.8 is a whole number in the file too.
  const alone = layout([["a", 514.8, 10, 500, 500]], { kerf: 4.8 });
  // The piece reaches from 514.8 to 1014.8 along x and from 10 to 510 along y. The left band
  // begins one kerf before it, the others at its edges; the top lies on the trim and needs no cut.
  expect(buildCutAudit(alone).sheets[0]).toMatchObject({
    operations: [{ positionMm: 510 }, { positionMm: 1014.8 }, { positionMm: 510 }],
  });

  // One piece 2 mm narrower than its neighbours leaves no room for the blade.
  const narrow = layout([
    ["a", 10, 10, 500, 582],
    ["b", 514, 10, 500, 580],
    ["c", 10, 596, 1004, 500],
  ]);
  // The rows are parted at 592, but P2 ends at 590, so only 2 of the 4 for the blade remain. The
  // plan is still feasible, since its cuts only separate pieces and needn't free every edge.
  expect(buildCutAudit(narrow).sheets[0]).toMatchObject({
    ...{ feasible: true, isolationValid: false },
    error: "Nema mjesta za rez odvajanja komada P2",
  });
});

test("files are named after the project", () => {
  const names = sawExports.map(({ fileName }) => fileName("Dnevni-boravak-zidni-ormar"));
  // The order of `sawExports` is checked too. Only the program's name is shortened, and it ends at
  // a whole word.
  expect(names).toEqual([
    "Dnevni-boravak-zidni-ormar-PROBA-UVOZA.saw",
    "Dnevni-boravak-zidni-ormar-VT-PROVJERA-REZOVA.json",
    "Dnevni-boravak-zidni.saw",
    "Dnevni-boravak-zidni-ormar-VT-krojna-shema.json",
  ]);
});

test("the refusal of a three-stage layout leads to the simpler way of cutting", () => {
  // B and C lie side by side below A within A's strip from 10 to 610. Along y, B ends at 814, so
  // the next piece may begin at 818, but C begins at 514 and is reported as an overlap.
  const boxes: Box[] = [
    ["A", 10, 10, 600, 500],
    ["B", 10, 514, 200, 300],
    ["C", 214, 514, 200, 300],
    ["D", 614, 10, 300, 1000],
  ];
  // The number of stages is passed in the strategy text, and the boxes stay the same, so only that
  // text can change the message.
  const write = (stages: number) => () =>
    writeHomagSaw(layout(boxes, { layoutStrategy: `PackingSolver WASM (auto; ${stages} faze)` }));
  expect(write(3)).toThrow(
    "PTN3: preklapanje poprečnih komada Materijal Bijela 18 mm složen je u tri faze rezanja. " +
      "U Postavkama odaberi „Jednostavnije rezanje” i klikni Optimiziraj.",
  );
  // The "$" proves that no advice follows the message when the layout already has two stages.
  expect(write(2)).toThrow(/poprečnih komada$/);
});

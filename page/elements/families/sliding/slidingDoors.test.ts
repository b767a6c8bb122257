/*
 * Checks the sliding doors from the outside: sample wardrobes are put in a project, doors are
 * added while one of them is selected, and the item, its cut list, hardware or plan is compared.
 * The wardrobes in a test are the same objects as in its project, so a test changes them in place
 * and then calls syncSlidingDoors to let the doors follow. The order of the list given to
 * doorsBefore matters, because its last item is the selected one. The profile tests at the end
 * need no project.
 */
import { describe, expect, test } from "vitest";
import { boardOverlaps } from "../../../../tests/inspection/boardOverlaps";
import { contextOf } from "../../../../tests/samples/sampleUnits";
import {
  type AnyWardrobe,
  cutOf,
  drawnOf,
  enter,
  fieldOf,
  fromPalette,
} from "../../../../tests/samples/sampleWardrobes";
import { projectKind } from "../../../editor/projectKind";
import { elementPartList } from "../../../partlists/elementPartList";
import type { ProjectRecord } from "../../../shell/project/projectRecord";
import { checkItem } from "../../checkItem";
import { planAdvance, planAxes } from "../../geometry";
import { createUncoveredWarning } from "./createUncoveredWarning";
import { planSlidingDoors } from "./planSlidingDoors";
import { composeRailPieces, countProfileStockPieces } from "./profileStock";
import { slidingColors } from "./slidingColors";
import { slidingDoors } from "./slidingDoors";
import type { SlidingDoorsItem } from "./slidingDoorsItem";
import { syncSlidingDoors } from "./syncSlidingDoors";

/** Wardrobes side by side along x, 2400 high with their legs. */
const row = (count: number, width: number, change: Partial<AnyWardrobe> = {}) =>
  Array.from({ length: count }, (_, index) =>
    fromPalette("wardrobeLower", {
      id: `w${index}`,
      width,
      height: 2320,
      x: index * width,
      ...change,
    }),
  );

/**
 * The top starts where its wardrobe ends: the body's height and 80 for the legs, so 2400 over a
 * body of 2320.
 */
const topsOn = (lowers: readonly AnyWardrobe[], height: number) =>
  lowers.map(({ id, x, width, height: below }) =>
    fromPalette("wardrobeTop", { id: `${id}top`, x, width, height, y: below + 80 }),
  );

/** As older projects have it: the panel took the place of the body. */
const withDbs = (item: AnyWardrobe): AnyWardrobe => ({ ...item, x: item.x - 18, dbsSide: "left" });

/**
 * Goes through the same project kind as the editor. The refusal tests rely on apply throwing when
 * the run can't have doors.
 */
const addSlidingDoors = (project: ProjectRecord, newId: () => string) =>
  projectKind("slidingDoors")!.apply(project, newId) as SlidingDoorsItem;

const sloped = (x: number) =>
  fromPalette("wardrobeSlope", { name: "kosi", x, height: 2320, wardrobeSlopeDrop: 300 });
const beside = (x: number) => fromPalette("drawerChest", { name: "komoda", x });

/** Sliding doors, added while the last of the items is selected. */
function doorsBefore(items: readonly AnyWardrobe[]) {
  const context = contextOf(...items);
  const { project } = context;
  // An empty list selects nothing, which the first refusal case needs.
  project.selected = items.at(-1)?.id ?? null;
  return { item: addSlidingDoors(project, () => "doors"), context, project };
}

test("two wardrobes get two leaves that are cut upright, in a box, with their hardware", () => {
  const { item, context, project } = doorsBefore(row(2, 800));
  // The wardrobes reach from -400 to 1200, so the middle is 400. The width is 1600 and two side
  // panels of 18; the height is 2320, 80 for legs and 18 for the top board.
  expect(item).toMatchObject({ x: 400, z: 0, width: 1636, height: 2418, depth: 600 });
  // The trip through JSON gives the item the form in which a project is stored, and the check must
  // accept that form too.
  expect(() => checkItem(JSON.parse(JSON.stringify(item)))).not.toThrow();
  expect(cutOf(item, context)).toEqual([
    "1 DBS desni kliznih vrata 600×2418",
    "1 DBS lijevi kliznih vrata 600×2418",
    "1 Stropna ploča kliznih vrata 1600×200",
    "1 Klizna vratnica 1 809×2370",
    "1 Klizna vratnica 2 809×2370",
  ]);
  // Places are measured from the middle of the doors: half of 1636 is 818, less half a panel gives
  // 809. The right panel has the negative x.
  expect(drawnOf(item, "DBS desni kliznih vrata", context)).toMatchObject([{ x: -809, z: -50 }]);
  // A function, since the list must be worked out again after the settings change below.
  const bought = () =>
    elementPartList(item, context)?.hardware.map(({ qty, code }) => `${qty} ${code}`);
  expect(bought()).toEqual([
    ...["1 10014640055", "1 10014610047", "4 10014610008", "1 10014610101"],
    ...["1 10014610066", "2 10014610170", "2 10014610140", "9.48 10014610120"],
  ]);

  enter(
    item,
    { eSlidingProfile: "fiona", eSlidingColor: "black", eSlidingSoftClose: "50" },
    context,
  );
  // The other handle profile makes the leaf 7 narrower and 15 lower than the 809×2370 above.
  expect(cutOf(item, context).at(-1)).toBe("1 Klizna vratnica 2 802×2355");
  // A leaf of 809 with its overlap.
  expect(planSlidingDoors(item, project).horizontalProfileLength).toBe(775);
  // The dampers of 50 take the place of the stoppers, and the brushes shrink with the leaf: four
  // times 2355 is 9.42 metres.
  expect(bought()).toEqual([
    ...["1 10014610240", "1 10014610250", "4 10014610200", "1 10014610270"],
    ...["1 10014610260", "2 10014610170", "2 10014611310", "9.42 10014610131"],
  ]);
});

// A leaf that moves opens onto the place of a neighbour on the other track. With four leaves of
// 600 wardrobes, the first goes from -892 to -308, where the second stays.
test.each([
  // Closed and open place of each leaf, and its track.
  [3, 600, [3], ["-589.3→-589.3 1", "0→-589.3 0", "589.3→589.3 1"]],
  [4, 600, [2, 4], ["-892→-308 0", "-308→-308 1", "308→892 1", "892→892 0"]],
  [4, 1000, [4], ["-1492→-508 0", "-508→-508 1", "508→1492 1", "1492→1492 0"]],
])("%i wardrobes of %i mm allow %j leaves", (count, width, choices, leaves) => {
  const { item, context, project } = doorsBefore(row(count, width));
  const plan = planSlidingDoors(item, project);
  // Three leaves don't fall on whole millimetres, so the places are compared in tenths.
  const mm = (x: number) => Math.round(x * 10) / 10 || 0;
  expect(plan.choices).toEqual(choices);
  expect(
    plan.leaves.map(({ closedX, openX, track }) => `${mm(closedX)}→${mm(openX)} ${track}`),
  ).toEqual(leaves);
  // The drawn boards are checked as well, since right leaf places alone don't show that panels,
  // top board and leaves keep clear of each other.
  expect(boardOverlaps(slidingDoors.panels(item, context).nodes)).toEqual([]);
});

// The last wardrobe is the selected one, so the doors stay with the last two while the first two
// have another depth. The second case shows that a chosen count of 2 survives this, and the first
// that a count nobody chose grows back to 4.
test.each([
  [{}, 4],
  [{ eSlidingCount: "2" }, 2],
])("with %j, four wardrobes have %i leaves again when two of them come back", (entries, count) => {
  const items = row(4, 600);
  const { item, context, project } = doorsBefore(items);
  enter(item, entries, context);
  const leavesWith = (depth: number) => {
    for (const wardrobe of items.slice(0, 2)) wardrobe.depth = depth;
    syncSlidingDoors(project);
    return planSlidingDoors(item, project).leaves.length;
  };
  // The order of the two calls matters: the first breaks the run, the second gives the depth back.
  expect([leavesWith(550), leavesWith(items[3].depth)]).toEqual([2, count]);
});

test("a turned run takes in its top units and a wardrobe with drawers, and leaves one that stands apart", () => {
  // At rotation 90 the run goes along z, so the wardrobes differ in z and share one x.
  const at = (z: number) => ({ id: String(z), x: 1000, z, rotation: 90 });
  const { item } = doorsBefore([
    fromPalette("wardrobeLower", { ...at(-1220), height: 2300 }),
    fromPalette("wardrobeLower", { ...at(-600), height: 2300 }),
    fromPalette("wardrobeLowerDrawers", at(0)),
    fromPalette("wardrobeTop", { ...at(0), id: "top", y: 1880 }),
  ]);
  // The wardrobe at -1220 is 620 from its neighbour, while the other two are 600 apart, so only 0
  // and -600 are covered and the middle is -300. The height is 2300, 80 and 18.
  expect(item).toMatchObject({
    sourceIds: ["0", "-600", "top"],
    x: 1000,
    z: -300,
    rotation: 90,
    height: 2398,
  });
});

test("a run ends at a sloped wardrobe", () => {
  // At 1218 the sloped wardrobe leaves the 18 that the side panel needs. At 1200 it is refused, as
  // a case below shows.
  const { item } = doorsBefore([sloped(1218), ...row(2, 600)]);
  expect(item).toMatchObject({ sourceIds: ["w0", "w1"], width: 1236 });
});

// The last item of each list is selected, so a neighbour that only stands in the way comes first.
// In the case with the 100 mm gap, the wardrobe of 1000 ends at 500 and the one of 900 at x 1050
// starts at 600. The numbers in the messages are what is still lacking: a neighbour 10 away from
// the run asks for 8 more, since the side panel takes 18.
test.each([
  [[], "Prvo označi donji ormar u nizu."],
  [row(1, 600), "Nema dopuštenog broja vratnica"],
  [row(5, 600), "Nema dopuštenog broja vratnica"],
  [row(2, 1640), "Nema dopuštenog broja vratnica"],
  [row(2, 600, { height: 2651 }), "Vratnica je viša od raspoloživog profila"],
  [[...row(2, 600), ...topsOn(row(1, 600), 300)], "mora imati jednaku ukupnu visinu"],
  [row(2, 600, { wardrobeSlope: true, wardrobeSlopeDrop: 300 }), "ispred kosog ormara"],
  [[...row(2, 600), ...row(1, 600, { id: "end", x: 1200, dbsSide: "both" })], "Ukloni DBS"],
  [[...row(1, 600, { id: "end", x: 1200 }).map(withDbs), ...row(2, 600)], "Ukloni DBS"],
  // Its side panel needs 18.
  [
    [sloped(1200), ...row(2, 600)],
    "Ormar „kosi” stoji na mjestu bočne ploče kliznih vrata. Odmakni ga 18 mm.",
  ],
  [[sloped(-610), ...row(2, 600)], "Odmakni ormare 8 mm od elementa „kosi”."],
  // The second one became narrower.
  [
    [...row(1, 900, { id: "end", name: "uski", x: 1050 }), ...row(1, 1000, { name: "prvi" })],
    "Između „prvi” i „uski” razmak je 100 mm.",
  ],
  [[beside(1200), ...row(2, 600)], "Odmakni ormare 18 mm od elementa „komoda”."],
  // It belongs to the next wall, and touches the first wardrobe's front. The doors need 100 there.
  [
    [{ ...beside(-50), z: -550, rotation: 270 }, ...row(2, 600)],
    "Klizna vrata nemaju mjesta. Između ormara i elementa „komoda” nedostaje 100 mm.",
  ],
  // The DBS stands between the last two wardrobes.
  [[...row(1, 600, { id: "end", x: 1218, dbsSide: "both" }), ...row(2, 600)], "Ukloni DBS"],
  [[...row(2, 600), ...topsOn(row(2, 600), 300).map(withDbs)], "s ormara „Ormar nadogradnja"],
])("a run is refused: %#", (items, refusal) => {
  // A string given to toThrow needs to be only a part of the message, so fragments are enough in
  // the table.
  expect(() => doorsBefore(items)).toThrow(refusal);
});

// Each 600 × 500, before a wall, at which the backs stay.
test.each([
  [3, { eDepth: "550" }, "1 Klizna vratnica 3 614.33×2350"],
  [2, { eWidth: "700" }, "„nad w0” ima 600 mm, a „w0” 700 mm."],
  [2, { eDepth: "450" }, "Poravnaj „nad w0” s ormarom „w0”."],
])("%i wardrobes with top units get another size: %j", (count, entries, result) => {
  const size = { height: 1800, depth: 500 };
  const lowers = row(count, 600, size).map((item) => ({ ...item, name: item.id }));
  // Each top gets a name of its own, because the messages are expected to name the units that
  // don't match.
  const tops = topsOn(lowers, 500).map((top, index) => ({
    ...top,
    depth: 500,
    name: `nad w${index}`,
  }));
  const { item, context, project } = doorsBefore([...tops, ...lowers]);
  // The face of the wall is at z 250, half its depth before 300. The wardrobes are 500 deep around
  // z 0, so their backs touch it.
  project.items.push({
    id: "wall",
    type: "wall",
    x: 900,
    z: 300,
    width: 4000,
    height: 2600,
    depth: 100,
  });
  // The wardrobes change one after the other with a sync after each, so the run is uneven in
  // between. Only the state after the last one is compared.
  for (const lower of lowers) {
    enter(lower, entries, context);
    syncSlidingDoors(project);
  }
  // A refusal is kept on the item and not thrown by the sync, so the text is either that error or
  // the last line of the cut list.
  expect(item.slidingError ?? cutOf(item, context).at(-1)).toContain(result);
});

// The third wardrobe and those after it lose their doors, because the run is followed from the
// first one. A width of 500 instead of 600 opens a gap of 100, which the warning names; another
// depth leaves no gap to name.
test.each([
  [4, { eWidth: "500" }, "„w2”, „w3”. Između „w1” i „w2” razmak je 100 mm."],
  [6, { eWidth: "590" }, "„w2”, „w3”, „w4”, „w5”. Između „w1” i „w2” razmak je 10 mm."],
  [4, { eDepth: "450" }, "„w2”, „w3”."],
  // The height of all is refused by the doors themselves.
  [4, { eHeight: "2000" }, ""],
])("of %i wardrobes the third gets another size: %j", (count, entries, open) => {
  const lowers = row(count, 600).map((item) => ({ ...item, name: item.id }));
  // The first wardrobe comes last to be the selected one, so the doors stay at its end of the run.
  const { item, context, project } = doorsBefore([
    ...topsOn(lowers, 300),
    // It stands before the run, with doors of its own.
    fromPalette("wardrobeLower", { x: -800, height: 2320 }),
    ...lowers.slice(1),
    lowers[0],
  ]);
  const warning = createUncoveredWarning();
  // The warning is also asked before the change, while the run is whole and it has nothing to say.
  expect(warning(item, project)).toBe("");
  enter(lowers[2], entries, context);
  syncSlidingDoors(project);
  // An empty expectation stays empty here, so the height case expects no warning at all.
  expect(warning(item, project)).toBe(open && `Klizna vrata više ne zatvaraju ${open}`);
});

test("a run gets one set of doors", () => {
  const { item, project } = doorsBefore(row(2, 800));
  project.selected = "w0";
  // The second request must give back the very same object, not an equal copy. The three items are
  // two wardrobes and one set of doors.
  expect(addSlidingDoors(project, () => "second")).toBe(item);
  expect(project.items).toHaveLength(3);
});

// The set that was added first stays. Hidden means that the item remains in the project with a
// slidingError, so nothing is deleted and it can show again.
describe("of two sets that would stand in each other, the later one is hidden", () => {
  const shownIn = ({ items }: ProjectRecord) =>
    items.flatMap((item) => (item.type === "slidingDoors" && !item.slidingError ? item.id : []));

  // The first run ends at x = 1200, its side panel at 1218, and both reach from -350 to 250 across.
  test.each<[string, { x: number; z?: number; rotation?: number }, string[]]>([
    ["pushed together into one run", { x: 1600 }, ["doors"]],
    ["with their side panels in one place", { x: 1618 }, ["doors"]],
    ["with room for both side panels", { x: 1636 }, ["doors", "second"]],
    ["back to back", { x: 800, z: 500, rotation: 180 }, ["doors", "second"]],
    ["in a corner, up to the side panel", { x: 1568, rotation: 90 }, ["doors", "second"]],
    ["in a corner, into the side panel", { x: 1566, rotation: 90 }, ["doors"]],
  ])("%s", (_, { x, z = 0, rotation = 0 }, shown) => {
    // The second row waits at z 9000, far from the first, so both sets can be added without
    // trouble before it is moved.
    const moved = row(2, 800).map((item, index) => ({ ...item, id: `m${index}`, z: 9000 }));
    const { project, context } = doorsBefore([...moved, ...row(2, 800)]);
    project.selected = "m0";
    const second = addSlidingDoors(project, () => "second");
    expect(shownIn(project)).toEqual(["doors", "second"]);

    // The row is laid out along its own turned axis from the given start, 800 for each wardrobe.
    // Turned by 90, a run at x 1568 reaches back to 1218 and just touches the side panel; at 1566
    // it goes 2 into it.
    const along = planAxes(rotation).x;
    for (const [index, item] of moved.entries()) {
      Object.assign(item, planAdvance({ x, z }, along, 800 * index), { rotation });
    }
    syncSlidingDoors(project);
    expect(shownIn(project)).toEqual(shown);
    // A shown set has two side panels, a top board and two leaves. A hidden one must not reach the
    // cut list.
    expect(cutOf(second, context)).toHaveLength(shown.length === 2 ? 5 : 0);
  });

  test("when a run's first wardrobe comes back after new doors were added", () => {
    // Reversed so that the first wardrobe is selected. The copy leaves the order of items as it
    // was, so items[0] is still that wardrobe.
    const items = row(3, 800);
    const { project } = doorsBefore(items.toReversed());
    // Alone at -3000 the first wardrobe can't have doors, which leaves the other two free for a
    // second set.
    items[0].x = -3000;
    syncSlidingDoors(project);
    project.selected = "w1";
    addSlidingDoors(project, () => "second");
    expect(shownIn(project)).toEqual(["second"]);
    // Now both sets want the same run, and the one added first wins again although the other was
    // shown in the meantime.
    items[0].x = 0;
    syncSlidingDoors(project);
    expect(shownIn(project)).toEqual(["doors"]);
  });
});

describe("when the wardrobe that was selected for the doors is deleted", () => {
  const remove = (project: ProjectRecord, ...ids: readonly string[]) => {
    project.items = project.items.filter(({ id }) => !ids.includes(id));
  };
  // The sort only moves the anchor to the end, where doorsBefore selects it. The others compare as
  // equal and keep their order.
  const doorsOnRow = (count: number, anchorId: string) =>
    doorsBefore(
      row(count, 800).sort((a, b) => Number(a.id === anchorId) - Number(b.id === anchorId)),
    );

  // Without w2, six wardrobes fall apart into two and three. The doors go to the three, whose
  // width is 2400 and 36 for the side panels.
  test.each([
    ["the others keep them", 3, "w0", ["w1", "w2"]],
    ["the wider part of the run keeps them", 6, "w2", ["w3", "w4", "w5"]],
  ])("%s", (_, count, anchorId, covered) => {
    const { item, project } = doorsOnRow(count, anchorId);
    expect(item.anchorId).toBe(anchorId);
    remove(project, anchorId);
    syncSlidingDoors(project);
    expect(item).toMatchObject({ sourceIds: covered, width: covered.length * 800 + 36 });
    expect(item.slidingError).toBeUndefined();
  });

  test("doors that were stored without it return, unless others took their place", () => {
    const { item, project } = doorsOnRow(3, "w0");
    remove(project, "w0");
    // Puts the item in the state of doors that were saved with an error and no sources, while
    // their anchor is already gone.
    Object.assign(item, { slidingError: "Prvo označi donji ormar u nizu.", sourceIds: [] });
    // Taken before the sync, so that both halves of the test start from the same broken state.
    const stored = JSON.stringify(project);
    syncSlidingDoors(project);
    expect(item.sourceIds).toEqual(["w1", "w2"]);

    const replaced: ProjectRecord = JSON.parse(stored);
    // By now the item covers w1 and w2, so its copy stands for a set that already has the run. The
    // stored doors must then stay empty.
    replaced.items.push({ ...item, id: "second", slidingColor: "black" });
    syncSlidingDoors(replaced);
    expect(
      replaced.items.map(({ id, ...rest }) => [id, "sourceIds" in rest && rest.sourceIds]),
    ).toEqual([
      ["w1", false],
      ["w2", false],
      ["doors", []],
      ["second", ["w1", "w2"]],
    ]);
  });

  test("doors without any wardrobe say so, and don't take one that is added later", () => {
    const { item, project } = doorsOnRow(2, "w0");
    remove(project, "w0", "w1");
    // This sync has to come before the new wardrobes, so that the doors are seen without any. The
    // new ones even have the old ids, and still aren't taken.
    syncSlidingDoors(project);
    project.items.push(...row(2, 800));
    syncSlidingDoors(project);
    expect(item.slidingError).toBe("Ova klizna vrata više nemaju ormara. Obriši ih.");
  });
});

test("covered wardrobes lose their doors, and get them back as they were while the run is broken", () => {
  const [framed, plain] = row(2, 800);
  framed.frontStyle = "alu";
  // One wardrobe has a front style and the other has no such key, as both must come back exactly.
  delete plain.frontStyle;
  const { item, context, project } = doorsBefore([framed, plain]);
  expect([framed.frontStyle, plain.frontStyle]).toEqual(["none", "none"]);
  expect(fieldOf(plain, "eFrontStyle", context)?.disabled).toBe(true);

  // Unequal heights break the run, and the error must hide the doors, empty the part list and
  // unlock the front field.
  plain.height = 2000;
  syncSlidingDoors(project);
  expect(slidingDoors.whyNotShown(item)).toContain("jednaku ukupnu visinu");
  expect(elementPartList(item, context)).toBeNull();
  expect(framed.frontStyle).toBe("alu");
  // The key itself must be gone again; a leftover "none" would keep the wardrobe without fronts.
  expect(plain).not.toHaveProperty("frontStyle");
  expect(fieldOf(plain, "eFrontStyle", context)?.disabled).toBe(false);

  plain.height = 2320;
  syncSlidingDoors(project);
  expect([item.slidingError, framed.frontStyle]).toEqual([undefined, "none"]);
});

test("boards that no sheet gives are split where units meet; only a damper lets such leaves fit", () => {
  const lowers = row(4, 1000);
  const tops = topsOn(lowers, 300);
  const { item, context } = doorsBefore([...lowers, ...tops]);
  // The damper comes before the higher tops, as leaves of that height are refused without one.
  enter(item, { eSlidingSoftClose: "25" }, context);
  for (const top of tops) top.height = 340;
  const trimmed = { ...context, optimizerTrim: 25 };
  // The height is 2320, 80, 340 and 18, so 2758. It is split at 2400, where the tops start, and
  // leaves 358. The top board of 4000 is split where the second and third wardrobe meet.
  expect(cutOf(item, trimmed).slice(2, 6)).toEqual([
    "1 DBS lijevi kliznih vrata 1 600×2400",
    "1 DBS lijevi kliznih vrata 2 600×358",
    "1 Stropna ploča kliznih vrata 1 2000×200",
    "1 Stropna ploča kliznih vrata 2 2000×200",
  ]);
  expect(() => enter(item, { eSlidingSoftClose: "0" }, context)).toThrow("Vratnica je viša");
});

describe("profiles", () => {
  const [alu, champagne] = slidingColors;

  // For 3600, one piece of 4000 costs as much length as two of 2000, and wins with fewer pieces.
  // For 5000, 3000 and 2000 beat the reverse order because the longer piece comes first.
  test.each([
    [3600, [1800], [4000]],
    [4200, [2100], [3000, 3000]],
    [5000, [1000, 2000, 3000, 4000], [3000, 2000]],
    [6000, [2000, 4000], [4000, 2000]],
  ])("a rail of %i mm with joints at %j is bought as %j", (length, joints, stock) => {
    expect(
      composeRailPieces(length, joints, alu.upperRail).map(({ stockLength }) => stockLength),
    ).toEqual(stock);
  });

  test("a rail longer than its stock needs a joint", () => {
    expect(() => composeRailPieces(3600, [], champagne.upperRail)).toThrow(
      "Vodilica se ne može složiti",
    );
  });

  test("short pieces share a bar", () => {
    // The two of 1400 open two bars with 1300 left in each, which the other two fill exactly.
    // Taken in the given order, the pieces would need three bars.
    expect(countProfileStockPieces([1300, 1300, 1400, 1400], 2700)).toBe(2);
  });
});

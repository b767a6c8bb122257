/*
 * Checks that a change made to one part stays on its board while the element, its neighbours or
 * its run change, and that it is reported when its board disappears. Each test follows the
 * keeper's contract: one call of keepPartChanges records the boards, an edit follows, and the next
 * call moves the changes and returns what was lost or kept. The first group tries the form's
 * fields on generated elements; the later tests pin single cases with their exact pieces and
 * messages.
 */
import { describe, expect, test } from "vitest";
import { newElement } from "../../tests/samples/newElement";
import { cutKinds, randomSettings } from "../../tests/samples/randomSettings";
import { alongBackWall, alongLeftWall, contextOf } from "../../tests/samples/sampleUnits";
import { fromPalette } from "../../tests/samples/sampleWardrobes";
import { changeElement } from "../editor/changeElement";
import { elementForm } from "../editor/elementForm";
import { partSourceOf } from "../editor/parts/partSources";
import { projectKind } from "../editor/projectKind";
import { partGrainAxes } from "../hardware/partText";
import { elementPartList } from "../partlists/elementPartList";
import { cloneRecord } from "../shell/cloneRecord";
import { isRefusal } from "../shell/errorText";
import { readNumber } from "../shell/numbers";
import type {
  PartOverride,
  PlinthItem,
  ProjectItem,
  WorktopItem,
} from "../shell/project/projectRecord";
import type { ElementContext } from "./elementFamily";
import { leaveAutoLayout } from "./families/runs/leaveAutoLayout";
import { syncSlidingDoors } from "./families/sliding/syncSlidingDoors";
import type { FormField } from "./fields/formField";
import { createPartKeeper } from "./partKeeper";
import { edgeSlots, type PartLine } from "./partListRecords";
import { expandedElementParts } from "./parts/expandedParts";
import { movedChangesText } from "./parts/movedChangesText";
import { resolvePartDisplayName } from "./parts/partNames";
import { partOverrideOf } from "./parts/partOverrideRecords";
import { elementPartTags } from "./parts/partTagging";
import { splitEdgeTapes } from "./parts/splitEdgeTapes";

/** Every other choice of a field; of a number, a smaller and a larger one. */
function otherTexts({ kind, value, options, min = 1, max = 1e5, step = 1 }: FormField): string[] {
  if (kind === "decor") return ["U708 ST9"];
  if (kind === "check") return [value === "true" ? "false" : "true"];
  // A choice is tried with each option but the present one.
  if (options) return options.map(([option]) => String(option)).filter((text) => text !== value);
  const shown = readNumber(value) || 0;
  // Both texts stay within the field's limits: 600 with step 1 gives 599 and 841. At a limit, one
  // of them can equal the present value, which is then an edit that changes nothing.
  return [Math.max(min, shown - step), Math.min(max, Math.round(1.4 * shown + step))].map(String);
}

/** Texts that the form refuses change nothing. */
function accepts(item: ProjectItem, field: FormField, text: string, context: ElementContext) {
  try {
    changeElement(item, field, text, context);
    return true;
  } catch (error) {
    // Only a refusal counts as "not accepted"; another error is a fault of the program and must
    // fail the test.
    if (isRefusal(error)) return false;
    throw error;
  }
}

/** The edges along a piece's width and height whose tape isn't the element's own. */
function retapedEdges(line: PartLine, { edgeTapes = {} }: PartOverride): string {
  const own = splitEdgeTapes(line);
  const alongGrain = partGrainAxes(line).firstAxis;
  const acrossGrain = alongGrain === "w" ? "h" : "w";
  // Slots are named by grain, so the same edge gets another slot name when the grain turns.
  // Translating them to w or h keeps the comparison on the physical edge: with the grain along w,
  // "Druga mjera 2" becomes "h2".
  return edgeSlots
    .filter((slot) => edgeTapes[slot] !== own[slot])
    .map((slot) => `${slot.startsWith("Prva") ? alongGrain : acrossGrain}${slot.at(-1)}`)
    .join();
}

/** The boards by the offset that marks each, with the sort of board that carries it now. */
function markedBoards(item: ProjectItem, context: ElementContext) {
  const lines = expandedElementParts(item, context);
  const marked = elementPartTags(item, context).flatMap((tag) => {
    const edit = partOverrideOf(item, tag);
    const { x: mark } = edit;
    // Tags point into the expanded list, where a line with quantity 3 has three entries, so the
    // index must not be used on the unexpanded lines.
    const line = lines[tag.partCalculationIndex];
    // Only the first word of the name counts, since a board's number may rightly change when
    // others are added or removed.
    const sort = line
      ? `${line.group}: ${line.name.split(" ")[0]}, edge ${retapedEdges(line, edit)}`
      : "in no list";
    return mark === undefined ? [] : [{ mark, sort, name: resolvePartDisplayName(tag) }];
  });
  // A mark found twice would mean that one change was copied to two boards.
  expect(new Set(marked.map(({ mark }) => mark)).size).toBe(marked.length);
  return marked;
}

describe("whatever the form changes, each part's change stays on its board or goes with it", () => {
  test.each(cutKinds)("%s", (kind) => {
    const [{ item: start, context: initial }] = randomSettings(kind, 1);
    const tags = elementPartTags(start, initial);
    const lines = expandedElementParts(start, initial);
    const marks = tags.map(({ partKey, partCalculationIndex }, index) => {
      const line = lines[partCalculationIndex];
      // One edge of each board gets a tape of its own, a different one from board to board: index
      // 5 retapes slot 5 % 4 = 1. This shows whether tapes follow their edge and not just their
      // board.
      const edgeTapes = line && { ...splitEdgeTapes(line), [edgeSlots[index % 4]]: "ABS 9" };
      return [partKey, { x: index + 1, edgeTapes }];
    });
    start.partOverrides = Object.fromEntries(marks);
    const before = markedBoards(start, initial);
    // Two tags with the same key would overwrite each other in partOverrides and make this count
    // too small.
    expect(before).toHaveLength(tags.length);

    for (const field of elementForm(start, initial).flat()) {
      if (!field.change || !["number", "choice", "check", "decor"].includes(field.kind)) continue;
      for (const text of otherTexts(field)) {
        // Each text starts from a fresh copy of the project, so that edits don't add up.
        const context = { ...initial, project: cloneRecord(initial.project) };
        const item = context.project.items.find(({ id }) => id === start.id)!;
        const keeper = createPartKeeper();
        // Records the boards before the edit. Without this call the keeper would first see the
        // item afterwards and, except for a saved run, have nothing to compare it with.
        keeper.keepPartChanges(context);
        if (!accepts(item, field, text, context)) continue;
        const { lost } = keeper.keepPartChanges(context);
        const after = markedBoards(item, context);
        const sorts = new Map(after.map(({ mark, sort }) => [mark, sort]));
        const where = `${field.id}=${text}`;
        // A mark that is gone passes here, because `?? sort` compares it with itself; the check of
        // `lost` below deals with it.
        const moved = before.filter(({ mark, sort }) => (sorts.get(mark) ?? sort) !== sort);
        expect(moved, where).toEqual([]);
        const gone = before.filter(({ mark }) => !sorts.has(mark)).map(({ name }) => name);
        // Names are compared without order and once each, so several lost boards of one name must
        // be reported as one.
        expect(lost.toSorted(), where).toEqual([...new Set(gone)].toSorted());
        // No record may stay behind for a board that no longer exists, as it could later land on a
        // new one.
        expect(Object.keys(item.partOverrides!), where).toHaveLength(after.length);
      }
    }
  });
});

/** An element whose parts are changed as in Fx. */
function inFx(kind: string, fields: object = {}, ...others: ProjectItem[]) {
  const element = newElement(kind, fields, ...others);
  const { item, context } = element;
  const keeper = createPartKeeper();
  return {
    ...element,
    // Also counts as the call after an edit: it returns the changes moved since the last call and
    // makes the present boards the new basis. A second call without an edit has nothing left to
    // report.
    moved: () => keeper.keepPartChanges(context),
    keep: () => keeper.keepPartChanges(context).lost,
    /** Types into the part's form; "hide" removes the part. */
    changePart(name: string, typed: Record<string, string> | "hide") {
      const parts = elementPartTags(item, context);
      const { partKey } = parts.find((tag) => resolvePartDisplayName(tag) === name)!;
      const form = partSourceOf(item).form({ item, context, parts }, partKey)!;
      // The form is applied as a whole, so the texts it shows are passed along with the typed
      // ones.
      const shown = form.rows.flat().map(({ id, text }) => [id, text]);
      if (typed === "hide") form.hide();
      else form.apply({ ...Object.fromEntries(shown), ...typed });
      // Makes the changed part known to the keeper before the test edits the element.
      keeper.keepPartChanges(context);
    },
    // Gives one text per piece, so a line with quantity 2 appears twice and a change to one of two
    // equal boards can be seen.
    pieces: () =>
      element.list().parts.flatMap(({ qty, name, w, h }) => Array(qty).fill(`${name} ${w}×${h}`)),
  };
}

const shelf = "Pomična polica";

// A single text in `change` names the part whose change is lost with its board. A pair gives the
// piece cut without the change, then the one cut with it.
test.each<
  [
    kind: string,
    fields: object,
    part: string,
    typed: Record<string, string> | "hide",
    field: string,
    text: string,
    /** What is cut instead of what. */
    change: [string, string] | string,
  ]
>([
  ["doorcab", {}, shelf, { partD: "400" }, "eShelfCount", "0", shelf],
  ["doorcab", {}, shelf, "hide", "eShelfCount", "0", shelf],
  // A size that was not changed follows the element.
  [
    "doorcab",
    {},
    shelf,
    { partD: "400" },
    "eWidth",
    "800",
    [`${shelf} 763×520`, `${shelf} 763×400`],
  ],
  [
    "cabinet3",
    {},
    "Fronta plitke ladice 1",
    { partW: "590" },
    "eDeepDrawerType",
    "K",
    ["Fronta plitke ladice 596×176", "Fronta plitke ladice 590×176"],
  ],
  // A board that is laid down keeps its length.
  [
    "singlePanel",
    {},
    "Ploča",
    { partH: "700" },
    "ePanelOrientation",
    "horizontal",
    ["Ploča 720×560", "Ploča 700×560"],
  ],
  // Shelves and drawers are counted from below.
  ["doorcab", { shelfCount: 3 }, `${shelf} 3`, { partD: "400" }, "eShelfCount", "2", `${shelf} 3`],
  [
    "drawerPedestal",
    {},
    "Dno FDS SLIM 2",
    { partD: "300" },
    "eWardrobeDrawerCount",
    "2",
    ["Dno FDS SLIM 2 328×426", "Dno FDS SLIM 2 328×300"],
  ],
  // The panel at +x is the left one.
  [
    "doorcab",
    { dbsSide: "both" },
    "Dupla bočna stranica 1",
    "hide",
    "eDbsSide",
    "right",
    "Dupla bočna stranica 1",
  ],
])("%s %j: %s %j, then %s %s", (kind, fields, part, typed, field, text, change) => {
  // Two equal elements get the same edit, but only one has a changed part, so a difference between
  // their lists comes from that change alone.
  const [plain, changed] = [inFx(kind, fields), inFx(kind, fields)];
  changed.changePart(part, typed);
  for (const { enter } of [plain, changed]) enter(field, text);
  const lost = changed.keep();
  const [whole, edited] = [plain.pieces(), changed.pieces()];
  if (typeof change === "string") {
    expect(lost).toEqual([change]);
    // Once the board is gone, nothing of its change may show in the list.
    expect(edited).toEqual(whole);
  } else {
    expect(lost).toEqual([]);
    // Must come before the replacement: for a missing piece indexOf gives -1, and with(-1, …)
    // would silently replace the last one.
    expect(whole).toContain(change[0]);
    // Exactly one piece may differ, even where several are equal.
    expect(edited).toEqual(whole.with(whole.indexOf(change[0]), change[1]));
  }
});

// A message is due only if the edit alters the size that was typed over. At width 450 the shelf
// would be 413 wide, so the typed 463 is mentioned; a new depth or decor leaves the width alone,
// and a hidden shelf has no typed size.
test.each([
  [{ partW: "463" }, "eWidth", "450", " „Pomična polica” 463 mm umjesto 413 mm."],
  [{ partW: "463" }, "eDepth", "500", ""],
  [{ partW: "463" }, "eCorpusMaterial", "U708 ST9", ""],
  ["hide", "eWidth", "450", ""],
] as const)("a shelf with %j, then %s %s: %s", (typed, field, text, message) => {
  const fx = inFx("doorcab");
  fx.changePart(shelf, typed);
  fx.enter(field, text);
  // moved() must be the first call after the edit, since that call uses up the report. An empty
  // expected message stays empty, without the heading.
  expect(movedChangesText(fx.moved())).toBe(message && `Upisana mjera ostaje:${message}`);
});

test("a worktop trimmed to 1795 stays so over a fourth unit, and the message says it", () => {
  const units = [0, 600, 1200].map((x) => alongBackWall(x));
  const worktop: ProjectItem = { id: "top", type: "worktop", thickness: 38, autoLayout: true };
  const context = contextOf(...units, worktop);
  const [{ partKey, partBase }] = elementPartTags(worktop, context);
  const { w, h, d } = partBase;
  // All three sizes are stored, but only w differs from the calculated ones, so only w may appear
  // in the message.
  worktop.partOverrides = { [partKey]: { w: 1795, h, d } };
  expect(w).toBe(1800);
  const keeper = createPartKeeper();
  keeper.keepPartChanges(context);
  // The fourth unit lengthens the calculated worktop from 1800 to 2400, without touching the
  // worktop's own record.
  context.project.items.push(alongBackWall(1800));
  expect(movedChangesText(keeper.keepPartChanges(context))).toMatch(
    /^Upisana mjera ostaje: „Radna ploča 38 mm.*” 1795 mm umjesto 2400 mm\.$/,
  );
  expect(elementPartList(worktop, context)!.parts).toMatchObject([{ w: 1795, h: 600 }]);
});

test("sliding doors take a wardrobe's doors off, and each other change stays on its board", () => {
  const fx = inFx(
    "wardrobeLowerDrawers",
    { width: 800 },
    fromPalette("wardrobeLower", { width: 800, x: 800 }),
  );
  fx.changePart("Vrata 2", { partH: "1000" });
  fx.changePart("Fronta ladice 2", { partW: "590" });
  const { project } = fx.context;
  project.selected = fx.item.id;
  projectKind("slidingDoors")!.apply(project, () => "doors");
  // The drawer front still exists, so its change must not be listed here.
  expect(fx.keep()).toEqual(["Vrata 2"]);
  // Only the second front has the typed 590; the first keeps its calculated 796.
  expect(fx.pieces().filter((piece) => piece.startsWith("Fronta"))).toEqual([
    "Fronta ladice 1 796×180",
    "Fronta ladice 2 590×180",
  ]);
});

test("sliding doors keep their changes while their wardrobes differ in height", () => {
  const lowers = [0, 800].map((x) => fromPalette("wardrobeLower", { id: `${x}`, width: 800, x }));
  const context = contextOf(...lowers);
  const { project } = context;
  project.selected = "0";
  const doors = projectKind("slidingDoors")!.apply(project, () => "doors");
  doors.partOverrides = { "sliding-leaf-1": { w: 700 } };
  const keeper = createPartKeeper();
  // The first pass edits nothing and only gives the keeper its basis. The second raises one
  // wardrobe, so the heights differ, and the third raises the other, so they match again.
  for (const wardrobe of [null, ...lowers]) {
    if (wardrobe) wardrobe.height += 100;
    syncSlidingDoors(project);
    expect(keeper.keepPartChanges(context).lost).toEqual([]);
    // An empty `lost` isn't enough: the record itself must still be there under its key.
    expect(doors.partOverrides).toHaveProperty("sliding-leaf-1");
  }
});

test("a worktop's piece keeps its change when rows of units come and go", () => {
  const leftWall = [alongLeftWall(1000), alongLeftWall(1600)];
  const worktop: ProjectItem = { id: "top", type: "worktop", thickness: 38, autoLayout: true };
  const context = contextOf(...leftWall, worktop);
  const { project } = context;
  const keeper = createPartKeeper();
  const pieces = () => elementPartList(worktop, context)!.parts.map(({ w }) => w);
  const [{ partKey }] = elementPartTags(worktop, context);
  worktop.partOverrides = { [partKey]: { w: 1300 } };
  // The LED placement names its board by the same key as the size change, so both must be given
  // the new key together.
  worktop.ledPlacements = [{ partKey, face: "y-", axis: "x" }];
  keeper.keepPartChanges(context);

  // The row along the back wall is counted first.
  project.items.unshift(alongBackWall(2000));
  expect(keeper.keepPartChanges(context).lost).toEqual([]);
  // The new unit's piece of 600 takes first place, and the typed 1300 moves to the second. Had the
  // key stayed as it was, the change would now sit on the wrong piece.
  expect(pieces()).toEqual([600, 1300]);
  expect(worktop.ledPlacements).toMatchObject([
    { partKey: elementPartTags(worktop, context)[1].partKey },
  ]);

  leaveAutoLayout(worktop);
  // Takes the boards of the detached worktop as the basis for the next comparison.
  keeper.keepPartChanges(context);
  expect(pieces()).toEqual([1300]);

  project.items = [worktop];
  // One name is reported, although both a size and an LED placement belonged to the board.
  expect(keeper.keepPartChanges(context).lost).toEqual(["Radna ploča 38 mm"]);
});

test.each([
  ["worktop", [600, 1100]],
  ["plinth", [564, 1100]],
] as const)(
  "a %s that was saved with its pieces in another order keeps a change",
  (type, widths) => {
    const run: WorktopItem | PlinthItem = { id: "run", type, autoLayout: true };
    const context = contextOf(alongBackWall(2000), alongLeftWall(1000), alongLeftWall(1600), run);
    const [{ partKey }] = elementPartTags(run, context);
    // After reversing, the first saved piece is the one along the left wall, so the first key
    // means that piece. The new layout counts the back wall first, and the change has to end up
    // second.
    run.segments!.reverse();
    run.partOverrides = { [partKey]: { w: 1100 } };
    // One call on a new keeper is enough here: for a run seen for the first time it compares the
    // saved segments with the newly calculated ones.
    expect(createPartKeeper().keepPartChanges(context).lost).toEqual([]);
    expect(elementPartList(run, context)!.parts.map(({ w }) => w)).toEqual(widths);
  },
);

test("of two double bottoms above each other, each keeps its change", () => {
  const uppers = [0, 700].map((y) => fromPalette("upper1", { id: `${y}`, y }));
  const doubleBottom: ProjectItem = { id: "bottoms", type: "doubleBottom" };
  const context = contextOf(...uppers, doubleBottom);
  // Each board gets its index as its mark, 0 and 1, so swapped changes would show.
  const marks = elementPartTags(doubleBottom, context).map(({ partKey }, x) => [partKey, { x }]);
  doubleBottom.partOverrides = Object.fromEntries(marks);
  const keeper = createPartKeeper();
  keeper.keepPartChanges(context);
  // Only the lower cabinet is widened, which alters one of the two bottoms.
  uppers[0].width = 800;
  expect(keeper.keepPartChanges(context).lost).toEqual([]);
  expect(doubleBottom.partOverrides).toEqual(Object.fromEntries(marks));
});

test("what no edit touches keeps its records, also those of no board", () => {
  const { item, keep, enter } = inFx("doorcab");
  const stored = {
    "part-7": { d: 400 },
    "vrata-1": {},
    "part-9": { hidden: true },
    other: { x: 1 },
  };
  // A copy is stored, so that `stored` still shows the original records if the keeper alters the
  // item's.
  item.partOverrides = structuredClone(stored);
  keep();
  // A new name leaves the boards as they were, so even empty records and those without a board
  // must survive.
  enter("eName", "Ormarić");
  keep();
  expect(item.partOverrides).toEqual(stored);
  // A ninth board must not be hidden by a record that never had one.
  enter("eShelfCount", "2");
  // "part-9" goes without a report, since it had no board that could have been lost.
  expect(keep()).toEqual([]);
  expect(item.partOverrides).toEqual({ "part-7": { d: 400 }, "vrata-1": {}, other: { x: 1 } });
});

/*
 * Exercises adding to a project from the palette, copying an element, and the names and short
 * labels that go with both. Small records built in memory go straight into the functions, and the
 * assertions read the returned item or the changed record. A kind handled by newItem yields a new
 * item, whereas a project kind's apply changes the project or unit it is given, so some tests
 * carry one object through several calls and depend on their order.
 */
import { expect, test } from "vitest";
import { elementShortLabel, followSizes } from "../elements/elementShortLabel";
import { elementPalette } from "../elements/palette";
import type { ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { besideElement, copyProjectItem, isStandAlone } from "./copyProjectItem";
import { isItemKind, nameApart, newItem } from "./newItem";
import { projectKind } from "./projectKind";

/**
 * With these sizes the middle of the room is expected at x 2050 and z -1550: half of 4000 plus
 * half of the wall depth, and minus the sum of half of 3000 and the same 50.
 */
const defaults = {
  corpusMaterial: "H1145 ST10",
  frontMaterial: "U702 PM",
  roomLength: 4000,
  roomWidth: 3000,
  roomHeight: 2600,
  wallDepth: 100,
};
const projectOf = (items: ProjectItem[], selected: string | null = null): ProjectRecord => ({
  name: "",
  selected,
  items,
  defaults,
});
/**
 * The given fields are spread last, so they win over the base unit. It has no name, which matters
 * where names are numbered.
 */
const door = (fields: object = {}): ProjectItem => ({
  ...{ id: "1", type: "cabinet", model: "DOOR", x: 0, z: 0 },
  ...{ width: 600, height: 720, depth: 560 },
  ...fields,
});
/**
 * The fractions are there to show the rounding: 10.4 becomes 10 and 20.6 becomes 21.
 */
const lookedAt = { x: 10.4, z: 20.6 };

test("a new unit takes the project's decors, the next number and the middle of the room", () => {
  // Two cabinets without a number in their names make the next number 2 + 1 = 3.
  const project = projectOf([door(), door({ id: "2", model: "WARDROBE_LOWER" })]);
  expect(newItem("cabinet3", "3", null, lookedAt, project)).toMatchObject({
    ...{ id: "3", name: "D60 3L · 3", model: "D3L", x: 2050, z: -1550 },
    ...{ corpusMaterial: "H1145 ST10", frontMaterial: "U702 PM", groupTemplateId: "D3L" },
  });
  // A drop point wins over the middle of the room and is rounded too: 99.5 gives 100 and -0.6
  // gives -1.
  const dropped = newItem("upper1", "3", { x: 99.5, z: -0.6 }, lookedAt, project);
  expect(dropped).toMatchObject({ x: 100, z: -1, elevation: 1400, height: 700 });
  // Without a drop point this family starts at the camera's target. Its name gets no number, since
  // only cabinets are counted.
  const window = newItem("projectWindow", "3", null, lookedAt, project);
  expect(window).toMatchObject({ name: "Prozor", x: 10, z: 21, elevation: 900 });
});

test("no name is given twice", () => {
  // Counting alone would give the second 3, because two cabinets plus one is 3; that number is in
  // use, so the search goes on to 4.
  const items = ["D60 3L · 1", "D60 3L · 3"].map((name, index) => door({ id: `${index}`, name }));
  const added = newItem("cabinet3", "3", null, lookedAt, projectOf(items));
  expect(added.name).toBe("D60 3L · 4");
  const panel = { ...door(), type: "singlePanel", name: "Ploča" } as ProjectItem;
  // nameApart renames its argument in place, so it gets a copy and the compared panel keeps its
  // name.
  const third = { ...panel };
  nameApart(third, [panel, { ...panel, name: "Ploča · 2" }]);
  expect(third.name).toBe("Ploča · 3");
});

test.each([
  ["upper1", { width: 900 }, "G90 1V"],
  ["golaDoor1", { width: 900, doorCount: 2 }, "GOLA D90 2V"],
  ["highOven", { width: 645 }, "V645 pećnica + mikrovalna"],
  ["lowerCorner", { width: 900 }, "DK 1000 slijepi kutni"],
  ["upperCorner90", { width: 700, depth: 600 }, "G kut 90° 700 × 600"],
])("the name that the program gave to %s follows %j", (kind, change, stem) => {
  const item = newItem(kind, "1", null, lookedAt, projectOf([]));
  // The new name ends in "· 1", and the suffix of a copy follows it. Only the stem may change with
  // the sizes, so both endings must survive.
  const copy = { ...item, ...change, name: `${item.name} · kopija` } as ProjectItem;
  followSizes(copy);
  expect(copy.name).toBe(`${stem} · 1 · kopija`);
  // A name that doesn't begin with the program's own stem counts as typed by the user and stays,
  // even with a code such as G60 inside it.
  copy.name = "Kuhinja G60";
  followSizes(copy);
  expect(copy.name).toBe("Kuhinja G60");
});

const apply = (kind: string, project: ProjectRecord) =>
  projectKind(kind)!.apply(project, () => "new");

test("worktop and double bottom exist once, a plinth is added on every call", () => {
  // The upper unit is needed because the double bottom is refused in a project without one.
  const project = projectOf([door({ model: "UPPER_1" })]);
  for (const kind of ["worktop38", "worktop20", "doubleBottom", "doubleBottom", "kitchenPlinth"]) {
    apply(kind, project);
  }
  // A function, so that the warning is worked out again from the project's present items: it is
  // empty after one plinth and filled after the second.
  const warning = () => projectKind("kitchenPlinth")!.warning!(project);
  expect(warning()).toBe("");
  apply("kitchenPlinth", project);
  expect(warning()).toMatch("reže se još jednom");
  // The slice leaves out the unit the project began with. Of the two worktops the later one
  // remains, and the repeated double bottom appears once.
  expect(project.items.slice(1).map(({ name }) => name)).toEqual([
    "Radna ploča 20 mm",
    "Dodatni pod gornjih elemenata",
    "Cokl",
    "Cokl",
  ]);
});

test("accessories go into the selected element, or say what to select", () => {
  // Two doors and no front are chosen so that the expected single solid door can only come from
  // adding the basket.
  const unit = door({ doorCount: 2, frontStyle: "none" });
  apply("accessoryBasket", projectOf([unit], "1"));
  expect(unit).toMatchObject({ accessory: "basket", doorCount: 1, frontStyle: "solid" });
  apply("accessoryDbs", projectOf([unit], "1"));
  expect(unit).toMatchObject({ dbsSide: "left", x: 0 });
  // Each row is refused with its own message. In the row without items, the selected id "1"
  // matches nothing, which is treated like no selection.
  for (const [kind, items, why] of [
    ["accessoryBasket", [door({ model: "D3L" })], "Prvo označi kuhinjski element s vratima."],
    ["accessoryRod", [door()], "Prvo označi ormar."],
    ["accessoryLift", [door({ model: "WARDROBE_PEDESTAL" })], "Ladice ne ostavljaju mjesta"],
    ["accessoryDbs", [], "Prvo označi element kojem dodaješ DBS."],
    ["accessoryDbs", [door({ model: "LOWER_CORNER_90" })], "Kutni element nema DBS."],
    ["accessoryDbs", [door({ model: "GOLA_UPPER_DIAGONAL" })], "Kutni element nema DBS."],
    ["doubleBottom", [door()], "Prvo dodaj gornje elemente (G ili GOLA)."],
  ] as const) {
    // The spread makes a mutable array of the readonly tuple, and the arrow function lets expect
    // catch the error.
    expect(() => apply(kind, projectOf([...items], "1"))).toThrow(why);
  }
});

test("a copy stands beside its element and shares nothing with it", () => {
  const unit = door({ rotation: 90, name: "D60 1V", partOverrides: { "part-1": { w: 17 } } });
  const copy = copyProjectItem(unit, "2", besideElement(unit, 600));
  // Turned by 90°, the step of 600 along the unit's width runs to z -600. The x is compared
  // loosely because the cosine of 90° isn't exactly zero in floating point.
  expect(copy).toMatchObject({ id: "2", name: "D60 1V · kopija", x: expect.closeTo(0), z: -600 });
  expect(copy.partOverrides).toEqual(unit.partOverrides);
  // With a shared object, changing a part of the copy would also change the original.
  expect(copy.partOverrides).not.toBe(unit.partOverrides);
});

test("what is laid along others or belongs to them can't be copied", () => {
  const isCopied = (fields: object) => isStandAlone({ id: "1", ...fields } as ProjectItem);
  expect(isCopied({ type: "singlePanel" })).toBe(true);
  // It would lie exactly on the first, and be cut twice.
  expect(isCopied({ type: "singlePanel", chestPanel: "top" })).toBe(false);
  for (const type of ["worktop", "plinth", "doubleBottom", "slidingDoors"]) {
    expect(isCopied({ type })).toBe(false);
  }
});

test("short labels", () => {
  // Whole centimetres are shortened, so 600 gives D60, but 605 stays D605. A missing door count
  // reads as one door, and the wardrobe's label is its name without the number.
  for (const [fields, label] of [
    [{}, "D60 1V"],
    [{ doorCount: 2 }, "D60 2V"],
    [{ model: "D3L", width: 450 }, "D45 3L"],
    [{ model: "D2D", width: 605 }, "D605 2D"],
    [{ model: "WARDROBE_LOWER", name: "Ormar donji · 3" }, "Ormar donji"],
  ] as const) {
    expect(elementShortLabel(door(fields))).toBe(label);
  }
  expect(elementShortLabel(null)).toBe("");
});

// Only the listed fields are compared. The bed frame starts in the middle of the room and the
// others with an x at the camera's target; the mirror's own y of 1000 replaces the usual 0.
test.each([
  ["bedFrame", { x: 2050, z: -1550, y: 0, corpusMaterial: "H1145 ST10" }],
  [
    "tableWithPedestal",
    { x: 10, corpusMaterial: "H1145 ST10", topMaterial: "H1145 ST10", frontMaterial: "U702 PM" },
  ],
  ["singlePanel", { material: "H1145 ST10" }],
  ["mirrorRound", { x: 10, y: 1000 }],
])("a new %s takes its place and the project's decors", (kind, fields) => {
  expect(newItem(kind, "1", null, lookedAt, projectOf([]))).toMatchObject(fields);
});

test("every entry of the palette creates or changes something", () => {
  // A kind known to neither lookup would be a palette entry that does nothing, so a new one
  // without a handler makes this list longer and fails the test.
  const kinds = Object.values(elementPalette).flatMap((entries) => entries.map(({ kind }) => kind));
  // The LED profile has a dialog of its own.
  expect(kinds.filter((kind) => !isItemKind(kind) && !projectKind(kind))).toEqual([
    "accessoryLedSide",
  ]);
});

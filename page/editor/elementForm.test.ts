/*
 * Tests the element form along the path of a real entry: newItem makes the element, elementForm
 * lists its fields, and changeElement applies a text to one of them. Tables of rows cover accepted
 * entries, refusals, shown values and messages about drawers. The single tests after them need
 * several steps or several elements. Each case creates its own project, so their order doesn't
 * matter.
 */
import { describe, expect, test } from "vitest";
import type { ElementContext } from "../elements/elementFamily";
import { familyOf } from "../elements/families";
import { elementPalette } from "../elements/palette";
import { elementPartList } from "../partlists/elementPartList";
import type { ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { changeElement } from "./changeElement";
import { elementForm } from "./elementForm";
import { isItemKind, newItem } from "./newItem";

const contextOf = (project: ProjectRecord): ElementContext => ({
  project,
  optimizerTrim: 10,
  familyOf,
  // No material keeps its grain direction in these tests.
  isGrainLocked: () => false,
});

/** A new element of a palette kind, alone in its project. */
function created(kind: string, change: object = {}) {
  const project: ProjectRecord = { name: "", selected: null, items: [] };
  const item = newItem(kind, "1", { x: 0, z: 0 }, { x: 0, z: 0 }, project);
  // The values are written straight into the item, past the form and its checks. Rows can
  // therefore start from a stored state that an entry would not be allowed to create, such as a
  // handle too long for its front.
  Object.assign(item, change);
  project.items.push(item);
  return { item, context: contextOf(project) };
}

/**
 * Builds the form anew at each call, because a change can add, remove or refill fields. Don't keep
 * its result across a change.
 */
const fieldsOf = (item: ProjectItem, context: ElementContext) => elementForm(item, context).flat();

/** Returns what the message line says about it. */
function type(item: ProjectItem, context: ElementContext, id: string, text: string) {
  const field = fieldsOf(item, context).find((candidate) => candidate.id === id);
  // A misspelt id fails here with its own message, so a refusal row can't pass because its field
  // is missing.
  if (!field) throw new Error(`No field ${id}.`);
  // Changes `item` in place when the entry is accepted, and throws when it is refused.
  return changeElement(item, field, text, context);
}

/**
 * The palette lists entries by group, and one entry may stand in several; the Set drops such
 * repeats. Kinds that newItem doesn't know and those starting with "appliance_" or "basket_" are
 * left out.
 */
const kinds = [...new Set(Object.values(elementPalette).flat())]
  .map(({ kind }) => kind)
  .filter((kind) => isItemKind(kind) && !/^(appliance|basket)_/.test(kind));

describe("what the form shows is what is built", () => {
  for (const kind of kinds) {
    test(kind, () => {
      const { item, context } = created(kind);
      // Older projects have only what an element can't do without.
      const needed = "id type model x z width height depth legHeight corpusMaterial frontMaterial";
      const bare = Object.fromEntries(
        Object.entries(item).filter(
          ([key]) => needed.split(" ").includes(key) || familyOf(item)?.stored?.[key]?.isRequired,
        ),
      ) as ProjectItem;
      // Each kind is tried twice, with the values of a new element and with the few that an old
      // project holds.
      for (const start of [item, bare]) {
        const parts = elementPartList(start, context);
        const fields = fieldsOf(start, context);
        // The helper `type` takes the first field with a given id, so a repeated id would hide the
        // second one.
        expect(new Set(fields.map((field) => field.id)).size).toBe(fields.length);
        for (const field of fields) {
          // A chosen leg is listed as such, even when it is the one that the unit brings.
          if (!field.change || field.kind === "button" || field.id.startsWith("eSupport")) continue;
          // Pinning a desk's front hands the odd millimetres to the others.
          if (kind === "tableWithPedestal" && field.id.startsWith("eWdFront")) continue;
          // Each field starts from a fresh copy, so one entry can't affect the check of the next.
          const changed = structuredClone(start);
          // Enters the very value that the field shows. If the form showed another default than
          // the one that is built, the part list would change here. The field's id in the
          // expectation names the culprit.
          changeElement(changed, field, field.value, context);
          expect(elementPartList(changed, context), field.id).toEqual(parts);
        }
      }
    });
  }
});

/** Each row: what the item had, what is typed or chosen where, what it has then. */
const changes: [kind: string, before: object, field: string, text: string, after: object][] = [
  ["doorcab", {}, "eWidth", "725,5", { width: 725.5, doorCount: 1 }],
  ["sinkCab", {}, "eWidth", "601", { width: 601, doorCount: 2 }],
  ["sinkCab", { accessory: "basket" }, "eWidth", "601", { doorCount: 1 }],
  ["doorcab", { name: "D60 1V · 2" }, "eWidth", "800", { name: "D80 1V · 2" }],
  ["doorcab", { name: "D60 1V · 2" }, "eWidth", "805", { name: "D805 1V · 2" }],
  ["doorcab", { name: "D60 1V" }, "eDoorCount", "2", { name: "D60 2V" }],
  ["doorcab", { name: "Kod prozora" }, "eWidth", "800", { name: "Kod prozora" }],
  ["doorcab", {}, "eName", "  ", { name: "Bez naziva" }],
  ["doorcab", {}, "eCorpusConstruction", "B", { corpusConstruction: "B" }],
  ["upper1", {}, "eElevation", "0", { elevation: 0 }],
  // Its own depth field reaches both arms, which model and list read.
  ["upperDiagonal", {}, "eSideDepth", "300", { leftDepth: 300, rightDepth: 300 }],
  // The body is what remains above the legs, but never lower than the appliances.
  ["highFridge", {}, "eTotalHeight", "2300", { height: 2200 }],
  ["highFridge", {}, "eTotalHeight", "1500", { height: 1829 }],
  // Any profile needs a lower zone of 736, whatever the item says.
  ["highOven", { ovenHorizontalGola: "LC" }, "eTotalHeight", "1500", { height: 1778 }],
  ["drawerChest", { width: 132 }, "eHeight", "500", { height: 500 }],
  // Stored before its opening was clear: it only refuses entries about its height.
  ["highFridge", { height: 1810 }, "eLeg", "150", { height: 1810, legHeight: 150 }],
  ["golaHighOven", {}, "eGolaRight", "C", { golaLeft: "L", golaRight: "C" }],
  ["golaHighOven", {}, "eOvenHorizontalGola", "LC", { golaLeft: "none", topDoorType: "classic" }],
  // Milano has no white handle and no spacing of 64.
  [
    "doorcab",
    { handleModel: "reling", handleColor: "white", handleSpacing: "64" },
    "eVtHandle",
    "milano",
    { handleModel: "milano", handleColor: "chrome", handleSpacing: 128 },
  ],
  // The body keeps its place beside its panel.
  ["doorcab", { dbsSide: "left" }, "eDbsThickness", "25", { dbsThickness: 25, x: 0, z: 0 }],
  ["doorcab", { dbsSide: "left" }, "removeDbs", "", { dbsSide: "none", x: 0, z: 0 }],
  // Four single legs are one set of four, and the other way round.
  [
    "doorcab",
    {},
    "eSupportModel0",
    "10014101800",
    {
      supportSelection: {
        mode: "legs",
        rows: [{ code: "10014101800", qty: 1 }],
        previousHeight: 100,
      },
    },
  ],
  [
    "doorcab",
    {
      legHeight: 80,
      supportSelection: {
        mode: "legs",
        rows: [{ code: "10014101050", qty: 4 }],
        previousHeight: 100,
      },
    },
    "eSupportModel0",
    "__default",
    { legHeight: 100, supportSelection: undefined },
  ],
];

for (const [kind, before, field, text, after] of changes) {
  test(`${kind} ${JSON.stringify(before)}: ${field} "${text}"`, () => {
    const { item, context } = created(kind, before);
    type(item, context, field, text);
    // Compares the item with itself overlaid by `after`, so only the keys of `after` are really
    // checked. toEqual treats undefined like a missing key, so `supportSelection: undefined` asks
    // that the selection is gone.
    expect(item).toEqual({ ...item, ...after });
  });
}

const size = "Upiši ispravnu mjeru u milimetrima.";
/**
 * toThrow looks for `why` within the message, so a row may give just its beginning. Two of the
 * numbers: at a width of 300 the front has 296 mm, too little for a handle of 336. For the ten
 * inner drawers, 70 + 2180 + 275 makes 2525, and the remaining 118 up to 2643 are the unit's top
 * and legs.
 */
const refusals: [kind: string, before: object, field: string, text: string, why: string][] = [
  ["doorcab", {}, "eWidth", "0", size],
  ["doorcab", {}, "eWidth", "-5", size],
  ["doorcab", {}, "eWidth", "6000000", "Upiši ispravnu mjeru"],
  ["doorcab", {}, "eWidth", "", size],
  ["doorcab", {}, "eWidth", "šezdeset", size],
  ["upper1", {}, "eElevation", "1.400,5", size],
  [
    "doorcab",
    { handleModel: "torino", handleColor: "black" },
    "eVtSpacing",
    "1200",
    "Ručkica duljine 1200 mm ne stane na frontu od 596 mm.",
  ],
  [
    "doorcab",
    { handleModel: "reling", handleSpacing: 320 },
    "eWidth",
    "300",
    "Ručkica duljine 336 mm ne stane na frontu od 296 mm.",
  ],
  ["doorcab", {}, "eWidth", "36", "Mjera mora ostaviti prostor za sve dijelove elementa."],
  ["doorcab", {}, "eFrontMaterial", "W960ST7", "Odaberi dekor iz EGGER kataloga."],
  ["upperFlap", {}, "eFrontWeightKg", "tri", "Upiši ispravnu težinu u kilogramima."],
  ["doorcab", {}, "eShelfCount", "200000", "Upiši cijeli broj od 0 do 20."],
  ["doorcab", {}, "eShelfCount", "1,5", "Upiši cijeli broj od 0 do 20."],
  [
    "highPantry",
    { interiorType: "drawers" },
    "eInternalDrawerM",
    "-1",
    "Upiši cijeli broj od 0 do 10.",
  ],
  [
    "doorcab",
    { partOverrides: { "part-1": { w: 17 } } },
    "eCorpusConstruction",
    "B",
    "Konstrukciju možeš promijeniti na elementu bez ručnih FX izmjena dijelova.",
  ],
  [
    "doorcab",
    { corpusConstruction: "B", shelfCount: 0 },
    "eHeight",
    "40",
    "Korpus B nema dovoljno prostora za pod, strop, stranice i leđa.",
  ],
  ["golaHighFridge", {}, "eGolaLeft", "none", "Najmanje jedna strana mora imati GOLA profil."],
  ["highFridge", {}, "eFridgeHeight", "2080", "Za taj otvor ukupna visina mora biti najmanje 2234"],
  ["drawerChest", {}, "eWidth", "132", "Dio „Leđa ladice 1” bio bi širok 9 mm"],
  ["lowerCorner90", {}, "eDepth", "589", "Dio „Vrata kutna 90° desna” bio bi širok 5 mm"],
  // 70 up to the first drawer, 10 × 200 + 2 × 90, 11 gaps of 25, the unit's top and its legs
  [
    "highPantry",
    { interiorType: "drawers" },
    "eInternalDrawerD",
    "10",
    "Za te unutarnje ladice ukupna visina mora biti najmanje 2643 mm.",
  ],
  ["highFridge", { height: 1810 }, "eFridgeHeight", "1770", "Za taj otvor"],
  ["highOven", {}, "eOvenOpening", "933", "Za te otvore ukupna visina mora biti najmanje 2201 mm."],
  ["doorcab", {}, "eSupportQty0", "2,5", "Upiši cijelu količinu od 0 do 100."],
  ["doorcab", {}, "eSupportQty0", "0", "Odaberi barem jednu nogicu ili kotač."],
];

for (const [kind, before, field, text, why] of refusals) {
  test(`${kind} refuses ${field} "${text}" and stays as it was`, () => {
    const { item, context } = created(kind, before);
    fieldsOf(item, context); // the part list notes the element's template
    // A deep copy, so that a refused entry that had already touched a nested record, such as
    // partOverrides, would show up.
    const old = structuredClone(item);
    expect(() => type(item, context, field, text)).toThrow(why);
    expect(item).toEqual(old);
  });
}

test.each<[kind: string, before: object, field: string, shown?: string]>([
  // A carcass 500 deep takes runners of 450.
  ["drawerDoorCabinet", { upperDrawerDepth: 500 }, "eUpperDrawerDepth", "450"],
  ["drawerPedestal", { depth: 400 }, "eWdDepth0", "350"],
  ["wardrobeLowerDrawers", { depth: 400 }, "eWdDepth1", "350"],
  ["drawerChest", {}, "eDrawerColor", "white"],
  ["doorChest", {}, "eDrawerColor", undefined],
  ["doorcab", {}, "eVtHandle", "none"],
  ["doorcab", { frontStyle: "alu", handleModel: "gumb" }, "eVtHandle", undefined],
  ["wardrobeLowerDrawers", { frontStyle: "alu" }, "eVtHandle", "none"], // on the drawers
])("%s %j: %s shows %s", (kind, before, field, shown) => {
  const { item, context } = created(kind, before);
  // A row with undefined passes when the form has no such field, and also when the field has no
  // value.
  expect(fieldsOf(item, context).find(({ id }) => id === field)?.value).toBe(shown);
});

const fds = { drawerSystem: "fds" };
// A row without a notice expects silence. With type B two of three drawers are built, which is
// reported. Going back to A builds all three, and the plain count replaces that report. A new
// depth that leaves the same two of three says nothing, because neither number has changed.
test.each<[kind: string, before: object, field: string, text: string, notice?: string]>([
  ["cabinet3", fds, "eFdsShallowType", "B", "Broj ladica: 2 umjesto 3."],
  ["cabinet3", fds, "eFdsShallowType", "D", "Broj ladica: 1 umjesto 3."],
  ["cabinet3", { ...fds, fdsShallowType: "B" }, "eFdsShallowType", "A", "Broj ladica: 3."],
  ["cabinet3", { ...fds, fdsShallowType: "B" }, "eDepth", "500"],
  ["cabinet3", {}, "eHeight", "500", "Broj ladica: 2 umjesto 3."],
  ["drawerPedestal", {}, "eWardrobeDrawerCount", "2"],
  ["drawerPedestal", {}, "eWardrobeDrawerCount", "4", "Broj ladica: 3 umjesto 4."],
  ["tableWithPedestal", {}, "eWardrobeDrawerCount", "6", "Broj ladica: 4 umjesto 6."],
  ["drawerChest", { height: 720, drawerCount: 3 }, "eHeight", "400", "Broj ladica: 2 umjesto 3."],
])("%s %j, %s „%s”: the message line says %s", (kind, before, field, text, notice) => {
  const { item, context } = created(kind, before);
  const said = type(item, context, field, text);
  // Cuts off the explanation that ends each message about missing drawers, so the rows hold only
  // the numbers. The plain count has no such ending and stays whole.
  expect(said?.split(" Više")[0]).toBe(notice);
  // The field shows how many are built, so the same number may be chosen once more.
  if (field === "eWardrobeDrawerCount") expect(type(item, context, field, text)).toBe(said);
});

test("a number of drawers that fits replaces the message about one that didn't", () => {
  const { item, context } = created("drawerPedestal");
  type(item, context, "eWardrobeDrawerCount", "5");
  // The same choice says nothing in the table above, where the drawers had fitted before. Here the
  // five chosen ones did not fit, so the count is news.
  expect(type(item, context, "eWardrobeDrawerCount", "2")).toBe("Broj ladica: 2.");
});

test("a stored unit with a handle that is too long can be made wider", () => {
  const { item, context } = created("doorcab", { handleModel: "torino", handleSpacing: 1200 });
  // A handle with a spacing of 1200 doesn't fit at 700 either. requireSound refuses only a
  // shortage that differs from the one the stored element already had, so such an element can
  // still be edited step by step.
  type(item, context, "eWidth", "700");
  expect(item.width).toBe(700);
});

test("an oven unit returns from the horizontal profile to the upright ones it had", () => {
  const { item, context } = created("golaHighOven");
  const old = structuredClone(item);
  type(item, context, "eOvenHorizontalGola", "LC");
  // The choice of a side profile disappears while the horizontal one is set.
  expect(fieldsOf(item, context).some(({ id }) => id === "eGolaLeft")).toBe(false);
  type(item, context, "eOvenHorizontalGola", "none");
  // The whole element must be as it was, the upright profiles included. The one difference allowed
  // is that the absence of a horizontal profile is now written down.
  expect(item).toEqual({ ...old, ovenHorizontalGola: "none" });
});

test("the form says at once that no lift carries a flap", () => {
  const { item, context } = created("upperFlap");
  // A function, because the form has to be read again after the height has changed.
  const note = () => fieldsOf(item, context).find(({ id }) => id === "eMissingLift")?.value;
  expect(note()).toBeUndefined();
  // The height is accepted although no lift suits it. The missing lift is a note in the form, not
  // a reason to refuse the entry.
  type(item, context, "eHeight", "1300");
  expect(note()).toBe("BLUM HK-S: HK-S: visina korpusa najviše 600 mm");
});

test("a stored value that is no longer offered stays chosen", () => {
  // Push-to-open runners start at 350 mm.
  const { item, context } = created("cabinet3", {
    drawerSystem: "fds",
    fdsOpening: "push",
    drawerLength: 270,
  });
  const field = fieldsOf(item, context).find(({ id }) => id === "eDrawerLength");
  expect(field?.value).toBe("270");
  // The stored 270 comes last, after the lengths on offer, instead of being sorted in or replaced
  // by 350. Without it the list would have no entry for the current value.
  expect(field?.options?.map(([length]) => String(length))).toEqual([
    "350",
    "400",
    "450",
    "500",
    "270",
  ]);
});

test("a new filler width takes back what was changed on the filler's parts, and nothing else", () => {
  const { item, context } = created("lowerCorner", {
    partOverrides: {
      "corner-filler-front": { d: 60, z: 4, w: 17 },
      "corner-filler-corpus": { z: 4 },
      "corner-filler": { z: 9 },
    },
  });
  type(item, context, "eCornerFillerFrontWidth", "80");
  // The width resets `d` and `z` of the filler's two parts. The front keeps its own `w`, while the
  // corpus part had nothing but `z` and loses its whole record. The key "corner-filler" merely
  // begins alike and must stay untouched.
  expect(item.partOverrides).toEqual({
    "corner-filler-front": { w: 17 },
    "corner-filler": { z: 9 },
  });
});

test("all worktops of a project change their thickness together", () => {
  const { item, context } = created("doorcab");
  const worktops = ["2", "3"].map(
    (id): ProjectItem => ({
      id,
      type: "worktop",
      thickness: 38,
      partOverrides: { "radna-ploca-38-mm-krak-1": { w: 900, h: 38 } },
    }),
  );
  // The project holds these same objects, and changeElement replaces contents in place, so the
  // array shows the result for both.
  context.project.items.push(...worktops);
  // The entry is made on the second worktop alone; the first must follow it.
  type(worktops[1], context, "eWorktopThickness", "20");
  for (const worktop of worktops) {
    // Name and height follow the thickness, and the override moves to a key without the old
    // thickness while its `w` of 900 is kept. toMatchObject checks just the keys listed here.
    expect(worktop).toMatchObject({
      name: "Radna ploča 20 mm",
      thickness: 20,
      height: 20,
      partOverrides: { "radna-ploca-krak-1": { w: 900 } },
    });
  }
  // The cabinet is of another type, so the shared change must pass it by.
  expect(item.height).toBe(720);
});

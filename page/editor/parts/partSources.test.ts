/*
 * Checks what editing, hiding and resetting one part does to a unit's record and to its part list,
 * and also the labels, grain, edge tapes, holes and rule sentences shown for parts. Most tests go
 * through fxOn, which finds a part by its display name and wraps the calls on it. Its functions
 * share one item, so each step of a test sees what the earlier steps changed.
 */
import { expect, test } from "vitest";
import { baseUnit, contextOf } from "../../../tests/samples/sampleUnits";
import { resolvePartDisplayName } from "../../elements/parts/partNames";
import { canHidePart } from "../../elements/parts/partOverrideRecords";
import { elementPartTags } from "../../elements/parts/partTagging";
import { elementPartList } from "../../partlists/elementPartList";
import type { CabinetItem } from "../../shell/project/projectRecord";
import { addFxHole, cycleEdgeTape, edgeLayoutOf } from "./edgeLayoutOf";
import { partRuleText } from "./partRuleText";
import { partSourceOf } from "./partSources";

/** Fx on one part of a unit. Like the part editor, it reads the item anew for each action. */
function fxOn(name: string, fields: Partial<CabinetItem> = {}) {
  // The copy keeps overrides and widths that a test sets on the item out of the shared baseUnit.
  const item: CabinetItem = { ...baseUnit, model: "DOOR", shelfCount: 1, ...fields };
  const context = contextOf(item);
  // The tags are worked out again on each call, while context and part are taken once, before any
  // change.
  const edited = () => ({ item, context, parts: elementPartTags(item, context) });
  // An empty name matches the first part, because every string includes "". The test with the LED
  // uses this and then looks up its part by itself.
  const part = edited().parts.find((tag) => resolvePartDisplayName(tag).includes(name))!;
  const form = () => partSourceOf(item).form(edited(), part.partKey)!;
  return {
    item,
    part,
    form,
    entry: () =>
      partSourceOf(item)
        .entries(edited())
        .find(({ partKey }) => partKey === part.partKey),
    layout: () => edgeLayoutOf(item, part, context),
    // A form's apply wants the text of every field. The texts now shown go in first, and the typed
    // ones replace them by id.
    apply(typed: Record<string, string>) {
      const shown = form().rows.flatMap((row) => row.map(({ id, text }) => [id, text]));
      return form().apply({ ...Object.fromEntries(shown), ...typed });
    },
    // A row with quantity 2 gives two equal strings, so the tests compare single pieces and their
    // order, not rows.
    pieces: () =>
      elementPartList(item, context)!.parts.flatMap(({ name, qty, w, h }) =>
        Array(qty).fill(`${name} ${w} × ${h}`),
      ),
  };
}

const hole = { x: 0, y: 0, r: 10, thin: "y" } as const;

test("only the shelf changes in the list when it is resized, removed and restored", () => {
  const fx = fxOn("polica");
  // Its slot bears the name of the back, which must not be mistaken for it.
  expect(fx.part.partName).toBe("Leđa elementa");
  const before = fx.pieces();
  // The position is needed later: the shelf is replaced or taken out at this index, and the other
  // pieces must keep their order.
  const shelf = before.indexOf("Pomična polica 563 × 520");

  // The decimal comma is read as typed by the user: "400,5" becomes 400.5 in the list.
  fx.apply({ partD: "400,5" });
  expect(fx.pieces()).toEqual(before.with(shelf, "Pomična polica 563 × 400.5"));
  // The entry goes on telling the depth of 520 from the model, although the list now has 400.5.
  expect(fx.entry()?.lines).toContain("3D mjera: 563 × 18 × 520 mm");
  fx.form().hide();
  expect(fx.pieces()).toEqual(before.toSpliced(shelf, 1));
  fx.form().reset();
  expect(fx.pieces()).toEqual(before);
});

test("applying writes all nine fields and keeps tapes and holes", () => {
  const fx = fxOn("polica");
  const kept = { edgeTapes: { "Prva mjera 1": "ABS 1" }, fxHoles: [hole] };
  // The changes start under the legacy key and are expected under the part key after applying, no
  // longer hidden. The width 500.004 must come back exactly, although it passes through the form
  // as text.
  fx.item.partOverrides = { [fx.part.partLegacyKey]: { ...kept, hidden: true, w: 500.004 } };
  fx.apply({ partY: "-12,5", partAnchorZ: "max" });
  expect(fx.item.partOverrides[fx.part.partKey]).toEqual({
    ...kept,
    ...{ w: 500.004, h: 18, d: 520, x: 0, y: -12.5, z: 0 },
    ...{ anchorX: "min", anchorY: "min", anchorZ: "max" },
  });
  // A reset drops the part's whole record, including the tape and the hole that applying had kept.
  fx.form().reset();
  expect(fx.item.partOverrides).toEqual({});
});

test.each<Record<string, string>>([{ partW: "0" }, { partH: "abc" }, { partX: "" }])(
  "%j is refused",
  (typed) => {
    const fx = fxOn("polica");
    expect(() => fx.apply(typed)).toThrow("Upiši ispravne brojčane mjere u milimetrima.");
    // A refused edit must leave nothing behind, not even an empty overrides object.
    expect(fx.item.partOverrides).toBeUndefined();
  },
);

// A shelf lies flat, so its height is its thickness; a side stands upright, so there it is the
// width. Only a change of that measure adds the warning.
test.each([
  ["polica", "partH", true],
  ["polica", "partW", false],
  ["Bočna", "partW", true],
])("%s: changing %s warns that the list keeps its thickness: %s", (name, field, warns) => {
  const message = fxOn(name).apply({ [field]: "25" });
  expect(message.endsWith(" Debljina se ne mijenja u krojnoj listi.")).toBe(warns);
});

// The third value is the anchor whose option reads "cut on the left, right edge stays". Mirroring
// the door with flipX swaps min for max and turns the across label round, but leaves the depth
// label alone.
test.each([
  ["Vrata", {}, "min", "Desno/lijevo", "Naprijed/natrag"],
  ["Vrata", { flipX: true }, "max", "Lijevo/desno", "Naprijed/natrag"],
  [
    "Lijeva stranica",
    { model: "LOWER_CORNER_90", width: 880, depth: 880 },
    "max",
    "Lijevo/desno",
    "Natrag/naprijed",
  ],
  [
    "Desna vrata",
    { model: "LOWER_CORNER_90", width: 880, depth: 880 },
    "min",
    "Desno/lijevo",
    "Naprijed/natrag",
  ],
])(
  "%s of %j: cut on the left, its %s edge stays; places are %s and %s",
  (name, fields, edge, across, depth) => {
    const { rows } = fxOn(name, fields).form();
    // Row 0 holds the first size with its anchor choice beside it; row 3 holds the places, with
    // across first and depth third.
    expect(rows[0][1].options?.[edge]).toBe("Krati lijevo · desni brid ostaje");
    expect([rows[3][0].label, rows[3][2].label]).toEqual([across, depth]);
  },
);

test("a wall and an element's last part can't be removed", () => {
  const wall = { ...baseUnit, type: "wall" } as const;
  // The number is how many parts are left: the same unit refuses at 1 and agrees at 2, while a
  // wall refuses even at 2.
  expect([canHidePart(wall, 2), canHidePart(baseUnit, 1), canHidePart(baseUnit, 2)]).toEqual([
    false,
    false,
    true,
  ]);
});

test("the filler's depth becomes the length of the whole L, and is restored", () => {
  const corner = { model: "LOWER_CORNER", width: 900, cornerFillerFrontWidth: 150 };
  const fx = fxOn("Blenda u boji", corner);
  // A reset before any edit has no remembered width to go back to and must leave the 150 alone.
  fx.form().reset();
  expect(fx.item.cornerFillerFrontWidth).toBe(150);

  // This second key of the filler must be gone after applying, when only "corner-filler-front"
  // remains.
  fx.item.partOverrides = { "corner-filler-corpus": { z: 5 } };
  // Two edits in a row show that the first width is the one remembered: the reset below gives 150,
  // not 120. The 10 is raised to 18.
  fx.apply({ partD: "120" });
  fx.apply({ partD: "10" });
  expect(fx.item.cornerFillerFrontWidth).toBe(18);
  expect(Object.keys(fx.item.partOverrides)).toEqual(["corner-filler-front"]);
  // No d, z or anchorZ is stored, because the depth lives in cornerFillerFrontWidth instead.
  expect(Object.keys(fx.item.partOverrides["corner-filler-front"]).join()).toBe(
    "w,h,x,y,anchorX,anchorY",
  );
  fx.form().reset();
  expect(fx.item.cornerFillerFrontWidth).toBe(150);
  // The remembered width must go with the reset; otherwise a later edit could restore an outdated
  // value.
  expect(fx.item).not.toHaveProperty("cornerFillerFxOriginalWidth");
});

test.each([
  ["polica", "x", "z"],
  ["Bočna", "y", "z"],
  ["Vrata", "y", "x"],
])("the grain of %s runs along %s, its second measure along %s", (name, first, second) => {
  expect(fxOn(name).layout()).toMatchObject({ first, second, holes: [] });
});

test("an edge goes round its tapes under the key that already holds the part's changes", () => {
  const fx = fxOn("Vrata");
  const { partLegacyKey } = fx.part;
  // An entry that can't be read as a hole must survive the edit, as must the unrelated y.
  fx.item.partOverrides = { [partLegacyKey]: { y: 5, fxHoles: ["unreadable"] } };
  const { tapes } = fx.layout()!;
  // The layout is read anew for each step, since the next tape depends on the one stored by the
  // step before. The third step arrives at "ABS 1".
  const round = [1, 2, 3].map(() => cycleEdgeTape(fx.layout()!, "Druga mjera 2"));
  expect(round).toEqual(["MEL 0,4", "", "ABS 1"]);
  addFxHole(fx.layout()!, hole);
  // Changing one edge writes the tapes of the other edges too, as the layout gave them before the
  // first step.
  const edgeTapes = { ...tapes, "Druga mjera 2": "ABS 1" };
  expect(fx.item.partOverrides).toEqual({
    [partLegacyKey]: { y: 5, edgeTapes, fxHoles: ["unreadable", hole] },
  });
});

test("a part that is in no list shows its sizes and has neither tapes nor cuts", () => {
  const fx = fxOn("", { model: "UPPER_1", ledSide: "left", height: 700 });
  const context = contextOf(fx.item);
  const parts = elementPartTags(fx.item, context);
  // An index of −1 marks a part that has no row in the list.
  const index = parts.findIndex(({ partCalculationIndex }) => partCalculationIndex === -1);
  const entries = partSourceOf(fx.item).entries({ item: fx.item, parts, context });
  expect(entries[index].lines[0]).toBe("Gotove mjere: 4 × 660 × 4 mm");
  // Forcing −1 onto an ordinary part shows that the index alone is enough to leave it without a
  // layout.
  expect(edgeLayoutOf(fx.item, { ...parts[0], partCalculationIndex: -1 }, context)).toBeNull();
});

// With the sample's W of 600 and D of 560, "Pod" gives 600 − 36 = 564 and 560 − 20 = 540. The
// other two names hold the whole-word match and the order of the rules in place.
test.each([
  ["Pod", "širina = W − 2×18 = 564; dubina = D − 20 = 540"],
  ["Podnica", "gotova mjera prema pravilu elementa: 300 × 200 mm"],
  ["Leđa fronte", "širina = W − 15 = 585; visina prema pripadajućoj zoni"],
])("the rule of %s is told by its name", (name, text) => {
  // Sizes of 1 would show up in the text if the base were used although a piece is given.
  const base = { w: 1, h: 1, d: 1, x: 0, y: 0, z: 0 };
  expect(partRuleText({ name, w: 200, h: 300 }, baseUnit, base)).toBe(text);
});

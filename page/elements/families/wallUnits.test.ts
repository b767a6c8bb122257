/*
 * Checks where the drawn panels of wall and tall units stand, and that drawing, part list and
 * stored part keys agree. The helper draw finds the family of a unit and lets it make the drawing,
 * whose nodes are then reduced to boxes with a centre and a base size. Edges come from the centre
 * plus or minus half the size. Heights inside a drawing count from its lift, which has to be added
 * to compare them with the room.
 */
import assert from "node:assert/strict";
import { test } from "vitest";
import { contextOf, tallUnit, wallUnit } from "../../../tests/samples/sampleUnits";
import { elementPartList } from "../../partlists/elementPartList";
import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import type { DrawingNode, ElementDrawing, Panel } from "../elementDrawing";
import { familyOf } from "../families";
import { panelBox } from "../parts/partPlacement";
import { elementPartTags, ownPanels } from "../parts/partTagging";

/**
 * Names its model outright, so that cases which change only other fields do not depend on the
 * sample's own.
 */
const wall: CabinetItem = { ...wallUnit, model: "UPPER_1" };
const tall: CabinetItem = { ...tallUnit, model: "HIGH_OVEN" };

/**
 * Fails early when no family claims the model. Neighbours such as a double bottom go into the
 * context and are not drawn themselves.
 */
function draw(item: CabinetItem, ...others: ProjectItem[]): ElementDrawing {
  const family = familyOf(item);
  assert.ok(family);
  return family.panels(item, contextOf(item, ...others));
}

/** Panels that stand still, in the element's frame. */
const stillPanels = (nodes: readonly DrawingNode[]): Panel[] =>
  nodes.flatMap((node) => (node.type === "group" ? [] : ownPanels(node)));

// Body and fronts are given as heights in the room. A double bottom raises the body from 1400 by
// its thickness, but the fronts stay at 1402 and so cover the board.
for (const [model, thickness, bodyFrom, frontFrom] of [
  ["UPPER_1", undefined, 1400, 1402],
  ["UPPER_1", 18, 1418, 1402],
  ["UPPER_FLAP", 25, 1425, 1402],
  ["GOLA_UPPER_1", 18, 1420, 1402], // it hangs above its double bottom
] as const) {
  test(`${model} over a double bottom of ${thickness} mm: fronts cover it`, () => {
    // Without a thickness there is no neighbour at all, which differs from a board of thickness 0.
    const others: ProjectItem[] = thickness ? [{ id: "2", type: "doubleBottom", thickness }] : [];
    const { lift = 0, nodes } = draw({ ...wall, model }, ...others);
    // Relies on a side being the first panel that stands still.
    const [side] = stillPanels(nodes).map(panelBox);
    assert.equal(lift + side.centre.y - side.base.h / 2, bodyFrom);
    // Moving fronts are groups whose first child is a box. Anything else that moves is left out.
    const fronts = nodes.flatMap((node) =>
      node.type === "group" && node.children[0].type === "box" ? [[node, node.children[0]]] : [],
    ) as [{ at: { y: number } }, { centre: { y: number }; size: { y: number } }][];
    // The box is placed relative to its group, so the group's own height has to be added to find
    // the lower edge.
    const edges = fronts.map(([{ at }, { centre, size }]) => at.y + centre.y - size.y / 2);
    // The lowest edge counts because a flap unit has two fronts, one above the other. Rounding to
    // hundredths removes floating-point noise.
    assert.equal(Math.round((lift + Math.min(...edges)) * 100) / 100, frontFrom);
  });
}

test.each(["UPPER_1", "GOLA_UPPER_1"])("the light of %s stands between bottom and top", (model) => {
  const nodes = draw({ ...wall, model, ledSide: "left" }).nodes;
  // The light has no line in the part list, so it is looked up by an undefined line. It has to be
  // the last such panel, or another one would be measured.
  const [bottom, top, light] = ["Pod", "Strop", undefined].map((line) =>
    panelBox(stillPanels(nodes).findLast((panel) => panel.line === line)!),
  );
  // From the middle of the bottom, 11 mm are half its 18 mm and 2 mm of air. The same holds below
  // the top.
  assert.equal(light.centre.y - light.base.h / 2, bottom.centre.y + 11);
  assert.equal(light.centre.y + light.base.h / 2, top.centre.y - 11);
});

test("upright profiles stand beside their own side, before its shorter edge", () => {
  // A material with a colour of its own sets the profiles apart from the boards. Each piece is
  // returned as its extent from left to right.
  const profiles = (change: Partial<CabinetItem>) =>
    stillPanels(draw({ ...tall, ...change }).nodes)
      .filter((panel) => panel.type === "box" && "color" in panel.material)
      .map(panelBox)
      .map(({ centre, base: { w } }) => [centre.x - w / 2, centre.x + w / 2]);
  // The unit is 600 mm wide, so the left side reaches from −300 to −282. The pieces of the profile
  // end 1 mm inside it, at −281.
  assert.deepEqual(profiles({ golaLeft: "L" }), [
    [-330, -281],
    [-283, -281],
  ]);
  assert.deepEqual(profiles({ golaRight: "C" }), [
    [280.6, 347],
    [280.6, 282.6],
    [345, 347],
  ]);
});

test("in construction B the upright profiles stand between bottom and top", () => {
  const item: CabinetItem = { ...tall, golaLeft: "L", golaRight: "C", corpusConstruction: "B" };
  const extents = stillPanels(draw(item).nodes)
    .filter((panel) => panel.type === "box" && "color" in panel.material)
    .map(panelBox)
    .map(({ centre, base }) => [centre.y - base.h / 2, centre.y + base.h / 2]);
  // The body spans 100 to 2200, and its 18 mm bottom and top leave 118 to 2182. The five pieces
  // are two of the L profile and three of the C profile.
  assert.deepEqual(extents, Array(5).fill([118, 2182]));
  // The length bought must equal the length drawn, 2182 − 118 = 2064. A missing list becomes an
  // empty one and fails the comparison.
  const bought = elementPartList(item, contextOf(item))?.hardware ?? [];
  const profiles = bought.filter(({ name }) => name.includes("profil vertikalni"));
  assert.deepEqual(
    profiles.map(({ qty }) => qty),
    [2064, 2064],
  );
});

// The fridge rows meet at the limit: three boards of 18 mm and an opening of 1775 need 1829. One
// millimetre less, and the opening falls back to 1757.
for (const [change, heights] of [
  [{ ovenOpening: 590, microOpening: 380 }, [698, 590, 380]],
  [{ ovenOpening: 600, microOpening: 0 }, [698, 600]],
  [{ model: "HIGH_FRIDGE", fridgeHeight: 1775 }, [1775]],
  [{ model: "HIGH_FRIDGE", height: 1829 }, [1775]], // the extra top touches the unit's top
  // Stored units that are too low for clear openings stay as they were built.
  [{ height: 1757 }, [698, 572, 362]],
  [{ shelfCount: 7 }, [698, 572, 362]],
  [{ model: "HIGH_FRIDGE", height: 1828 }, [1757]],
] as [Partial<CabinetItem>, number[]][]) {
  test(`clear heights in ${JSON.stringify(change)}, from the bottom up: ${heights}`, () => {
    // The pattern takes the bottom and the tops between the appliances. The blank after "Strop"
    // keeps out the unit's own top.
    const floors = stillPanels(draw({ ...tall, ...change }).nodes)
      .filter((panel) => /^(Pod$|Dodatni|Strop )/.test(panel.line ?? ""))
      .map((panel) => panelBox(panel).centre.y);
    // Half of each neighbouring board, 9 + 9 mm, comes off the distance between their middles.
    const gaps = floors.slice(1).map((y, index) => y - floors[index] - 18);
    assert.deepEqual(gaps, heights);
  });
}

test("both sides of an oven unit are cut out for its horizontal profiles", () => {
  // Cut-outs are measured from the lower edge of the side. In construction B that edge lies 18 mm
  // higher, so 332.8 becomes 314.8.
  for (const [change, lowest] of [
    [{}, [332.8, 399.2]],
    [{ corpusConstruction: "B" }, [314.8, 381.2]], // the sides stand on the bottom
  ] as const) {
    const { nodes } = draw({ ...tall, ...change, ovenHorizontalGola: "LC" });
    const sides = nodes.filter((node) => node.type === "notchedSide");
    assert.equal(sides.length, 2);
    for (const { notches } of sides) {
      // Picks the lower of the cut-outs, which is 399.2 − 332.8 = 66.4 mm high.
      const c = notches.find(({ lo }) => lo < 600)!;
      assert.deepEqual(
        [c.lo, c.hi].map((y) => Math.round(y * 10) / 10),
        lowest,
      );
    }
  }
});

test("stored changes find their part, although the lists have gained and lost lines", () => {
  // The double side on the left is added for each lookup, so that it has a key to find.
  const keyOf = (item: CabinetItem, line: string) =>
    elementPartTags({ ...item, dbsSide: "left" }, contextOf(item)).find(
      ({ fxPartName }) => fxPartName === line,
    )?.partKey;
  const side = "Dupla bočna stranica";
  const corner = { ...wall, model: "UPPER_CORNER", width: 700 };
  // The second door moves the panel on by one slot, where the older list had nothing.
  assert.equal(keyOf(corner, side), "dupla-bocna-stranica-1");
  // With two doors the key is a numbered slot and no longer built from the name. Stored changes
  // refer to such keys, so the literals must not follow a new order of the list.
  assert.equal(keyOf({ ...corner, cornerDoorMode: "two" }, side), "renderirani-dio-11");
  // A pantry's list once named shelves also where a column stands.
  const pantry = { ...tall, model: "HIGH_PANTRY" };
  assert.equal(
    keyOf({ ...pantry, interiorType: "column" }, "Gornja vrata"),
    keyOf(pantry, "Gornja vrata"),
  );
});

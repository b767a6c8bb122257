/*
 * Pins the measurements of chests and of the panels laid around them, mostly at the exact
 * millimetre where an answer changes. Most cases build an element through newElement from a kind
 * and a few fields, then read its parts, hardware, nodes or layout, or type a value into its form
 * through enter. Further project items passed to newElement become its surroundings, which is how
 * a chest meets a bottom panel. The panel cases also go through projectKind, the way a panel is
 * added to a project. Expected texts are the Croatian words that the program itself produces, so a
 * changed wording breaks them too.
 */
import { describe, expect, test } from "vitest";
import { newElement } from "../../../../tests/samples/newElement";
import { contextOf } from "../../../../tests/samples/sampleUnits";
import { projectKind } from "../../../editor/projectKind";
import { toDegrees } from "../../../shell/arithmetic";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { planAxes } from "../../geometry";
import { elementPartTags } from "../../parts/partTagging";
import type { ChestItem } from "./chestItem";
import { drawerChestLayout } from "./chestLayout";

/**
 * Carcass of a standing chest 600 wide, 450 high and 350 deep. The feet take 17 of the height, so
 * the sides are 433; the fronts and their gap take 20 of the depth, so the sides are 330 deep.
 * Bottom and top lie between the sides: 600 − 36 = 564. Only cases that keep this size, mounting
 * and construction can share it.
 */
const carcass = [
  "2 Bočna stranica 330×433",
  "1 Pod 564×330",
  "1 Strop 564×330",
  "1 Leđa elementa 585×428",
];

describe("part lists", () => {
  // The wall-mounted door chest has no feet, so its height of 450 counts in full: with
  // construction B the sides stand between bottom and top at 450 − 36 = 414, and those two boards
  // run the whole 600. Its doors are 450 − 4 = 446 high, against 433 − 4 = 429 for a front on the
  // standing chest.
  test.each([
    [
      "drawerChest",
      {},
      [
        ...carcass,
        "1 Fronta ladice 1 596×429",
        "1 Dno ladice 1 489×276",
        "1 Leđa ladice 1 477×199",
      ],
      ["4 Noga 50x17", "1 GTV AXIS PRO Push to Open D 300 mm"],
    ],
    [
      "doorChest",
      { chestDoorMode: "flap" },
      [...carcass, "1 Bife vrata 596×429"],
      ["4 Noga 50x17", "2 Okov HS315C za bife vrata", "2 Ravna spojnica za bife vrata"],
    ],
    [
      "doorChest",
      { chestDoorMode: "double", chestMount: "wall", corpusConstruction: "B" },
      [
        "2 Bočna stranica 330×414",
        "1 Pod 600×310",
        "1 Strop 600×310",
        "1 Leđa elementa 585×445",
        "2 Vrata 296.5×446",
      ],
      ["2 Camar 807 · nosač donjih elemenata", "4 BLUM CLIP top BLUMOTION šarka 110°"],
    ],
    [
      "geberitCabinet",
      { cncSettings: { hanger: "lama" } },
      [
        "2 Bočna stranica 180×800",
        "1 Pod 564×180",
        "1 Strop 564×180",
        "1 Leđa elementa 585×795",
        "2 Pomična polica 563×160",
        "1 Vrata 596×796",
      ],
      ["2 LAMA nosač", "8 Nosač police"],
    ],
    [
      "bathroomBase",
      { drawerSystem: "fds-slim-gola", cncSettings: { hanger: "lama" } },
      [
        "2 Bočna stranica 430×483",
        "1 Pod 564×430",
        "1 Gornji prednji veznik 564×100",
        "1 Gornji stražnji veznik 564×100",
        "1 Stražnji donji veznik 564×100",
        "1 Stražnji gornji veznik 564×100",
        "1 Fronta ladice 1 596×447",
        "1 Dno ladice 1 478×326",
        "1 Leđa ladice 1 467×210",
      ],
      ["4 Noga 50x17", "2 LAMA nosač", "1 FDS SLIM C 350 mm"],
    ],
  ])("%s with %j", (kind, fields, parts, firstHardware) => {
    const chest = newElement(kind, fields);
    // The whole part list is compared, so an extra line, a lost line or another order fails.
    expect(chest.parts()).toEqual(parts);
    // Only the leading hardware is compared, as many lines as the case names; what follows them
    // may change without breaking this test.
    expect(chest.hardware().slice(0, firstHardware.length)).toEqual(firstHardware);
  });

  test("fronts are cut with the grain that the form shows", () => {
    const { parts } = newElement("doorChest", { frontGrain: "horizontal" }).list();
    // The door is expected as the last line of the list, so a part added after the fronts would
    // break this lookup.
    expect(parts.at(-1)).toMatchObject({ name: "Vrata", grain: "Vodoravno" });
  });

  test("all boards of the drawers take their slots before the first runner", () => {
    const { item, context } = newElement("drawerChest", { drawerCount: 2 });
    // Tags with a calculation index of -1 are left out, because only the others are expected to
    // hold a numbered slot.
    const tags = elementPartTags(item, context).filter((tag) => tag.partCalculationIndex !== -1);
    // The slots must run from 1 without a gap or a repeat. Numbering drawer by drawer, with a
    // runner between the boards of two drawers, would disturb this sequence.
    expect(tags.map(({ partIndex }) => partIndex)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]);
  });
});

// Several pairs sit on both sides of a limit. Three fronts on a body of 433 are (433 − 10) / 3 =
// 141 high, and nine wished drawers are cut down to these three. A bottom panel of 18 leaves a
// body of 415 and fronts of 135, which still pass; one of 19 would leave about 134.7, so only two
// drawers are built. The runner of 350 needs a depth of 383 on the floor but 392 on the wall, 9 mm
// more.
test.each([
  [{ drawerCount: 9 }, { maximum: 3, count: 3, frontHeight: 141, type: "A" }],
  [
    { drawerCount: 3, chestPodThickness: 18 },
    { count: 3, frontHeight: 135 },
  ],
  [{ drawerCount: 3, chestPodThickness: 19 }, { count: 2 }],
  [
    { drawerCount: 2, drawerSystem: "fds-slim-gola", depth: 400 },
    {
      frontHeight: 182.5,
      type: "A+",
      nominal: 350,
      profiles: [
        { type: "L", y: 425.5 },
        { type: "C", y: 217.5 },
      ],
    },
  ],
  [{ depth: 382 }, { nominal: 300 }],
  [{ depth: 383 }, { nominal: 350 }],
  [{ depth: 391, chestMount: "wall" }, { nominal: 300 }],
  [{ depth: 392, chestMount: "wall" }, { nominal: 350 }],
  // A front of 230 allows class D, but its back of 199 would not go into the 198 mm between bottom and top.
  [{ height: 251 }, { frontHeight: 230, type: "C" }],
  [{ height: 263 }, { frontHeight: 242, type: "D" }],
])("drawers of a chest with %j", (fields, layout) => {
  const { item } = newElement("drawerChest", fields);
  // toMatchObject compares just the named fields, so each case states only the values it is about.
  expect(drawerChestLayout(item as ChestItem)).toMatchObject(layout);
});

describe("the form", () => {
  // Each value is refused by the form with a message for the user. At a height of 53 the feet take
  // 17 and the bottom and top 36, which leaves nothing for the body of the door chest. The last
  // two cases start from a drawer chest 340 deep, which is accepted as it stands, and fail only
  // because the new mounting or drawer system needs more depth.
  test.each([
    ["doorChest", {}, "eHeight", 53, "Mjera mora ostaviti prostor za korpus i vrata."],
    ["geberitCabinet", {}, "eDepth", 40, "Mjera mora ostaviti prostor za korpus i vrata."],
    ["drawerChest", {}, "eDepth", 332, "Mjera mora ostaviti prostor za korpus i vodilice ladice."],
    [
      "bathroomBase",
      {},
      "eHeight",
      252,
      "Mjera mora ostaviti prostor za korpus i vodilice ladice.",
    ],
    [
      "drawerChest",
      { depth: 340 },
      "eChestMount",
      "wall",
      "Za viseću komodu s ovim sustavom ladica povećaj ukupnu dubinu.",
    ],
    [
      "drawerChest",
      { depth: 340 },
      "eSlimDrawerSystem",
      "fds-slim-gola",
      "Za ovaj sustav ladica povećaj ukupnu dubinu komode.",
    ],
  ])("%s with %j refuses %s = %s", (kind, fields, id, text, refusal) => {
    const { item, enter } = newElement(kind, fields);
    // The copy must be deep and taken before the entry, since enter changes the item in place;
    // comparing the item with itself would prove nothing.
    const before = structuredClone(item);
    expect(() => enter(id, text)).toThrow(refusal);
    // A refused entry must leave no trace, so the check has to come before the write or the write
    // has to be undone.
    expect(item).toEqual(before);
  });

  test("each mounting remembers its height", () => {
    const { item, enter } = newElement("doorChest");
    // Switches the mounting through the form and returns the height the chest then has, so every
    // call also changes the item for the next one.
    const heightOn = (mount: string) => {
      enter("eChestMount", mount);
      return item.y;
    };
    expect(heightOn("wall")).toBe(450);
    // The chest hangs at this moment, so 700 replaces the 450 that a first hanging gives.
    enter("eChestHangingY", 700);
    // The array is evaluated from left to right: the chest goes down to 0 first and then back up,
    // which shows that the visit to the floor did not lose the 700.
    expect([heightOn("floor"), heightOn("wall")]).toEqual([0, 700]);
  });
});

describe("panels over and under all chests", () => {
  // A drawer chest as a bare project item. Chests that share a project need different ids, hence
  // the parameter.
  const chest = (id: string, fields: object): ProjectItem =>
    newElement("drawerChest", { id, ...fields }).item;
  // Applies a project kind to a project made of the given items and returns what it adds. The id
  // source gives a constant, which is enough because one panel is added per call.
  const add = (kind: string, ...items: ProjectItem[]) =>
    projectKind(kind)!.apply(contextOf(...items).project, () => "panel");

  // A panel overhangs the row by 1.5 mm at each end, so two chests of 600 give 1203. In the first
  // case a side panel of 18 adds to that: 1221 centred on 309 runs from −301.5 to 919.5, that is
  // 1.5 past 900 + 18. The top lies on the taller chest at 500. The bottom starts at 17 above the
  // feet, and under a hanging chest at 400 − 18 = 382.
  test.each([
    [
      "chestTop",
      [{ x: 0 }, { x: 600, dbsSide: "left", height: 500 }],
      { x: 309, y: 500, z: 0, panelLength: 1221, panelWidth: 350 },
    ],
    [
      "chestBottom",
      [{ rotation: 90 }, { rotation: 90, z: -600 }],
      { y: 17, z: -300, rotation: 90, panelLength: 1203 },
    ],
    ["chestBottom", [{ chestMount: "wall", y: 400 }], { y: 382 }],
  ])("%s on %j", (kind, chests, placement) => {
    // The index serves as the id, which keeps the chests of one case apart.
    expect(add(kind, ...chests.map((fields, id) => chest(`${id}`, fields)))).toMatchObject(
      placement,
    );
  });

  test("the bottom panel shortens standing chests and their side panels, but no bathroom base", () => {
    // The panel is made beside another chest and then handed to new elements as part of their
    // project, so the shortening comes from its presence there and not from a field of the chest.
    const pod = add("chestBottom", chest("1", {}));
    // The sides lose the 18 of the panel, 433 − 18 = 415, and so do the decorative side panels,
    // which stand on it too but keep the full depth of 350.
    const parts = newElement("doorChest", { dbsSide: "both" }, pod).parts();
    expect([parts[0], parts.at(-1)]).toEqual([
      "2 Bočna stranica 330×415",
      "2 Dupla bočna stranica 350×415",
    ]);
    // The height stays at 500 − 17 = 483 although the same panel is in the project.
    expect(newElement("bathroomBase", {}, pod).parts()[0]).toBe("2 Bočna stranica 430×483");
  });

  test("a bottom panel is judged by its new thickness", () => {
    // Just high enough for one drawer, so this chest would be refused if the thickness of the
    // panel were taken from it as well. It shows that hanging chests are not counted.
    const hanging = chest("2", { height: 139, chestMount: "wall" });
    const { enter } = newElement(
      "singlePanel",
      { chestPanel: "bottom" },
      chest("1", { height: 200 }),
      hanging,
    );
    // The limit itself: 200 − 17 − 44 leaves a body of 139 and a front of 135, the lowest that
    // passes. One more millimetre is refused. Judging by the thickness already stored would let 45
    // through.
    enter("ePanelThickness", 44);
    expect(() => enter("ePanelThickness", 45)).toThrow(
      "Odaberi debljinu poda koja ostavlja dovoljno visine svim podnim komodama.",
    );
  });

  test("the list follows the chests without writing into the panel; without chests there is none", () => {
    const fields = { chestPanel: "top", name: "TOP komode", panelOrientation: "horizontal" };
    // The chest is 900 wide, while the panel still holds its own length of 720.
    const { item, parts, nodes } = newElement("singlePanel", fields, chest("1", { width: 900 }));
    // The list shows 900 + 3 = 903, worked out from the chest at the moment of reading.
    expect(parts()).toEqual(["1 TOP komode 903×350"]);
    // Reading a list must not change the project, so the stored length is still the old one here.
    expect(item).toMatchObject({ panelLength: 720 });
    // Drawing is the step that writes the measured length and height into the panel. It has to
    // come after the check above, which would otherwise see 903.
    nodes();
    expect(item).toMatchObject({ panelLength: 903, y: 450 });
    expect(newElement("singlePanel", fields).list()).toBeNull();
  });

  // A standing chest of 160 would keep 160 − 17 − 18 = 125 above the panel, less than the 139 that
  // a drawer needs. The side panel is refused although a chest exists, because none is selected.
  test.each([
    ["chestTop", [], "Dodaj komodu prije dodavanja ploče."],
    [
      "chestBottom",
      [chest("1", { height: 160 })],
      "Nema dovoljno visine za pod ispod svih podnih komoda.",
    ],
    ["chestDbs", [chest("1", {})], "Odaberi komodu kojoj dodaješ DBS."],
  ])("%s is refused", (kind, items, refusal) => {
    expect(() => add(kind, ...items)).toThrow(refusal);
  });
});

// One case per hinge side. The doors of both kinds are single by default, which the count of one
// group relies on.
test.each([
  ["doorChest", "left"],
  ["geberitCabinet", "right"],
])("an open door of a %s stays beside its side panel, hinged on the %s", (kind, opening) => {
  const nodes = newElement(kind, { opening, dbsSide: "both" }).nodes();
  // A moving part is drawn as a group whose origin is its hinge; fixed boards are left out here.
  const doors = nodes.flatMap((node) => (node.type === "group" ? node : []));
  expect(doors).toHaveLength(1);
  const [{ at, movement, children }] = doors;
  const [leaf] = children;
  // Narrows the types for the lines below and also stops the test if the group is no door.
  if (movement?.kind !== "door" || leaf.type !== "box") throw new Error("No door.");
  // Directions in plan that the leaf's own x and z axes take once the door is open.
  const { x: across, z: ahead } = planAxes(toDegrees(movement.openAngleRad));
  // Distance from the middle of the chest to each of the four plan corners of the open leaf. A
  // corner is half the size away from the leaf's centre, is turned by the opening angle and then
  // moved by the hinge position. The absolute value lets one limit serve both hinge sides.
  const reach = [-0.5, 0.5].flatMap((u) =>
    [-0.5, 0.5].map((v) => {
      const { size, centre } = leaf;
      const [x, z] = [centre.x + u * size.x, centre.z + v * size.z];
      return Math.abs(at.x + x * across.x + z * ahead.x);
    }),
  );
  // The panel begins at 300.
  expect(Math.max(...reach)).toBeLessThan(300);
});

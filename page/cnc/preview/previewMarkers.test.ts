/*
 * Checks the markers of whole elements by their coordinates. The case table builds one palette
 * element per row and compares where the markers of one type lie. A second test goes through the
 * cabinet kinds and measures how far cups and plates are from the line on which a door or flap
 * turns. The remaining tests fix the hinge count, the depth of through screws and the elements
 * that must stay unmarked. Real models are built, so a change in an element's geometry can fail a
 * case just as a change in a marker rule can.
 */
import { type Object3D, Vector3 } from "three";
import { expect, test } from "vitest";
import { machinedModel, paletteItem } from "../../../tests/samples/machinedElement";
import { elementFamilies } from "../../elements/families";
import { elementModelOf } from "../../elements/view/rebuildScene";
import { roundTo } from "../measures";
import { hingeCount } from "./hinges";

/**
 * A case compares only the axes it names. An empty list on an axis demands that there are no such
 * markers at all.
 */
type Places = Partial<Record<"x" | "y" | "z", number[]>>;
/**
 * Spreading two of these into one `changes` object keeps only the last, since each brings a whole
 * `cncSettings`.
 */
const set = (cncSettings: object) => ({ cncSettings });
const cams = set({ left: "dowel_cam", right: "dowel_cam" });

/**
 * The distinct coordinates of the markers of one type. A base unit is 600 × 720 × 560 on legs of 100:
 * its sides' inner faces are at x ±282, its front edge at z -280. Markers float 0.7 above their face.
 */
const cases: [kind: string, changes: object, type: string, part: string, places: Places][] = [
  // joints
  [
    "doorcab",
    {},
    "screw_through",
    "Bočna stranica 1",
    { x: [-281.3], y: [109, 811], z: [-255, -91.7, 71.7, 235] },
  ],
  ["doorcab", {}, "biscuit_slot", "Prednji veznik", { z: [-215] }],
  ["doorcab", {}, "biscuit_slot", "Zadnji veznik", { z: [195] }],
  ["doorcab", cams, "cam_housing", "Pod", { x: [-258, 258], y: [120], z: [-230, -10, 210] }],
  ["sinkCab", {}, "biscuit_slot", "Leđa sudopera", { y: [303], z: [211] }],
  ["highFridge", {}, "screw_through", "", { y: [109, 1902, 2191] }],
  ["doorcab", { depth: 620, ...cams }, "dowel_end", "Pod", { z: [-290, -150, 130, 270] }], // a cam is at -10
  [
    "golaHighPantry",
    set({ left: "dowel_glue" }),
    "dowel_side",
    "",
    { z: [-243, -122.2, -1.5, 119.3, 240] },
  ], // the left side begins at -263, the bottom at -280
  // shelves
  ["doorcab", {}, "shelf_support", "", { y: [450.5], z: [-243, 230] }],
  ["doorcab", set({ shelfMode: "adjustable" }), "shelf_support", "", { y: [400.5, 450.5, 500.5] }],
  [
    "doorcab",
    { height: 230, ...set({ shelfMode: "raster" }) },
    "shelf_support",
    "",
    { y: [164, 196, 205.5, 228, 260] },
  ],
  [
    "doorcab",
    { height: 300, shelfCount: 4, ...set({ shelfMode: "adjustable" }) },
    "shelf_support",
    "",
    { y: [150.5, 160.5, 200.5, 210.5, 220.5, 260.5, 270.5, 280.5, 320.5, 330.5, 380.5] },
  ], // without 100.5, which is in the bottom
  ["doorcab", set({ shelfMode: "fixed" }), "shelf_support", "", { y: [] }],
  ["cabinet3", {}, "shelf_support", "", { y: [] }], // drawer bottoms are no shelves
  ["wardrobeLowerDrawers", {}, "shelf_support", "", { y: [970.5] }],
  // hinges
  ["doorcab", {}, "blum_cup_35", "Vrata", { x: [-276.5], y: [202, 718], z: [-281.3] }],
  [
    "doorcab",
    { opening: "right" },
    "blum_cup_screw_spot",
    "",
    { x: [267], y: [179.5, 224.5, 695.5, 740.5] },
  ],
  [
    "doorcab",
    set({ hingeFixing: "drill" }),
    "blum_plate_5",
    "",
    { x: [-281.3], y: [186, 218, 702, 734], z: [-243] },
  ],
  ["doorChest", { opening: "right" }, "blum_cup_35", "Vrata", { x: [276.5] }],
  ["doorChest", { opening: "right" }, "blum_plate_spot", "", { x: [281.3] }],
  ["doorChest", { chestDoorMode: "flap" }, "blum_cup_35", "", { y: [] }],
  ["doorcab", { accessory: "basket" }, "blum_cup_35", "", { y: [] }], // its front slides out
  // runners
  ["cabinet3", {}, "runner_pilot_5", "", { y: [167, 506, 685], z: [-243, -211, -19, 13] }],
  ["cabinet3", set({ runnerFixing: "mark" }), "runner_spot", "", { y: [167, 506, 685] }],
  ["cabinet2", { depth: 400 }, "runner_pilot_5", "", { z: [-163, -131, -35, -3] }], // 350 is the longest that fits
  ["drawerChest", {}, "runner_pilot_5", "", { y: [54], z: [-118, -86, 10, 42] }], // runners of 300
  ["cabinet2", {}, "runner_pilot_5", "", { y: [167, 526] }], // the lower drawer is the D3L's
  [
    "cabinet2",
    { depth: 400, drawerSystem: "fds" },
    "runner_pilot_5",
    "",
    { z: [-163, -131, -35, -3] },
  ],
  [
    "drawerPedestal",
    { wardrobeDrawerDepths: [300, 300, 300] },
    "runner_pilot_5",
    "",
    { z: [-193, -161, -65, -33] },
  ], // FDS Slim's 128 between the pairs, not Classic's 96
  ["tableWithPedestal", {}, "runner_pilot_5", "", { y: [] }], // a desk's are only spots
  // flaps: the front reaches from x -298 to 298 and up to y 498
  ["upperFlap", {}, "hks_front_fixing_spot", "", { x: [-262.5, 262.5], y: [389, 421] }],
  [
    "upperFlap",
    { liftSystem: "HK" },
    "hktop_front_fixing_spot",
    "",
    { x: [-285.5, 285.5], y: [325, 357, 389, 421] },
  ],
  [
    "upperFlap",
    { liftSystem: "XS" },
    "hkxs_hinge_plate_spot",
    "Strop",
    { x: [-214, -182, 182, 214], y: [481.3], z: [-128] },
  ],
  ["upperFlap", { height: 700 }, "lift_preview_hks", "", { y: [267, 626] }],
  [
    "upperFlap",
    { height: 700, liftSystem: "HF" },
    "hf_carcass_hinge_cup_35",
    "",
    { x: [-198, 198], y: [676.5] },
  ],
  // hangers and grooves; the back of a door unit has the slot, and so the name, of its shelf
  ["doorcab", {}, "rear_groove", "", { x: [-281.7, 281.7], y: [460], z: [260] }],
  ["tableWithPedestal", {}, "rear_groove", "", { x: [-651.7, -238.3] }], // the sides' inner faces
  // a drawer's bottom has none, whatever its system
  ["drawerPedestal", { drawerSystem: "axis-pro" }, "rear_groove", "", { x: [-206.7, 206.7] }],
  ["drawerPedestal", { pedestalLock: "central" }, "rear_groove", "", { x: [-206.7, 206.7] }],
  ["doorcab", set({ hanger: "camar807" }), "camar807_mount", "", { y: [706, 770], z: [206, 238] }],
  ["upper1", set({ hanger: "lama" }), "lama_pilot", "", { y: [618, 650], z: [148] }],
  ["upper1", set({ hanger: "lama" }), "rear_groove", "", { z: [163] }],
  [
    "doorcab",
    { ledPlacements: [{ partKey: "pod-1", face: "y+", axis: "x", offset: -999 }] },
    "led_groove",
    "Pod",
    { x: [0], y: [118.7], z: [-274] },
  ],
  // the fixed front of a blind corner ends at x 122
  ["lowerCorner", {}, "blind_corner_hinge_cup", "", { x: [143.5], y: [202, 718] }],
  ["lowerCorner", {}, "blind_corner_mounting_plate_spot", "", { x: [100.5] }],
  [
    "lowerCorner",
    {},
    "blind_corner_biscuit_end",
    "Bočna stranica 1",
    { x: [-390], y: [242.6, 460, 677.4] },
  ],
  [
    "lowerCorner",
    set({ blindFloorJoin: "dowel_cam" }),
    "blind_corner_cam_housing",
    "Pod",
    { x: [20], y: [118.7], z: [-256] },
  ],
  [
    "lowerCorner",
    { cornerFillerInternalJoin: "dowel" },
    "blind_corner_dowel_end",
    "",
    { y: [132, 350.7, 569.3, 788] },
  ],
  // room corners: blanks of 842 with arms of 540
  ["lowerCorner90", {}, "L_NOTCH", "Pod", { x: [-119], y: [118.9], z: [119] }],
  [
    "lowerCorner90",
    {},
    "corner90_plate_spot",
    "Lijeva stranica",
    { y: [184, 216, 704, 736], z: [82] },
  ],
  [
    "lowerCorner90",
    set({ solidBackSideJoin: "dowel_cam" }),
    "corner90_back_cam_housing",
    "",
    { y: [193, 727], z: [403] }, // the middle, at 460, belongs to a dowel
  ],
  ["golaLowerCorner90", {}, "corner90_plate_spot", "", { y: [184, 216, 729, 761] }], // the door ends at 845
  [
    "golaLowerCorner90",
    set({ left: "dowel_glue" }),
    "dowel_end",
    "Strop",
    { z: [-401, -280.3, -159.5, -38.8, 82] },
  ], // cut back by 17
  ["lowerCornerDiagonal", {}, "diagonal_hinge_mount_spot", "Desna stranica", { x: [-82] }],
  [
    "lowerCornerDiagonal",
    { opening: "right" },
    "diagonal_hinge_mount_spot",
    "Lijeva stranica",
    { z: [82] },
  ],
  ["lowerCornerDiagonal", {}, "diagonal_shelf_support", "Puna leđa", { x: [402.3], z: [-319.5] }],
];

test.each(cases)("%s %j: %s %s", (kind, changes, type, part, places) => {
  // The type must match exactly, while an empty part name accepts the markers of all parts.
  const markers = machinedModel(paletteItem(kind, changes)).markers.filter(
    ({ operation }) => operation.type === type && (!part || operation.partName === part),
  );
  // Rounding comes before the `Set`, so coordinates that differ only by floating-point noise
  // merge. The lists therefore tell where markers lie, not how many there are. The comparator is
  // needed because a plain `sort` orders numbers as text, with 109 before 20.
  const along = (axis: keyof Places) =>
    [...new Set(markers.map(({ position }) => roundTo(position[axis], 1)))].sort((a, b) => a - b);
  const found = Object.keys(places).map((axis) => [axis, along(axis as keyof Places)]);
  expect(Object.fromEntries(found)).toEqual(places);
});

/**
 * Read from the families, so a new cabinet kind is tested without an edit here.
 */
const cabinetKinds = elementFamilies
  .filter(({ type }) => type === "cabinet")
  .flatMap(({ kinds = {} }) => Object.keys(kinds));
/**
 * Each kind is built with all four, whether or not the property means anything to it. Both hands,
 * the other corner side and a flap with hinges of its own each move the hinge line or the marks.
 */
const hingings = [
  {},
  { opening: "right" },
  { cornerSide: "right" },
  { liftSystem: "XS", topDoorType: "flap" },
];

test.each(cabinetKinds)("the hinges of %s lie where its doors and flaps turn", (kind) => {
  for (const changes of hingings) {
    const item = paletteItem(kind, changes);
    // Called for its effect: the lookup by id on the next line needs the model that this builds.
    machinedModel(item);
    const model = elementModelOf(item.id)!;
    const pivots: Object3D[] = model.userData.doorPivots;
    // Cups are sought inside each pivot, because they belong to the door and are measured against
    // its own line.
    const cups = pivots.flatMap((pivot) =>
      marksIn(pivot, cupType).map((cup) => fromHingeLine(pivot, cup)),
    );
    // Plates stay on the carcass and belong to no pivot, so the nearest one counts. With no pivots
    // at all `Math.min` gives Infinity, and a stray plate fails the test.
    const plates = marksIn(model, /plate|hinge_mount/).map((plate) =>
      Math.min(...pivots.map((pivot) => fromHingeLine(pivot, plate))),
    );
    // A cup attached to no door is found in the model but under no pivot, and the two counts
    // differ.
    expect(marksIn(model, cupType)).toHaveLength(cups.length);
    // The message carries the changes, as all four sets run within one test. An element without
    // hinges yields 0 and passes.
    expect(Math.max(0, ...cups), `cups, ${JSON.stringify(changes)}`).toBeLessThan(40);
    expect(Math.max(0, ...plates), `plates, ${JSON.stringify(changes)}`).toBeLessThan(70);
  }
});

/**
 * Tied to the end of the type, so `blum_cup_35` and `blind_corner_hinge_cup` match but
 * `blum_cup_screw_spot` doesn't. The tests above may use it because their bodies run only after
 * the module has loaded.
 */
const cupType = /cup(_35|_preview)?$/;

function marksIn(body: Object3D, type: RegExp): Object3D[] {
  const marks: Object3D[] = [];
  body.traverse((mark) => {
    // For an object without an operation the pattern is tested against the text "undefined", so a
    // new pattern must not match that word.
    if (type.test(mark.userData.cncOperation?.type)) marks.push(mark);
  });
  return marks;
}

/**
 * The distance at right angles to the hinge line. World positions put both objects in one frame,
 * and zeroing the component along the axis ignores how far along the line the mark sits: an offset
 * of (21.5, 300, 18) on a y axis becomes (21.5, 0, 18), about 28 mm.
 */
function fromHingeLine(pivot: Object3D, mark: Object3D): number {
  const offset = mark.getWorldPosition(new Vector3()).sub(pivot.getWorldPosition(new Vector3()));
  return offset.setComponent("xyz".indexOf(pivot.userData.openAxis), 0).length();
}

test("taller doors get more hinges", () => {
  // The pairs 800/801 and 1300/1301 show that a limit still belongs to the lower count. `map` also
  // passes the index, so a second parameter of `hingeCount` would receive it.
  expect([800, 801, 1300, 1301, 1700, 2100].map(hingeCount)).toEqual([2, 3, 3, 4, 5, 6]);
});

test("a screw goes 2 mm through a side that is thicker than the panel it holds", () => {
  // Only the first side becomes 25 mm thick, so its screws need 25 + 2 = 27 while those of the
  // other, at 18, stay at 20.
  const thickSide = { partOverrides: { "bocna-stranica-1-1": { w: 25, anchorX: "max" } } };
  const screws = machinedModel(paletteItem("doorcab", thickSide)).markers.filter(
    ({ operation }) => operation.type === "screw_through",
  );
  const depths = screws.map(({ operation }) => `${operation.partName}: ${operation.depth}`);
  // A `Set` keeps the order of insertion, so this also expects the first side's screws to be added
  // first.
  expect([...new Set(depths)]).toEqual(["Bočna stranica 1: 27", "Bočna stranica 2: 20"]);
});

test.each([
  ["doorcab", { corpusConstruction: "B" }],
  ["dishwasher", {}],
  ["singlePanel", {}],
])("%s %j has no markers", (kind, changes) => {
  // No marker of any type is allowed, not even a groove or a hanger hole.
  expect(machinedModel(paletteItem(kind, changes)).markers).toEqual([]);
});

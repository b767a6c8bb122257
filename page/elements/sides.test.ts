/*
 * Builds elements from palette items and checks that whatever is called left, be it a board's
 * name, a form option or a line of the lists, lies on the left of someone facing the front. The
 * tests that need positions get them from `objectsOf`, which machines the item and measures the
 * objects of its model. The others compare a changed field with the lists, and stored part keys
 * with their x.
 */
import { Box3, type Object3D, Vector3 } from "three";
import { expect, test, vi } from "vitest";
import { machinedModel, paletteItem } from "../../tests/samples/machinedElement";
import { cutKinds } from "../../tests/samples/randomSettings";
import { contextOf } from "../../tests/samples/sampleUnits";
import { boughtOf, cutOf, fieldOf } from "../../tests/samples/sampleWardrobes";
import { changeElement } from "../editor/changeElement";
import { elementForm } from "../editor/elementForm";
import type { ProjectItem } from "../shell/project/projectRecord";
import { paletteIcons } from "./paletteIcons";
import { resolvePartDisplayName } from "./parts/partNames";
import { elementPartTags } from "./parts/partTagging";
import type { SeenEnds } from "./sides";
import { isRoomCorner } from "./units/cornerUnits";
import { elementModelOf } from "./view/rebuildScene";

// Fittings stay unloaded: they lie where their groups do.
vi.stubGlobal("Request", class {});
// A promise that never settles gives neither a result nor an error, so no load can finish or fail
// during a test.
vi.stubGlobal("fetch", () => new Promise(() => {}));

/** Each object of the element's model, seen by someone who faces the element. */
interface SeenObject {
  object: Object3D;
  /** How far to the left it lies. */
  left: number;
  /** Which ends of its own axes are further to the left and further in front. */
  ends: SeenEnds;
}

function objectsOf(item: ProjectItem): SeenObject[] {
  machinedModel(item);
  const model = elementModelOf(item.id)!;
  const seen = (point: Vector3) => {
    // `worldToLocal` changes the vector it is given, and `origin` is read again for each end,
    // hence the clone.
    const { x, z } = model.worldToLocal(point.clone());
    // The front of a corner unit looks along -x and +z, that of every other along -z.
    const [left, front] = isRoomCorner(item) ? [-x - z, z - x] : [x, -z];
    // Local coordinates don't show the mirroring, so the signs of the scale put it back: with
    // `scale.x` at -1 and `scale.z` at 1 a left of 200 becomes -200; with both at -1 it stays 200.
    return { left: left * model.scale.x * model.scale.z, front };
  };
  const objects: SeenObject[] = [];
  model.traverse((object) => {
    const origin = object.getWorldPosition(new Vector3());
    const isPart = object.userData.partKey !== undefined;
    // A part's origin needn't be its middle, so its box is measured; another object counts where
    // its origin is.
    const middle = isPart ? new Box3().setFromObject(object).getCenter(new Vector3()) : origin;
    // Takes one step along the object's own axis and sees whether it leads further left or front.
    // On an unturned, unmirrored board along a wall +x leads left, giving "max", and +z leads away
    // from the front, giving "min".
    const endOf = (side: "left" | "front", ...step: [number, number, number]) =>
      seen(object.localToWorld(new Vector3(...step)))[side] > seen(origin)[side] ? "max" : "min";
    const ends = { left: endOf("left", 1, 0, 0), front: endOf("front", 0, 0, 1) } as const;
    objects.push({ object, left: seen(middle).left, ends });
  });
  return objects;
}

const cases = cutKinds
  .filter((kind) => kind !== "slidingDoors")
  .flatMap((kind) => [{}, { flipX: true }].map((flip) => [kind, flip] as const));

test.each(cases)("the boards of %s %j and their ends are named after their side", (kind, flip) => {
  const item = paletteItem(kind, { ...flip, wardrobeSlopeDrop: 300, bedThickness: 36 });
  for (const { object, left, ends } of objectsOf(item)) {
    const { partSeenEnds } = object.userData;
    const name = resolvePartDisplayName(object.userData);
    if (/lijev/i.test(name)) expect(left, name).toBeGreaterThan(0);
    if (/desn/i.test(name)) expect(left, name).toBeLessThan(0);
    if (partSeenEnds) expect(partSeenEnds, name).toEqual(ends);
  }
});

test.each([
  ["doorcab", "door"],
  ["upper1", "upper"],
  ["lowerCorner", "blindCorner"],
  ["upperCorner", "upperCorner"],
  ["highFridge", "fridge"],
  ["highPantry", "pantry"],
] as const)("the door of a new %s hangs where the icon %s shows it", (kind, icon) => {
  // Reads the x of the dashed path's first two points: `M20 4L6` would give an edge at 20 and a
  // hinge at 6. The pivot must then lie further left than the door.
  const [, edge, hinge] = /^M([\d.]+) \d+L([\d.]+)/.exec(paletteIcons[icon].dashed!)!;
  const objects = objectsOf(paletteItem(kind));
  const pivot = objects.find(({ object }) => object.userData.openAxis)!;
  const door = objects.find(({ object }) => object.parent === pivot.object)!;
  expect(pivot.left > door.left).toBe(Number(hinge) < Number(edge));
});

// Sets each field that offers a left and a right to both, on copies, and compares the summed
// positions. A field with a left option but no right one fails, as the missing index is -1.
test.each(cases)("what is set to the left of %s %j is not on the right", (kind, flip) => {
  const item = paletteItem(kind, { ...flip, doorCount: 1, handleModel: "reling" });
  if (!isRoomCorner(item)) Object.assign(item, { dbsSide: "left", ledSide: "left" });
  const context = contextOf(item);
  for (const { id, options = [], disabled } of elementForm(item, context).flat()) {
    const place = (label: RegExp) => options.findIndex(([, text]) => label.test(text));
    const [left, right] = [place(/^Lijev/), place(/^Desn/)];
    if (disabled || left < 0) continue;
    expect(left, id).toBeLessThan(right);
    const [atLeft, atRight] = [left, right].map((index) => {
      const copy = structuredClone(item);
      changeElement(copy, fieldOf(copy, id)!, `${options[index][0]}`, context);
      // Hinges and handles count, too. A blind corner is named after its fixed front.
      const weightOf = ({ userData }: Object3D) => (userData.frontRole === "fixedFront" ? 50 : 1);
      // Moving a handle from 200 on the left to 200 on the right lowers the sum by 400.
      return objectsOf(copy).reduce((sum, { object, left }) => sum + left * weightOf(object), 0);
    });
    // Equal where it isn't drawn, such as a light in a chest.
    expect(atLeft - atRight, id).toBeGreaterThan(-0.001);
  }
});

test.each([
  ["wardrobeSlope", {}, "Visina lijeve stranice", "1400", "1 Lijeva bočna stranica 480×1332"],
  [
    "golaHighPantry",
    {},
    "Lijeva strana",
    "C",
    "GOLA CLAP'N'FIT C profil vertikalni – lijevi · zlatna",
  ],
  ["lowerCorner90", {}, "Dubina lijevog kraka", "500", "1 Bočna stranica lijeva 500×720"],
  ["lowerCorner90", { flipZ: true }, "Dubina lijevog", "500", "1 Bočna stranica lijeva 500×720"],
])(
  "%s %j: the field „%s” is for the side that the list calls left",
  (kind, change, label, text, line) => {
    const item = paletteItem(kind, change);
    const context = contextOf(item);
    const sides = elementForm(item, context)
      .flat()
      .filter((field) => /lijev|desn/i.test(field.label));
    // The first field that names a side must be the left one, so this also pins the form's order.
    expect(sides[0].label).toContain(label);
    changeElement(item, sides[0], text, context);
    const hardware = boughtOf(item).map((bought) => bought.replace(/^\d+ /, ""));
    expect([...cutOf(item), ...hardware]).toContain(line);
  },
);

// Keys call the end at -x left, though the texts call it right, so `side-left` belongs at -291. If
// a key changed ends, a stored change would land on the opposite board.
test.each([
  ["cabinet3", "side-left", -291],
  ["wardrobeSlope", "lijeva-bocna-stranica-1", -291],
  ["wardrobeSlope", "desna-vrata-1", -148],
  ["bedFrame", "desna-stranica-kreveta-1", 459],
])("a change stored for a board of %s as %s stays at x = %i", (kind, key, x) => {
  const item = paletteItem(kind);
  const tag = elementPartTags(item, contextOf(item)).find(({ partKey }) => partKey === key);
  expect(tag?.partBase.x).toBe(x);
});

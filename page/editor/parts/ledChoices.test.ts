/*
 * Checks the choices offered for an LED profile and the placement stored from them. Sample panels
 * go through the labels, faces and order first. Placements are then added to copies of a base
 * unit, and the accepted ones are read back and turned into boxes, so that both the refusals and
 * the final geometry are covered.
 */
import { expect, test } from "vitest";
import { baseUnit } from "../../../tests/samples/sampleUnits";
import { point } from "../../elements/geometry";
import { ledStripBox, readLedPlacements } from "../../elements/parts/ledPlacements";
import {
  addLedPlacement,
  defaultLedFace,
  ledFaceChoices,
  ledPanelLabel,
  leftBeforeRight,
} from "./ledChoices";

/**
 * Left is at +x and the front at -z, the orientation in which faces keep their own names.
 */
const ordinary = { ends: { left: "max", front: "min" } as const };
const side = {
  ...ordinary,
  ...{ partKey: "side", name: "Bočna stranica 1", size: point(18, 720, 560), x: -291 },
};
const bottom = { ...ordinary, partKey: "bottom", name: "Pod", size: point(564, 18, 540), x: 0 };

// A face is broad when the panel's size across it is under half of its largest size: 18 is below
// 360, but 560 isn't. "Bočna 2" lacks the word that marks a side for the default face, so it
// starts on the underside.
test.each([
  [side, "Desna stranica", ["x+", "x-"], "x+"],
  [{ ...side, name: "Bočna 2", x: 291 }, "Lijeva stranica", ["x+", "x-"], "y-"],
  [{ ...side, name: "Lijeva stranica", x: 291 }, "Lijeva stranica", ["x+", "x-"], "x-"],
  [{ ...side, name: "Bok", size: point(560, 720, 18) }, "Bok", ["z-", "z+"], "z+"],
  [{ ...bottom, name: "" }, "Ploča 3", ["y-", "y+"], "y-"],
])("%j is offered as %s with the faces %j, starting on %s", (panel, label, faces, face) => {
  expect([ledPanelLabel(panel, 2), ledFaceChoices(panel), defaultLedFace(panel)]).toEqual([
    label,
    faces,
    face,
  ]);
});

// A right panel changes places with its left twin only when the twin comes later. Layers are
// paired by their full label, so sloj 1 is matched with sloj 1.
test.each([
  [
    ["Bočna stranica 1", "Bočna stranica 2", "Pod"],
    ["Bočna stranica 2", "Bočna stranica 1", "Pod"],
  ],
  [
    ["Pod", "Lijeva stranica", "Desna stranica"],
    ["Pod", "Lijeva stranica", "Desna stranica"],
  ],
  [
    [
      "Desna stranica · sloj 1",
      "Desna stranica · sloj 2",
      "Lijeva stranica · sloj 1",
      "Lijeva stranica · sloj 2",
    ],
    [
      "Lijeva stranica · sloj 1",
      "Lijeva stranica · sloj 2",
      "Desna stranica · sloj 1",
      "Desna stranica · sloj 2",
    ],
  ],
])("of the panels %j, the left ones are offered first", (names, offered) => {
  const panels = names.map((name) => ({ ...side, name }));
  expect(leftBeforeRight(panels).map(({ name }) => name)).toEqual(offered);
});

const upright = { face: "x+", axis: "y", offset: 0, length: 0 } as const;

// The offset runs across the depth of 560, so its limit is 560 / 2 - 5 = 275 and -276 just fails.
// NaN fails too, as it isn't at least 0.
test.each([
  [{ offset: -276 }, "Provjeri duljinu i pomak LED profila."],
  [{ length: -1 }, "Provjeri duljinu i pomak LED profila."],
  [{ length: Number.NaN }, "Provjeri duljinu i pomak LED profila."],
  [{ length: 721 }, "LED profil ne može biti dulji od odabrane ploče."],
])("%j is refused", (change, message) => {
  // A shallow copy is enough, because a placement is added by assigning a new list.
  const item = { ...baseUnit };
  expect(() => addLedPlacement(item, side, { ...upright, ...change })).toThrow(message);
  expect(item).toEqual(baseUnit);
});

test("a profile lies on its face and stays inside the panel's edges", () => {
  const item = { ...baseUnit };
  addLedPlacement(item, side, { ...upright, offset: 275 });
  addLedPlacement(item, bottom, { face: "y-", axis: "z", offset: -100, length: 300 });
  const [first, second] = readLedPlacements(item);
  // A length of 0 fills the whole height of 720. Half of the panel's 18 plus half of the strip's
  // 0.8 puts the centre at 9.4, and the offset of 275 is drawn back to 274.
  expect(ledStripBox(first, side.size)).toEqual({
    size: point(0.8, 720, 17),
    centre: point(9.4, 0, 274),
  });
  expect(ledStripBox(second, bottom.size)).toEqual({
    size: point(17, 0.8, 300),
    centre: point(-100, -9.4, 0),
  });
});

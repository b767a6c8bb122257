/*
 * Checks the rules for turning elements, holding directions on an axis, typed numbers and their
 * display. Turns and typed keys are tables whose rows each become a test of their own, so a new
 * case needs just a new row.
 */
import { expect, test } from "vitest";
import { plainNumber } from "../shell/numbers";
import { dominantAxis } from "./axis";
import { formatMeasure } from "./formatMeasure";
import { snapToRoomAxis, turnItem } from "./itemRotation";
import { typedValue } from "./typedValue";

/**
 * The snap looks at the resulting angle, not at the turn: 45 + 47 = 92 is drawn to 90, so 45 was
 * applied. Applied turns count upwards from 0, hence 330 for −30.
 */
const turns: [start: number, turn: number, rotation: number, applied: number][] = [
  [0, 93, 90, 90], // right angles draw everything within 6 degrees
  [0, 97, 97, 97],
  [45, 47, 90, 45],
  [0, -30, 330, 330],
  [358, 0, 0, 2],
];
for (const [start, turn, rotation, applied] of turns) {
  test(`an element at ${start}° turned by ${turn}° stands at ${rotation}°`, () => {
    const turned = turnItem({ x: 700, z: -300, rotation: start }, { x: 100, z: -300 }, turn);
    expect(turned).toMatchObject({ rotation, applied });
    // The pivot is a point of the element: it keeps its distance from the middle.
    const angle = (applied * Math.PI) / 180;
    // With 90 applied, the arm of 600 swings from (700, −300) to (100, −900).
    expect(turned.x).toBe(Math.round(100 + 600 * Math.cos(angle)));
    expect(turned.z).toBe(Math.round(-300 - 600 * Math.sin(angle)));
  });
}

test("a direction within 6 degrees of a room axis is held on it", () => {
  const held = snapToRoomAxis({ x: -995, z: 99 });
  expect(held.axis).toBe("x");
  // The vector is about 5.7° off the axis. It keeps its sign and its full length of 999.9, not
  // just its x part of 995.
  expect(held.direction.x).toBeCloseTo(-999.9, 1);
  expect(held.direction.z).toBeCloseTo(0);
  expect(snapToRoomAxis({ x: 900, z: 400 }).axis).toBeNull();
});

const keys: [typed: string, value: string][] = [
  [".", "0,"],
  ["125-", "-125"],
  ["--5", "-5"],
  ["12.5", "12,5"],
  ["12,5.7", "12,57"],
  ["1 250 mm", "1250"],
];
for (const [typed, value] of keys) {
  test(`typing ${typed} gives ${value}`, () => expect(typedValue(typed)).toBe(value));
}

test("only a long movement along one axis has that axis", () => {
  expect(dominantAxis({ x: 2, y: 0, z: 0 })).toBeNull();
  expect(dominantAxis({ x: 100, y: -400, z: 100 })).toBe("y");
  expect(dominantAxis({ x: 300, y: 0, z: 300 })).toBeNull();
});

test("labels group thousands, fields never do", () => {
  expect([formatMeasure(2400), formatMeasure(12.5)]).toEqual(["2.400 mm", "12,5 mm"]);
  // A tiny negative number must come out as 0, without a minus sign.
  expect([plainNumber(2400.456), plainNumber(-0.001)]).toEqual(["2400.46", "0"]);
});

/*
 * Pins how typed text becomes a hole: spaces and a decimal comma are accepted, and the picked
 * points decide where the hole lies.
 */
import { expect, test } from "vitest";
import { typedCircle, typedRectangle } from "./typedHole";

const at = (x: number, z: number) => ({ x, z, thin: "y" as const });

test("a circle takes half the typed diameter", () => {
  expect(typedCircle(at(10, 20), " 25,5 ")).toEqual({ x: 10, y: 20, thin: "y", r: 12.75 });
});

test("a rectangle reaches from its corner towards the second point", () => {
  const hole = { kind: "rectangle", thin: "y", w: 200, h: 30 };
  // Length 200 towards smaller x puts the centre at 0 - 200 / 2 = -100.
  expect(typedRectangle(at(0, 0), at(-100, 50), "200 : 30")).toEqual({ ...hole, x: -100, y: 15 });
  // Equal x counts as the positive direction, hence +100.
  expect(typedRectangle(at(0, 0), at(0, -5), "200:30")).toEqual({ ...hole, x: 100, y: -15 });
});

test.each(["", "0", "-5", "abc", "10:10"])("the diameter %j is refused", (text) => {
  expect(() => typedCircle(at(0, 0), text)).toThrow("Upiši pozitivne dimenzije u milimetrima.");
});

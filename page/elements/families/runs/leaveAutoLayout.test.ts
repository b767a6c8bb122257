/*
 * Checks that a plinth or worktop which stops following the units stays where its layout put it.
 * Each test first copies a computed layout onto the item, because `leaveAutoLayout` gets no
 * context and has only the item's own values to go by. It changes the item in place and returns
 * the warning, empty when no board is lost.
 */
import { expect, test } from "vitest";
import { contextOf, placedUnit as unit } from "../../../../tests/samples/sampleUnits";
import type { PlinthItem, WorktopItem } from "../../../shell/project/projectRecord";
import { leaveAutoLayout } from "./leaveAutoLayout";
import { layoutPlinth } from "./plinthLayout";
import { worktopFields } from "./runFields";
import { layoutWorktop } from "./worktopLayout";

const alongLeftWall = [unit(300, 900, 270), unit(300, 1500, 270)];

test.each([
  ["a straight plinth keeps its place and turn", [], { x: 550, z: 1200, rotation: 90 }, ""],
  [
    "of an L-shaped plinth the longer board stays where it lay",
    [unit(940, 300, 180)],
    { x: 550, rotation: 90 },
    "Cokl više ne prati elemente i sada je jedna ploča.",
  ],
])("%s", (_, others, place, warning) => {
  const plinth: PlinthItem = { id: "p", type: "plinth", autoLayout: true, rotation: 0 };
  Object.assign(plinth, layoutPlinth(plinth, contextOf(...alongLeftWall, ...others)));
  expect(leaveAutoLayout(plinth)).toBe(warning);
  // The L-shaped case names no `z`, so only its `x` and turn are compared.
  expect(plinth).toMatchObject({ autoLayout: false, ...place });

  // A second call must not move an item that has since been placed by hand, nor warn again.
  plinth.x = 2000;
  expect(leaveAutoLayout(plinth)).toBe("");
  expect(plinth.x).toBe(2000);
});

test.each([
  ["eWidth", "1000"],
  ["eWorktopAuto", "false"],
])("a worktop along the left wall stays along it when %s becomes %s", (id, text) => {
  const context = contextOf(...alongLeftWall);
  const worktop: WorktopItem = { id: "w", type: "worktop", autoLayout: true };
  Object.assign(worktop, layoutWorktop(worktop, context)!.fields);
  const field = worktopFields(worktop)[0].find((field) => field.id === id)!;
  field.change!(worktop, text, context);
  // `z` is midway between the units: (900 + 1500) / 2 = 1200.
  expect(worktop).toMatchObject({ autoLayout: false, x: 300, z: 1200, rotation: 90 });
});

test("the fields that end the layout of an L-shaped worktop warn of its lost board", () => {
  const context = contextOf(...alongLeftWall, unit(940, 300, 180));
  const worktop: WorktopItem = { id: "w", type: "worktop", autoLayout: true };
  Object.assign(worktop, layoutWorktop(worktop, context)!.fields);
  // A function, because the fields must be built anew after the worktop changes.
  const warningIds = () =>
    worktopFields(worktop)[0].flatMap(({ id, warning }) => (warning ? id : []));
  expect(warningIds()).toEqual(["eWidth", "eWorktopAuto"]);
  leaveAutoLayout(worktop);
  expect(warningIds()).toEqual([]);
});

/*
 * Pins the sizes of the built-in unit and the exact part keys. Changes of single parts are stored
 * under those keys, so an expectation on an id that has to be edited means that existing projects
 * would lose their changes.
 */
import { expect, test } from "vitest";
import {
  autoGroupTemplate,
  migrateWorktopOverrideKeys,
  partSlug,
  partTypeFromName,
} from "./groupTemplates";
import { instantiateGroup } from "./instantiateGroup";

test("the three-drawer unit resolves to its sizes", () => {
  const { parts } = instantiateGroup(
    "D3L",
    { width: 800 },
    { back: { w: 0, z: -5, hidden: true } },
  );
  const byId = Object.fromEntries(parts.map((part) => [part.id, part]));
  // 764 is 800 less two sides of 18, and 109 is the legs' 100 plus half the board. The depth of
  // 540 about -10 puts the front edge at -280, flush with the sides.
  expect(byId["cabinet-bottom"]).toMatchObject({
    size: { x: 764, y: 18, z: 540 },
    position: { x: 0, y: 109, z: -10 },
  });
  // The default height of 720 less 364; the width plays no part.
  expect(byId["drawer-front-bottom"].size.y).toBe(356);
  // A width of 0 is raised to 1, while z is a shift: 560 / 2 - 20 = 260, less 5.
  expect(byId.back).toMatchObject({ hidden: true, size: { x: 1 }, position: { z: 255 } });
  expect(() => instantiateGroup("toString")).toThrow("Nepoznata grupa: toString");
});

test("part keys, under which changes are stored, come from the lines' names", () => {
  const ids = (...names: string[]) =>
    autoGroupTemplate(
      { type: "cabinet" },
      names.map((name) => ({ name })),
    ).parts.map(({ id }) => id);
  // The count always follows the slug, so a plain "Polica" can't collide with "Polica 1".
  expect(ids("Polica 1", "Polica 2", "Polica")).toEqual(["polica-1-1", "polica-2-1", "polica-1"]);
  expect(ids("Stranica", "Stranica")).toEqual(["stranica-1", "stranica-2"]);
  expect(ids()).toEqual(["gotovi-dio-1"]);
  for (const [text, slug] of [
    ["Lijeva stranica", "lijeva-stranica"],
    ["Leđa elementa", "le-a-elementa"],
    ["Čelo ladice", "celo-ladice"],
    ["", "dio"],
  ]) {
    expect(partSlug(text)).toBe(slug);
  }
  expect(["Podnica", "Bočna stranica", "Polica"].map(partTypeFromName)).toEqual([
    "CABINET_BOTTOM",
    "SIDE_PANEL",
    "GENERIC_PART",
  ]);
});

test("a worktop keeps its changes when its thickness changes", () => {
  const { parts } = autoGroupTemplate({ type: "worktop" }, [
    { name: "Radna ploča 38 mm · krak 1" },
  ]);
  // The last 1 is the count; the one before it belongs to the name.
  expect(parts[0].id).toBe("radna-ploca-krak-1-1");
  const worktop = (partOverrides: Record<string, { w: number }>) =>
    migrateWorktopOverrideKeys({ id: "w", type: "worktop", partOverrides }).partOverrides;
  expect(worktop({ "radna-ploca-38-mm-krak-1-1": { w: 1 }, other: { w: 2 } })).toEqual({
    "radna-ploca-krak-1-1": { w: 1 },
    other: { w: 2 },
  });
  // When both keys exist, the value under the new key wins and the old one is dropped.
  expect(
    worktop({ "radna-ploca-20-mm-krak-1-1": { w: 1 }, "radna-ploca-krak-1-1": { w: 3 } }),
  ).toEqual({ "radna-ploca-krak-1-1": { w: 3 } });
});

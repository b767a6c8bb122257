/*
 * Builds a palette from a few sample models and checks which entries its subgroups show.
 */
import { expect, test } from "vitest";
import { buildPalette, paletteEntries } from "./palette";

const basket = (kind: string, category: string, libraryOnly = false) => ({
  kind,
  name: kind,
  category,
  libraryOnly,
});

/**
 * One basket is for the library only, one is for kitchens and one for wardrobes, so each filter
 * has something to keep and something to leave out.
 */
const { palette, furniture, accessories } = buildPalette({
  baskets: [
    basket("basket_corner", "kitchen", true),
    basket("basket_120", "kitchen"),
    basket("basket_frame", "wardrobe"),
  ],
  appliances: [{ kind: "appliance_1", name: "ER1336U", category: "Hladnjak" }],
});

test("every subgroup shows entries, but for the shoe cabinets and the user's own elements", () => {
  const subgroups = [furniture, accessories].flatMap((tree) =>
    Object.values(tree).flatMap((group) => Object.entries(group)),
  );
  const empty = subgroups.filter(([, content]) => paletteEntries(content, palette).length === 0);
  // The shoe cabinets have no content at all, and the user's own elements name a category without
  // entries in this palette.
  expect(empty.map(([name]) => name)).toEqual(["Ormar za cipele", "Moji elementi"]);
});

test("models of the catalogues stand in their groups; library models and empty groups do not", () => {
  const kinds = (content: string) =>
    paletteEntries(accessories["Dodatci za kuhinje"][content], palette).map(({ kind }) => kind);
  expect(kinds("Košare")).toEqual(["accessoryColumn", "accessoryBasket", "basket_120"]);
  // Of all appliance categories only the one with a model gets a subgroup.
  expect(accessories.Aparati).toEqual({ Hladnjak: "Aparati · Hladnjak" });
  // This category holds the offered baskets of kitchens and wardrobes together.
  expect(palette["Modeli košara"].map(({ kind }) => kind)).toEqual(["basket_120", "basket_frame"]);
});

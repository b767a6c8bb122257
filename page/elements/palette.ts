/*
 * Builds the palette of elements that can be added to a project: entries by category, and two
 * trees that arrange them for furniture and accessories. `buildPalette` joins the built-in entries
 * with the catalogue models, and runs once on the real catalogues when the module loads. The trees
 * hold no entries themselves, only category names or kinds, which `paletteEntries` looks up in the
 * palette.
 */
import { builtInPalette, type PaletteEntry } from "../../data/elementPalette";
import { applianceModelCatalog } from "../hardware/catalogs/applianceModelCatalog";
import { basketModelCatalog } from "../hardware/catalogs/basketModelCatalog";

export type { PaletteEntry } from "../../data/elementPalette";

/** The drag data type of entries that are dragged into the 3D view. */
export const paletteDragType = "text/ombrel-element";

/** Its entries are the user's own elements, which the palette's view reads from the store. */
export const customCategory = "Moji elementi";

type Palette = Record<string, readonly PaletteEntry[]>;

/** A subgroup's content: a category by its name, a list of kinds, or nothing. */
type PaletteContent = string | readonly string[] | null;
/**
 * From group to subgroup to content; the keys are the names of the groups and subgroups.
 */
export type PaletteTree = Readonly<Record<string, Readonly<Record<string, PaletteContent>>>>;

/**
 * Subgroups of appliances appear in this order. A model whose category isn't listed here gets no
 * entry.
 */
const applianceCategories = [
  "Hladnjak",
  "Mikrovalna pećnica",
  "Pećnica",
  "Ploča za kuhanje",
  "Napa",
  "Perilica posuđa",
  "Perilica rublja",
  "Štednjak",
  "Ostalo",
];

interface Models {
  baskets: readonly { kind: string; name: string; category: string; libraryOnly?: boolean }[];
  appliances: readonly { kind: string; name: string; category: string }[];
}

/** The palette's entries and its two trees, for the models that the catalogues hold. */
export function buildPalette({ baskets, appliances }: Models) {
  // A basket that doesn't set `libraryOnly` is offered.
  const offered = baskets.filter(({ libraryOnly }) => !libraryOnly);
  const basketKinds = (category: string) =>
    offered.filter((basket) => basket.category === category).map(({ kind }) => kind);

  // The spread makes a new object, so the categories added below don't end up in `builtInPalette`.
  // The baskets need entries here because the accessory tree refers to them only by kind.
  const palette: Palette = {
    ...builtInPalette,
    "Modeli košara": offered.map(({ kind, name }) => ({ kind, name, visual: "basket" })),
  };
  const applianceGroups: Record<string, string> = {};
  for (const category of applianceCategories) {
    const models = appliances.filter((model) => model.category === category);
    if (models.length === 0) continue;
    // The prefix keeps appliance categories apart from others in the palette: "Ostalo" is stored
    // as "Aparati · Ostalo".
    applianceGroups[category] = `Aparati · ${category}`;
    palette[applianceGroups[category]] = models.map(({ kind, name }) => ({
      kind,
      name,
      visual: "box",
    }));
  }

  const furniture: PaletteTree = {
    Kuhinje: { "Kuhinja ručka": "Kuhinja", "Kuhinja GOLA": "Kuhinja GOLA" },
    Ormari: { Ormari: "Ormari", "Klizni ormari": "Klizni ormari" },
    Ostalo: {
      Ladičar: "Ladičar",
      Komode: "Komode",
      "Kupaonska baza": "Kupaonski elementi",
      "Ormarić geberita": "Ormarić geberita",
      "Ormar za cipele": null,
      Kreveti: "Kreveti",
      "Stol od iverala": "Stol od iverala",
      [customCategory]: customCategory,
    },
  };
  // A string names a whole category, as "Blažič metalna galanterija" does, while a list picks
  // single kinds from any category. That is how "accessoryDbs" can stand in both the kitchen and
  // the wardrobe group.
  const accessories: PaletteTree = {
    "Dodatci za kuhinje": {
      Ploče: ["worktop38", "worktop20", "doubleBottom", "accessoryDbs", "kitchenPlinth"],
      Košare: ["accessoryColumn", "accessoryBasket", ...basketKinds("kitchen")],
      Ostalo: ["accessoryLedSide"],
    },
    "Dodatci za ormare": {
      Ploče: ["accessoryDbs"],
      Ostalo: ["accessoryLift", "accessoryRod", "accessoryLedSide", ...basketKinds("wardrobe")],
    },
    Aparati: applianceGroups,
    Ostalo: {
      Ogledala: ["mirrorRectangle", "mirrorRound", "mirrorSemi"],
      Ploče: ["singlePanel"],
      "Metalna postolja": "Blažič metalna galanterija",
      Ostalo: ["projectWall", "projectWindow", "projectDoor", "vanityBulb"],
    },
  };
  return { palette, furniture, accessories };
}

const built = buildPalette({ baskets: basketModelCatalog, appliances: applianceModelCatalog });
export const elementPalette: Readonly<Palette> = built.palette;
export const furniturePaletteTree = built.furniture;
export const accessoryPaletteTree = built.accessories;

/** The entries of a subgroup; a kind without an entry is left out. */
export function paletteEntries(
  content: PaletteContent | undefined,
  palette: Readonly<Palette> = elementPalette,
): readonly PaletteEntry[] {
  if (!content) return [];
  if (typeof content === "string") return palette[content] ?? [];
  // Kinds are searched in all categories, and the first entry with the kind wins. The result
  // follows the order of `content`, not that of the palette.
  const all = Object.values(palette).flat();
  // `flatMap` drops the empty array given for an unknown kind, so three kinds of which one is
  // unknown give two entries.
  return content.flatMap((kind) => all.find((entry) => entry.kind === kind) ?? []);
}

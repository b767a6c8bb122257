/*
 * Lists the decor pictures to be made, each with its request path, its size in pixels and a
 * function that gives the colour at a place; no pixel is computed into a file here. Two tables,
 * `collection` and `featured`, hold names and sizes and find their surface through the decor code,
 * while `fronts`, `conty` and `corpus` bring their surfaces along. The surfaces are set up once
 * when the module loads and may serve several pictures. The text handed over beside a look is the
 * seed of its pattern, so equal look and seed give the same pattern at any size.
 */
import { createHash } from "node:crypto";
import { withoutAccents } from "../../../page/shell/withoutAccents";
import {
  brushed,
  linen,
  mineral,
  plain,
  type Surface,
  stone,
  terrazzo,
  turned,
  type Wood,
  wood,
} from "./surfaces";

export interface DecorPicture {
  /** Request path as the decor catalogues name it. */
  readonly path: string;
  readonly width: number;
  readonly height: number;
  readonly surface: Surface;
  /** Pixels after which the pattern repeats; the picture's own size when it is missing. */
  readonly period?: number;
}

/**
 * Common ground for the oaks. It is spread first, so what follows wins: bardolinoOak has flow 6,
 * nebraskaOak keeps 9. Colours are missing here and must come from each oak.
 */
const oak = { rings: 62, flow: 9, pores: 0.4, figure: 0.34 };

/**
 * The looks carry no seed, so one wood can serve several decors with a different run of the grain:
 * nebraskaOak is used for H3331 and for R20027.
 */
const woods = {
  bardolinoOak: { ...oak, light: "#d8bb94", dark: "#a8825a", flow: 6 },
  halifaxOak: {
    ...oak,
    light: "#c9a271",
    dark: "#85603d",
    flow: 7,
    knots: [{ u: 0.31, v: 0.36, size: 0.02 }],
  },
  tobaccoOak: {
    ...oak,
    light: "#91694b",
    dark: "#4f3626",
    flow: 7,
    knots: [{ u: 0.66, v: 0.58, size: 0.02 }],
  },
  casellaOak: { ...oak, light: "#cfb38e", dark: "#a08261", flow: 4 },
  nebraskaOak: { ...oak, light: "#c89e6d", dark: "#8d6540" },
  lincolnWalnut: {
    light: "#80604a",
    dark: "#3f2b20",
    rings: 44,
    flow: 8,
    pores: 0.3,
    figure: 0.4,
  },
  maple: { light: "#e3caa6", dark: "#c4a079", rings: 40, flow: 9, pores: 0.04, figure: 0.2 },
  elm: { light: "#b5967b", dark: "#7c5f48", rings: 50, flow: 8, pores: 0.35, figure: 0.38 },
  sonomaOak: { ...oak, light: "#dcc6a5", dark: "#b29470" },
  artisanOak: { ...oak, light: "#cb9f6c", dark: "#8c6238", flow: 8 },
  chestnut: { ...oak, light: "#a47d59", dark: "#654730" },
  acacia: { light: "#d9cab2", dark: "#ab957a", rings: 42, flow: 10, pores: 0.2, figure: 0.4 },
  beech: { light: "#cdb49d", dark: "#b08f74", rings: 50, flow: 4, pores: 0.12, figure: 0.14 },
  cherry: { light: "#7d523b", dark: "#4b2d20", rings: 46, flow: 9, pores: 0.08, figure: 0.34 },
  kashmirWood: { ...oak, light: "#c1b2a2", dark: "#9c8b7a", flow: 5 },
  sanremo: { ...oak, light: "#d5b991", dark: "#9d7a52" },
  sanremoSand: { ...oak, light: "#dac9ae", dark: "#b39c7d" },
  raunaElm: { light: "#cfb79b", dark: "#9c8064", rings: 44, flow: 8, pores: 0.4, figure: 0.42 },
} satisfies Record<string, Wood>;

/**
 * `veins` caps how far a vein moves the ground towards the vein colour: 0.55 means at most 55 %,
 * even in the middle of the strongest vein.
 */
const cremona = {
  ground: "#e3d8c8",
  cloud: "#cfbfa9",
  vein: "#a18a70",
  veins: 0.55,
  scale: 4,
  grit: 0.02,
};
/**
 * Used under the seeds F206 and OL04: the colours agree, but the veins run differently.
 */
const pietraGrigia = {
  ground: "#4b4c4d",
  cloud: "#5b5c5d",
  vein: "#a3a3a0",
  veins: 0.26,
  scale: 5,
  grit: 0.05,
};
/**
 * `scale` counts the cells of the coarsest cloud layer. With 3, the five layers of `stone` run
 * from 3 × 3 up to 48 × 48 cells.
 */
const carrara = {
  ground: "#efeeeb",
  cloud: "#dddcd9",
  vein: "#9fa1a3",
  veins: 0.6,
  scale: 3,
  grit: 0.01,
};
/**
 * Shared by a decor, a Conty entry and a corpus picture; a change of colour here shows in all
 * three.
 */
const levanto = {
  ground: "#f0eeea",
  cloud: "#e2dfda",
  vein: "#a49a8f",
  veins: 0.7,
  scale: 3,
  grit: 0.01,
};
const white = "#f3f2ed";
const kashmir = "#b9aca0";

/**
 * Keyed by the letter and digits that open a decor code, without the finish behind them: "F206
 * ST9" and "F206 PM" share one entry. The type accepts any key, so a forgotten decor comes to
 * light when surfaceOf throws.
 */
const surfaces: Record<string, Surface> = {
  F021: terrazzo("#c9c6c0", ["#8d8b87", "#e8e5df", "#6f6e6c", "#b3a897"], "F021"),
  F186: mineral({ light: "#b9b8b4", dark: "#97968f", scale: 4, grit: 0.04 }, "F186"),
  F187: mineral({ light: "#87867f", dark: "#65645f", scale: 4, grit: 0.05 }, "F187"),
  F204: stone(carrara, "F204"),
  F206: stone(pietraGrigia, "F206"),
  F229: stone(cremona, "F229"),
  F235: stone(
    { ground: "#77787a", cloud: "#5f6062", vein: "#96979a", veins: 0.25, scale: 7, grit: 0.06 },
    "F235",
  ),
  F243: stone(
    { ground: "#cfccc6", cloud: "#bebab3", vein: "#8f8b85", veins: 0.5, scale: 4, grit: 0.02 },
    "F243",
  ),
  F323: brushed("#b3917c", "#94745f", "F323"),
  F416: linen("#cfc2ac", "#b09f86", "F416"),
  F433: linen("#5c5d5f", "#3d3e41", "F433"),
  F501: brushed("#b9bbbc", "#9a9da0", "F501"),
  F509: plain("#a9acae"),
  F528: brushed("#a58a68", "#84694a", "F528"),
  F637: mineral({ light: "#d9d8d3", dark: "#c2c0ba", scale: 3, grit: 0.02 }, "F637"),
  F642: mineral({ light: "#8c7866", dark: "#66564a", scale: 3, grit: 0.03 }, "F642"),
  F685: mineral({ light: "#8f8578", dark: "#6c6358", scale: 6, grit: 0.05 }, "F685"),
  F765: brushed("#c2c1bc", "#a3a29d", "F765"),
  F800: stone(
    { ground: "#d6cfc4", cloud: "#c2b8aa", vein: "#f0ebe2", veins: 0.5, scale: 4, grit: 0.02 },
    "F800",
  ),
  F812: stone(levanto, "F812"),
  H1145: wood(woods.bardolinoOak, "H1145"),
  H1180: wood(woods.halifaxOak, "H1180"),
  H1181: wood(woods.tobaccoOak, "H1181"),
  H1367: wood(woods.casellaOak, "H1367"),
  H1714: wood(woods.lincolnWalnut, "H1714"),
  H3331: wood(woods.nebraskaOak, "H3331"),
  H3840: wood(woods.maple, "H3840"),
  H7586: wood(woods.elm, "H7586"),
  U702: plain(kashmir),
  U708: plain("#cbcbc6"),
  W908: plain("#f2f3f1"),
  W960: plain(white),
  W980: plain("#f1f1ee"),
  W1000: plain("#f7f7f5"),
  W1100: plain("#f6f7f8"),
};

const woodSize = [1024, 1023] as const;
const stoneSize = [768, 768] as const;
/**
 * A plain surface has the same colour everywhere, so a small picture loses nothing.
 */
const plainSize = [64, 64] as const;

/** [decor code, picture size]: sizes differ where a decor's tile has a fixed size in millimetres. */
const collection: readonly (readonly [string, readonly [number, number]])[] = [
  ["F021 ST75", stoneSize],
  ["F186 ST9", [512, 512]],
  ["F187 ST9", [512, 512]],
  ["F206 ST9", [512, 512]],
  ["F206 PM", [512, 512]],
  ["F229 ST75", [512, 725]],
  ["F235 ST76", [512, 512]],
  ["F243 ST76", [512, 512]],
  ["F323 ST20", [512, 512]],
  ["F416 ST10", [512, 512]],
  ["F433 ST10", [512, 512]],
  ["F528 ST20", [512, 512]],
  ["F685 ST10", [512, 512]],
  ["F765 ST20", [512, 512]],
  ["F800 ST9", [512, 512]],
  ["H1145 ST10", woodSize],
  ["H1180 ST37", woodSize],
  ["H1181 ST37", woodSize],
  ["H1367 ST40", [1050, 702]],
  ["H1714 ST19", [912, 902]],
  ["H3331 ST10", woodSize],
  ["H3840 ST9", woodSize],
  ["H7586 ST17", woodSize],
  ["U702 PG", plainSize],
  ["U702 PM", plainSize],
  ["U702 ST9", [103, 314]],
  ["U708 ST9", plainSize],
  ["W908 SM", plainSize],
  ["W960 SM", plainSize],
  ["W960 ST7", [100, 99]],
  ["W980 ST2", plainSize],
  ["W1000 ST76", plainSize],
  ["W1100 PG", plainSize],
];

/** Pictures of the decors that head the library; the names keep their odd blanks and letters. */
const featured: readonly (readonly [string, readonly [number, number]])[] = [
  ["U702_PM.jpg", [256, 256]],
  ["F186_ST9.jpg", stoneSize],
  ["F187_ST9.jpg", stoneSize],
  ["F204_ST9.jpg", stoneSize],
  ["F206_ST9.jpg", stoneSize],
  ["F229 ST75 Cremona Marble.jpg", [768, 1087]],
  ["F235_ST76.jpg", stoneSize],
  ["F243_ST76.jpg", stoneSize],
  ["F323_ST20.jpg", stoneSize],
  ["F416_ST10.jpg", stoneSize],
  ["F433_ST10.jpg", stoneSize],
  ["F501_ST2.JPG", stoneSize],
  ["F509_ST2.jpg", [256, 255]],
  ["F528_ST20.jpg", stoneSize],
  ["F637_ST16.jpg", stoneSize],
  ["F642_ST16.jpg", stoneSize],
  ["F685_ST10.jpg", stoneSize],
  ["F765_ST20.jpg", stoneSize],
  ["F800_ST9.jpg", stoneSize],
  ["F812_ST9.jpg", stoneSize],
];

/**
 * The key does double work: it becomes the file name, and its words decide in decorPictures
 * whether the grain is turned. Renaming a front can therefore change both. The seed is a separate
 * text and keeps the pattern if left alone.
 */
const fronts: Record<string, Surface> = {
  "Antik ruža": plain("#c9a69d"),
  "Artizan hrast": wood(woods.artisanOak, "Artizan hrast"),
  "Columbia kesten": wood(woods.chestnut, "Columbia kesten"),
  "Izbjeljeni akacija": wood(woods.acacia, "Izbjeljeni akacija"),
  "Kashmir bukva": wood(woods.beech, "Kashmir bukva"),
  "Kashmir drvo": wood(woods.kashmirWood, "Kashmir drvo"),
  "Manhattan beton": mineral(
    { light: "#a3a19c", dark: "#7d7b76", scale: 4, grit: 0.04 },
    "Manhattan",
  ),
  "Mat grafit": plain("#4a4c4f"),
  "Mat kashmir": plain("#c4b7a8"),
  "Mat školjka": plain("#ddd3c4"),
  "Mocha trešnja": wood(woods.cherry, "Mocha trešnja"),
  "Natur Sanremo": wood(woods.sanremo, "Natur Sanremo"),
  "Pijesak Sanremo": wood(woods.sanremoSand, "Pijesak Sanremo"),
  Porculan: plain("#eeebe4"),
  "Santorini mramor": stone(carrara, "Santorini mramor"),
  "Sonoma hrast": wood(woods.sonomaOak, "Sonoma hrast"),
  "Uni bež": plain("#dccdb5"),
  "Visok sjaj antracit": plain("#3f4245"),
  "Visok sjaj bijela": plain("#f6f6f4"),
  "Visok sjaj krem": plain("#efe6d2"),
  "Visok sjaj latte": plain("#cdbba3"),
};

/**
 * The whole key goes into the picture's path, so changing the category alone gives a new path too.
 * R20095 NW stands in two categories with equal look and seed: the same pattern under two paths.
 */
const conty: Record<string, Surface> = {
  "Falco LOVE iveral|103 FS01": plain("#f4f4f0"),
  "Pfleiderer iveral|F76160 SE": brushed("#b8a78c", "#a08f75", "F76160"),
  "Pfleiderer iveral|R20027 RU": wood(woods.nebraskaOak, "R20027"),
  "Pfleiderer iveral|R20095 NW": wood(woods.sonomaOak, "R20095"),
  "Pfleiderer iveral|U11102 SD": plain("#f0efe9"),
  "Pfleiderer radna ploča|R20095 NW": wood(woods.sonomaOak, "R20095"),
  "HPL kompakt radna ploča|R20315 RC": wood(woods.artisanOak, "R20315"),
  "Cleaf dekorativni iveral|ME04 linearno": brushed("#7d7a76", "#5b5855", "ME04"),
  "SM'art HPL kompakt|OL04 mramor": stone(pietraGrigia, "OL04"),
  "Cleaf dekorativni iveral|OL04 mramor": stone(pietraGrigia, "OL04"),
  "Cleaf dekorativni iveral|OL03 mramor": stone(levanto, "OL03"),
};

/** Tags of the two pictures whose names suppliers' files already carry. */
const givenTags: Record<string, string> = {
  "Falco LOVE iveral|103 FS01": "2f0067b44d4a",
  "Cleaf dekorativni iveral|OL03 mramor": "e89f8c3eb29e",
};

/** Request path of a Conty list decor's picture; the key is its category, a bar and its code. */
function contyPicturePath(key: string): string {
  // The part behind the bar, in lower case and without anything but letters and digits: "F76160
  // SE" becomes "f76160se". Letters must be lowered first, as the pattern would delete capitals. A
  // key without a bar fails here.
  const code = key
    .split("|")[1]!
    .toLowerCase()
    .replace(/[^a-z0-9]/g, "");
  // A given tag goes first; otherwise 12 hex digits of the key's SHA-256 are taken. Hashing the
  // whole key keeps equal codes of different categories apart, and the same key yields the same
  // path on each run.
  const tag = givenTags[key] ?? createHash("sha256").update(key).digest("hex").slice(0, 12);
  return `/vendor-corpus/conty/catalog/${code}-${tag}.jpg`;
}

/**
 * Paths are relative to /vendor-corpus/. In the picture 1000 wide and 146 high the wood is turned,
 * so that its grain runs along the long side.
 */
const corpus: readonly (readonly [string, readonly [number, number], Surface])[] = [
  ["conty/F200_FS02.jpg", plainSize, plain("#efece3")],
  ["conty/F200_FS08.jpg", plainSize, plain("#efece3")],
  ["conty/F271_FS02.jpg", plainSize, plain("#8e8f8e")],
  ["conty/0055.jpg", [600, 353], plain("#a2a4a4")],
  ["conty/0087.jpg", [146, 166], plain("#ecebe7")],
  ["conty/0117.jpg", [714, 238], plain("#f3f3f1")],
  ["conty/0180.jpg", [1000, 146], turned(wood(woods.raunaElm, "697FS45"))],
  ["iverpan/0202.jpg", plainSize, plain("#f4f4f1")],
  ["iverpan/0203.jpg", plainSize, plain("#f3f2ee")],
  ["iverpan/0204.jpg", plainSize, plain("#f2f1ed")],
  ["iverpan/0205.jpg", plainSize, plain("#e7e3da")],
  ["iverpan/0559.jpg", [1000, 400], stone(levanto, "K023SU")],
];

function surfaceOf(code: string): Surface {
  // Takes both spellings of the tables: "F206 ST9" and "F206_ST9.jpg" both come down to F206. A
  // name that does not open with a capital letter and digits finds no surface.
  const surface = surfaces[/^[A-Z]\d+/.exec(code)?.[0] ?? ""];
  // One unknown decor stops the whole list, so a gap in the table cannot pass as a missing
  // picture.
  if (!surface) throw new Error(`No surface for decor ${code}`);
  return surface;
}

function fileName(name: string): string {
  // "Mat grafit" becomes "mat-grafit"; the folder and the ending are added by the caller.
  return withoutAccents(name.toLowerCase()).replaceAll(" ", "-");
}

/**
 * The result follows the order of the tables. Nothing merges entries with equal paths, so paths
 * have to differ across all five.
 */
export function decorPictures(): DecorPicture[] {
  const pictures: DecorPicture[] = [];
  // Sets no period, so these patterns repeat after the picture's own size. The fronts need one and
  // are pushed without this helper.
  const add = (path: string, [width, height]: readonly [number, number], surface: Surface) =>
    pictures.push({ path, width, height, surface });
  // White and single-colour decors are exact as PNG; grain and stone are far smaller as JPEG.
  for (const [code, size] of collection)
    add(
      `/decors/egger26/${code.replace(" ", "_")}.${/^[UW]/.test(code) ? "png" : "jpg"}`,
      size,
      surfaceOf(code),
    );
  // The names go into the path unchanged, with blanks and a capital ending such as ".JPG", and
  // also serve as the code to look up.
  for (const [name, size] of featured) add(`/decors/${name}`, size, surfaceOf(name));
  for (const [name, surface] of Object.entries(fronts)) {
    // Words that mark a wooden front. `wood` runs its grain along v, and a match gets it turned to
    // run across. A new wood needs one of these words in its name, or its grain stays upright.
    const upright = /hrast|kesten|akacija|drvo|sanremo|bukva|trešnja/i.test(name);
    // Compares the arrays themselves, not their colours. `plain` hands out one and the same array
    // at every call, while the patterned surfaces build a new one each time. If `plain` returned a
    // copy, single-colour fronts would count as patterned and grow from 25 to 800 pixels.
    const flat = surface(0, 0) === surface(0.31, 0.73);
    // The page shows the middle 64 % of these pictures, so the pattern repeats after as much.
    const side = flat ? 25 : 800;
    // The period is 512 pixels for a side of 800 and 16 for a side of 25. Rounding down keeps it a
    // whole number of pixels.
    pictures.push({
      path: `/vendor-corpus/forest-nettfront/${fileName(name)}.jpg`,
      width: side,
      height: side,
      period: Math.floor(side * 0.64),
      surface: upright ? turned(surface) : surface,
    });
  }
  // The same identity test picks the size here: plain entries get 64 × 64 pixels, patterned ones
  // 800 × 800.
  for (const [key, surface] of Object.entries(conty))
    add(
      contyPicturePath(key),
      surface(0, 0) === surface(0.31, 0.73) ? plainSize : [800, 800],
      surface,
    );
  for (const [name, size, surface] of corpus) add(`/vendor-corpus/${name}`, size, surface);
  return pictures;
}

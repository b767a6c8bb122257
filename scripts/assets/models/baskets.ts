/*
 * Builds pull-out fittings for cabinets and wardrobes: baskets in frames, corner trays, drawer
 * inserts and loose baskets. Wire baskets come from a shared helper and are moved into place, then
 * frames, floors and bars are added around them in the same coordinates. Several fittings have
 * fixed sizes, so their numbers depend on each other; those that take a width or height derive
 * their positions from it. The jewellery drawer is the wardrobe frame with a lining.
 */
import { wireBasket } from "./drawers";
import { block, box, moved, type Outline, type Part, profile, rod, wire } from "./shapes";

/** Two wire baskets one above the other in a frame that runs out with the front. */
export function pulloutBasket(): Part[] {
  const parts: Part[] = [
    ...moved(wireBasket(500, 110, 450), 0, 20, 0),
    ...moved(wireBasket(500, 110, 450), 0, 270, 0),
  ];
  // The rails are 20 high, which is where the lower basket stands. The uprights end at 405, above
  // the rim of the upper basket at 380.
  for (const x of [-246, 246])
    parts.push(
      block("steel", [x - 4, 0, -225], [x + 4, 20, 225]),
      box("steel", [6, 400, 12], [x, 205, -215]),
    );
  return parts;
}

/** High frame with `shelves` baskets. */
export function pulloutColumn(
  width: number,
  height: number,
  depth: number,
  shelves: number,
): Part[] {
  const parts: Part[] = [
    box("steel", [30, height, 18], [0, height / 2, -depth / 2 + 9]),
    box("steel", [30, height, 18], [0, height / 2, depth / 2 - 9]),
    box("steel", [40, 16, depth], [0, height - 8, 0]),
    box("darkGrey", [60, 30, depth], [0, 15, 0]),
  ];
  // The 130 hold the lowest basket's start at 45 and some room at the top. A height of 1900 with
  // five shelves gives a pitch of 354, so baskets start at 45, 399 and so on up to 1461. A pitch
  // below 105 would push them into each other.
  const pitch = (height - 130) / shelves;
  for (let index = 0; index < shelves; index++)
    parts.push(...moved(wireBasket(width, 105, depth - 40, width / 5), 0, 45 + index * pitch, 0));
  return parts;
}

/** Corner fitting: a front frame and a frame behind it, each with two small baskets. */
export function magicCorner(): Part[] {
  const parts: Part[] = [];
  for (const y of [60, 330]) parts.push(...moved(wireBasket(380, 90, 165, 40), 0, y, 0));
  for (const x of [-188, 188]) parts.push(box("steel", [10, 540, 10], [x, 272, -78]));
  parts.push(box("darkGrey", [390, 16, 170], [0, 8, 0]), box("steel", [390, 8, 12], [0, 541, -78]));
  return parts;
}

/**
 * Pairs of x and z around the rim. The list is left open; the rail repeats the first point to
 * close its wire.
 */
const kidney: Outline = [
  [-430, 200],
  [-431, 0],
  [-400, -120],
  [-320, -205],
  [-200, -236],
  [-90, -215],
  [0, -140],
  [90, -70],
  [210, -50],
  [330, -85],
  [405, -60],
  [431, 20],
  [420, 140],
  [370, 215],
  [280, 237],
  [-390, 237],
];

/** Swinging corner tray with a low rail. */
export function kidneyTray(): Part[] {
  // Drawn slightly smaller than the tray, so the wire runs inside the edge.
  const rail = (y: number) =>
    wire(
      "chrome",
      3.5,
      [...kidney, kidney[0]!].map(([x, z]) => [x * 0.99, y, z * 0.985] as const),
    );
  // Every second corner carries a post, eight for the sixteen corners. Posts start at 20, the top
  // of the tray, and end at the rail at 60.
  return [
    profile("offWhite", kidney, 12, "y", [0, 14, 0]),
    ...rail(60),
    ...kidney
      .filter((_, index) => index % 2 === 0)
      .flatMap(([x, z]) =>
        wire(
          "chrome",
          2.5,
          [
            [x * 0.985, 20, z * 0.98],
            [x * 0.985, 60, z * 0.98],
          ],
          5,
        ),
      ),
    rod("steel", 14, 170, "y", [-390, 85, 190], 14),
  ];
}

/** Two trays on an arm for a blind corner. */
export function cornerTrays(): Part[] {
  const parts: Part[] = [];
  for (const y of [30, 330]) {
    // Each floor is 5 smaller than its basket on all sides. The left basket spans −580 to −20 and
    // its floor −575 to −25, so moving a basket means moving its floor as well.
    parts.push(
      ...moved(wireBasket(560, 100, 490, 55), -300, y, 0),
      ...moved(wireBasket(520, 100, 440, 55), 320, y, 20),
      block("offWhite", [-575, y + 4, -240], [-25, y + 10, 240]),
      block("offWhite", [65, y + 4, -195], [575, y + 10, 235]),
    );
  }
  for (const x of [-576, 34]) parts.push(box("steel", [12, 554, 16], [x, 277, -235]));
  return parts;
}

/** Extension frame of the wardrobe range: four aluminium bars on runners. */
export function wardrobeFrame(width: number): Part[] {
  const x = width / 2;
  const parts: Part[] = [
    block("steel", [-x + 13, 20, -227], [x - 13, 76, -212]),
    block("steel", [-x + 13, 20, 212], [x - 13, 76, 227]),
  ];
  // The outer 13 on each side belong to the runner and the next 14 to the bar, so the clear inside
  // begins 27 from the edge.
  for (const side of [-1, 1])
    parts.push(
      box("steel", [14, 56, 454], [side * (x - 20), 48, 0]),
      box("darkSteel", [13, 36, 455], [side * (x - 6.5), 18, 0]),
    );
  return parts;
}

export function jewelleryDrawer(width: number): Part[] {
  // Half the clear width between the bars of the frame, hence the 27.
  const x = width / 2 - 27;
  const parts: Part[] = [...wardrobeFrame(width), block("felt", [-x, 24, -212], [x, 32, 212])];
  for (const share of [0.25, 0.5, 0.75])
    parts.push(box("felt", [5, 34, 424], [-x + 2 * x * share, 48, 0]));
  // With the three dividers the other way this makes twelve fields. The dividers start at 31, sunk
  // 1 into the felt floor that ends at 32.
  for (const z of [-70, 70]) parts.push(box("felt", [2 * x, 34, 5], [0, 48, z]));
  return parts;
}

export function trouserHolder(): Part[] {
  // The bar ends at ±196, where the end pieces begin. The uprights reach 16 and the caps start at
  // 12, so they overlap.
  return [
    rod("felt", 6, 392, "z", [0, 8, 0], 10),
    box("steel", [27.5, 18, 8], [0, 21, -200]),
    box("steel", [27.5, 18, 8], [0, 21, 200]),
    box("steel", [8, 16, 8], [0, 8, -200]),
    box("steel", [8, 16, 8], [0, 8, 200]),
  ];
}

/** Woven basket: closed walls in two tones, so that it reads as rattan without a picture. */
export function rattanBasket(width: number, height: number, depth: number): Part[] {
  const x = width / 2;
  const z = depth / 2;
  // Front and back rims take the full width and the side rims fit between them, so no corner is
  // built twice.
  const parts: Part[] = [
    block("rattan", [-x + 6, 0, -z + 6], [x - 6, 6, z - 6]),
    block("rattan", [-x, height - 14, -z], [x, height, -z + 12]),
    block("rattan", [-x, height - 14, z - 12], [x, height, z]),
    block("rattan", [-x, height - 14, -z + 12], [-x + 12, height, z - 12]),
    block("rattan", [x - 12, height - 14, -z + 12], [x, height, z - 12]),
  ];
  const bands = 9;
  const band = (height - 14) / bands;
  for (let index = 0; index < bands; index++) {
    // Bands in turn lie 5 and 2 inside the outline, and these steps of 3 give the woven look. The
    // inner face stays at 9 for all bands. As nine is odd, the topmost band is a recessed one and
    // the rim stands out over it.
    const inset = index % 2 ? 2 : 5;
    const low = index * band;
    const high = low + band;
    parts.push(
      block("rattan", [-x + inset, low, -z + inset], [x - inset, high, -z + 9]),
      block("rattan", [-x + inset, low, z - 9], [x - inset, high, z - inset]),
      block("rattan", [-x + inset, low, -z + 9], [-x + 9, high, z - 9]),
      block("rattan", [x - 9, low, -z + 9], [x - inset, high, z - 9]),
    );
  }
  return parts;
}

/** Wire basket with slanting bars for shoes. */
export function shoeBasket(width: number, height: number, depth: number): Part[] {
  const parts = wireBasket(width, height, depth, 60);
  const x = width / 2 - 6;
  // The bars climb from 40 at the front to 115 at the back. Their z values do not follow the
  // depth, so a basket must be deeper than 280 to hold them.
  for (const [z, y] of [
    [-120, 40],
    [-40, 65],
    [60, 90],
    [140, 115],
  ] as const)
    parts.push(
      ...wire(
        "chrome",
        4,
        [
          [-x, y, z],
          [x, y, z],
        ],
        8,
      ),
    );
  return parts;
}

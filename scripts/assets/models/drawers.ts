import { block, box, mirrored, named, type Part, profile, rod, wire } from "./shapes";

/** Open box with its front at −z; the page stretches it and gives it one colour. */
export function internalDrawer(): Part[] {
  return [
    block("steel", [-250, 12, -235], [-237, 100, 235]),
    block("steel", [237, 12, -235], [250, 100, 235]),
    block("steel", [-237, 12, 222], [237, 88, 235]),
    block("steel", [-237, 12, -235], [237, 20, 222]),
    block("steel", [-250, 0, -250], [250, 100, -235]),
    block("steel", [-250, 0, -230], [-232, 12, 225]),
    block("steel", [232, 0, -230], [250, 12, 225]),
  ];
}

const axisTypes = { A: 84, B: 116, C: 167, D: 199 } as const;
type AxisType = keyof typeof axisTypes;
type AxisMotion = "soft" | "push";

/** Inner carcass width for which an AXIS PRO model is drawn; the page moves its sides from there. */
function axisInside(type: AxisType, length: number): number {
  return length === 500 && type !== "B" ? 564 : 364;
}

/**
 * Both sides of an AXIS PRO drawer, without its wooden bottom and back. Origin: lower front edge
 * of the drawer bottom, in the middle; the drawer runs towards +z.
 */
export function axisProDrawer(type: AxisType, length: number, motion: AxisMotion): Part[] {
  const wall = axisInside(type, length) / 2;
  const height = axisTypes[type];
  const back = length - 24;
  // Seen from the front: a hollow wall with a rounded top that holds the bottom in its lower lip.
  const section = [
    [wall - 44, 0],
    [wall - 31, 0],
    [wall - 31, height - 3],
    [wall - 34, height],
    [wall - 41, height],
    [wall - 44, height - 3],
  ] as const;
  const painted: Part[] = [
    profile("white", section, back + 10, "z", [0, 0, back / 2 - 5]),
    block("white", [wall - 58, -3, 0], [wall - 44, 0, back]),
  ];
  const metal: Part[] = [
    block("zinc", [wall - 1.5, -12, 6], [wall, 26, length - 8]),
    block("zinc", [wall - 26, -12, 6], [wall - 1.5, -10, length - 8]),
    block("zinc", [wall - 27, -8, 0], [wall - 6, 6, back]),
    block("zinc", [wall - 42, 14, -13], [wall - 33, Math.min(height - 12, 96), -10]),
    block("zinc", [wall - 46, 16, back], [wall - 31, height - 6, back + 3]),
    motion === "push"
      ? block("darkGrey", [wall - 24, -9, back - 70], [wall - 4, 12, back - 8])
      : block("grey", [wall - 22, -9, back - 120], [wall - 5, 4, back - 20]),
  ];
  return [
    ...named(painted, "stranica desna", { painted: true }),
    ...named(metal, "vodilica desna"),
    ...named(mirrored(painted), "stranica lijeva", { side: "left", painted: true }),
    ...named(mirrored(metal), "vodilica lijeva", { side: "left" }),
  ];
}

const metaboxHeights = { N: 51, M: 86, K: 118, H: 150 } as const;
type MetaboxType = keyof typeof metaboxHeights;

/**
 * Side and runner of a METABOX drawer. Origin: at the carcass side near the drawer side's top,
 * 35 mm behind its front end; the drawer runs towards −z, its inside lies towards −x.
 */
export function metaboxPair(type: MetaboxType, length: number): Part[] {
  const low = 1 - metaboxHeights[type];
  const front = 35;
  const back = front - length;
  const side: Part[] = [
    block("white", [-15.5, low, back + 6], [-13.5, 0, front]),
    block("white", [-13.5, -1.6, back + 6], [-6, 0, front]),
    block("white", [-13.5, low, back + 6], [-4, low + 1.6, front]),
    block("white", [-24, low + 1.6, back + 6], [-15.5, low + 3, front]),
  ];
  const runner: Part[] = [
    block("zinc", [-1.5, low + 2, back], [0, low + 34, front - 4]),
    block("zinc", [-12, low + 2, back], [-1.5, low + 3.6, front - 4]),
    block("zinc", [-11, low + 30, back], [-1.5, low + 31.5, front - 4]),
    rod("zinc", 9, 5, "x", [-7, low + 15, back + 24], 14),
  ];
  return [...named(side, "stranica"), ...named(runner, "vodilica")];
}

/** Bracket between a METABOX side and its front, with the same origin. */
export function metaboxBracket(): Part[] {
  return named(
    [block("zinc", [-13, -34, 8], [-5, -6, 36]), block("zinc", [-26, -36, 34], [-4, -4, 36.5])],
    "prihvat fronte",
  );
}

const antaroSide = 83;

/** Drawer side of an Antaro drawer with its front at +z; `right` has the carcass at −x. */
export function antaroDrawerSide(length: number, right: boolean): Part[] {
  const depth = length - 12;
  const parts: Part[] = [
    profile(
      "zinc",
      [
        [-6.5, -antaroSide / 2],
        [6.5, -antaroSide / 2],
        [6.5, antaroSide / 2 - 4],
        [3.5, antaroSide / 2],
        [-3.5, antaroSide / 2],
        [-6.5, antaroSide / 2 - 4],
      ],
      depth,
      "z",
      [0, 0, 0],
    ),
    block("zinc", [-11, -antaroSide / 2, -depth / 2], [-6.5, -antaroSide / 2 + 3, depth / 2]),
  ];
  return right ? mirrored(parts) : parts;
}

/** Cabinet profile under it: an angle on the carcass side with the running rail. */
export function antaroRunner(length: number, right: boolean): Part[] {
  const depth = length - 14;
  const parts: Part[] = [
    block("zinc", [15.2, -18, -depth / 2], [17, 18, depth / 2]),
    block("zinc", [-9, -18, -depth / 2], [15.2, -16.4, depth / 2]),
    block("zinc", [-9, -16.4, -depth / 2], [-7.6, -6, depth / 2]),
    block("darkSteel", [-5, -14, -depth / 2 + 8], [9, -3, depth / 2 - 4]),
  ];
  return right ? mirrored(parts) : parts;
}

export function antaroFrontFixing(): Part[] {
  return [
    box("zinc", [12, 58, 26], [0, 0, -1]),
    box("zinc", [22, 58, 2], [0, 0, 13]),
    rod("darkSteel", 4, 3, "z", [0, 18, 15], 12),
    rod("darkSteel", 4, 3, "z", [0, -18, 15], 12),
  ];
}

export function antaroBackFixing(height: number): Part[] {
  return [box("zinc", [2, height, 24], [0, 0, 0]), box("zinc", [16, height, 2], [8, 0, -11])];
}

/** Gallery rail above a high drawer's sides. */
export function antaroGallery(length: number): Part[] {
  return [
    box("zinc", [8, 14, length], [0, 0, 0]),
    box("darkGrey", [13, 22, 16], [0, 0, length / 2 - 4]),
    box("darkGrey", [13, 22, 16], [0, 0, 4 - length / 2]),
  ];
}

/** Wire basket with an open top, its rim at the top, standing on y = 0. */
export function wireBasket(width: number, height: number, depth: number, pitch = 45): Part[] {
  const x = width / 2 - 4;
  const z = depth / 2 - 4;
  const top = height - 4;
  const floor = 4;
  const parts: Part[] = [];
  for (const y of [top, floor + (top - floor) * 0.45, floor])
    parts.push(
      ...wire("chrome", y === top ? 4 : 2, [
        [-x, y, -z],
        [x, y, -z],
        [x, y, z],
        [-x, y, z],
        [-x, y, -z],
      ]),
    );
  const across = Math.max(2, Math.round((2 * x) / pitch));
  for (let index = 0; index <= across; index++) {
    const place = -x + (2 * x * index) / across;
    parts.push(
      ...wire(
        "chrome",
        1.6,
        [
          [place, top, -z],
          [place, floor, -z],
          [place, floor, z],
          [place, top, z],
        ],
        4,
      ),
    );
  }
  const along = Math.max(2, Math.round((2 * z) / (2 * pitch)));
  for (let index = 1; index < along; index++) {
    const place = -z + (2 * z * index) / along;
    parts.push(
      ...wire(
        "chrome",
        1.6,
        [
          [-x, top, place],
          [-x, floor, place],
          [x, floor, place],
          [x, top, place],
        ],
        4,
      ),
    );
  }
  return parts;
}

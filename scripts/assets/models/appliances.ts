/*
 * Builds models of appliances, hoods, a short kitchen and a blind out of simple solids. Each
 * exported function takes the outer size first, derives a few planes from it, such as the front
 * face and half the width, and returns a flat list of parts with named finishes. x and z are
 * measured from the middle and y from the floor, so −depth / 2 is the foremost plane. Many
 * thicknesses, joints and grips are fixed lengths while the faces stretch, so a size has to leave
 * room for them. Small helpers make the rails, dials and rings that several models share.
 */
import {
  block,
  box,
  cone,
  type FinishName,
  loft,
  type Outline,
  type Part,
  profile,
  rod,
  wire,
} from "./shapes";

type Size = readonly [width: number, height: number, depth: number];

// All fronts look towards −z, all models stand on y = 0.

function rail(width: number, y: number, z: number): Part[] {
  // The middle of the bar lies 34 in front of the face z and its radius is 7, so a rail needs 41
  // of free depth. Oven and cooker set their front back by exactly that much. The two posts fill
  // the 34 between bar and face.
  return [
    rod("steel", 7, width, "x", [0, y, z - 34], 12),
    box("steel", [9, 9, 34], [-width / 2 + 30, y, z - 17]),
    box("steel", [9, 9, 34], [width / 2 - 30, y, z - 17]),
  ];
}

function knobs(finish: FinishName, count: number, span: number, y: number, z: number): Part[] {
  return Array.from({ length: count }, (_, index) => {
    // Spreads the dials evenly with the outer ones at the ends of the span: three over 450 stand
    // at −225, 0 and 225. A lone dial goes to the middle, as the formula would divide by zero. A
    // count of zero gives an empty list.
    const x = count === 1 ? 0 : -span / 2 + (span * index) / (count - 1);
    return rod(finish, 17, 18, "z", [x, y, z - 9], 18);
  });
}

/** Built-in oven: glass door under a control panel. `steel` ones carry a metal panel. */
export function oven(
  [width, height, depth]: Size,
  look: { steel?: boolean; dials?: number },
): Part[] {
  // Grip and dials stand out in front, so the body begins behind them.
  const front = -depth / 2 + 41;
  // A fifth of the height up to a limit: 450 gives 90, while 595 would give 119 and is held at
  // 105.
  const panel = Math.min(105, height * 0.2);
  const x = width / 2;
  // Only a missing value becomes two; an explicit 0 leaves the oven without dials.
  const dials = look.dials ?? 2;
  // The body starts where the 22 deep panel and door end and is 16 narrower on each side, so they
  // cover it from the front. Window and display stand 1 proud of the glass, since two faces in one
  // plane would flicker. From three dials on the display is dropped: the middle one of three
  // stands at x = 0, in its place.
  return [
    block("darkSteel", [-x + 16, 8, front + 22], [x - 16, height - 8, depth / 2]),
    block(
      look.steel ? "steel" : "blackGlass",
      [-x, height - panel, front],
      [x, height, front + 22],
    ),
    block("blackGlass", [-x, 0, front], [x, height - panel - 4, front + 22]),
    block("darkWindow", [-x + 62, 62, front - 1], [x - 62, height - panel - 92, front]),
    ...rail(width - 70, height - panel - 42, front),
    ...(dials < 3
      ? [
          block(
            "display",
            [-58, height - panel / 2 - 14, front - 1],
            [58, height - panel / 2 + 14, front],
          ),
        ]
      : []),
    ...knobs(look.steel ? "darkGrey" : "steel", dials, width - 150, height - panel / 2, front),
  ];
}

/**
 * The face lies 22 behind the foremost plane because the upright grip is 22 deep and uses up that
 * room. The dial needs 16 of it.
 */
export function microwave([width, height, depth]: Size): Part[] {
  const front = -depth / 2 + 22;
  const x = width / 2;
  // Glass ends at x − 105 and the control column begins at x − 102, which leaves a joint of 3.
  // With a width of 500 that is 145 and 148. The casing starts at 6, the height of the two rubber
  // feet.
  return [
    block("steel", [-x, 6, front + 14], [x, height, depth / 2]),
    block("blackGlass", [-x, 6, front], [x - 105, height, front + 14]),
    block("darkWindow", [-x + 34, 44, front - 1], [x - 140, height - 38, front]),
    block("steel", [x - 102, 6, front], [x, height, front + 14]),
    block("display", [x - 86, height - 58, front - 1], [x - 16, height - 28, front]),
    rod("darkGrey", 20, 16, "z", [x - 51, height * 0.5, front - 8], 18),
    box("darkGrey", [68, 22, 3], [x - 51, 42, front - 1.5]),
    box("steel", [12, height - 70, 22], [x - 120, height / 2 + 3, front - 11]),
    ...[-1, 1].map((side) => box("rubber", [30, 6, depth - 60], [side * (x - 40), 3, 10])),
  ];
}

/** Fridge for building in; `doors` are the shares of the height, from the bottom. */
export function fridge([width, height, depth]: Size, doors: readonly number[]): Part[] {
  const front = -depth / 2;
  const x = width / 2;
  // The doors are 40 thick and the casing begins 46 behind their face. The dark slab fills the 6
  // between them and is 8 narrower on each side, so the seam looks like a shadow.
  const parts: Part[] = [
    block("offWhite", [-x + 2, 0, front + 46], [x - 2, height, depth / 2]),
    block("shadowGap", [-x + 8, 40, front + 40], [x - 8, height - 4, front + 46]),
    box("darkGrey", [width - 60, 34, 4], [0, 20, front + 44]),
  ];
  let low = 42;
  // Leaves 42 for the plinth and 4 at the top. The shares should add up to 1, or the doors stop
  // short of the top or run past it.
  const usable = height - 46;
  for (const share of doors) {
    // Each door gives up 4 of its share for the joint above it. At a height of 1780 usable is
    // 1734: a share of 0.4 fills 42 to 731.6, the next door starts at 735.6 and with 0.6 ends at
    // 1772.
    const high = low + usable * share - 4;
    parts.push(
      block("white", [-x, low, front], [x, high, front + 40]),
      box("grey", [10, Math.min(180, (high - low) * 0.45), 4], [x - 26, (low + high) / 2, front]),
    );
    low = high + 4;
  }
  return parts;
}

/** Free-standing fridge with a visible grip. */
export function freeFridge(size: Size): Part[] {
  const [width, height, depth] = size;
  // The plain fridge is made 30 shallower and pushed back by 15, which keeps its back at depth / 2
  // and frees 30 in front for the grip. With a depth of 600 it reaches from −270 to 300.
  // Translating changes the geometry in place, which is fine here because the parts were made just
  // for this call.
  return [
    ...fridge([width, height, depth - 30], [1]).map((part) => ({
      ...part,
      geometry: part.geometry.translate(0, 0, 15),
    })),
    box("steel", [14, height * 0.4, 30], [width / 2 - 40, height * 0.62, -depth / 2 + 15]),
  ];
}

/**
 * The centre is measured from the middle of the hob, with negative z towards the front.
 */
type Zone = readonly [x: number, z: number, radius: number];

/** Glass hob: the zones are rings on the glass. */
export function glassHob([width, height, depth]: Size, zones: readonly Zone[]): Part[] {
  // The tray under the glass is 20 smaller on each side, so the glass overhangs it like a rim.
  const parts: Part[] = [
    block(
      "darkSteel",
      [-width / 2 + 20, 0, -depth / 2 + 20],
      [width / 2 - 20, height - 7, depth / 2 - 20],
    ),
    block("blackGlass", [-width / 2, height - 7, -depth / 2], [width / 2, height - 1, depth / 2]),
    box("display", [Math.min(150, width * 0.4), 0.8, 16], [0, height - 0.6, -depth / 2 + 28]),
  ];
  // Rings 0.8 thick around height − 0.6 rest on the glass, whose top is height − 1, and stay 0.2
  // below the full height.
  for (const [x, z, radius] of zones) parts.push(ring(radius, 3, height - 0.6, x, z, 0.8));
  return parts;
}

function circle(radius: number, steps = 28): Outline {
  // The first point is not repeated at the end: with 28 steps the last one stands at 27/28 of the
  // turn.
  return Array.from({ length: steps }, (_, step) => {
    const angle = (2 * Math.PI * step) / steps;
    return [radius * Math.cos(angle), radius * Math.sin(angle)] as const;
  });
}

/**
 * The radius is the outer edge and the width is taken inwards: 90 with a width of 3 leaves a hole
 * of 87. The width must stay below the radius.
 */
function ring(
  radius: number,
  width: number,
  y: number,
  x: number,
  z: number,
  thickness: number,
): Part {
  return profile("heatZone", circle(radius), thickness, "y", [x, y, z], [circle(radius - width)]);
}

/** Hob with round cast plates. */
export function plateHob([width, height, depth]: Size, plates: readonly Zone[]): Part[] {
  // The plates are 8 thick and stand on the steel sheet at height − 8, so their tops are level
  // with the full height.
  return [
    block(
      "steel",
      [-width / 2 + 15, 0, -depth / 2 + 15],
      [width / 2 - 15, height - 14, depth / 2 - 15],
    ),
    block("steel", [-width / 2, height - 14, -depth / 2], [width / 2, height - 8, depth / 2]),
    ...plates.map(([x, z, radius]) => rod("castIron", radius, 8, "y", [x, height - 4, z], 28)),
  ];
}

/** Gas hob: burners under cast grates, dials along the front. */
export function gasHob(
  [width, height, depth]: Size,
  burners: readonly Zone[],
  dials = burners.length,
): Part[] {
  // The 38 above the sheet hold burners and grates. Grate legs rise 34 from the sheet, and the
  // bars fill the topmost 7, so legs and bars overlap by 3 and no gap shows.
  const plate = height - 38;
  // The limit of 2 keeps the tray from vanishing in a low hob: a height of 45 puts the sheet at 2
  // to 7, a height of 60 at 14 to 22.
  const parts: Part[] = [
    block(
      "darkSteel",
      [-width / 2 + 20, 0, -depth / 2 + 20],
      [width / 2 - 20, Math.max(2, plate - 8), depth / 2 - 20],
    ),
    block("steel", [-width / 2, Math.max(2, plate - 8), -depth / 2], [width / 2, plate, depth / 2]),
  ];
  for (const [x, z, radius] of burners) {
    // Half the length of a grate bar. A burner of radius 50 gets bars 184 long with legs 88 from
    // its middle, just inside their ends.
    const reach = radius + 42;
    parts.push(
      cone("darkSteel", radius, radius * 0.85, 10, [x, plate + 5, z], 20),
      rod("castIron", radius * 0.8, 6, "y", [x, plate + 13, z], 20),
    );
    // One pass lays the bar along x, the other along z. The zero in each pair picks the thin side
    // of the bar and keeps the legs on its line.
    for (const [dx, dz] of [
      [1, 0],
      [0, 1],
    ] as const)
      parts.push(
        box("castIron", [dx ? 2 * reach : 7, 7, dz ? 2 * reach : 7], [x, height - 3.5, z]),
        ...[-1, 1].map((side) =>
          box(
            "castIron",
            [7, 34, 7],
            [x + side * dx * (reach - 4), plate + 17, z + side * dz * (reach - 4)],
          ),
        ),
      );
  }
  for (let index = 0; index < dials; index++) {
    // Centres the row and spaces it by 62, or closer where the width is short. Four dials on a
    // width of 600 stand at −93, −31, 31 and 93; five on 300 are 44 apart.
    const x = (index - (dials - 1) / 2) * Math.min(62, (width - 80) / Math.max(1, dials));
    parts.push(rod("darkGrey", 15, 18, "y", [x, plate + 9, -depth / 2 + 32], 16));
  }
  return parts;
}

/** Chimney hood: a canopy with the flue above it. */
export function chimneyHood(
  [width, height, depth]: Size,
  look: { canopy: "pyramid" | "flat" | "curved" | "slanted"; glass?: boolean },
): Part[] {
  const x = width / 2;
  const back = depth / 2;
  // Half the width up to a limit: 500 gives 250, 600 is held at 290.
  const flue = Math.min(290, width * 0.5);
  const flueDepth = Math.min(270, depth * 0.55);
  const rim = look.canopy === "flat" ? 60 : 48;
  // The height of the sloping part between rim and flue. A pyramid on a hood 700 high rises 196,
  // so the flue starts at 244. Flat and slanted canopies have none; the slanted body then covers
  // the foot of the flue.
  const rise =
    look.canopy === "pyramid" ? Math.min(230, height * 0.28) : look.canopy === "curved" ? 90 : 0;
  const parts: Part[] = [
    block("steel", [-flue / 2, rim + rise, back - flueDepth], [flue / 2, height, back]),
    block("darkSteel", [-x + 30, 0, -back + 30], [x - 30, 2, back - 30]),
  ];
  if (look.canopy === "slanted") {
    // The pairs are z and y here, because the outline is drawn out along x. The slope runs from 90
    // at the front up to 42 percent of the height, 120 before the wall.
    const side: Outline = [
      [back, 2],
      [back, height * 0.42],
      [back - 120, height * 0.42],
      [-back, 90],
      [-back, 2],
    ];
    parts.push(
      profile("steel", side, width, "x", [0, 0, 0]),
      box("blackGlass", [width - 6, 40, 2], [0, 48, -back]),
    );
  } else {
    // The rim starts at 2 so that the dark filter plate under it, 2 thick, closes the hood at the
    // bottom.
    parts.push(block("steel", [-x, 2, -back], [x, rim, back]));
    if (look.canopy === "pyramid")
      parts.push(
        loft(
          "steel",
          wallPlan(width, depth, back),
          wallPlan(flue, flueDepth, back),
          rim,
          rim + rise,
        ),
      );
    if (look.canopy === "curved") {
      // Again z and y. The top edge matches the depth of the flue and the level where it starts,
      // so the curve runs into it without a step.
      const arch: Outline = [
        [back, rim],
        [back, rim + rise],
        [back - flueDepth, rim + rise],
        [-back + depth * 0.25, rim + rise * 0.55],
        [-back + 30, rim],
      ];
      parts.push(profile("steel", arch, width * 0.82, "x", [0, 0, 0]));
    }
    // Three buttons 34 apart at half the rim height. They are centred on the front face, so half
    // of their length of 4 stands out.
    for (let index = -1; index <= 1; index++)
      parts.push(rod("darkGrey", 8, 4, "z", [index * 34, rim / 2, -back], 14));
  }
  // A sheet 6 thick lying on the rim, from the front edge to the front of the flue.
  if (look.glass) parts.push(block("darkWindow", [-x, rim, -back], [x, rim + 6, back - flueDepth]));
  return parts;
}

/** Rectangle that touches the wall behind. */
function wallPlan(width: number, depth: number, back: number): Outline {
  // The back edge stays at back whatever the depth, so two plans of different size share the wall
  // plane and a canopy between them slopes at the front and sides alone. The corner order must
  // stay the same for both.
  return [
    [-width / 2, back],
    [-width / 2, back - depth],
    [width / 2, back - depth],
    [width / 2, back],
  ];
}

/** Hood under a wall unit: a flat body with a front that pulls out. */
export function builtInHood([width, height, depth]: Size): Part[] {
  const x = width / 2;
  const z = depth / 2;
  // The upper body begins 150 behind the front edge, which leaves the flat part, 34 high, standing
  // out below it. The strip at the very front is 44 high and so covers the edge of that flat part.
  return [
    block("steel", [-x + 6, 34, -z + 150], [x - 6, height, z]),
    block("steel", [-x, 0, -z + 20], [x, 34, z]),
    block("steel", [-x, 0, -z], [x, 44, -z + 20]),
    block("darkSteel", [-x + 40, 0, -z + 50], [x - 40, 1, z - 50]),
    box("darkGrey", [90, 10, 1], [x - 90, 24, -z]),
  ];
}

/** Hood across a room corner: the canopy narrows towards its flue. */
export function cornerHood([width, height, depth]: Size): Part[] {
  const back = depth / 2;
  // Shrinks the six corners towards the middle of the back edge, so every share still touches the
  // wall. For 900 by 600, share 1 is ±450 wide at the back and ±180 at the front; share 0.42 gives
  // ±189 and ±75.6.
  const plan = (share: number): Outline => [
    [(-width / 2) * share, back],
    [(-width / 2) * share, back - depth * 0.2 * share],
    [-width * 0.2 * share, back - depth * share],
    [width * 0.2 * share, back - depth * share],
    [(width / 2) * share, back - depth * 0.2 * share],
    [(width / 2) * share, back],
  ];
  const rim = 64;
  const top = rim + Math.min(240, height * 0.28);
  // The canopy starts at 0.98, a little inside the rim, and ends at 0.42, the same plan the flue
  // is made of. Change the two 0.42 together, or a step appears at the joint.
  return [
    profile("steel", plan(1), rim, "y", [0, rim / 2, 0]),
    loft("steel", plan(0.98), plan(0.42), rim, top),
    profile("steel", plan(0.42), height - top, "y", [0, (height + top) / 2, 0]),
    box("darkGrey", [width * 0.16, 14, 2], [0, rim / 2, -back]),
  ];
}

/** Dishwasher for building in: bare front under a control strip. */
export function dishwasher([width, height, depth]: Size, look: { hidden?: boolean } = {}): Part[] {
  const front = -depth / 2;
  const x = width / 2;
  const strip = 118;
  // Door and strip lie 8 behind the foremost plane. The buttons use all of that room and the grip
  // half of it. The door ends 3 below the strip as a joint, and the plinth is set back behind
  // both.
  return [
    block("grey", [-x + 3, 100, front + 45], [x - 3, height, depth / 2]),
    block("darkGrey", [-x + 20, 0, front + 70], [x - 20, 100, depth / 2 - 20]),
    block(
      look.hidden ? "steel" : "white",
      [-x, 104, front + 8],
      [x, height - strip - 3, front + 45],
    ),
    block(
      look.hidden ? "darkGrey" : "steel",
      [-x, height - strip, front + 8],
      [x, height - 2, front + 45],
    ),
    box("darkGrey", [width * 0.34, 26, 4], [0, height - 42, front + 6]),
    block("display", [x - 130, height - 84, front + 7], [x - 50, height - 62, front + 8]),
    ...Array.from({ length: 4 }, (_, index) =>
      rod("darkGrey", 7, 8, "z", [-x + 50 + index * 26, height - 73, front + 4], 12),
    ),
  ];
}

/**
 * The face is 42 back because the porthole ring stands out by 26 and its handle reaches 40.
 */
export function washingMachine([width, height, depth]: Size): Part[] {
  const front = -depth / 2 + 42;
  const x = width / 2;
  const middle = height * 0.45;
  // The ring is open to a radius of 138 and the glass behind it has 139, so no slit shows between
  // them. The glass ends 10 behind the front of the ring and looks sunk in.
  const port = profile(
    "steel",
    circle(178, 32),
    26,
    "z",
    [0, middle, front - 13],
    [circle(138, 32)],
  );
  // Layers on the control strip stand out by 2, 3 and 4, so no two share a plane. The feet are
  // centred on 22 in z because the body, starting 42 late, has its middle at 21.
  return [
    block("white", [-x, 14, front], [x, height, depth / 2]),
    rod("darkWindow", 139, 14, "z", [0, middle, front - 9], 32),
    port,
    box("darkGrey", [14, 62, 14], [152, middle, front - 33]),
    block("offWhite", [-x + 8, height - 120, front - 2], [x - 8, height - 12, front]),
    block("grey", [-x + 22, height - 104, front - 4], [-x + 200, height - 30, front - 2]),
    rod("steel", 27, 26, "z", [30, height - 66, front - 14], 22),
    block("display", [x - 170, height - 86, front - 3], [x - 60, height - 48, front - 2]),
    box("grey", [width - 60, 60, 2], [0, 60, front - 1]),
    ...[-1, 1].flatMap((sx) =>
      [-1, 1].map((sz) =>
        rod("rubber", 20, 14, "y", [sx * (x - 50), 7, 22 + sz * (depth / 2 - 70)], 12),
      ),
    ),
  ];
}

/** Free-standing cooker: oven below, hob on top. */
export function cooker(
  [width, height, depth]: Size,
  look: { hob: "gas" | "plates" | "glass"; steel?: boolean; lid?: boolean },
): Part[] {
  const body = look.steel ? "steel" : "white";
  const front = -depth / 2 + 41;
  const x = width / 2;
  // The level of the hob surface; what is taken off is the height of the things standing on it. A
  // gas cooker 850 high has its surface at 812, and its grates end at 850.
  const top = height - (look.hob === "gas" ? 38 : look.hob === "plates" ? 8 : 7);
  const panel = 110;
  const drawer = 150;
  // The body starts 41 behind the foremost plane, so its middle is at 20.5 and not at 0. The hob
  // zones are laid out around it.
  const middle = (front + depth / 2) / 2;
  const reach = Math.min(140, width * 0.235);
  // A narrow cooker gets smaller zones, closer together. A width of 500 gives a reach of 117.5 and
  // a limit of 72.85, so the zones of 90 shrink and those of 72 stay.
  const spots = (
    [
      [-reach, middle - 115, 72],
      [reach, middle - 115, 90],
      [-reach, middle + 115, 90],
      [reach, middle + 115, 72],
    ] as const
  ).map(([sx, sz, radius]) => [sx, sz, Math.min(radius, reach * 0.62)] as const);
  // From the bottom up: plinth, drawer, glass door, control panel and hob sheet. Joints of 4
  // separate the door from the drawer, 184 to 188, and from the panel above it.
  const parts: Part[] = [
    block(body, [-x, 30, front + 24], [x, top - 8, depth / 2]),
    block("darkGrey", [-x + 20, 0, front + 60], [x - 20, 30, depth / 2 - 30]),
    block(body, [-x, top - 8 - panel, front], [x, top - 8, front + 24]),
    block(body, [-x, 34, front], [x, 34 + drawer, front + 24]),
    block("blackGlass", [-x, 38 + drawer, front], [x, top - 12 - panel, front + 24]),
    block("darkWindow", [-x + 70, 90 + drawer, front - 1], [x - 70, top - 110 - panel, front]),
    ...rail(width - 80, top - 50 - panel, front),
    ...knobs(look.steel ? "darkGrey" : "steel", 5, width - 150, top - 8 - panel / 2, front),
    block(look.hob === "glass" ? "blackGlass" : body, [-x, top - 8, front], [x, top, depth / 2]),
  ];
  // Whatever stands on the surface is measured from top, while the gas grate bars hang from
  // height. The legs, 34 high, meet those bars only as long as top leaves 38 for gas.
  for (const [sx, sz, radius] of spots)
    if (look.hob === "plates") parts.push(rod("castIron", radius, 8, "y", [sx, top + 4, sz], 26));
    else if (look.hob === "glass") parts.push(ring(radius, 3, top + 0.5, sx, sz, 1));
    else
      parts.push(
        rod("castIron", radius * 0.5, 14, "y", [sx, top + 7, sz], 18),
        box("castIron", [2 * radius + 20, 7, 7], [sx, height - 3.5, sz]),
        box("castIron", [7, 7, 2 * radius + 20], [sx, height - 3.5, sz]),
        ...[-1, 1].flatMap((side) => [
          box("castIron", [7, 34, 7], [sx + side * (radius + 6), top + 17, sz]),
          box("castIron", [7, 34, 7], [sx, top + 17, sz + side * (radius + 6)]),
        ]),
      );
  if (look.hob === "glass") parts.push(box("display", [80, 1, 10], [0, height - 3, front + 30]));
  return parts;
}

/** Table cooker: a small oven with two plates. */
export function tableCooker([width, height, depth]: Size): Part[] {
  // The dials are 22 long and the grip is 18 deep, so both stay within the 24 kept free here.
  const front = -depth / 2 + 24;
  const x = width / 2;
  // The door ends at x − 130 and the control column starts at x − 126. The grip is shifted by −63
  // to sit in the middle of the door, not of the cooker. The plates stand on the body at height −
  // 10 and end at the full height.
  return [
    block("white", [-x, 14, front + 12], [x, height - 10, depth / 2]),
    block("blackGlass", [-x + 6, 20, front], [x - 130, height - 20, front + 12]),
    block("darkWindow", [-x + 40, 60, front - 1], [x - 165, height - 70, front]),
    block("white", [x - 126, 14, front], [x, height - 14, front + 12]),
    ...[0.28, 0.52, 0.76].map((share) =>
      rod("steel", 18, 22, "z", [x - 63, height * share, front - 11], 18),
    ),
    box("steel", [width - 220, 12, 18], [-63, height - 42, front - 9]),
    rod("castIron", 92, 10, "y", [-x + 150, height - 5, 14], 26),
    rod("castIron", 74, 10, "y", [x - 150, height - 5, 14], 26),
    ...[-1, 1].map((side) => box("rubber", [40, 14, depth - 120], [side * (x - 50), 7, 16])),
  ];
}

/** Short worktop with sink, tap and two plates. */
export function miniKitchen([width, height, depth]: Size): Part[] {
  const x = width / 2;
  const z = depth / 2;
  const top = 34;
  // The sink keeps its size and its distance from the left end, and the plates keep theirs from
  // the right. The larger plate begins at x − 390, so below a width of 790 it would reach into the
  // sink.
  const basin: Outline = [
    [-x + 60, -z + 70],
    [-x + 400, -z + 70],
    [-x + 400, z - 90],
    [-x + 60, z - 90],
  ];
  const plan: Outline = [
    [-x, -z],
    [x, -z],
    [x, z],
    [-x, z],
  ];
  // The sink is a hole through the whole worktop, closed at the bottom by a sheet 3 thick. The tap
  // stands behind it at −x + 230, the middle of the sink, and its spout reaches forward over the
  // hole.
  return [
    profile("steel", plan, top, "y", [0, top / 2, 0], [basin]),
    block("darkSteel", [-x + 60, 0, -z + 70], [-x + 400, 3, z - 90]),
    rod("castIron", 90, 9, "y", [x - 300, top + 4.5, 20], 26),
    rod("castIron", 72, 9, "y", [x - 110, top + 4.5, 20], 26),
    rod(
      "chrome",
      11,
      height - top - 12,
      "y",
      [-x + 230, top + (height - top - 12) / 2, z - 45],
      14,
    ),
    box("chrome", [20, 14, 190], [-x + 230, height - 7, z - 130]),
    rod("chrome", 18, 30, "y", [-x + 285, top + 15, z - 45], 14),
  ];
}

/** Slatted blind under its head rail. */
export function blind([width, height, depth]: Size): Part[] {
  const parts: Part[] = [
    box("offWhite", [width, 60, depth], [0, height - 30, 0]),
    box("offWhite", [width - 20, 18, 30], [0, 9, 0]),
  ];
  const slats = 34;
  for (let index = 0; index < slats; index++) {
    const slat = box("slat", [width - 20, 1.6, 34], [0, 0, 0]);
    // Tilts the slat while it is still at the origin and moves it afterwards; the other way round
    // it would swing about the floor line. For a height of 1400 the 34 slats run from 34 to 1324,
    // about 39 apart, and end 16 below the head rail.
    slat.geometry.rotateX(-0.75).translate(0, 34 + ((height - 110) * index) / (slats - 1), 0);
    parts.push(slat);
  }
  // The cords run from inside the bottom rail to the underside of the head rail. Tilted slats
  // reach about 13 from the middle, so cords at −16 pass in front of them.
  for (const share of [-0.38, 0, 0.38])
    parts.push(
      ...wire(
        "grey",
        1.5,
        [
          [width * share, 9, -16],
          [width * share, height - 60, -16],
        ],
        4,
      ),
    );
  return parts;
}

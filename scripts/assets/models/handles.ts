import { box, type Outline, type Part, profile, rod, roundedOutline, turnedBody } from "./shapes";

// Every handle lies on its front at z = 0 and stands out towards −z.

export function knob(): Part[] {
  const outline: Outline = [
    [0, -10],
    [8, -9.8],
    [9, -8.5],
    [8, -7],
    [4.5, -5],
    [5, -2],
    [6.5, 0],
    [0, 0],
  ];
  return [turnedBody("chrome", outline, "z", [0, 0, 0], 24)];
}

/**
 * Rail for holes 96 mm apart. The page moves everything beyond ±42 outwards, so posts and ends
 * keep their shape at other spacings.
 */
export function rail(): Part[] {
  return [
    rod("chrome", 6, 112, "x", [0, 0, -29], 16),
    rod("chrome", 5, 24, "z", [-48, 0, -12], 12),
    rod("chrome", 5, 24, "z", [48, 0, -12], 12),
  ];
}

/** Bar handles are drawn for holes 192 mm apart, the middle of the range they are stretched to. */
const barLength = 192 + 16;

/** Bow: one flat strip bent towards both screws. */
export function bowHandle(): Part[] {
  const half = barLength / 2;
  const outline: Outline = [
    [-half, 0],
    [-half + 2, -18],
    [-half + 12, -29],
    [-half + 26, -33],
    [half - 26, -33],
    [half - 12, -29],
    [half - 2, -18],
    [half, 0],
    [half - 14, 0],
    [half - 15, -16],
    [half - 20, -23],
    [half - 30, -26],
    [-half + 30, -26],
    [-half + 20, -23],
    [-half + 15, -16],
    [-half + 14, 0],
  ];
  return [profile("chrome", outline, 12, "y", [0, 0, 0])];
}

/** Flat bar on two square posts. */
export function barHandle(): Part[] {
  return [
    box("chrome", [barLength, 12, 7], [0, 0, -28.5]),
    box("chrome", [9, 9, 25], [-96, 0, -12.5]),
    box("chrome", [9, 9, 25], [96, 0, -12.5]),
  ];
}

/** Profile on the front's edge; alike upwards and downwards, since it serves all four edges. */
export function edgeProfile(): Part[] {
  const outline: Outline = [
    [0, -1.5],
    [-17, -1.5],
    [-17, -9],
    [-20, -9],
    [-20, 9],
    [-17, 9],
    [-17, 1.5],
    [0, 1.5],
  ];
  return [profile("chrome", outline, 212, "x", [0, 0, 0])];
}

/**
 * Bowl for a cut-out in the front. Only the rim reaches the model's outline and it ends at z = 0:
 * from there the page reads how deep the handle sits. The closed back hides the hole behind.
 */
function bowl(outer: Outline, body: Outline, opening: Outline): Part[] {
  return [
    profile("chrome", outer, 1.6, "z", [0, 0, -0.8], [opening]),
    profile("chrome", body, 12, "z", [0, 0, 6], [opening]),
    profile("chrome", body, 5, "z", [0, 0, 14.5]),
  ];
}

export function squareRecess(): Part[] {
  return bowl(
    roundedOutline(134, 34, 2, 2),
    roundedOutline(133, 33, 2, 2),
    roundedOutline(124, 24, 2, 2),
  );
}

export function roundRecess(): Part[] {
  return bowl(
    roundedOutline(80, 80, 39.999, 8),
    roundedOutline(79, 79, 39.499, 8),
    roundedOutline(68, 68, 33.999, 8),
  );
}

export function ovalRecess(): Part[] {
  return bowl(
    roundedOutline(80, 36, 17.999, 7),
    roundedOutline(79, 35, 17.499, 7),
    roundedOutline(70, 26, 12.999, 7),
  );
}

/*
 * Builds a double window and a room door as flat lists of parts, with x across the width, y up
 * from the bottom edge and z through the wall. The fixed frame comes first, then loops over −1 and
 * 1 add what occurs twice. Strips set lower than the leaf beside them read as joints.
 */
import { block, box, type Part, rod } from "./shapes";

/** Two casements over a sill. Both sides are alike: the room can lie on either side of the wall. */
export function windowModel(): Part[] {
  const parts: Part[] = [
    // sill and head stand out on both sides
    block("white", [-600, 0, -17.5], [600, 34, 17.5]),
    block("white", [-575, 1172, -14], [575, 1200, 14]),
    block("white", [-565, 34, -11], [-515, 1172, 11]),
    block("white", [515, 34, -11], [565, 1172, 11]),
    block("white", [-515, 34, -11], [515, 74, 11]),
    block("white", [-515, 1132, -11], [515, 1172, 11]),
  ];
  for (const side of [-1, 1]) {
    const [low, high] = side < 0 ? [-515, 0] : [0, 515];
    // The strips stop at z ±9 and the casement bars at ±13, so a groove 3 wide shows. Where the
    // casements meet at x = 0, two strips make a joint 6 wide.
    const gap = 3;
    parts.push(
      block("shadowGap", [low, 74, -9], [low + gap, 1132, 9]),
      block("shadowGap", [high - gap, 74, -9], [high, 1132, 9]),
      block("offWhite", [low + gap, 77, -13], [low + 58, 1129, 13]),
      block("offWhite", [high - 58, 77, -13], [high - gap, 1129, 13]),
      block("offWhite", [low + 58, 77, -13], [high - 58, 135, 13]),
      block("offWhite", [low + 58, 1071, -13], [high - 58, 1129, 13]),
      block("paneGlass", [low + 58, 135, -5], [high - 58, 1071, 5]),
    );
  }
  for (const face of [-1, 1])
    parts.push(
      box("steel", [14, 50, 2], [30, 600, face * 14]),
      box("steel", [12, 110, 3], [30, 560, face * 16]),
    );
  return parts;
}

export function roomDoorModel(): Part[] {
  const parts: Part[] = [
    block("white", [-450, 0, -40], [-385, 2100, 40]),
    block("white", [385, 0, -40], [450, 2100, 40]),
    block("white", [-385, 2035, -40], [385, 2100, 40]),
    block("shadowGap", [-385, 0, -24], [-381, 2035, 24]),
    block("shadowGap", [381, 0, -24], [385, 2035, 24]),
    block("shadowGap", [-381, 2031, -24], [381, 2035, 24]),
    block("doorLeaf", [-381, 6, -28], [381, 2031, 28]),
  ];
  for (const face of [-1, 1]) {
    // A strip 1 deep and centred at 28.1 reaches 28.6, clear of the leaf's face at 28; level faces
    // would flicker.
    for (const height of [520, 1015, 1510])
      parts.push(box("shadowGap", [762, 4, 1], [0, height, face * 28.1]));
    // Rose 28 to 33, neck 29.5 to 38.5, lever 35 to 40: the pieces overlap, and the lever ends
    // level with the frame.
    parts.push(
      rod("steel", 25, 5, "z", [320, 1050, face * 30.5], 20),
      rod("steel", 8, 9, "z", [320, 1050, face * 34], 12),
      box("steel", [130, 17, 5], [264, 1050, face * 37.5]),
      rod("steel", 22, 4, "z", [320, 960, face * 30], 20),
      box("black", [6, 18, 1], [320, 957, face * 32.2]),
    );
  }
  for (const height of [240, 1050, 1860])
    parts.push(rod("steel", 8, 90, "y", [-383, height, -30], 10));
  return parts;
}

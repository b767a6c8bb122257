import { bentTube, block, box, type Part, profile, rod, roundedOutline } from "./shapes";

/** Oval hanging tube between two flanges, along x. */
export function wardrobeRod(): Part[] {
  const flange = roundedOutline(45, 45, 20, 5);
  return [
    profile("chrome", roundedOutline(16, 30, 7.9, 5), 990, "x", [0, 0, 0]),
    profile("chrome", flange, 5, "x", [-497.5, 0, 0]),
    profile("chrome", flange, 5, "x", [497.5, 0, 0]),
  ];
}

/** Pull-down rail: two arms from the sides carry the rod; the rod hangs at the front (−z). */
export function wardrobeLift(): Part[] {
  const parts: Part[] = [
    rod("chrome", 11, 830, "x", [0, 610, 30], 14),
    rod("darkGrey", 9, 220, "x", [0, 300, -190], 12),
    bentTube(
      "chrome",
      5,
      [
        [0, 605, 30],
        [0, 560, -60],
        [0, 430, -170],
        [0, 300, -190],
      ],
      14,
    ),
  ];
  for (const side of [-1, 1]) {
    const x = side * 425;
    const arm = box("steel", [10, 560, 22], [0, 0, 0]);
    arm.geometry.rotateX(0.05).translate(side * 408, 335, 42);
    parts.push(
      block("darkGrey", [x - 25, 0, -40], [x + 25, 130, 200]),
      rod("steel", 26, 16, "x", [side * 410, 66, 60], 18),
      arm,
      box("darkGrey", [22, 60, 40], [side * 408, 610, 30]),
    );
  }
  return parts;
}

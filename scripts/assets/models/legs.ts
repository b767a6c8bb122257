import { block, box, cone, type Part, rod } from "./shapes";

/** Adjustable plastic leg: screwed plate, ribbed tube and turning foot. */
export function cabinetLeg(): Part[] {
  return [
    box("black", [60, 5, 60], [0, 97.5, 0]),
    cone("black", 19, 24, 14, [0, 88, 0]),
    rod("black", 19, 50, "y", [0, 56, 0], 18),
    rod("darkGrey", 15, 20, "y", [0, 22, 0]),
    cone("black", 30, 17, 8, [0, 10, 0], 18),
    rod("rubber", 30, 6, "y", [0, 3, 0], 18),
  ];
}

/** Low leg whose pin stands in the cabinet's bottom, 18 mm above the leg itself. */
export function pinLeg(height: number): Part[] {
  return [
    rod("steel", 5, 18, "y", [0, height + 9, 0], 10),
    box("black", [60, 5, 60], [0, height - 2.5, 0]),
    rod("black", 22, height - 20, "y", [0, height / 2 + 5, 0], 18),
    rod("darkSteel", 12, 8, "y", [0, 12, 0], 12),
    cone("black", 28, 20, 4, [0, 8, 0], 18),
    rod("rubber", 28, 6, "y", [0, 3, 0], 18),
  ];
}

/** Flat levelling foot with its screw. */
export function levellingFoot(): Part[] {
  return [
    rod("steel", 5, 10, "y", [0, 23, 0], 10),
    box("black", [61, 4, 50], [0, 18, 0]),
    rod("darkSteel", 9, 6, "y", [0, 13, 0], 12),
    cone("black", 25, 17, 6, [0, 8, 0], 20),
    rod("rubber", 25, 5, "y", [0, 2.5, 0], 20),
  ];
}

/** Round turned chest leg under a square plate. */
export function roundChestLeg(): Part[] {
  return [
    box("black", [115, 5, 115], [0, 117.5, 0]),
    cone("black", 26, 40, 105, [0, 62.5, 0], 24),
    rod("rubber", 26, 10, "y", [0, 5, 0], 24),
  ];
}

/** Conical leg that leans outwards, to −x and −z. */
export function slantedLeg(height: number): Part[] {
  const lean = 0.16;
  const tube = cone("black", 9, 15, height - 10, [0, 0, 0], 16);
  tube.geometry
    .rotateX(lean)
    .rotateZ(-lean)
    .translate(0, height / 2 + 2, 0);
  const reach = -((height - 10) / 2) * lean;
  return [
    box("black", [81, 4, 80], [0, height - 2, 0]),
    tube,
    rod("rubber", 10, 7, "y", [reach, 3.5, reach], 16),
  ];
}

/** Corner leg of two steel plates. */
export function cornerLeg(): Part[] {
  return [
    box("black", [128, 4, 128], [0, 133, 0]),
    block("black", [-64, 4, -64], [-58, 131, 40]),
    block("black", [-64, 4, -64], [40, 131, -58]),
    block("rubber", [-64, 0, -64], [-50, 4, 40]),
    block("rubber", [-50, 0, -64], [40, 4, -50]),
  ];
}

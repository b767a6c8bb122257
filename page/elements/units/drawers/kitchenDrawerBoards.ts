/** The makers' sizes for the two boards of a kitchen drawer. Model and part list both use them. */
const systems = {
  antaro: { bottom: 75, back: 87, backHeights: { N: 69, M: 84, K: 116, D: 199 } },
  fds: { bottom: 86, back: 97, backHeights: { A: 84, B: 146, D: 210 } },
} as const;

export type DrawerSystem = keyof typeof systems;

/** `width` is the unit's outer width, `length` that of the runner. */
export function drawerBottomSize(
  system: DrawerSystem,
  width: number,
  length: number,
): { w: number; h: number } {
  return { w: width - 36 - systems[system].bottom, h: length - 24 };
}

export function drawerBackSize(
  system: DrawerSystem,
  width: number,
  type: string,
): { w: number; h: number } {
  const heights: Readonly<Record<string, number | undefined>> = systems[system].backHeights;
  const height = heights[type];
  if (height === undefined) throw new Error(`Odabrani sustav nema ladicu tipa „${type}”.`);
  return { w: width - 36 - systems[system].back, h: height };
}

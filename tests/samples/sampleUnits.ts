import type { ElementContext } from "../../page/elements/elementFamily";
import { familyOf } from "../../page/elements/families";
import { planAdvance, planAxes } from "../../page/elements/geometry";
import { sixDecimals } from "../../page/shell/arithmetic";
import type { CabinetItem, ProjectItem, WallItem } from "../../page/shell/project/projectRecord";

/** Units with their sizes alone. A test adds what its cases are about. */
export const baseUnit: CabinetItem = {
  id: "1",
  type: "cabinet",
  x: 0,
  z: 0,
  width: 600,
  height: 720,
  depth: 560,
  legHeight: 100,
};
export const wallUnit: CabinetItem = { ...baseUnit, height: 700, depth: 350, legHeight: 0 };
export const tallUnit: CabinetItem = { ...baseUnit, height: 2100 };

/** A unit with a door, for tests of what runs along several. */
export const placedUnit = (
  x: number,
  z: number,
  rotation: number,
  more: Partial<CabinetItem> = {},
): CabinetItem => ({ ...baseUnit, id: `${x}|${z}`, model: "DOOR", x, z, rotation, ...more });

/** A project of these items alone. */
export const contextOf = (...items: readonly ProjectItem[]): ElementContext => ({
  project: { name: "Kuhinja", selected: null, items: [...items] },
  optimizerTrim: 10,
  familyOf,
  isGrainLocked: () => false,
});

/** A unit that begins `from` millimetres along the back wall, and faces the room. */
export const alongBackWall = (from: number, more?: Partial<CabinetItem>): CabinetItem =>
  placedUnit(from + (more?.width ?? 600) / 2, 300, 180, more);

export const alongLeftWall = (from: number, more?: Partial<CabinetItem>): CabinetItem =>
  placedUnit(300, from + (more?.width ?? 600) / 2, 270, more);

/** A wall 100 thick that stands out from the back wall, `from` millimetres along it. */
export const partition = (from: number, width: number, height = 2600): WallItem => ({
  ...{ id: `${from}`, type: "wall", x: from + 50, z: width / 2, rotation: 90 },
  ...{ width, height, depth: 100 },
});

/** Units on a wall that slants by so many degrees. It begins in the corner at x 0, z 0. */
export const onSlantingWall = (degrees: number, units: readonly CabinetItem[]): CabinetItem[] =>
  units.map((unit) => {
    const { x, z } = planAxes(degrees);
    const place = planAdvance({ x: unit.x * x.x, z: unit.x * x.z }, z, unit.z);
    const rotation = ((unit.rotation ?? 0) + degrees + 360) % 360;
    return { ...unit, x: sixDecimals(place.x), z: sixDecimals(place.z), rotation };
  });

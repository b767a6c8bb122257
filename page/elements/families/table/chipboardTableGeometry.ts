import type { ItemFields } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";
import { requireRoom } from "../../parts/checkPartSizes";

/** The fields shared by the three chipboard tables. `height` runs from the floor to the top face. */
export interface TableFields extends ItemFields {
  topThickness?: number;
  legThickness?: number;
  sideOverhang?: number;
  frontOverhang?: number;
  /** Height of the rear rail. */
  backWidth?: number;
  /** Metal feet under the legs; only the plain table has them. */
  footEnabled?: boolean;
  corpusMaterial?: string;
  topMaterial?: string;
}

export const storedTable = {
  ...{ topThickness: is.sizeOrZero, legThickness: is.sizeOrZero, backWidth: is.sizeOrZero },
  ...{ sideOverhang: is.sizeOrZero, frontOverhang: is.sizeOrZero, footEnabled: is.flag },
  ...{ corpusMaterial: is.text, topMaterial: is.text },
} satisfies FieldChecks<TableFields>;

export interface ChipboardTableGeometry {
  width: number;
  height: number;
  depth: number;
  topThickness: number;
  legThickness: number;
  frontOverhang: number;
  legHeight: number;
  legDepth: number;
  /** Distance between the legs' outer faces. */
  legSpan: number;
  backHeight: number;
  /** From the top's rear edge to the rear rail. */
  backRecess: number;
  footHeight: number;
}

export const legsDoNotFit =
  "Noge ne stanu između bočnih prepusta. Smanji prepust ili povećaj širinu.";

export const lowestRail = 20;

/** The sizes as they follow from the item, also when no table can be built from them. */
export function uncheckedTableGeometry(
  item: TableFields & { type: string },
): ChipboardTableGeometry {
  const { sideOverhang = 30, frontOverhang = 50, backWidth = 100 } = item;
  const width = Math.max(150, item.width || 1200);
  const height = Math.max(100, item.height || 750);
  const depth = Math.max(150, item.depth || 600);
  const topThickness = Math.max(1, item.topThickness || 25);
  const footHeight = item.type === "chipboardTable" && item.footEnabled ? 30 : 0;
  const legHeight = height - topThickness - footHeight;
  return {
    ...{ width, height, depth, topThickness, frontOverhang, footHeight, legHeight },
    legThickness: Math.max(1, item.legThickness || 18),
    legDepth: depth - frontOverhang,
    legSpan: width - 2 * sideOverhang,
    backHeight: Math.max(lowestRail, Math.min(legHeight, backWidth)),
    backRecess: 50,
  };
}

/** Throws when the sizes leave no room for the legs or the rail between them. */
export function chipboardTableGeometry(
  item: TableFields & { type: string },
): ChipboardTableGeometry {
  const table = uncheckedTableGeometry(item);
  requireRoom(table.legSpan > 2 * table.legThickness, legsDoNotFit);
  requireRoom(
    table.legDepth >= table.backRecess + table.legThickness,
    "Noge su preplitke za zadnji veznik. Smanji prednji prepust ili povećaj dubinu.",
  );
  requireRoom(table.legHeight >= lowestRail);
  return table;
}

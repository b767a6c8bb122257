import legs from "../../../data/hardware/furnitureLegs.json";

export interface FurnitureLeg {
  id: string;
  name: string;
  manufacturerCode: string;
  supplierCode: string;
  material: string;
  width: number;
  depth: number;
  height: number;
  diameter?: number;
  /** The height under which the leg is chosen, when its body is lower. */
  nominalHeight?: number;
  loadCapacityKg?: number;
  adjustable?: boolean;
  adjustmentMm?: number;
  maxQuantityPerItem?: number;
  screws?: { name: string; quantityPerLeg: number };
  model: string;
  groups: readonly string[];
}

export const furnitureLegCatalog: readonly FurnitureLeg[] = legs;

const levelingLeg = furnitureLegCatalog.find(({ id }) => id === "leveling-20-actual-17");
if (!levelingLeg) throw new Error("Nivelacijska nogica komoda nije u katalogu nogica.");

/** Chests stand on it. */
export const chestLevelingLeg: FurnitureLeg = levelingLeg;

/*
 * Holds the starting values of the tall units, composed by spreading shared partial records so
 * that each model has a plain kind and a GOLA kind.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { CabinetKinds } from "../../elementFamily";

const tall: Partial<CabinetItem> = {
  height: 2100,
  verticalGola: "none",
  golaSide: "left",
  golaLeft: "none",
  golaRight: "none",
  golaColor: "gold",
};
/**
 * The later keys win over those from `tall`, so only the left side gets a profile and golaRight
 * stays "none".
 */
const tallGola: Partial<CabinetItem> = { ...tall, verticalGola: "L", golaLeft: "L" };

const fridge: Partial<CabinetItem> = { model: "HIGH_FRIDGE", fridgeHeight: 1775 };

/**
 * With a vertical profile lowerDoorHeight in highUnits gives 745 whatever is stored, so the GOLA
 * kind stores the same number.
 */
export const highFridgeKinds: CabinetKinds = {
  highFridge: { name: "V60 hladnjak", ...tall, ...fridge, lowerDoorHeight: 716 },
  golaHighFridge: { name: "GOLA V60 hladnjak", ...tallGola, ...fridge, lowerDoorHeight: 745 },
};

const pantry: Partial<CabinetItem> = {
  model: "HIGH_PANTRY",
  shelfCount: 4,
  accessory: "none",
  interiorType: "shelves",
  internalDrawerM: 2,
  internalDrawerD: 1,
};

export const highPantryKinds: CabinetKinds = {
  highPantry: { name: "V60 spremišni", ...tall, ...pantry, lowerDoorHeight: 716 },
  golaHighPantry: { name: "GOLA V60 spremišni", ...tallGola, ...pantry, lowerDoorHeight: 745 },
};

const oven: Partial<CabinetItem> = {
  model: "HIGH_OVEN",
  ovenOpening: 590,
  microOpening: 380,
  drawerCount: 2,
  shelfCount: 0,
  topDoorType: "classic",
  liftSystem: "HKS",
};

/**
 * Likewise 736 is what ovenLowerZone gives beside a profile.
 */
export const highOvenKinds: CabinetKinds = {
  highOven: { name: "V60 pećnica + mikrovalna", ...tall, ...oven, lowerHeight: 716 },
  golaHighOven: { name: "GOLA V60 pećnica + mikrovalna", ...tallGola, ...oven, lowerHeight: 736 },
};

/*
 * Holds the presets for kitchen units as plain data, grouped by base, hung and tall units.
 * Settings that several kinds share are in partial cabinets, which are spread into each entry; a
 * property written after a spread replaces the shared value, so the order within an entry matters.
 * Keys are plain strings to the type checker, so a misspelt kind isn't reported and gives
 * undefined.
 */
import type { CabinetItem } from "../shell/projectRecord";

/**
 * What the palette's kitchen entries create: the name, and all that differs from the new cabinet of
 * `newItem`. "Gola" opens without handles and is higher by the profile.
 */
type Kinds = Readonly<Record<string, Partial<CabinetItem>>>;

export const drawerBaseKinds: Kinds = {
  cabinet3: { model: "D3L", name: "D60 3L", groupTemplateId: "D3L", groupSchemaVersion: 1 },
  cabinet2: { model: "D2D", name: "D60 2D" },
  golaCabinet3: { model: "GOLA_D3L", name: "GOLA D60 3L", height: 777 },
  golaCabinet2: { model: "GOLA_D2L", name: "GOLA D60 2L", height: 777 },
};

const oneDoor: Partial<CabinetItem> = {
  doorCount: 1,
  opening: "left",
  frontStyle: "solid",
  shelfCount: 1,
  accessory: "none",
};

/**
 * The two-door kind shares its model with the one-door kind, so only `doorCount` tells them apart.
 * It has to follow `oneDoor`, or the count would be 1 again.
 */
export const doorBaseKinds: Kinds = {
  doorcab: { model: "DOOR", name: "D60 vrata", ...oneDoor },
  sinkCab: { model: "SINK", name: "D60 sudoper", ...oneDoor },
  golaDoor1: { model: "GOLA_DOOR", name: "GOLA D60 1V", height: 777, ...oneDoor },
  golaDoor2: { model: "GOLA_DOOR", name: "GOLA D60 2V", height: 777, ...oneDoor, doorCount: 2 },
  golaSink: { model: "GOLA_SINK", name: "GOLA D60 sudoper", height: 777, ...oneDoor },
};

/**
 * The width of 800 and the filler front of 100 add up to the 900 in the names. Depth isn't set, so
 * it stays that of the new cabinet.
 */
const blindCorner: Partial<CabinetItem> = {
  width: 800,
  fixedFrontWidth: 520,
  cornerFillerFrontWidth: 100,
  cornerFillerConnection: 500,
  cornerSide: "left",
  frontStyle: "solid",
};

export const blindCornerBaseKinds: Kinds = {
  lowerCorner: { model: "LOWER_CORNER", name: "DK 900 slijepi kutni", ...blindCorner },
  lowerCornerSink: {
    model: "LOWER_CORNER_SINK",
    name: "D kut slijepi sudoper",
    ...blindCorner,
    shelfCount: 0,
  },
  golaLowerCorner: {
    model: "GOLA_LOWER_CORNER",
    name: "GOLA DK 900",
    ...blindCorner,
    height: 777,
  },
};

/**
 * The nominal size is 20 more than the body, and the names show the nominal one. `keepPlace` adds
 * the same growth to both, so a body widened from 880 to 980 gets a nominal width of 1000.
 */
const roomCorner: Partial<CabinetItem> = {
  width: 880,
  depth: 880,
  nominalWidth: 900,
  nominalDepth: 900,
  leftDepth: 560,
  rightDepth: 560,
  shelfCount: 2,
  doorCount: 2,
  rotation: 180,
  cornerOrientationVersion: 2,
  frontStyle: "solid",
};

export const roomCornerBaseKinds: Kinds = {
  lowerCorner90: { model: "LOWER_CORNER_90", name: "D kut 90° 900 × 900", ...roomCorner },
  lowerCornerDiagonal: {
    model: "LOWER_CORNER_DIAGONAL",
    name: "D kut dijagonalni 900 × 900",
    ...roomCorner,
    doorCount: 1,
    opening: "left",
  },
  golaLowerCorner90: {
    model: "GOLA_LOWER_CORNER_90",
    name: "GOLA D kut 90° 900 × 900",
    ...roomCorner,
    height: 777,
  },
};

export const dishwasherKinds: Kinds = {
  dishwasher: { model: "DISHWASHER", name: "Perilica" },
  golaDishwasher: { model: "GOLA_DISHWASHER", name: "GOLA perilica", height: 777 },
};

/**
 * 1400 and the height of 700 add up to 2100, the height of the tall units.
 */
const hung: Partial<CabinetItem> = {
  height: 700,
  depth: 350,
  legHeight: 0,
  elevation: 1400,
  frontStyle: "solid",
  shelfCount: 2,
};
const hungDoor: Partial<CabinetItem> = {
  ...hung,
  doorCount: 1,
  opening: "left",
  accessory: "none",
};
/**
 * The height must come after the spread, which brings 700.
 */
const hungFlap: Partial<CabinetItem> = { ...hungDoor, height: 500, liftSystem: "HKS" };

/**
 * Unlike the base units, the Gola kinds here keep the height of their plain counterparts.
 */
export const upperUnitKinds: Kinds = {
  upper1: { model: "UPPER_1", name: "G60 1V", ...hungDoor },
  upper2: { model: "UPPER_2", name: "G60 2V", ...hungDoor, doorCount: 2 },
  upperFlap: { model: "UPPER_FLAP", name: "G60 otklopni", ...hungFlap },
  golaUpper1: { model: "GOLA_UPPER_1", name: "GOLA G60 1V", ...hungDoor },
  golaUpper2: { model: "GOLA_UPPER_2", name: "GOLA G60 2V", ...hungDoor, doorCount: 2 },
  golaUpperFlap: { model: "GOLA_UPPER_FLAP", name: "GOLA G60 otklopni", ...hungFlap },
};

/**
 * Built on `hung` rather than `hungDoor`, so door count, opening and accessory stay those of the
 * new cabinet.
 */
const upperBlindCorner: Partial<CabinetItem> = {
  ...hung,
  width: 700,
  fixedFrontWidth: 370,
  cornerSide: "left",
  cornerDoorMode: "fixed",
};

export const upperBlindCornerKinds: Kinds = {
  upperCorner: { model: "UPPER_CORNER", name: "GK 700 slijepi kutni", ...upperBlindCorner },
  golaUpperCorner: {
    model: "GOLA_UPPER_CORNER",
    name: "GOLA GK 700 slijepi kutni",
    ...upperBlindCorner,
  },
};

/**
 * Both arms get the same depth, 330 for plain and 350 for Gola units. Width and depth replace the
 * 350 deep box of `hung`. No nominal size is set, so `keepPlace` has none to adjust.
 */
const upperRoomCorner = (armDepth: number): Partial<CabinetItem> => ({
  ...hung,
  width: 650,
  depth: 650,
  leftDepth: armDepth,
  rightDepth: armDepth,
  rotation: 180,
  cornerOrientationVersion: 2,
});

/**
 * The diagonal kinds repeat their arm depth in `sideDepth`; to keep the two equal, change both.
 */
export const upperRoomCornerKinds: Kinds = {
  upperCorner90: {
    model: "UPPER_CORNER_90",
    name: "G kut 90° 650 × 650",
    ...upperRoomCorner(330),
  },
  golaUpperCorner90: {
    model: "GOLA_UPPER_CORNER_90",
    name: "GOLA G kut 90° 650 × 650",
    ...upperRoomCorner(350),
  },
  upperDiagonal: {
    model: "UPPER_DIAGONAL",
    name: "GKD 650 × 650",
    ...upperRoomCorner(330),
    sideDepth: 330,
    opening: "left",
  },
  golaUpperDiagonal: {
    model: "GOLA_UPPER_DIAGONAL",
    name: "GOLA GKD 650 × 650",
    ...upperRoomCorner(350),
    sideDepth: 350,
    opening: "left",
  },
};

/**
 * Side and colour of the profile are filled in even for units without one, so `tallGola` has to
 * switch on just the profile itself.
 */
const tall: Partial<CabinetItem> = {
  height: 2100,
  verticalGola: "none",
  golaSide: "left",
  golaLeft: "none",
  golaRight: "none",
  golaColor: "gold",
};
/**
 * `golaLeft` goes with the `golaSide` of "left" from `tall`; the right side stays without a
 * profile.
 */
const tallGola: Partial<CabinetItem> = { ...tall, verticalGola: "L", golaLeft: "L" };

/**
 * The model is set here and not in the entries, so the plain and the Gola unit share it and differ
 * by their profile settings.
 */
const fridge: Partial<CabinetItem> = { model: "HIGH_FRIDGE", fridgeHeight: 1775 };

export const highFridgeKinds: Kinds = {
  highFridge: { name: "V60 hladnjak", ...tall, ...fridge, lowerDoorHeight: 716 },
  golaHighFridge: { name: "GOLA V60 hladnjak", ...tallGola, ...fridge, lowerDoorHeight: 745 },
};

/**
 * The counts of internal drawers are present although the interior starts with shelves.
 */
const pantry: Partial<CabinetItem> = {
  model: "HIGH_PANTRY",
  shelfCount: 4,
  accessory: "none",
  interiorType: "shelves",
  internalDrawerM: 2,
  internalDrawerD: 1,
};

export const highPantryKinds: Kinds = {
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
 * The lower part is set by `lowerHeight`, not by `lowerDoorHeight` as in the fridge and pantry
 * units. Gola adds 20 here but 29 there, so the values can't be copied across.
 */
export const highOvenKinds: Kinds = {
  highOven: { name: "V60 pećnica + mikrovalna", ...tall, ...oven, lowerHeight: 716 },
  golaHighOven: { name: "GOLA V60 pećnica + mikrovalna", ...tallGola, ...oven, lowerHeight: 736 },
};

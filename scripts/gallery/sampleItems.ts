/*
 * Makes sample cabinets for a given model name without the editor or a scene. A cabinet is put
 * together in layers: shared base fields, then the model's entry in the changes table, then the
 * caller's own fields, each layer overwriting the one before. The small constants between are
 * building blocks that the table's entries spread and adjust, so a change to one reaches every
 * model built on it.
 */
import type { CabinetItem } from "../../page/shell/project/projectRecord";

const base = {
  type: "cabinet",
  x: 0,
  z: 0,
  rotation: 0,
  width: 600,
  height: 720,
  depth: 560,
  legHeight: 100,
  corpusMaterial: "W960 ST7",
  frontMaterial: "W960 ST7",
  frontGrain: "vertical",
  shelfType: "corpus",
  drawerSystem: "antaro",
  drawerLength: 500,
  shallowDrawerType: "M",
  deepDrawerType: "D",
  drawerColor: "white",
} satisfies Partial<CabinetItem>;

/**
 * Also spread into the upper units and wardrobes, which then replace some of its values.
 */
const door = { doorCount: 1, opening: "left", frontStyle: "solid", shelfCount: 1 } as const;
const blind = {
  width: 800,
  fixedFrontWidth: 520,
  cornerFillerFrontWidth: 100,
  cornerSide: "left",
} as const;
/** Turned so that its open side faces like the others' fronts. */
const corner = {
  width: 880,
  depth: 880,
  leftDepth: 560,
  rightDepth: 560,
  shelfCount: 2,
  rotation: 180,
} as const;
/**
 * The shelfCount after the spread wins, so upper units have 2 shelves where door has 1.
 */
const upper = {
  ...door,
  height: 700,
  depth: 350,
  legHeight: 0,
  elevation: 1400,
  shelfCount: 2,
} as const;
const upperBlind = { ...upper, width: 700, fixedFrontWidth: 370, cornerSide: "left" } as const;
const upperRoomCorner = {
  ...upper,
  rotation: 180,
  width: 650,
  depth: 650,
  leftDepth: 330,
  rightDepth: 330,
} as const;
/**
 * Keeps the 650 by 650 size, the half turn and both side depths of 330, and adds sideDepth.
 */
const upperDiagonal = { ...upperRoomCorner, sideDepth: 330 } as const;
const tall = { height: 2100 } as const;
/**
 * Sets the height alone, so it can follow door, blind or corner in a spread without undoing their
 * fields.
 */
const gola = { height: 777 } as const;
/**
 * Overrides door's single door with two; WARDROBE_TOP in turn lowers the height to 500 and removes
 * legs and shelves.
 */
const wardrobe = { ...door, height: 1800, depth: 500, legHeight: 80, doorCount: 2 } as const;
/**
 * Does not spread door, so these units carry no doorCount or opening. Their width stays at the
 * base's 600.
 */
const chest = {
  height: 450,
  depth: 350,
  legHeight: 0,
  drawerCount: 1,
  frontStyle: "solid",
} as const;

/** The visible settings of a new unit of each model. */
const changes: Record<string, Partial<CabinetItem>> = {
  DOOR: door,
  SINK: door,
  GOLA_D3L: gola,
  GOLA_D2L: gola,
  GOLA_DOOR: { ...door, ...gola },
  GOLA_SINK: { ...door, ...gola },
  LOWER_CORNER: blind,
  LOWER_CORNER_SINK: blind,
  GOLA_LOWER_CORNER: { ...blind, ...gola },
  LOWER_CORNER_90: corner,
  GOLA_LOWER_CORNER_90: { ...corner, ...gola },
  LOWER_CORNER_DIAGONAL: corner,
  GOLA_DISHWASHER: gola,
  HIGH_FRIDGE: { ...tall, lowerDoorHeight: 716, fridgeHeight: 1775 },
  HIGH_PANTRY: { ...tall, lowerDoorHeight: 716, shelfCount: 4, interiorType: "shelves" },
  HIGH_OVEN: { ...tall, lowerHeight: 716, ovenOpening: 590, microOpening: 380, drawerCount: 2 },
  UPPER_1: upper,
  UPPER_2: { ...upper, doorCount: 2 },
  UPPER_FLAP: { ...upper, height: 500, liftSystem: "HKS" },
  GOLA_UPPER_1: upper,
  GOLA_UPPER_2: { ...upper, doorCount: 2 },
  GOLA_UPPER_FLAP: { ...upper, height: 500, liftSystem: "HKS" },
  UPPER_CORNER: upperBlind,
  GOLA_UPPER_CORNER: upperBlind,
  UPPER_CORNER_90: upperRoomCorner,
  GOLA_UPPER_CORNER_90: { ...upperRoomCorner, leftDepth: 350, rightDepth: 350 },
  UPPER_DIAGONAL: upperDiagonal,
  GOLA_UPPER_DIAGONAL: { ...upperDiagonal, sideDepth: 350, leftDepth: 350, rightDepth: 350 },
  WARDROBE_LOWER: wardrobe,
  WARDROBE_LOWER_DRAWERS: { ...wardrobe, drawerCount: 2, drawerSystem: "fds-slim" },
  WARDROBE_TOP: { ...wardrobe, height: 500, legHeight: 0, shelfCount: 0 },
  WARDROBE_PEDESTAL: {
    width: 450,
    height: 620,
    depth: 500,
    legHeight: 80,
    drawerCount: 3,
    drawerSystem: "fds-slim",
  },
  WARDROBE_DRAWER_DOOR: {
    ...door,
    width: 450,
    height: 800,
    depth: 500,
    legHeight: 80,
    drawerCount: 1,
    drawerSystem: "fds-slim",
  },
  KOMODA_LADICE: { ...chest, drawerSystem: "axis-pro-tipon" },
  KUPAONSKA_BAZA: { ...chest, height: 500, depth: 450, drawerSystem: "axis-pro-tipon" },
  KOMODA_VRATA: chest,
  ORMARIC_GEBERITA: { ...chest, height: 800, depth: 200, shelfCount: 2 },
};

/**
 * For "UPPER_FLAP" with { width: 900 }, height goes from 720 through 700 to 500, depth from 560 to
 * 350, and width from 600 to 900. A model without an entry gets the base alone, since spreading
 * undefined adds nothing. The model name is also the id, so two samples of one model in the same
 * project need different ids through more.
 */
export function sampleCabinet(model: string, more: Partial<CabinetItem> = {}): CabinetItem {
  return { ...base, id: model, name: model, model, ...changes[model], ...more };
}

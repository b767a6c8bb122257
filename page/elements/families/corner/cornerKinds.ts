/*
 * Holds the starting values of the corner cabinets that can be added, grouped by the family that
 * uses them. Shared values sit in partial items that are spread into each kind. A later key wins
 * over an earlier one, so a kind's own values must follow the spread, and the shared wall unit
 * values must follow `hung`.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { CabinetKinds } from "../../elementFamily";
import { hung } from "../upper/upperKinds";

const blindCorner: Partial<CabinetItem> = {
  width: 800,
  fixedFrontWidth: 520,
  cornerFillerFrontWidth: 100,
  cornerFillerConnection: 500,
  cornerSide: "left",
  frontStyle: "solid",
};

export const blindCornerBaseKinds: CabinetKinds = {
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
 * In roomCorner a width of 880 gives a blank of 880 - 38 = 842, and an arm depth of 560 gives an
 * arm of 540. That leaves an opening of 302 at each arm; at 0 or less roomCorner would throw.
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

/**
 * The diagonal kind has a single door, so its doorCount has to come after the spread, which brings
 * 2.
 */
export const roomCornerBaseKinds: CabinetKinds = {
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

const upperBlindCorner: Partial<CabinetItem> = {
  ...hung,
  width: 700,
  fixedFrontWidth: 370,
  cornerSide: "left",
  cornerDoorMode: "fixed",
};

export const upperBlindCornerKinds: CabinetKinds = {
  upperCorner: { model: "UPPER_CORNER", name: "GK 700 slijepi kutni", ...upperBlindCorner },
  golaUpperCorner: {
    model: "GOLA_UPPER_CORNER",
    name: "GOLA GK 700 slijepi kutni",
    ...upperBlindCorner,
  },
};

/**
 * With 650 the blank is 612. Arms of 330 become 310 and leave openings of 302; the Gola depth of
 * 350 leaves 282.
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

export const upperRoomCornerKinds: CabinetKinds = {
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

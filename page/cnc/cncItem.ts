import { supportsCorpusB } from "../elements/units/corpusB";
import type { CabinetItem, ItemType } from "../shell/project/projectRecord";

/** An item of any type, with the fields that machining reads. */
export interface CncItem extends Partial<Omit<CabinetItem, "id" | "type">> {
  id: string;
  type: ItemType;
  chestMount?: string;
  pedestalLock?: string;
  // No form writes the fields below; they are honoured where a stored project has them.
  kind?: string;
  group?: string;
  thickness?: number;
  boardThickness?: number;
  frontGap?: number;
  liftFrontGap?: number;
  frontTopOverlay?: number;
  frontSideOverlay?: number;
  cncJoints?: unknown;
  cncIndependentBottomStyles?: { left?: string; right?: string; minifix?: unknown };
}

/** No machining is confirmed for a carcass whose bottom and top cover its sides. */
export const usesCorpusB = ({ model, corpusConstruction }: CncItem): boolean =>
  supportsCorpusB(model) && corpusConstruction === "B";

export const isCorner90 = ({ model = "" }: CncItem): boolean => model.endsWith("_CORNER_90");

export const isDiagonal = ({ model = "" }: CncItem): boolean => model.endsWith("_DIAGONAL");

export const isRoomCorner = (item: CncItem): boolean => isCorner90(item) || isDiagonal(item);

export const isSink = ({ model = "" }: CncItem): boolean => model.endsWith("SINK");

export const isUpper = ({ model = "" }: CncItem): boolean => /^(GOLA_)?UPPER(_|$)/.test(model);

export const isTall = ({ model = "" }: CncItem): boolean => /^(GOLA_)?HIGH(_|$)/.test(model);

export const isOvenUnit = ({ model = "" }: CncItem): boolean => model.endsWith("HIGH_OVEN");

/** Older projects spell these models "upperFlap" and "golaUpperFlap". */
export const isFlapUnit = ({ model = "" }: CncItem): boolean => /upper_?flap$/i.test(model);

const drawerModels = [
  ...["D3L", "D2D", "GOLA_D3L", "GOLA_D2L"],
  ...["WARDROBE_LOWER_DRAWERS", "WARDROBE_PEDESTAL", "WARDROBE_DRAWER_DOOR"],
  ...["KOMODA_LADICE", "KUPAONSKA_BAZA"],
];

export const hasRunners = ({ model = "", interiorType, drawerCount = 0 }: CncItem): boolean =>
  drawerModels.includes(model) ||
  (model === "HIGH_PANTRY" && interiorType === "drawers") ||
  (model === "HIGH_OVEN" && drawerCount > 0);

/*
 * Holds the starting fields of new base units by palette entry. The names also serve as patterns:
 * `followSizes` matches them with their digits masked, and counts from a width of 600 unless the
 * kind states another.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { CabinetKinds } from "../../elementFamily";

export const drawerBaseKinds: CabinetKinds = {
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
 * Both GOLA door kinds look alike once digits are masked, so `followSizes` takes the first and
 * sets "1V" or "2V" from the item's `doorCount`. In `golaDoor2` the count must follow the spread,
 * or `oneDoor` would reset it to 1.
 */
export const doorBaseKinds: CabinetKinds = {
  doorcab: { model: "DOOR", name: "D60 vrata", ...oneDoor },
  sinkCab: { model: "SINK", name: "D60 sudoper", ...oneDoor },
  golaDoor1: { model: "GOLA_DOOR", name: "GOLA D60 1V", height: 777, ...oneDoor },
  golaDoor2: { model: "GOLA_DOOR", name: "GOLA D60 2V", height: 777, ...oneDoor, doorCount: 2 },
  golaSink: { model: "GOLA_SINK", name: "GOLA D60 sudoper", height: 777, ...oneDoor },
};

export const dishwasherKinds: CabinetKinds = {
  dishwasher: { model: "DISHWASHER", name: "Perilica" },
  golaDishwasher: { model: "GOLA_DISHWASHER", name: "GOLA perilica", height: 777 },
};

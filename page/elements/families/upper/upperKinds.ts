/*
 * Starting values for new wall units, built up by spreading: common sizes first, then doors, then
 * flaps, and last the model and name of each kind.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { CabinetKinds } from "../../elementFamily";

export const hung: Partial<CabinetItem> = {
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
 * At 500 mm flapLayout still gives one flap; anything higher starts with two.
 */
const hungFlap: Partial<CabinetItem> = { ...hungDoor, height: 500, liftSystem: "HKS" };

/**
 * A door count of 2 must follow the spread, which would otherwise set it back to 1.
 */
export const upperUnitKinds: CabinetKinds = {
  upper1: { model: "UPPER_1", name: "G60 1V", ...hungDoor },
  upper2: { model: "UPPER_2", name: "G60 2V", ...hungDoor, doorCount: 2 },
  upperFlap: { model: "UPPER_FLAP", name: "G60 otklopni", ...hungFlap },
  golaUpper1: { model: "GOLA_UPPER_1", name: "GOLA G60 1V", ...hungDoor },
  golaUpper2: { model: "GOLA_UPPER_2", name: "GOLA G60 2V", ...hungDoor, doorCount: 2 },
  golaUpperFlap: { model: "GOLA_UPPER_FLAP", name: "GOLA G60 otklopni", ...hungFlap },
};

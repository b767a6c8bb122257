/*
 * Finds the family that draws and cuts an item. While the module loads, the list is turned into a
 * map whose keys are a bare type, or type and model for a family with model codes. `familyOf`
 * forms the same key from an item, so `keysOf` and `familyOf` must be changed together.
 */
import type { ProjectItem } from "../shell/project/projectRecord";
import type { ElementFamily } from "./elementFamily";
import { dishwasher } from "./families/base/dishwasher";
import { doorBase } from "./families/base/doorBase";
import { drawerBase } from "./families/base/drawerBase";
import { bed } from "./families/bed/bed";
import { chests } from "./families/chest/chests";
import { blindCornerBase } from "./families/corner/blindCornerBase";
import { roomCornerBase } from "./families/corner/roomCornerBase";
import { upperBlindCorner } from "./families/corner/upperBlindCorner";
import { upperRoomCorner } from "./families/corner/upperRoomCorner";
import { customAssembly } from "./families/custom/customAssembly";
import { highFridge } from "./families/high/highFridge";
import { highOven } from "./families/high/highOven";
import { highPantry } from "./families/high/highPantry";
import { mirrors } from "./families/mirror/mirrors";
import { vanityBulb } from "./families/mirror/vanityBulb";
import { singlePanel } from "./families/panel/singlePanel";
import { drawerDoorUnit } from "./families/pedestal/drawerDoorUnit";
import { pedestal } from "./families/pedestal/pedestal";
import { pulledPanel } from "./families/pulledPanel/pulledPanel";
import { appliance } from "./families/room/appliance";
import { catalogAccessory } from "./families/room/catalogAccessory";
import { roomDoor } from "./families/room/roomDoor";
import { wall } from "./families/room/wall";
import { window } from "./families/room/window";
import { doubleBottom } from "./families/runs/doubleBottom";
import { plinth } from "./families/runs/plinth";
import { worktop } from "./families/runs/worktop";
import { slidingDoors } from "./families/sliding/slidingDoors";
import { chipboardTable } from "./families/table/chipboardTable";
import { desk } from "./families/table/desk";
import { vanityTable } from "./families/table/vanityTable";
import { tableBase } from "./families/tableBase/tableBase";
import { unreadable } from "./families/unreadable/unreadable";
import { upperUnit } from "./families/upper/upperUnit";
import { wardrobe } from "./families/wardrobe/wardrobe";

/** Every kind of furniture: one folder in `families/`, one line here. */
export const elementFamilies: readonly ElementFamily[] = [
  wall,
  window,
  roomDoor,
  appliance,
  catalogAccessory,
  drawerBase,
  doorBase,
  blindCornerBase,
  roomCornerBase,
  upperUnit,
  upperBlindCorner,
  upperRoomCorner,
  highOven,
  highFridge,
  highPantry,
  dishwasher,
  wardrobe,
  pedestal,
  drawerDoorUnit,
  ...chests,
  bed,
  chipboardTable,
  vanityTable,
  desk,
  tableBase,
  singlePanel,
  ...mirrors,
  vanityBulb,
  slidingDoors,
  worktop,
  plinth,
  doubleBottom,
  pulledPanel,
  unreadable,
  customAssembly,
];

/**
 * The dishwasher family yields `cabinet:DISHWASHER` and `cabinet:GOLA_DISHWASHER`. Models are of
 * use for cabinets only: for other types `familyOf` asks for the bare type and would not find such
 * keys. A cabinet family without models would not be found either.
 */
const keysOf = ({ type, models }: ElementFamily) =>
  models ? models.map((model) => `${type}:${model}`) : [`${type}`];

const familyByKey = new Map<string, ElementFamily>();
for (const family of elementFamilies) {
  for (const key of keysOf(family)) {
    // A key used twice stops the program at loading, instead of letting the later family silently
    // replace the earlier one. The order of the list therefore has no effect on the lookup.
    if (familyByKey.has(key)) throw new Error(`Vrsta elementa „${key}” upisana je dvaput.`);
    familyByKey.set(key, family);
  }
}

/** Cabinets without a model are base units with three drawers; so older projects stored them. */
export function familyOf({
  type,
  model,
}: Pick<ProjectItem, "type" | "model">): ElementFamily | null {
  // An empty model is treated like an absent one. For types other than cabinets the model is
  // ignored.
  const key = type === "cabinet" ? `cabinet:${model || "D3L"}` : type;
  // An unknown type or cabinet model gives null, which callers have to handle.
  return familyByKey.get(key) ?? null;
}

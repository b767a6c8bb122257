import type { ProjectItem } from "../shell/projectRecord";
import type { ElementFamily } from "./elementFamily";
import { appliance } from "./families/appliance";
import { blindCornerBase } from "./families/blindCornerBase";
import { catalogAccessory } from "./families/catalogAccessory";
import { dishwasher } from "./families/dishwasher";
import { doorBase } from "./families/doorBase";
import { doubleBottom } from "./families/doubleBottom";
import { drawerBase } from "./families/drawerBase";
import { highFridge } from "./families/highFridge";
import { highOven } from "./families/highOven";
import { highPantry } from "./families/highPantry";
import { plainBase } from "./families/plainBase";
import { plinth } from "./families/plinth";
import { roomCornerBase } from "./families/roomCornerBase";
import { roomDoor } from "./families/roomDoor";
import { upperBlindCorner } from "./families/upperBlindCorner";
import { upperRoomCorner } from "./families/upperRoomCorner";
import { upperUnit } from "./families/upperUnit";
import { wall } from "./families/wall";
import { window } from "./families/window";
import { worktop } from "./families/worktop";

/** Every kind of furniture: one file in `families/`, one line here. */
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
  worktop,
  plinth,
  doubleBottom,
];

const keysOf = ({ type, models }: ElementFamily) =>
  models ? models.map((model) => `${type}:${model}`) : [`${type}`];

const familyByKey = new Map<string, ElementFamily>();
for (const family of elementFamilies) {
  for (const key of keysOf(family)) {
    if (familyByKey.has(key)) throw new Error(`Vrsta elementa „${key}” upisana je dvaput.`);
    familyByKey.set(key, family);
  }
}

/** Cabinets without a model are base units with three drawers; so older projects stored them. */
export function familyOf({
  type,
  model,
}: Pick<ProjectItem, "type" | "model">): ElementFamily | null {
  const key = type === "cabinet" ? `cabinet:${model || "D3L"}` : type;
  return familyByKey.get(key) ?? (type === "cabinet" ? plainBase : null);
}

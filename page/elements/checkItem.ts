import type { ProjectItem } from "../shell/project/projectRecord";
import { findBadField } from "../shell/valueChecks";
import { familyOf } from "./families";
import { storedItem } from "./storedFields";

/** Throws when an item has no family or a field that its family can't read; the message is shown to the user. */
export function checkItem(item: ProjectItem): void {
  checkFields(findBadField(item, storedItem));
  const family = familyOf(item);
  if (!family) throw new Error("Program ne poznaje ovu vrstu elementa.");
  checkFields(findBadField(item, family.stored ?? {}));
}

function checkFields(badField: string | undefined): void {
  if (badField) throw new Error(`Podatak „${badField}” nedostaje ili nije ispravan.`);
}

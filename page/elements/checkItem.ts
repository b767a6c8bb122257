import { cloneRecord } from "../shell/cloneRecord";
import { isSameRecord } from "../shell/isSameRecord";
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

/** Copies of the items that passed, because records change in place. */
const passed = new WeakMap<ProjectItem, ProjectItem>();

/**
 * Throws when an edit left an item that the next start couldn't read. An item that is still what it was
 * isn't checked again: one edit of a large project checks one item.
 */
export function checkEditedItems(items: readonly ProjectItem[]): void {
  for (const item of items) {
    if (isSameRecord(passed.get(item), item)) continue;
    try {
      if (isLaidOut(item))
        checkFields(findBadField({ partOverrides: item.partOverrides }, storedItem));
      else checkItem(item);
    } catch (cause) {
      const name = item.name || "Element bez naziva";
      const refusal = "mjera ili položaj prelazi 1.000.000 mm. Promjena nije primijenjena.";
      throw new Error(`${name}: ${refusal}`, { cause });
    }
    passed.set(item, cloneRecord(item));
  }
}

/** Its place and sizes follow from others, whose edits it must not refuse: one of them may correct it. */
const isLaidOut = (item: ProjectItem) =>
  familyOf(item)?.followsOthers?.(item) === true &&
  !("autoLayout" in item && item.autoLayout === false);

function checkFields(badField: string | undefined): void {
  if (badField) throw new Error(`Podatak „${badField}” nedostaje ili nije ispravan.`);
}

/*
 * Puts one new element into a project and hands back functions that read its drawing and lists or
 * type into its form. They share `item` and `context`, and each call works its result out anew
 * from them.
 */
import { elementPartList } from "../../page/partlists/elementPartList";
import type { ProjectItem } from "../../page/shell/project/projectRecord";
import { contextOf } from "./sampleUnits";
import { boughtOf, cutOf, enter, fromPalette } from "./sampleWardrobes";

/** A new element of a palette kind with these fields, in a project together with `others`. */
export function newElement(kind: string, fields: object = {}, ...others: ProjectItem[]) {
  const item = fromPalette(kind, fields) as ProjectItem;
  // The new element comes last among the project's items, behind `others`.
  const context = contextOf(...others, item);
  return {
    item,
    context,
    list: () => elementPartList(item, context)!,
    nodes: () => context.familyOf(item)!.panels(item, context).nodes,
    parts: () => cutOf(item, context),
    hardware: () => boughtOf(item, context),
    enter: (id: string, value: string | number | boolean) =>
      enter(item, { [id]: String(value) }, context),
  };
}

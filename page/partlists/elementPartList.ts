import type { ElementContext } from "../elements/elementFamily";
import { familyOf } from "../elements/families";
import type { ProjectItem } from "../shell/projectRecord";
import type { ElementPartList } from "./partListRecords";

/** What one element is cut and bought from, straight from its family. */
export function buildElementPartList(
  item: ProjectItem,
  context: ElementContext,
): ElementPartList | null {
  return familyOf(item)?.parts(item, context) ?? null;
}

import type { ProjectItem } from "../../shell/project/projectRecord";
import type { ElementContext } from "../elementFamily";
import type { ExpandedPartLine, PartLine } from "../partListRecords";
import { buildElementPartList } from "./buildElementPartList";

/** One entry for every single panel of an element's list, in the order of the list. */
export function expandedElementParts(
  item: ProjectItem,
  context: ElementContext,
): ExpandedPartLine[] {
  return expandPartLines(buildElementPartList(item, context)?.parts ?? []);
}

export function expandPartLines(lines: readonly PartLine[]): ExpandedPartLine[] {
  return lines.flatMap((line) => {
    const count = line.qty ?? 1;
    return Array.from({ length: count }, (_, index) => ({
      ...line,
      displayName: count > 1 ? `${line.name} ${index + 1}` : line.name,
    }));
  });
}

import type { ProjectItem } from "../../shell/project/projectRecord";
import type { ElementContext } from "../elementFamily";
import { familyOf } from "../families";
import type { ElementPartList } from "../partListRecords";
import { finishCabinet } from "./finishCabinet";

/**
 * The boards and hardware of an element of this kind, before part overrides and the choice of legs
 * are applied. The order of the lines names the parts of the 3D model.
 */
export function buildElementPartList(
  item: ProjectItem,
  context: ElementContext,
): ElementPartList | null {
  const list = familyOf(item)?.parts(item, context) ?? null;
  return list && item.type === "cabinet" ? finishCabinet(list, item, context) : list;
}

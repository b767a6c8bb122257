import type { ChipboardTableItem } from "../../elements/families/table/chipboardTable";
import {
  type ChipboardTableGeometry,
  chipboardTableGeometry,
} from "../../elements/families/table/chipboardTableGeometry";
import { type TableJoinery, tableJoineryHoles } from "./tableJoineryHoles";

/** The joints that the user chose for a table; null when its sizes leave no room for the legs. */
export function tableJoinery(item: ChipboardTableItem): TableJoinery | null {
  let table: ChipboardTableGeometry;
  try {
    table = chipboardTableGeometry(item);
  } catch {
    return null;
  }
  return tableJoineryHoles(table, item.tableBackJoin, item.tableTopJoin);
}

import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import type { PartLine } from "../../partListRecords";
import { decorativeSidePanelLines } from "../../parts/finishCabinet";

type KeyedLine = Pick<PartLine, "name" | "keyName" | "qty">;

/** A cabinet's `keyNames`: one name for each copy of its lines, then for its side panels. */
export function keyNamesOf(
  lines: readonly KeyedLine[],
  item: CabinetItem,
  context: ElementContext,
): string[] {
  return [...lines, ...decorativeSidePanelLines(item, context)].flatMap(
    ({ name, keyName = name, qty }) =>
      Array.from({ length: qty }, (_, index) => (qty > 1 ? `${keyName} ${index + 1}` : keyName)),
  );
}

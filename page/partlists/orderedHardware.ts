import type { ElementContext } from "../elements/elementFamily";
import type { ElementPartList, HardwareLine } from "../elements/partListRecords";
import { type HandleFields, handleHardwareLine } from "../elements/units/handles";
import { blazicTableLegSets, metalBaseCostEntries } from "../hardware/catalogs/metalTableBases";
import { supplierRows } from "../materials/database/supplierDatabase";
import type { ProjectItem } from "../shell/project/projectRecord";
import { elementPartList } from "./elementPartList";
import { ledLines } from "./ledLines";
import { missingElementText } from "./missingElementText";

/**
 * The fittings, lights and table bases to buy for one element. The order list, the cost report and the
 * work order all take them from here, so they agree on these; mirrors and glass are in the cost report
 * only. `list` is the element's part list.
 */
export function orderedHardware(
  item: ProjectItem,
  context: ElementContext,
  list: ElementPartList | null = elementPartList(item, context),
): HardwareLine[] {
  const missing = missingElementText(item);
  const handle = handleHardwareLine(item as HandleFields, list?.parts);
  return [
    ...(list?.hardware ?? []),
    ...ledLines(item, context, list),
    ...(handle ? [handle] : []),
    ...tableBaseLines(item),
    ...(missing ? [{ ...nothingToBuy, name: missing }] : []),
  ];
}

const nothingToBuy = { supplier: "", code: "", qty: 0, unit: "kom", impossible: true } as const;

function tableBaseLines(item: ProjectItem): HardwareLine[] {
  const entries = metalBaseCostEntries(item, blazicTableLegSets, supplierRows("okovi::Ostali"));
  return entries.map(({ key, supplier, supplierCode, label, unit, unitPrice }) => ({
    ...{ supplier, code: supplierCode, name: label, qty: 1, unit, unitPrice, priceKind: key },
    status: supplierCode
      ? `Kataloška šifra${unit === "par" ? " za par" : ""}`
      : "Kataloška šifra nije potvrđena",
  }));
}

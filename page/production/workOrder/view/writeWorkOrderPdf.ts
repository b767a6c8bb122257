/*
 * Turns the dialog's choice into a saved PDF. `savePdf` provides the letterhead, and its callback
 * collects the data of the chosen elements and passes it to `drawWorkOrder`. Everything is taken
 * from one element context, so the overview, the filter and the lists rest on the same project.
 */
import type { ElementContext } from "../../../elements/elementFamily";
import { elementContext } from "../../../elements/view/elementContext";
import { aggregateHardwareLines } from "../../../hardware/prices/priceHardware";
import { elementPartList } from "../../../partlists/elementPartList";
import { orderedHardware } from "../../../partlists/orderedHardware";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { furnitureItems } from "../../../shell/project/projectSummary";
import { safeFileName } from "../../../shell/safeFileName";
import { workspace } from "../../../shell/view/workspaceState";
import { elementExtents } from "../../models/view/elementExtents";
import { hungDoors } from "../../models/view/hungDoors";
import { elementSegments, wireframeSegments } from "../../models/view/viewSegments";
import { savePdf } from "../../pdf/view/savePdf";
import { drawWorkOrder, type WorkOrder } from "../drawWorkOrder";
import { hasHingeMarks } from "../hingeMarks";
import type { WorkOrderList } from "../workOrderTables";

interface WorkOrderChoice {
  withOverview: boolean;
  /**
   * Ids as strings, since they come from the page. The filter below converts each item's id before
   * it looks it up.
   */
  itemIds: ReadonlySet<string>;
}

export function writeWorkOrderPdf(choice: WorkOrderChoice): Promise<void> {
  const fileName = `${safeFileName(workspace.currentProject.name)}-radni-nalog.pdf`;
  // The project is read when `savePdf` calls back, and as an argument it is complete before the
  // drawing begins. The file name is already fixed by then.
  return savePdf(fileName, (letterhead) => drawWorkOrder(readWorkOrder(choice), letterhead));
}

/** Reads everything at once: the project may change while the pages are drawn. */
function readWorkOrder({ withOverview, itemIds }: WorkOrderChoice): WorkOrder {
  const context = elementContext();
  const { project } = context;
  return {
    overview: withOverview ? { project, edges: wireframeSegments(project.items) } : null,
    elements: furnitureItems(project)
      .filter(({ id }) => itemIds.has(String(id)))
      .map((item) => ({
        item,
        sizes: elementExtents(item),
        edges: elementSegments(item),
        doors: hasHingeMarks(item) ? hungDoors(item) : [],
        list: workOrderList(item, context),
      })),
  };
}

/** With the articles, codes and quantities of the order list. */
function workOrderList(item: ProjectItem, context: ElementContext): WorkOrderList {
  // Needed first, because the hardware is worked out from it too. An element without a part list
  // gets an empty parts table, but its hardware is still asked for.
  const list = elementPartList(item, context);
  const hardware = orderedHardware(item, context, list);
  // Only this element's hardware goes in, so quantities are never added up across elements; each
  // page lists what its own element needs.
  return { parts: list?.parts ?? [], hardware: aggregateHardwareLines([{ hardware }]) };
}

import { elementContext } from "../../elements/view/elementContext";
import type { CuttingLayout } from "../../production/cutting/cuttingRecords";
import { errorText } from "../../shell/errorText";
import { createModal } from "../../shell/view/createModal";
import { control, el } from "../../shell/view/dom";
import { storeOfferCostSnapshot } from "../../shell/view/offerCosts";
import {
  type CostLine,
  collectJobCosts,
  costTotal,
  groupCostLinesBySupplier,
  priceCostEntries,
} from "../costs/costReport";
import { collectProjectPartLists } from "../elementPartList";
import { createCostTable } from "./createCostTable";
import {
  readCostDiscounts,
  readCostPriceOverrides,
  setCostDiscount,
  setCostPriceOverride,
} from "./ownPrices";

/** The dialog "Troškovnik". `upToDateLayout` gives null when the project changed since its boards were laid out. */
export function createCostReport(upToDateLayout: () => CuttingLayout | null) {
  // Every typed price is stored at once.
  const modal = createModal(control("vtCostOverlay"), { onEscape: () => modal.close() });
  const notes = el("div", { id: "vtCostNotes", attributes: { role: "status" } });
  control("vtCostExcel").before(notes);

  /** Prices the open project anew and returns its lines; offers take the total from here. */
  function render(): CostLine[] {
    const content = control("vtCostContent");
    // A failure below must not leave the prices of another project on screen.
    content.replaceChildren();
    notes.replaceChildren();
    try {
      collectProjectPartLists(elementContext());
    } catch (error) {
      // No optimisation would help: an element can't be built.
      content.append(el("p", {}, errorText(error)));
      return [];
    }
    const layout = upToDateLayout();
    if (!layout) {
      content.append(el("p", {}, "Najprije pokrenite optimizaciju."));
      return [];
    }
    const { entries, problems } = collectJobCosts(layout.groups, elementContext());
    const price = () => {
      const own = { prices: readCostPriceOverrides(), discounts: readCostDiscounts() };
      return groupCostLinesBySupplier(priceCostEntries(entries, own));
    };
    const follow = () => {
      const groups = price();
      table.show(groups);
      const { totalCents, missing } = costTotal(groups);
      const texts = [
        ...(missing > 0 ? [missingNote(missing)] : []),
        ...(layout.leavesPiecesOut ? [piecesLeftOutNote] : []),
        ...problems,
      ];
      notes.replaceChildren(...texts.map((text) => el("p", {}, text)));
      // An imported list's boards with the project's fittings are not the price of this project.
      if (layout.isImported) notes.append(el("p", {}, "Ploče su iz uvezene krojne liste."));
      else storeOfferCostSnapshot(totalCents, texts.length > 0);
    };
    const table = createCostTable(price(), {
      setPrice(lineKey, price) {
        setCostPriceOverride(lineKey, price);
        follow();
      },
      setDiscount(lineKey, percent) {
        setCostDiscount(lineKey, percent);
        follow();
      },
    });
    content.append(el("h3", { className: "visually-hidden" }, "TROŠKOVNIK"), table.element);
    follow();
    return price().flatMap(({ rows }) => rows);
  }

  return {
    render,
    open() {
      modal.open();
      render();
    },
    close: modal.close,
  };
}

const missingNote = (count: number) => `Bez cijene: ${count} stavki. Ukupni iznos nije potpun.`;
const piecesLeftOutNote = "Dio komada isključen je iz optimizacije i nije obračunat.";

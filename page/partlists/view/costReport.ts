/*
 * Prices the boards and fittings of the current layout in a dialog and hands the total to the
 * offers. A render collects the cost entries once; after that, a typed price or discount is stored
 * and the same entries are priced again. Table, notes and offer total are refreshed together from
 * that one result, so they can't disagree.
 */
import type { CuttingLayout } from "../../production/cuttingRecords";
import { control, el } from "../../shell/view/dom";
import { elementContext } from "../../shell/view/elementContext";
import { storeOfferCostSnapshot } from "../../shell/view/offerCosts";
import { collectJobCosts, groupCostLinesBySupplier, priceCostEntries } from "../costReport";
import { createCostTable } from "./costTable";
import {
  readCostDiscounts,
  readCostPriceOverrides,
  setCostDiscount,
  setCostPriceOverride,
} from "./ownPrices";

/** The dialog "Troškovnik". `upToDateLayout` gives null when the project changed since its boards were laid out. */
export function createCostReport(upToDateLayout: () => CuttingLayout | null) {
  const notes = el("div", { id: "vtCostNotes", attributes: { role: "status" } });
  control("vtCostExcel").before(notes);

  /** Prices the open project anew; offers take the total from here. */
  function render(): void {
    const content = control("vtCostContent");
    notes.replaceChildren();
    const layout = upToDateLayout();
    // Leaves before the snapshot is stored, so the offers keep the total from an earlier render.
    if (!layout) {
      content.replaceChildren(el("p", {}, "Najprije pokrenite optimizaciju."));
      return;
    }
    const { entries, problems } = collectJobCosts(layout.groups, elementContext());
    const priced = () =>
      groupCostLinesBySupplier(
        priceCostEntries(entries, {
          prices: readCostPriceOverrides(),
          discounts: readCostDiscounts(),
        }),
      );
    // Uses `table`, which is declared further down. That works because it first runs after the
    // table exists: from the table's own callbacks and from the last line of `render`.
    const follow = () => {
      const groups = priced();
      table.show(groups);
      const missing = groups.reduce((sum, group) => sum + group.missing, 0);
      const texts = missing > 0 ? [missingNote(missing), ...problems] : problems;
      notes.replaceChildren(...texts.map((text) => el("p", {}, text)));
      const total = groups.reduce((sum, group) => sum + group.total, 0);
      // Unpriced lines, reported problems and pieces left out of the layout each make the total
      // partial, although the last has no note of its own here.
      const isPartial = missing > 0 || problems.length > 0 || layout.leavesPiecesOut;
      // The tolerance lifts halves that a product of decimals leaves a hair too low.
      storeOfferCostSnapshot(Math.round(total * 100 + 1e-7), isPartial);
    };
    const table = createCostTable(priced(), {
      setPrice(lineKey, price) {
        setCostPriceOverride(lineKey, price);
        follow();
      },
      setDiscount(lineKey, percent) {
        setCostDiscount(lineKey, percent);
        follow();
      },
    });
    const heading = el("h3", { className: "visually-hidden" }, "TROŠKOVNIK");
    content.replaceChildren(heading, table.element);
    // Fills the notes and stores the total right away; otherwise the offers would wait for the
    // first typed price.
    follow();
  }

  return {
    render,
    open() {
      control("vtCostOverlay").classList.remove("hidden");
      render();
    },
    close() {
      control("vtCostOverlay").classList.add("hidden");
    },
  };
}

const missingNote = (count: number) => `Bez cijene: ${count} stavki. Ukupni iznos nije potpun.`;

import type { ElementPartList } from "../../elements/partListRecords";
import { elementContext } from "../../elements/view/elementContext";
import type { CuttingLayout } from "../../production/cutting/cuttingRecords";
import { errorText } from "../../shell/errorText";
import { createModal } from "../../shell/view/createModal";
import { control, el } from "../../shell/view/dom";
import { storeOfferCostSnapshot } from "../../shell/view/offerCosts";
import {
  collectJobCosts,
  costTotal,
  groupCostLinesBySupplier,
  type PricedJob,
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

export interface RenderedCosts extends PricedJob {
  /** False when the open project couldn't be priced, so that only an earlier report's price exists. */
  isCurrent: boolean;
}

/** The dialog "Troškovnik". `upToDateLayout` gives null when the project changed since its boards were laid out. */
export function createCostReport(upToDateLayout: () => CuttingLayout | null) {
  // Every typed price is stored at once.
  const modal = createModal(control("vtCostOverlay"), { onEscape: () => modal.close() });
  const notes = el("div", { id: "vtCostNotes", attributes: { role: "status" } });
  control("vtCostExcel").before(notes);

  /** Prices the open project anew; offers take the total from here. */
  function render(): RenderedCosts {
    const content = control("vtCostContent");
    // A failure below must not leave the prices of another project on screen.
    content.replaceChildren();
    notes.replaceChildren();
    let lists: ElementPartList[];
    try {
      lists = collectProjectPartLists(elementContext());
    } catch (error) {
      // No optimisation would help: an element can't be built.
      content.append(el("p", {}, errorText(error)));
      return nothingPriced;
    }
    const layout = upToDateLayout() ?? (hasBoards(lists) ? null : layoutWithoutBoards);
    const { entries, problems } = collectJobCosts(layout?.groups ?? [], elementContext());
    if (!layout || (entries.length === 0 && problems.length === 0)) {
      content.append(el("p", {}, "Najprije pokrenite optimizaciju."));
      return nothingPriced;
    }
    const price = () => {
      const own = { prices: readCostPriceOverrides(), discounts: readCostDiscounts() };
      const groups = groupCostLinesBySupplier(priceCostEntries(entries, own));
      const { totalCents, missing } = costTotal(groups);
      const gaps = [
        ...(missing > 0 ? [`Stavki bez cijene: ${missing}.`] : []),
        ...(layout.piecesLeftOut > 0 ? [piecesLeftOutNote] : []),
        ...problems,
      ];
      return { groups, totalCents, gaps };
    };
    const follow = () => {
      const { groups, totalCents, gaps } = price();
      const isComplete = gaps.length === 0;
      table.show(groups, isComplete);
      const texts = isComplete ? [] : [...gaps, "Ukupni iznos nije potpun."];
      notes.replaceChildren(...texts.map((text) => el("p", {}, text)));
      // An imported list's boards with the project's fittings are not the price of this project.
      if (layout.isImported) notes.append(el("p", {}, "Ploče su iz uvezene krojne liste."));
      else storeOfferCostSnapshot(totalCents, !isComplete);
    };
    const table = createCostTable(price().groups, {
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
    const { groups, gaps } = price();
    const lines = groups.flatMap(({ rows }) => rows);
    return { lines, gaps, isCurrent: !layout.isImported };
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

const nothingPriced: RenderedCosts = { lines: [], gaps: [], isCurrent: false };

const hasBoards = (lists: readonly ElementPartList[]) =>
  lists.some(({ parts }) => parts.some(({ qty, notFromSheet }) => qty > 0 && !notFromSheet));

/** Table bases, mirrors and other bought articles need no optimisation. */
const layoutWithoutBoards: Pick<CuttingLayout, "groups" | "piecesLeftOut" | "isImported"> = {
  groups: [],
  piecesLeftOut: 0,
};

const piecesLeftOutNote = "Dio komada isključen je iz optimizacije i nije obračunat.";

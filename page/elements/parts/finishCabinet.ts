/*
 * Completes the part list that a cabinet's generator made. The list passes through the double
 * bottom, hanger and drawer system steps, each working on the result of the one before; then side
 * panels are added, hardware lines get their codes, and decors are filled in last.
 */
import { matchAxisProArticle } from "../../hardware/prices/matchAxisProArticle";
import { resolveForestCatalogCode } from "../../hardware/prices/resolveForestCatalogCode";
import { type CabinetItem, defaultDecor } from "../../shell/project/projectRecord";
import type { ElementContext } from "../elementFamily";
import { applyDrawerSystem } from "../lines/drawerLines";
import type { ElementPartList, HardwareLine, PartLine } from "../partListRecords";
import { applyLamaHangerToCutList } from "../units/corpusB";
import { decorativeSidePanelSpecs } from "../units/decorativeSidePanels";
import { drawerFrontLayout, pedestalBodyHeight } from "../units/drawers/drawerLayout";
import { extraFloorOf, shortenForDoubleBottom } from "../units/upperUnits";
import { applyItemDecors } from "./applyItemDecors";

/** The steps that every cabinet's list goes through: side panels, article codes and the item's decors. */
export function finishCabinet(
  plain: ElementPartList,
  item: CabinetItem,
  context: ElementContext,
): ElementPartList {
  const shortened = shortenForDoubleBottom(plain, extraFloorOf(item, context.project));
  const list = applyDrawerSystem(applyLamaHangerToCutList(shortened, item), item);
  // The side panels go to the end, so the lines before them keep their index, by which the 3D
  // model names its parts.
  const finished = {
    ...list,
    parts: [...list.parts, ...decorativeSidePanelLines(item, context)],
    hardware: list.hardware.map((line) => completeLine(line, item)),
  };
  // Without a front decor both spellings of the front placeholder become "U702 PM". An empty
  // string gets past ?? and leaves the placeholders as they are.
  return applyItemDecors(
    finished,
    item.corpusMaterial ?? defaultDecor,
    item.frontMaterial ?? "U702 PM",
  );
}

function completeLine(line: HardwareLine, item: CabinetItem): HardwareLine {
  const { drawerColor, legHeight } = item;
  // The article match works on the line that already went through the catalog code step, so the
  // two can't be swapped freely.
  const withCode = resolveForestCatalogCode(line, {
    drawerColor,
    legHeight,
    drawerCount: drawerFrontLayout(item).length,
    bodyHeight: pedestalBodyHeight(item),
  });
  return matchAxisProArticle(withCode, { drawerColor });
}

/**
 * Panels alike on both sides make one line with quantity 2. The material is marked final because a
 * panel's own decor may be "W960 ST7", which would otherwise be taken for a placeholder and
 * replaced by the carcass decor.
 */
export function decorativeSidePanelLines(item: CabinetItem, context: ElementContext): PartLine[] {
  return decorativeSidePanelSpecs(item, context).map((panel) => ({
    group: "DBS",
    name: "Dupla bočna stranica",
    qty: panel.sides.length,
    w: panel.depth,
    h: panel.height,
    material: `${panel.material} ${panel.thickness} mm`,
    edges: "Sve četiri strane ABS 1 mm u dekoru DBS-a",
    ...(panel.grain === "horizontal" && { grain: "Vodoravno" }),
    finalTexts: ["material"],
  }));
}

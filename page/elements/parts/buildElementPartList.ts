import { matchAxisProArticle } from "../../hardware/matchAxisProArticle";
import { resolveForestCatalogCode } from "../../hardware/resolveForestCatalogCode";
import {
  type CabinetItem,
  defaultDecor,
  type ProjectItem,
} from "../../shell/project/projectRecord";
import type { ElementContext } from "../elementFamily";
import { familyOf } from "../families";
import { applyDrawerSystem } from "../lines/drawerLines";
import type { ElementPartList, HardwareLine, PartLine } from "../partListRecords";
import { applyLamaHangerToCutList } from "../units/corpusB";
import { decorativeSidePanelSpecs } from "../units/decorativeSidePanels";
import { extraFloorOf, shortenForDoubleBottom } from "../units/upperUnits";
import { applyItemDecors } from "./applyItemDecors";

/**
 * What an element of this kind is cut and bought from, before anybody changed a single part of it or
 * chose its legs. The order of the lines names the parts of the 3D model.
 */
export function buildElementPartList(
  item: ProjectItem,
  context: ElementContext,
): ElementPartList | null {
  const list = familyOf(item)?.parts(item, context) ?? null;
  return list && item.type === "cabinet" ? finishCabinet(list, item, context) : list;
}

function finishCabinet(
  plain: ElementPartList,
  item: CabinetItem,
  context: ElementContext,
): ElementPartList {
  const shortened = shortenForDoubleBottom(plain, extraFloorOf(item, context.project));
  const list = applyDrawerSystem(applyLamaHangerToCutList(shortened, item), item);
  const finished = {
    ...list,
    parts: [...list.parts, ...decorativeSidePanelLines(item)],
    hardware: list.hardware.map((line) => completeLine(line, item)),
  };
  return applyItemDecors(
    finished,
    item.corpusMaterial ?? defaultDecor,
    item.frontMaterial ?? "U702 PM",
  );
}

function completeLine(line: HardwareLine, item: CabinetItem): HardwareLine {
  const { drawerColor, legHeight } = item;
  return matchAxisProArticle(resolveForestCatalogCode(line, { drawerColor, legHeight }), {
    drawerColor,
  });
}

function decorativeSidePanelLines(item: CabinetItem): PartLine[] {
  return decorativeSidePanelSpecs(item).map((panel) => ({
    group: "DBS",
    name: "Dupla bočna stranica",
    qty: panel.sides.length,
    w: panel.depth,
    h: panel.height,
    material: `${panel.material} ${panel.thickness} mm`,
    edges: "Sve četiri strane ABS 1 mm u dekoru DBS-a",
    finalTexts: ["material"],
  }));
}

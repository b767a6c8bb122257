import type { ElementContext } from "../elements/elementFamily";
import { familyOf } from "../elements/families";
import type { ElementPartList } from "../elements/partListRecords";
import { buildElementPartList } from "../elements/parts/buildElementPartList";
import { checkPartSizes } from "../elements/parts/checkPartSizes";
import { applyPartOverrides } from "../elements/parts/partOverrides";
import { elementDrawnParts } from "../elements/parts/partTagging";
import { applySupportSelection, supportMode, supportOptions } from "../elements/units/supports";
import { rodCode, rodHolderCode } from "../hardware/wardrobeRod";
import { supplierRows } from "../materials/database/supplierDatabase";
import { detectBoardSupplier } from "../materials/stockSheet";
import { errorText } from "../shell/errorText";
import type { ProjectItem } from "../shell/project/projectRecord";
import { fittingsOfParts } from "./fittingsOfParts";

/**
 * The boards and hardware of one element of the project, as the user made it: with its
 * chosen legs and the changes of its single parts. Null for what is neither cut nor bought.
 * Throws "<name>: <message>" when the element can't be built.
 */
export function elementPartList(
  item: ProjectItem,
  context: ElementContext,
): ElementPartList | null {
  try {
    const list = editedPartList(item, context);
    if (list) checkPartSizes(list.parts);
    return list;
  } catch (cause) {
    throw new Error(`${item.name || "Element bez naziva"}: ${errorText(cause)}`, { cause });
  }
}

function editedPartList(item: ProjectItem, context: ElementContext): ElementPartList | null {
  const built = buildElementPartList(item, context);
  if (!built) return null;
  const list = withChosenSupports(built, item);
  const { partOverrides } = item;
  if (partOverrides && Object.keys(partOverrides).length > 0) {
    const drawn = elementDrawnParts(item, context);
    list.hardware = fittingsOfParts(list, drawn, partOverrides);
    const tags = drawn.map(({ tag }) => tag);
    list.parts = applyPartOverrides(list.parts, partOverrides, tags);
  }
  return withRodLength(list);
}

function withChosenSupports(list: ElementPartList, item: ProjectItem): ElementPartList {
  const mode = "supportSelection" in item && item.supportSelection ? supportMode(item, list) : null;
  if (!mode) return list;
  return applySupportSelection(list, item, supportOptions(mode, supplierRows("okovi::Ostali")));
}

/** A wardrobe's rod is as long as its bottom; without one there is nothing to hang it in. */
function withRodLength(list: ElementPartList): ElementPartList {
  if (!list.hardware.some(({ code }) => code === rodCode)) return list;
  const bottom = list.parts.find(({ group, name }) => group === "Korpus" && name === "Pod");
  const quantities: Record<string, number> = {
    [rodCode]: (bottom?.w ?? 0) / 1000,
    [rodHolderCode]: bottom ? 2 : 0,
  };
  const hardware = list.hardware
    .map((line) => ({ ...line, qty: quantities[line.code] ?? line.qty }))
    .filter(({ code, qty }) => !(code in quantities) || qty > 0);
  return { ...list, hardware };
}

/** The lists of everything that is cut, in the project's order. */
export function collectProjectPartLists(context: ElementContext): ElementPartList[] {
  return context.project.items.flatMap((item) => {
    const family = familyOf(item);
    const list = family?.isCut ? elementPartList(item, context) : null;
    if (!list) return [];
    list.itemId = item.id;
    list.optimizerSupplier = detectBoardSupplier(item, context.project);
    if (family?.stockSheet) list.optimizerSheet = family.stockSheet(item);
    return list;
  });
}

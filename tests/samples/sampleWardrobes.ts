import { changeElement } from "../../page/editor/changeElement";
import { elementForm } from "../../page/editor/elementForm";
import { newItem } from "../../page/editor/newItem";
import type { DrawingNode } from "../../page/elements/elementDrawing";
import type { ElementContext } from "../../page/elements/elementFamily";
import type { PedestalItem } from "../../page/elements/families/pedestal/pedestalItem";
import type { WardrobeItem } from "../../page/elements/families/wardrobe/wardrobeItem";
import { panelBox } from "../../page/elements/parts/partPlacement";
import { ownPanels } from "../../page/elements/parts/partTagging";
import { elementPartList } from "../../page/partlists/elementPartList";
import { plainNumber } from "../../page/shell/numbers";
import type { ProjectItem } from "../../page/shell/project/projectRecord";
import { contextOf } from "./sampleUnits";

export type AnyWardrobe = WardrobeItem & PedestalItem;

/** A new item of the palette at the origin, with its kind as its id unless `change` says otherwise. */
export function fromPalette(kind: string, change: Partial<AnyWardrobe> = {}): AnyWardrobe {
  const origin = { x: 0, z: 0 };
  const item = newItem(kind, kind, origin, origin, contextOf().project);
  return { ...(item as AnyWardrobe), ...change };
}

/** The part list as texts such as "2 Vrata 296×1796". */
export const cutOf = (item: ProjectItem, context = contextOf(item)): string[] =>
  (elementPartList(item, context)?.parts ?? []).map(
    ({ qty, name, w, h }) => `${qty} ${name} ${plainNumber(w)}×${plainNumber(h)}`,
  );

/** The hardware list as texts such as "4 Noga 423 80 mm". */
export const boughtOf = (item: ProjectItem, context = contextOf(item)): string[] =>
  (elementPartList(item, context)?.hardware ?? []).map(({ qty, name }) => `${qty} ${name}`);

/** The drawn bodies of one line, each in the frame of its group. */
export function drawnOf(item: ProjectItem, line: string, context = contextOf(item)) {
  const panelsOf = (nodes: readonly DrawingNode[]): ReturnType<typeof ownPanels> =>
    nodes.flatMap((node) => (node.type === "group" ? panelsOf(node.children) : ownPanels(node)));
  return panelsOf(context.familyOf(item)!.panels(item, context).nodes)
    .filter((panel) => panel.line === line)
    .map((panel) => ({ ...panelBox(panel).base, material: "material" in panel && panel.material }));
}

export const fieldOf = (item: ProjectItem, id: string, context = contextOf(item)) =>
  elementForm(item, context)
    .flat()
    .find((field) => field.id === id);

/** Enters the texts into the item's form, one after the other. */
export function enter<Item extends ProjectItem>(
  item: Item,
  entries: Readonly<Record<string, string>>,
  context: ElementContext = contextOf(item),
): Item {
  for (const [id, text] of Object.entries(entries)) {
    const field = fieldOf(item, id, context);
    if (!field) throw new TypeError(`The form has no field ${id}.`);
    changeElement(item, field, text, context);
  }
  return item;
}

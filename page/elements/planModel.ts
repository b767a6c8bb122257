import type { ProjectItem } from "../shell/project/projectRecord";
import type { DrawingNode, ElementDrawing } from "./elementDrawing";
import type { ElementContext } from "./elementFamily";
import { familyOf } from "./families";
import { migrateWorktopOverrideKeys } from "./parts/groupTemplates";
import { type SlotLines, slotLinesOf } from "./parts/partTagging";

/** Everything that an element's model is made from, besides the item itself. */
export interface ModelPlan {
  drawing: ElementDrawing;
  lines: SlotLines;
  /** False when the family read nothing but the item: the same item then gives the same plan. */
  readsSurroundings: boolean;
}

/** It may write the item's derived fields, as the family's `panels` does. */
export function planModel(item: ProjectItem, context: ElementContext): ModelPlan {
  const family = familyOf(item);
  if (!family) throw new Error("Za ovu vrstu elementa program nema model.");
  migrateWorktopOverrideKeys(item);
  let readsSurroundings = false;
  const watched = watchContext(context, () => {
    readsSurroundings = true;
  });
  const drawing = family.panels(item, watched);
  const lines = slotLinesOf(item, family, watched);
  return { drawing, lines, readsSurroundings };
}

/** Passing the project on doesn't count as a read; accessing one of its members does. */
function watchContext(context: ElementContext, onRead: () => void): ElementContext {
  const read = <Value>(value: Value): Value => {
    onRead();
    return value;
  };
  return {
    project: new Proxy(context.project, {
      get: (project, name) => read(Reflect.get(project, name)),
    }),
    get optimizerTrim() {
      return read(context.optimizerTrim);
    },
    isGrainLocked: (material) => read(context.isGrainLocked(material)),
    familyOf: context.familyOf,
  };
}

export const countLedStrips = (nodes: readonly DrawingNode[]): number =>
  nodes.reduce(
    (sum, node) =>
      sum + (node.type === "group" ? countLedStrips(node.children) : Number(node.type === "led")),
    0,
  );

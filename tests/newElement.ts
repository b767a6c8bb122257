import { changeElement } from "../page/editor/changeElement";
import { elementForm } from "../page/editor/elementForm";
import { newItem } from "../page/editor/newItem";
import { elementPartList } from "../page/partlists/elementPartList";
import type { ProjectItem } from "../page/shell/project/projectRecord";
import { contextOf } from "./sampleUnits";

/** A new element of a palette kind with these fields, in a project together with `others`. */
export function newElement(kind: string, fields: object = {}, ...others: ProjectItem[]) {
  const context = contextOf(...others);
  const origin = { x: 0, z: 0 };
  const item = newItem(kind, `${kind}-${others.length}`, origin, origin, context.project);
  context.project.items.push(Object.assign(item, fields));
  const list = () => elementPartList(item, context)!;
  return {
    item,
    context,
    list,
    nodes: () => context.familyOf(item)!.panels(item, context).nodes,
    /** The lines of its part list, such as "2 Noga 725×550". */
    parts: () => list().parts.map(({ qty, name, w, h }) => `${qty} ${name} ${w}×${h}`),
    /** The lines of its hardware, such as "4 Noga 50x17". */
    hardware: () => list().hardware.map(({ qty, name }) => `${qty} ${name}`),
    /** Enters a value in its form. */
    enter(id: string, text: string | number | boolean) {
      const field = elementForm(item, context)
        .flat()
        .find((each) => each.id === id);
      if (!field) throw new Error(`No field ${id}.`);
      changeElement(item, field, String(text), context);
    },
  };
}

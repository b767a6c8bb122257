import { familyOf } from "../elements/families";
import { canLeaveLayout, hasAutoLayout } from "../elements/families/runs/leaveAutoLayout";
import type { ProjectItem } from "../shell/project/projectRecord";

/** The message for an item that can't be dragged; null for one that can. */
export function dragRefusal(item: ProjectItem): string | null {
  const follows = hasAutoLayout(item) && familyOf(item)?.isImmovable;
  if (!follows) return moveRefusal(item);
  return `Element „${item.name || "bez naziva"}” prati elemente na kojima leži. Pomakni njih.`;
}

/** The message for an item that every rebuild puts back beside its elements; null for one that can move. */
export function moveRefusal(item: ProjectItem): string | null {
  if (canLeaveLayout(item) || !familyOf(item)?.followsOthers?.(item)) return null;
  return `Element „${item.name || "bez naziva"}” prati druge elemente i ne može se zasebno pomaknuti ni zakrenuti.`;
}

import type { ElementContext } from "../elements/elementFamily";
import { familyOf } from "../elements/families";
import { isSameRecord } from "../shell/isSameRecord";
import type { ProjectItem } from "../shell/project/projectRecord";

/** A sentence for the user when an entry left another number of drawers than was chosen or was there. */
export function drawerNotice(
  before: ProjectItem,
  after: ProjectItem,
  context: ElementContext,
): string | undefined {
  const countsOf = (item: ProjectItem) => familyOf(item)?.drawerCounts?.(item, context);
  const [old, now] = [countsOf(before), countsOf(after)];
  if (!old || !now) return undefined;
  const isSameChoice = now.chosen === old.chosen;
  const isSame = isSameChoice && now.built === old.built;
  if (now.built === now.chosen) {
    // After a choice that didn't fit, the message line still says so.
    const isNews = isSameChoice ? !isSame : old.built !== old.chosen;
    return isNews ? `Broj ladica: ${now.built}.` : undefined;
  }
  // The same number may be chosen again, because the field shows how many are built.
  if (isSame && !isSameRecord(before, after)) return undefined;
  return `Broj ladica: ${now.built} umjesto ${now.chosen}. Više ih ne stane uz odabrane visine elementa i ladica.`;
}

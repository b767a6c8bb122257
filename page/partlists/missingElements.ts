import { familyOf } from "../elements/families";
import type { ProjectItem } from "../shell/project/projectRecord";

/** For an element that no list holds, since others leave it no place at present; null for any other. */
export function missingElementText(item: ProjectItem): string | null {
  const reason = familyOf(item)?.whyNotShown?.(item);
  return reason ? `Nedostaje element „${item.name || "bez naziva"}”. ${reason}` : null;
}

export const missingElementTexts = (items: readonly ProjectItem[]): string[] =>
  items.flatMap((item) => missingElementText(item) ?? []);

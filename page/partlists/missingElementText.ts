import { familyOf } from "../elements/families";
import type { ProjectItem } from "../shell/project/projectRecord";

/** Names an element that is neither drawn nor listed, with the reason; null for any other element. */
export function missingElementText(item: ProjectItem): string | null {
  const reason = familyOf(item)?.whyNotShown?.(item);
  return reason ? `Nedostaje element „${item.name || "bez naziva"}”. ${reason}` : null;
}

export const missingElementTexts = (items: readonly ProjectItem[]): string[] =>
  items.flatMap((item) => missingElementText(item) ?? []);

import { deepFreeze } from "../../shell/deepFreeze";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { withoutAccents } from "../../shell/withoutAccents";
import type { ExpandedPartLine } from "../partListRecords";
import type { PartDefinition } from "./partTags";

/**
 * An element as a named group of parts. The panels of an element take their keys from its template in
 * drawing order, and changes of single parts are stored under these keys: they must never shift.
 */
export interface GroupTemplate<Part extends PartDefinition = PartDefinition> {
  readonly id: string;
  readonly name: string;
  readonly schemaVersion: number;
  readonly parts: readonly Part[];
}

export const factoryFormula = "Mjere i položaj određuje tvornička formula grupe.";

/** The template of every element without a built-in one: its parts are the lines of its part list. */
export function autoGroupTemplate(
  item: Pick<ProjectItem, "type" | "name" | "model">,
  lines: readonly Partial<Pick<ExpandedPartLine, "name" | "displayName">>[] = [],
): GroupTemplate {
  const counts = new Map<string, number>();
  const named = lines.length > 0 ? lines : [{ name: item.name || "Gotovi dio" }];
  return deepFreeze({
    id: `AUTO:${partSlug(item.model || item.type || "element")}`,
    name: item.name || item.model || item.type || "Element",
    schemaVersion: 1,
    parts: named.map((line, index) => {
      const name = line.displayName || line.name || `Dio ${index + 1}`;
      // A worktop keeps its changes when its thickness changes.
      const base = partSlug(
        item.type === "worktop" ? name.replace(/Radna ploča\s+(20|38)\s*mm/i, "Radna ploča") : name,
      );
      const count = (counts.get(base) ?? 0) + 1;
      counts.set(base, count);
      return {
        id: `${base}-${count}`,
        templateId: partTypeFromName(name),
        name,
        formulaText: factoryFormula,
      };
    }),
  });
}

/** Part keys are made of it, so letters without a base letter, such as "đ", stay hyphens. */
export function partSlug(text = "dio"): string {
  return (
    withoutAccents(text)
      .toLowerCase()
      .replace(/[^a-z0-9]+/g, "-")
      .replace(/^-|-$/g, "") || "dio"
  );
}

const partTypes: readonly [RegExp, string][] = [
  [/stranic|bočn/, "SIDE_PANEL"],
  [/pod/, "CABINET_BOTTOM"],
  [/veznik/, "TIE"],
  [/leđa/, "HARDBOARD_BACK"],
  [/front|vrata/, "DRAWER_FRONT"],
  [/noga/, "LEG"],
];

export function partTypeFromName(name: string): string {
  const lower = name.toLowerCase();
  return partTypes.find(([pattern]) => pattern.test(lower))?.[1] ?? "GENERIC_PART";
}

/** Older projects keyed a worktop's parts by its thickness. */
export function migrateWorktopOverrideKeys<Item extends ProjectItem>(item: Item): Item {
  const overrides = item.partOverrides;
  if (item.type !== "worktop" || !overrides) return item;
  for (const [key, override] of Object.entries(overrides)) {
    const newKey = key.replace(/^radna-ploca-(20|38)-mm(?=-krak-)/, "radna-ploca");
    if (newKey === key) continue;
    overrides[newKey] ??= override;
    delete overrides[key];
  }
  return item;
}

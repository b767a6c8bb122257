import type { PartOverride, ProjectItem } from "../../shell/project/projectRecord";
import type { PartTag } from "./partTags";

type PartKeys = Pick<PartTag, "partKey" | "partLegacyKey">;

/** Names of override fields by part key. */
export type OverrideFields = Readonly<Record<string, readonly (keyof PartOverride)[]>>;

/** The key that holds a part's changes. Older projects keep them under the part's number. */
export function overrideKeyOf(
  { partOverrides = {} }: ProjectItem,
  { partKey, partLegacyKey }: PartKeys,
): string {
  return !partOverrides[partKey] && partOverrides[partLegacyKey] ? partLegacyKey : partKey;
}

export const partOverrideOf = (item: ProjectItem, part: PartKeys): PartOverride =>
  item.partOverrides?.[overrideKeyOf(item, part)] ?? {};

export function setPartOverride(item: ProjectItem, key: string, override: PartOverride): void {
  item.partOverrides = { ...item.partOverrides, [key]: override };
}

export function hidePart(item: ProjectItem, part: PartKeys): void {
  setPartOverride(item, part.partKey, { ...partOverrideOf(item, part), hidden: true });
}

/** Deletes these fields under both keys of each part, and every record that becomes empty. */
export function dropPartOverrideKeys(
  { partOverrides = {} }: ProjectItem,
  parts: readonly PartKeys[],
  fields: OverrideFields,
): void {
  for (const { partKey, partLegacyKey } of parts) {
    for (const key of [partKey, partLegacyKey]) {
      const override = partOverrides[key];
      if (!override) continue;
      for (const name of fields[partKey] ?? []) delete override[name];
      if (Object.keys(override).length === 0) delete partOverrides[key];
    }
  }
}

/** A wall and an element's last part stay: without them the item could never be clicked again. */
export const canHidePart = (item: ProjectItem, shownParts: number): boolean =>
  item.type !== "wall" && shownParts > 1;

export const partStaysMessage = "Gumica radi samo na pojedinačnim dijelovima elementa.";
export const partHiddenMessage = (name = ""): string =>
  `Dio ${name && `„${name}” `}je uklonjen. Naredbom Poništi možeš ga vratiti.`;

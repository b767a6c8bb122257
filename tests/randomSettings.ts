import { changeElement } from "../page/editor/changeElement";
import { elementForm } from "../page/editor/elementForm";
import { newItem } from "../page/editor/newItem";
import type { ElementContext } from "../page/elements/elementFamily";
import { elementFamilies } from "../page/elements/families";
import type { FormField } from "../page/elements/fields/formField";
import { seededRandom } from "../page/production/solver/seededRandom";
import { readNumber } from "../page/shell/numbers";
import type { ProjectItem } from "../page/shell/project/projectRecord";
import { contextOf } from "./sampleUnits";

/** The palette's kinds whose boards are cut. A new family's kinds join by themselves. */
export const cutKinds: readonly string[] = elementFamilies
  .filter(({ isCut }) => isCut)
  .flatMap(({ kinds = {} }) => Object.keys(kinds));

export interface Setting {
  item: ProjectItem;
  context: ElementContext;
  /** The form's accepted changes since the item was new, such as "eWidth=450", for a failure's message. */
  changes: string[];
}

const maxChanges = 8;

/**
 * Settings that a user can reach: the new item first, then `count - 1` others, each after a few random
 * entries in its form. Entries that the form refuses change nothing. The same seed gives the same settings.
 */
export function randomSettings(kind: string, count: number, seed = 1): Setting[] {
  const random = seededRandom(seed);
  return Array.from({ length: count }, (_, index) => {
    const context = contextOf();
    const origin = { x: 0, z: 0 };
    const item = newItem(kind, "1", origin, origin, context.project);
    context.project.items.push(item);
    const setting: Setting = { item, context, changes: [] };
    const entries = index === 0 ? 0 : 1 + Math.floor(random() * maxChanges);
    for (let entry = 0; entry < entries; entry++) enterAtRandom(setting, random);
    return setting;
  });
}

function enterAtRandom({ item, context, changes }: Setting, random: () => number): void {
  const fields = elementForm(item, context).flat().filter(shapesElement);
  if (fields.length === 0) return;
  const field = pick(fields, random);
  const text = randomEntry(field, random);
  try {
    changeElement(item, field, text, context);
    changes.push(`${field.id}=${text}`);
  } catch (error) {
    // A plain Error is the form's refusal; a TypeError or the like is a fault.
    if ((error as Error).constructor !== Error) throw error;
  }
}

const shapesElement = ({ kind, change, disabled, undrawn }: FormField) =>
  change !== undefined && !disabled && !undrawn && ["number", "choice", "check"].includes(kind);

function randomEntry(field: FormField, random: () => number): string {
  if (field.kind === "check") return String(random() < 0.5);
  if (field.options) return String(pick(field.options, random)[0]);
  const shown = readNumber(field.value) || 100;
  const { min = shown * 0.4, max = shown * 1.7 } = field;
  return String(Math.round(min + random() * (max - min)));
}

const pick = <T>(values: readonly T[], random: () => number): T =>
  values[Math.floor(random() * values.length)];

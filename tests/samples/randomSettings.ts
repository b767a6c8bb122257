import { changeElement } from "../../page/editor/changeElement";
import { elementForm } from "../../page/editor/elementForm";
import { newItem } from "../../page/editor/newItem";
import { projectKind } from "../../page/editor/projectKind";
import type { ElementContext } from "../../page/elements/elementFamily";
import { elementFamilies } from "../../page/elements/families";
import type { FormField } from "../../page/elements/fields/formField";
import { seededRandom } from "../../page/production/solver/seededRandom";
import { readNumber } from "../../page/shell/numbers";
import type { ProjectItem, ProjectRecord } from "../../page/shell/project/projectRecord";
import { contextOf } from "./sampleUnits";

/** The palette's kinds whose boards are cut. A new family's kinds join by themselves. */
export const cutKinds: readonly string[] = elementFamilies
  .filter(({ isCut }) => isCut)
  .flatMap(({ kinds = {} }) => Object.keys(kinds))
  .concat("slidingDoors");

interface Setting {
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
    const { project } = context;
    const item =
      kind === "slidingDoors" ? doorsOnRandomRun(project, random) : add(kind, 0, project);
    const setting: Setting = { item, context, changes: [] };
    const entries = index === 0 ? 0 : 1 + Math.floor(random() * maxChanges);
    for (let entry = 0; entry < entries; entry++) enterAtRandom(setting, random);
    return setting;
  });
}

function add(kind: string, x: number, project: ProjectRecord): ProjectItem {
  const item = newItem(kind, String(project.items.length + 1), { x, z: 0 }, { x, z: 0 }, project);
  project.items.push(item);
  return item;
}

/** Sliding doors take their sizes from the wardrobes behind them. */
function doorsOnRandomRun(project: ProjectRecord, random: () => number): ProjectItem {
  const [width, height, depth] = [400, 1500, 350].map((least) =>
    Math.round(least * (1 + 0.7 * random())),
  );
  const count = pick([2, 3, 4, 6], random);
  for (let index = 0; index < count; index++) {
    Object.assign(add("wardrobeLower", index * width, project), { width, height, depth });
  }
  project.selected = "1";
  return projectKind("slidingDoors")!.apply(project, () => "doors");
}

/** Makes one random entry in the item's form. */
export function enterAtRandom({ item, context, changes }: Setting, random: () => number): void {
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

export const pick = <T>(values: readonly T[], random: () => number): T =>
  values[Math.floor(random() * values.length)];

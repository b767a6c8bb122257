import { checkItem } from "../elements/checkItem";
import type { ElementContext, Shortage } from "../elements/elementFamily";
import { followSizes } from "../elements/elementShortLabel";
import { familyOf } from "../elements/families";
import type { FormField } from "../elements/fields/formField";
import { checkPartSizes, requireRoom, widthShortage } from "../elements/parts/checkPartSizes";
import { dropPartOverrideKeys } from "../elements/parts/partOverrideRecords";
import { elementPartTags } from "../elements/parts/partTagging";
import { type HandleFields, tooLongHandle } from "../elements/units/handles";
import { cloneRecord } from "../shell/cloneRecord";
import type { ProjectItem } from "../shell/project/projectRecord";
import { carryTopUnits } from "../workspace/stackOnWardrobe";
import { drawerNotice } from "./drawerNotice";
import { carryContents, keepPlace } from "./keepPlace";
import { fitSidePanels } from "./sidePanelRoom";

type FieldChange = Pick<FormField, "change" | "forAll" | "releases" | "undrawn">;

/**
 * Applies a field's value to the element: on focusout, on Enter and on "Spremi promjene". Everything
 * is validated on copies; an invalid value throws and leaves the project unchanged. Returns what the
 * user should be told about an accepted one.
 */
export function changeElement(
  item: ProjectItem,
  field: FieldChange,
  text: string,
  context: ElementContext,
): string | undefined {
  const { items } = context.project;
  const others = field.forAll
    ? items.filter((other) => other.type === item.type && other !== item)
    : [];
  const changes = [item, ...others].map(
    (target) => [target, changedCopy(target, field, text, context)] as const,
  );
  const notice = drawerNotice(...changes[0], context);
  for (const [target, changed] of changes) {
    carryTopUnits(target, changed, items);
    carryContents(target, changed, items);
    replaceContents(target, changed);
  }
  return notice;
}

function changedCopy(item: ProjectItem, field: FieldChange, text: string, context: ElementContext) {
  const copy = cloneRecord(item);
  field.change?.(copy, text, context);
  keepPlace(item, copy, context.project);
  fitSidePanels(item, copy, context.project);
  checkItem(copy); // an accepted item must also pass the check at the next start
  const isResized = copy.width !== item.width || copy.depth !== item.depth;
  if (isResized || doorsOf(copy) !== doorsOf(item)) followSizes(copy);
  if (field.releases && copy.partOverrides)
    dropPartOverrideKeys(copy, elementPartTags(copy, context), field.releases);
  if (!field.undrawn) requireSound(item, copy, context);
  return copy;
}

/** Throws when the changed copy can't be built, or has a shortage that the element didn't have. */
function requireSound(item: ProjectItem, copy: ProjectItem, context: ElementContext): void {
  const { error, shortage } = tryToBuild(copy, context);
  if (!error && !shortage) return;
  const before = tryToBuild(item, context);
  // An element that couldn't be built before may need several changes until it can.
  if (before.error) return;
  if (error) throw error;
  if (shortage?.missing !== before.shortage?.missing) throw new Error(shortage?.refusal);
}

const doorsOf = (item: ProjectItem) => (item.type === "cabinet" ? item.doorCount : undefined);

/** Changes the item in place, because models and other code hold references to it. */
export function replaceContents(item: ProjectItem, changed: ProjectItem): void {
  for (const key of Object.keys(item)) {
    if (!(key in changed)) delete item[key as keyof ProjectItem];
  }
  Object.assign(item, changed);
}

interface Attempt {
  /** The reason why it can't be built: its family throws, a board has no size left, or no part is left. */
  error?: unknown;
  shortage?: Shortage | null;
}

function tryToBuild(item: ProjectItem, context: ElementContext): Attempt {
  const family = familyOf(item);
  if (!family) return {};
  const copy = cloneRecord(item); // runs write their layout into the item while they are drawn
  const items = context.project.items.map((other) => (other.id === copy.id ? copy : other));
  const changedContext = { ...context, project: { ...context.project, items } };
  try {
    const { nodes } = family.panels(copy, changedContext);
    const list = family.parts(copy, changedContext);
    checkPartSizes(list?.parts ?? []);
    // An element that is derived from others may be empty while there are none.
    const isLost = nodes.length === 0 || (family.isCut && !list);
    requireRoom(!isLost || family.followsOthers?.(copy) === true);
    const parts = list?.parts ?? [];
    const handleShortage = () => tooLongHandle(copy as HandleFields, parts);
    return { shortage: family.shortage?.(copy) ?? widthShortage(parts) ?? handleShortage() };
  } catch (error) {
    return { error };
  }
}

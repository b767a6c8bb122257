import type { ElementContext } from "../elements/elementFamily";
import { familyOf } from "../elements/families";
import type { FieldGroups, FormField } from "../elements/fields/formField";
import { handleFields } from "../elements/fields/handleFields";
import { type HandleFields, linesWithHandle } from "../elements/units/handles";
import type { ProjectItem } from "../shell/project/projectRecord";
import { partListIfBuilt, supportFields } from "./supportFields";

/** The support fields are inserted after the first of these fields that the form has. */
const baseFields = ["ePedestalBase", "eLeg", "eLegHeight"];
const liftField = "eLiftSystem";

/** All fields of an element's form. */
export function elementForm(item: ProjectItem, context: ElementContext): FieldGroups {
  const all = familyOf(item)?.fields?.(item, context) ?? [];
  const idle = takesHandle(item, context) ? [] : handleFields(item).map(({ id }) => id);
  const own = all.map((group) => group.filter(({ id }) => !idle.includes(id)));
  const [base] = baseFields.flatMap((id) => own.flat().filter((field) => field.id === id));
  const [first = [], ...rest] = own.map((group) =>
    group.flatMap((field) => {
      if (field === base) return [field, ...supportFields(item, context)];
      return field.id === liftField ? [field, ...missingLiftNotes(item, context)] : field;
    }),
  );
  return [[nameField(item), ...first], ...rest].filter((group) => group.length > 0);
}

/** The reason why no lift fits the flap: its line has no article. */
function missingLiftNotes(item: ProjectItem, context: ElementContext): FormField[] {
  const missing = partListIfBuilt(item, context)?.hardware.find(({ impossible }) => impossible);
  if (!missing) return [];
  return [{ id: "eMissingLift", label: "", kind: "note", value: missing.name, span: 12 }];
}

/** Aluminium frames and open elements have no front for a handle. */
function takesHandle(item: ProjectItem, context: ElementContext): boolean {
  const list = partListIfBuilt(item, context);
  return !list || linesWithHandle(item as HandleFields, list.parts).length > 0;
}

function nameField({ name = "" }: ProjectItem): FormField {
  return {
    id: "eName",
    label: "Naziv",
    kind: "text",
    value: name,
    span: 12,
    live: true,
    undrawn: true,
    change(copy, text) {
      copy.name = text.trim() || "Bez naziva";
    },
  };
}

import type { ElementContext } from "../elements/elementFamily";
import { familyOf } from "../elements/families";
import type { FieldGroups, FormField } from "../elements/fields/formField";
import type { ProjectItem } from "../shell/project/projectRecord";
import { supportFields } from "./supportFields";

/** The support fields are inserted after the first of these fields that the form has. */
const baseFields = ["ePedestalBase", "eLeg", "eLegHeight"];

/** All fields of an element's form. */
export function elementForm(item: ProjectItem, context: ElementContext): FieldGroups {
  const own = familyOf(item)?.fields?.(item, context) ?? [];
  const [base] = baseFields.flatMap((id) => own.flat().filter((field) => field.id === id));
  const [first = [], ...rest] = own.map((group) =>
    group.flatMap((field) => (field === base ? [field, ...supportFields(item, context)] : field)),
  );
  return [[nameField(item), ...first], ...rest].filter((group) => group.length > 0);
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

import type { ProjectItem } from "../../../shell/project/projectRecord";
import type { FormField } from "../../fields/formField";

/** Hardboard or carcass board. The choice is stored as the flag `key`. */
export function fullBackField<Item extends ProjectItem>(
  item: Item,
  id: string,
  label: string,
  key: keyof Item & string,
): FormField<Item> {
  return {
    id,
    label,
    kind: "choice",
    value: item[key] ? "full" : "thin",
    options: [
      ["thin", "Lesonit 3 mm"],
      ["full", "Puna leđa 18 mm"],
    ],
    change: (copy, text) => void Object.assign(copy, { [key]: text === "full" }),
  };
}

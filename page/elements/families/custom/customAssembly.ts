/*
 * Describes the custom assembly to the rest of the program: the checks of its stored fields, its
 * drawing, part list, form and edits of parts. The form offers one text field per parameter of the
 * definition. Typing into a field stores a formula on the item and computes the item's outer sizes
 * from it.
 */
import { type FieldChecks, is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import type { FieldGroups, FormField } from "../../fields/formField";
import { hideAssemblyPart, moveAssemblyPart } from "./changeAssemblyPart";
import { overallSize } from "./customAssemblyFromFile";
import type { CustomAssemblyItem, ElementParameter } from "./customRecords";
import { drawCustomAssembly } from "./drawCustomAssembly";
import { evaluateAssembly } from "./evaluateAssembly";
import { maxParts } from "./normalizePiecewrightElement";
import { piecewrightPartList } from "./piecewrightPartList";
import { readParameters } from "./resolveElementParameters";

/** An element from a Piecewright file: its parts are formulas over its parameters. */
export const customAssembly = {
  type: "customAssembly",
  isCut: true,
  isAssembly: true,
  hasNoTemplate: true,
  isMeasured: true,
  stored: {
    piecewright: is.required(is.record()),
    modelParameters: is.map(is.either(is.text, is.number)),
    piecewrightOriginalParts: is.list(is.record(), maxParts),
  } satisfies FieldChecks<CustomAssemblyItem>,
  panels: drawCustomAssembly,
  parts: piecewrightPartList,
  fields: parameterFields,
  hidePart: hideAssemblyPart,
  movePart: moveAssemblyPart,
} satisfies ElementFamily<CustomAssemblyItem>;

/** The definition isn't evaluated here: the form must open for an element that no longer computes. */
function parameterFields(item: CustomAssemblyItem): FieldGroups<CustomAssemblyItem> {
  try {
    return [
      readParameters(item.piecewright.parameters).map((parameter) =>
        parameterField(item, parameter),
      ),
    ];
  } catch {
    return []; // the rebuild reports the unreadable definition
  }
}

function parameterField(
  item: CustomAssemblyItem,
  { name, value }: ElementParameter,
): FormField<CustomAssemblyItem> {
  // Formulas are stored by upper-case name, so a parameter "w" is looked up as "W", while its
  // label keeps the file's spelling.
  const key = name.toUpperCase();
  return {
    id: `qzParameter-${key}`,
    label: `${name} (mm)`,
    kind: "text",
    value: String(item.modelParameters?.[key] ?? value),
    change(copy, text) {
      // A new map takes the old one's place, so another item that holds the old map doesn't
      // change.
      copy.modelParameters = { ...copy.modelParameters, [key]: text };
      // Must follow the line above, since the evaluation reads the new formula. It throws on a bad
      // one, such as "0" for W, when `copy` already holds the text.
      Object.assign(copy, overallSize(evaluateAssembly(copy)));
    },
  };
}

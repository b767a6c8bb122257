/*
 * Builds the fields that choose a handle, its look and its place on the front, and the simple lock
 * field. The chosen model steers the rest: without one only the model list is returned, otherwise
 * colours, spacings and positions are offered to suit it. Changes of model, colour or spacing end
 * in `normalizeHandleChoice` on the copy. A change of model also builds the part list, to see
 * whether the handle is too long for it.
 */
import type { HandleChoice, ProjectItem } from "../../shell/project/projectRecord";
import type { ElementContext } from "../elementFamily";
import { storedFrontSides } from "../sides";
import {
  canHaveHandle,
  findHandleModel,
  type HandleFields,
  handleColorsFor,
  handleModelId,
  handleModels,
  handleSpacingsFor,
  normalizeHandleChoice,
  tooLongHandle,
} from "../units/handles";
import { choiceField, type FieldOption, type FormField, measureField } from "./formField";

type HandleItem = ProjectItem & HandleChoice;

/**
 * `handleFields` filters this list, so the order here is the order on the form.
 */
const colors: readonly FieldOption[] = [
  ["chrome", "Krom"],
  ["inox", "Brušeni inox"],
  ["black", "Mat crna"],
  ["white", "Mat bijela"],
  ["gold", "Zlatna"],
  ["anthracite", "Antracit"],
];

/** See `tooLongHandle`; null also for an element that can't be built. */
function tooLongHandleOf(item: ProjectItem, context: ElementContext) {
  const choice = item as HandleFields;
  if (!findHandleModel(choice)) return null;
  try {
    // An item without a family is checked against an empty part list.
    const list = context.familyOf(item)?.parts(item, context);
    return tooLongHandle(choice, list?.parts ?? []);
  } catch {
    // An element that fails to build must not block the choice of a handle, so the error counts as
    // "not too long".
    return null;
  }
}

/** Which handle the fronts carry and where; nothing for elements that open without one. */
export function handleFields<Item extends HandleItem>(item: Item): FormField<Item>[] {
  const handle = item as HandleFields;
  if (!canHaveHandle(handle)) return [];
  const after = (copy: Item) => normalizeHandleChoice(copy as HandleFields);
  const modelChoice = choiceField(
    // Older projects know some models by other ids.
    { ...item, handleModel: handleModelId(handle) },
    "eVtHandle",
    "Ručkica",
    "handleModel",
    [["none", "Bez ručkice"], ...handleModels.map(({ id, name }): FieldOption => [id, name])],
    "none",
    { after },
  );
  const modelField: FormField<Item> = {
    ...modelChoice,
    change(copy, text, context) {
      // Writes the model and normalizes the copy first, because the length check has to see the
      // new handle.
      modelChoice.change?.(copy, text, context);
      // A length that was chosen before can't be corrected while no handle is shown.
      if (!tooLongHandleOf(copy, context)) return;
      // With the stored length gone, normalizing runs again on what is left. If it sets no
      // spacing, the form falls back to 128.
      delete copy.handleSpacing;
      after(copy);
    },
  };
  const model = findHandleModel(handle);
  if (!model) return [modelField];

  // These two models are offered in every colour of the list; others only in those from
  // `handleColorsFor`.
  const hasAnyColor = model.id === "gumb" || model.id === "reling";
  const offered = handleColorsFor(handle);
  const spacings = handleSpacingsFor(handle);
  // The additions may be out of order or repeated; the set and the sort below settle that, so 128,
  // 160, 32, 64 is offered as 32, 64, 128, 160.
  if (model.id === "reling") spacings.push(32, 64);
  const [left, right] = storedFrontSides(item);
  // Recessed models and "gumb" get no spacing field.
  const hasSpacing = !model.recessed && model.id !== "gumb";
  return [
    modelField,
    choiceField(
      item,
      "eVtColor",
      "Boja ručkice",
      "handleColor",
      colors.filter(([color]) => hasAnyColor || offered.includes(String(color))),
      "chrome",
      { after },
    ),
    choiceField(
      item,
      "eVtOrientation",
      "Orijentacija ručkice",
      "handleOrientation",
      [
        ["horizontal", "Horizontalno"],
        ["vertical", "Vertikalno"],
      ],
      "horizontal",
    ),
    ...(hasSpacing
      ? [
          choiceField(
            item,
            "eVtSpacing",
            model.edge ? "Duljina ručkice" : "Osni razmak ručkice",
            "handleSpacing",
            [...new Set(spacings)].sort((a, b) => a - b).map((mm) => [String(mm), `${mm} mm`]),
            128,
            { after },
          ),
        ]
      : []),
    choiceField(
      item,
      "eVtHandleX",
      "Položaj po širini",
      "handleHPosition",
      [
        [left, "Lijevo"],
        ["center", "Sredina"],
        [right, "Desno"],
      ],
      "center",
    ),
    choiceField(
      item,
      "eVtHandleY",
      "Položaj po visini",
      "handleVPosition",
      [
        ["top", "Gore"],
        ["center", "Sredina"],
        ["bottom", "Dolje"],
      ],
      "top",
    ),
    offsetField(item, "eVtOffsetX", "Korekcija vodoravno (mm)", "handleOffsetX"),
    offsetField(item, "eVtOffsetY", "Korekcija okomito (mm)", "handleOffsetY"),
  ];
}

export function simpleLockField<Item extends HandleItem>(item: Item): FormField<Item> {
  const options: FieldOption[] = [
    ["no", "Bez bravice"],
    ["yes", "Bravica"],
  ];
  // Stored as the text "yes" or "no", not as a flag.
  return choiceField(item, "eVtLock", "Bravica", "vtSimpleLock", options, "no");
}

/**
 * The negative minimum is what lets `measureField` accept typed values below zero. The bounds hold
 * only for the arrow keys, so a typed 1500 is stored. An emptied field means 0.
 */
const offsetField = <Item extends HandleItem>(
  item: Item,
  id: string,
  label: string,
  key: "handleOffsetX" | "handleOffsetY",
) => measureField(item, id, label, key, 0, [-1000, 1000, 1]);

/*
 * Builds the form of a single board in two groups, sizes first and then position and decor. A
 * board that follows the chests loses the fields whose values are derived for it. For a bottom one
 * the thickness entry is also checked against the chests in the project.
 */
import { readNumber } from "../../../shell/numbers";
import {
  choiceField,
  decorField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  measureField,
} from "../../fields/formField";
import { chestsFitBottomPanel } from "../chest/chestPanelPlacement";
import type { PanelItem } from "./singlePanel";

const tapes: readonly FieldOption[] = [
  [0.5, "0,5 mm"],
  [1, "1 mm"],
  [2, "2 mm"],
];

const orientations: readonly FieldOption[] = [
  ["vertical", "Okomito"],
  ["horizontal", "Vodoravno"],
];

/**
 * A chest panel keeps thickness, edging and decor; a free panel also gets length, width and
 * orientation.
 */
export function panelFields(item: PanelItem, decor: string): FieldGroups<PanelItem> {
  // The chests give their panel its sizes and its position.
  const ifFree = (...fields: FormField<PanelItem>[]) => (item.chestPanel ? [] : fields);
  return [
    [
      ...ifFree(
        measureField(
          item,
          "ePanelLength",
          "Visina / dužina (mm)",
          "panelLength",
          720,
          [1, 10000, 1],
        ),
        measureField(item, "ePanelWidth", "Širina (mm)", "panelWidth", 560, [1, 10000, 1]),
      ),
      thicknessField(item),
      choiceField(item, "ePanelEdgeThickness", "Kantiranje ploče", "panelEdgeThickness", tapes, 1),
    ],
    [
      ...ifFree(
        choiceField(
          item,
          "ePanelOrientation",
          "Položaj ploče",
          "panelOrientation",
          orientations,
          "vertical",
        ),
      ),
      decorField(item, "eMaterial", "Materijal ploče", "material", decor),
    ],
  ];
}

function thicknessField(item: PanelItem): FormField<PanelItem> {
  // The usual field serves free and top panels as it is; for a bottom panel only its `change` is
  // replaced.
  const field = measureField(
    item,
    "ePanelThickness",
    "Debljina (mm)",
    "panelThickness",
    18,
    [1, 100, 1],
  );
  if (item.chestPanel !== "bottom") return field;
  return {
    ...field,
    // Replaces the usual change, so it must repeat the 1 to 100 range itself.
    change(copy, text, { project }) {
      const thickness = readNumber(text);
      // Written before the check because the fit is judged on the copy with its new thickness; the
      // throw then refuses the entry.
      copy.panelThickness = thickness;
      // The range is tested positively and then negated, so NaN is refused too.
      if (!(thickness >= 1 && thickness <= 100 && chestsFitBottomPanel(copy, project.items))) {
        throw new Error(
          "Odaberi debljinu poda koja ostavlja dovoljno visine svim podnim komodama.",
        );
      }
    },
  };
}

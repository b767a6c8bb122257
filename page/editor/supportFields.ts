/*
 * Builds the form fields for an element's legs or casters: a model choice and a quantity for each
 * support row. Both write through store, which checks all the rows, records the selection and sets
 * the leg height to that of the first model in use. The rows and options are those from when the
 * fields were built, while changes go to the copy handed to each field.
 */
import type { ElementContext } from "../elements/elementFamily";
import { keepWardrobeTotalHeight } from "../elements/families/wardrobe/wardrobeHeights";
import type { FieldOption, FormField } from "../elements/fields/formField";
import type { ElementPartList } from "../elements/partListRecords";
import {
  currentSupportRows,
  type SupportRow,
  supportMode,
  supportOptions,
  validateSupportRows,
} from "../elements/units/supports";
import { supplierRows } from "../materials/database/supplierDatabase";
import { elementPartList } from "../partlists/elementPartList";
import { formatAmount, readNumber } from "../shell/numbers";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";

/**
 * Chosen in the list of models, this value drops the item's own selection. It must differ from the
 * supplier codes and from "", which stands for no casters.
 */
const ownSupports = "__default";

/**
 * Assigns whatever keepWardrobeTotalHeight returns for the new leg height, so other sizes of the
 * item may change along with it.
 */
function setLegHeight(item: CabinetItem, legHeight: number): void {
  Object.assign(item, keepWardrobeTotalHeight(item, { legHeight }));
}

/** The form must open for an element that can't be built, so that its sizes can be corrected. */
export function partListIfBuilt(
  item: ProjectItem,
  context: ElementContext,
): ElementPartList | null {
  // Any error from building the list counts as "can't be built", and callers must be ready for
  // null.
  try {
    return elementPartList(item, context);
  } catch {
    return null;
  }
}

/** Which legs or casters carry the element, and how many; nothing for elements without any. */
export function supportFields(item: ProjectItem, context: ElementContext): FormField[] {
  const list = partListIfBuilt(item, context);
  const mode = supportMode(item, list);
  // Without a list there are no rows to show, so an element that can't be built gets no support
  // fields, even if its mode is known.
  if (!mode || !list) return [];
  const options = supportOptions(mode, supplierRows("okovi::Ostali"));
  const optionOf = (code: string) => options.find((option) => option.code === code);
  const rows = currentSupportRows(item, list, options);
  const isCasters = mode === "casters";

  const models: FieldOption[] = options.map(({ code, name, height, unit, price }) => {
    const priceText = price === null ? "—" : `${formatAmount(price)} €`;
    return [code, `${name} · ${code} · ${height} mm · MPC ${priceText}/${unit}`];
  });
  // Each unshift puts its entry in front, so "Postojeći odabir" comes first and, for casters, "Bez
  // kotača" second.
  if (isCasters) models.unshift(["", "Bez kotača"]);
  models.unshift([ownSupports, "Postojeći odabir"]);

  const store = (copy: CabinetItem, changed: SupportRow[]) => {
    // The check runs before the copy is touched, so a refused selection changes nothing on it.
    const refusal = validateSupportRows(changed, options);
    if (refusal) throw new Error(refusal);
    // The first row with a quantity sets the height for the whole element. At least one such row
    // must have passed the check.
    const first = changed.find(({ qty }) => qty > 0)!;
    // The height from before the first selection is carried along. Going from legs of 100 to 150
    // and then to 120 still keeps 100 to return to.
    const previousHeight = copy.supportSelection?.previousHeight ?? copy.legHeight ?? 0;
    copy.supportSelection = { mode, rows: changed, previousHeight };
    setLegHeight(copy, optionOf(first.code)!.height);
  };
  // Makes a new array, because the fields of all rows share this one.
  const withRow = (index: number, row: SupportRow) => rows.with(index, row);

  return rows.flatMap(({ code, qty }, index): FormField<CabinetItem>[] => {
    const isSet = optionOf(code)?.unit === "set";
    const number = isCasters ? ` ${index + 1}` : "";
    return [
      {
        id: `eSupportModel${index}`,
        label: isCasters ? `Model kotača${number}` : "Model nogice",
        kind: "choice",
        value: code,
        options: models,
        span: 9,
        change(copy, chosen) {
          if (chosen === ownSupports) {
            // The height is restored first, since deleting the selection also drops
            // previousHeight.
            if (copy.supportSelection) setLegHeight(copy, copy.supportSelection.previousHeight);
            delete copy.supportSelection;
            return;
          }
          // Four single legs are one set of four.
          const pieces = (qty || 1) * (optionOf(code)?.piecesPerUnit ?? 1);
          // Converts through single pieces and rounds up: four single legs become 4 / 4 = 1 set,
          // five become 2 sets, and one set of four becomes four single legs. An empty row counts
          // as one piece.
          const needed = Math.ceil(pieces / (optionOf(chosen)?.piecesPerUnit ?? 1));
          // Choosing no caster empties the row with a quantity of 0; a real model gets at least 1.
          store(copy, withRow(index, { code: chosen, qty: chosen ? Math.max(1, needed) : 0 }));
        },
      },
      {
        id: `eSupportQty${index}`,
        label: `Broj ${isSet ? "setova" : isCasters ? `kotača${number}` : "nogica"}`,
        kind: "number",
        value: String(qty),
        min: isCasters ? 0 : 1,
        max: 100,
        step: 1,
        span: 3,
        // Only the quantity changes; the row keeps its model and passes the same check as a change
        // of model.
        change: (copy, text) => store(copy, withRow(index, { code, qty: readNumber(text) })),
      },
    ];
  });
}

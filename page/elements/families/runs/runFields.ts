/*
 * Builds the form fields for worktops, plinths and double bottoms. Fields act on the copy of the
 * item that their callbacks receive, and much of the work lies in keeping its automatic layout in
 * step: a length typed by the user ends it, the check box switches it, and a new stock depth
 * starts it again. Worktops and plinths share `lengthField` and `autoField`, whose `after` lets
 * the worktop clear its stored boards.
 */
import {
  type DoubleBottomItem,
  defaultDecor,
  type PlinthItem,
  type WorktopItem,
} from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import {
  choiceField,
  decorField,
  type FieldGroups,
  type FormField,
  millimetres,
  sizeField,
} from "../../fields/formField";
import { doubleBottomThickness } from "./doubleBottomLayout";
import { leaveAutoLayout, lostBoardsWarning } from "./leaveAutoLayout";
import { plinthMaterial } from "./plinthLayout";
import { setWorktopThickness } from "./setWorktopThickness";
import { worktopThickness } from "./worktopLayout";

/** An item that is laid out automatically along the rows of a kitchen. */
type Run = WorktopItem | PlinthItem;

export function worktopFields(item: WorktopItem): FieldGroups<WorktopItem> {
  const layAnew = (copy: WorktopItem) => {
    delete copy.segments;
    delete copy.preserveSavedSegments;
  };
  return [
    [
      {
        ...choiceField(
          { ...item, thickness: worktopThickness(item) },
          "eWorktopThickness",
          "Debljina radne ploče",
          "thickness",
          millimetres([38, 20]),
          38,
        ),
        forAll: true,
        // Height, name and the parts changed by hand depend on the thickness, so it is not simply
        // assigned. The form passes a text, hence `Number`.
        change: (copy, thickness) => setWorktopThickness(copy, Number(thickness)),
      },
      lengthField(item, "Dužina ploče", layAnew),
      autoField(item, "eWorktopAuto", "Automatski prilagodi dužinu radne ploče kuhinji", (copy) => {
        // Switched on, the old boards go so that they are laid anew; switched off, they stay in
        // the item.
        if (copy.autoLayout) delete copy.segments;
        delete copy.preserveSavedSegments;
      }),
      choiceField(
        item,
        "eWorktopDepth",
        "Tvornička dubina ploče",
        "stockDepth",
        millimetres([600, 650, 900, 920]),
        600,
        {
          after(copy) {
            layAnew(copy);
            // Choosing a stock depth turns the automatic layout on even for a worktop whose length
            // the user had set.
            copy.autoLayout = true;
          },
        },
      ),
      decorField(item, "eMaterial", "Dekor radne ploče", "material", "F206 ST9"),
    ],
  ];
}

export function plinthFields(item: PlinthItem, context: ElementContext): FieldGroups<PlinthItem> {
  return [
    [
      lengthField(item, "Dužina cokla"),
      autoField(item, "ePlinthAuto", "Automatski prilagodi dužinu cokla kuhinji"),
    ],
    [decorField(item, "eMaterial", "Materijal cokla", "material", plinthMaterial(item, context))],
  ];
}

/** A length of the user's own ends the automatic layout. */
function lengthField<Item extends Run>(
  item: Item,
  label: string,
  after?: (copy: Item) => void,
): FormField<Item> {
  return {
    ...sizeField(item, "eWidth", label, "width", {
      after(copy) {
        // This must run before `after`: it reads the segments to move the item to its longest
        // board, and the worktop's `after` deletes them.
        leaveAutoLayout(copy);
        after?.(copy);
      },
    }),
    value: String(Math.round(item.width ?? 0)),
    warning: lostBoardsWarning(item),
  };
}

function autoField<Item extends Run>(
  item: Item,
  id: string,
  label: string,
  after?: (copy: Item) => void,
): FormField<Item> {
  return {
    id,
    label,
    kind: "check",
    value: String(item.autoLayout !== false),
    span: 12,
    warning: lostBoardsWarning(item),
    change(copy, checked) {
      // `leaveAutoLayout` clears the flag itself. Were it cleared here first, that function would
      // return at once and the item would not move to its longest board.
      if (checked === "true") copy.autoLayout = true;
      else leaveAutoLayout(copy);
      after?.(copy);
    },
  };
}

export function doubleBottomFields(item: DoubleBottomItem): FieldGroups<DoubleBottomItem> {
  return [
    [
      choiceField(
        { ...item, thickness: doubleBottomThickness(item) },
        "eDoubleBottomThickness",
        "Debljina dodatnog poda",
        "thickness",
        millimetres([18, 25]),
        18,
        {
          after(copy) {
            // A double bottom's height is its thickness, so both change together.
            copy.height = copy.thickness;
          },
        },
      ),
      decorField(item, "eMaterial", "Dekor dodatnog poda", "material", defaultDecor),
    ],
    (item.layoutWarnings ?? []).map((warning, index) => ({
      id: `eLayoutWarning${index}`,
      label: "",
      kind: "note",
      value: warning,
      span: 12,
    })),
  ];
}

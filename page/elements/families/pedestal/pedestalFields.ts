/*
 * Assembles the edit forms of the drawer pedestal and of the drawer-door unit. Both collect their
 * own interior fields and pass them to one helper, which adds the opening type and the drawer
 * colour and wraps them in the cabinet form. Sizes that the layout derives are computed first and
 * put into a shown copy of the item, so the form displays what is built rather than a gap or an
 * outdated number. The order of the interior array is the order in which the fields are handed to
 * the form.
 */
import { cabinetForm, openingField, openingTypeField } from "../../fields/cabinetFields";
import { drawerColorField } from "../../fields/drawerFields";
import {
  choiceField,
  countField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  measureField,
  millimetres,
} from "../../fields/formField";
import { pedestalTopThicknessOf } from "../../units/drawers/drawerLayout";
import { slimDrawerSystemField } from "../wardrobe/drawerStackFields";
import { fittingSlimLengths } from "../wardrobe/drawerSystems";
import { upperDrawer } from "./drawerDoorLayout";
import {
  casterHeights,
  customFrontsField,
  metaboxHeightFields,
  pedestalBackField,
  pedestalBaseField,
  pedestalDrawerCountField,
  pedestalDrawerRow,
  pedestalLockField,
} from "./pedestalChoiceFields";
import type { PedestalItem } from "./pedestalItem";
import { builtPedestalDrawers } from "./pedestalLayout";

type Field = FormField<PedestalItem>;

export function pedestalFields(item: PedestalItem): FieldGroups<PedestalItem> {
  // Taken once and shared, so that the count, the front mode, the METABOX height and the drawer
  // rows all start from the same built drawers.
  const drawers = builtPedestalDrawers(item);
  const onCasters = item.pedestalBase === "casters";
  // The spans 9 and 3 add up to the 12 of a full-width field. The base field drops from 12 to 6 on
  // casters, when the caster height field joins the form.
  return formAround(item, [
    { ...slimDrawerSystemField(item), span: 9 },
    { ...pedestalDrawerCountField(item, drawers), span: 3 },
    pedestalBackField(item),
    topThicknessField(item),
    ...(onCasters ? [casterHeightField(item)] : []),
    { ...pedestalBaseField(item, { offersCasters: true }), span: onCasters ? 6 : 12 },
    pedestalLockField(item),
    { ...customFrontsField(item, drawers), span: 12 },
    ...metaboxHeightFields(item, drawers),
    ...drawers.flatMap((_, index) => pedestalDrawerRow(item, drawers, index)),
  ]);
}

export function drawerDoorFields(item: PedestalItem): FieldGroups<PedestalItem> {
  const { front, metal } = upperDrawer(item);
  // The front height and the depth come from the built upper drawer and replace the stored ones
  // for display only; item itself is unchanged.
  const shown = { ...item, upperDrawerFrontHeight: front, upperDrawerDepth: metal.length };
  const locks: FieldOption[] = [
    ["none", "Bez brave"],
    ["drawer", "Samo ladica"],
    ["both", "Ladica i vrata"],
  ];
  // The base field is called without offersCasters here, so this unit can choose legs or a plinth
  // only.
  return formAround(item, [
    slimDrawerSystemField(item),
    pedestalBackField(item, "Leđa ormarića"),
    measureField<PedestalItem>(
      shown,
      "eUpperDrawerFrontHeight",
      "Visina fronte ladice",
      "upperDrawerFrontHeight",
      180,
      [110, 500],
      { live: false },
    ),
    choiceField(
      shown,
      "eUpperDrawerDepth",
      "Dubina ladice",
      "upperDrawerDepth",
      millimetres(fittingSlimLengths(item)),
      450,
    ),
    topThicknessField(item),
    { ...pedestalBaseField(item), span: 12 },
    openingField(item, "Otvaranje vrata"),
    countField(item, "eShelfCount", "Broj polica", "shelfCount", 1, 10),
    choiceField(item, "eDrawerDoorLock", "Zaključavanje", "drawerDoorLock", locks, "drawer"),
  ]);
}

function formAround(item: PedestalItem, interior: Field[]): FieldGroups<PedestalItem> {
  // legHeight 0 is a default for items that have none; the later spread lets a stored height win.
  return cabinetForm(
    { legHeight: 0, ...item },
    {
      fronts: [openingTypeField(item)],
      interior,
      drawerColor: drawerColorField(item),
    },
  );
}

function topThicknessField(item: PedestalItem): Field {
  const shown: PedestalItem = { ...item, pedestalTopThickness: pedestalTopThicknessOf(item) };
  return measureField(
    shown,
    "ePedestalTopThickness",
    "Debljina TOP-a (mm)",
    "pedestalTopThickness",
    25,
    [10, 80, 1],
    {
      live: false,
      // The typed number goes through the same function that sets the thickness of the TOP board
      // in the layout, so what is stored matches what is built.
      after(copy) {
        copy.pedestalTopThickness = pedestalTopThicknessOf(copy);
      },
    },
  );
}

function casterHeightField(item: PedestalItem): Field {
  const options = casterHeights.map((height): FieldOption => [height, String(height)]);
  // Caster height is stored in legHeight, the same setting that legs and plinth use, so switching
  // the base reinterprets it. A new height also discards the chosen support.
  return choiceField(
    item,
    "ePedestalCasterHeight",
    "Visina kotača (mm)",
    "legHeight",
    options,
    65,
    {
      after: (copy) => delete copy.supportSelection,
    },
  );
}

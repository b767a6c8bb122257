/*
 * Chooses the form fields for base units with doors, with drawers or for a dishwasher, and leaves
 * the building of the form to `cabinetForm`.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import {
  bodySizes,
  cabinetForm,
  doorFields,
  legField,
  openingTypeField,
} from "../../fields/cabinetFields";
import { drawerColorField, drawerFields } from "../../fields/drawerFields";
import { choiceField, type FieldGroups } from "../../fields/formField";
import { isGola } from "../../units/baseUnit";

/** Straight base units. */

export function doorBaseFields(item: CabinetItem): FieldGroups<CabinetItem> {
  // A GOLA unit gets no choice of opening type.
  return cabinetForm(item, {
    fronts: [...doorFields(item, 1), ...(isGola(item) ? [] : [openingTypeField(item)])],
  });
}

/**
 * The item is spread after the default, so its own colour wins over white.
 */
export function drawerBaseFields(item: CabinetItem): FieldGroups<CabinetItem> {
  // Without a colour, white drawers are drawn and ordered.
  const drawerColor = drawerColorField({ drawerColor: "white", ...item });
  return cabinetForm(item, { fronts: drawerFields(item), drawerColor });
}

export function dishwasherFields(item: CabinetItem): FieldGroups<CabinetItem> {
  // The general width field is dropped, because the place comes in two widths only, 450 and 600.
  const [, height, depth] = bodySizes(item, 3);
  const widths = [450, 600].map((width) => [width, String(width)] as const);
  return cabinetForm(item, {
    sizes: [
      choiceField(item, "eWidth", "Širina", "width", widths, 600, { span: 3 }),
      height,
      depth,
      legField(item, "Visina nogu"),
    ],
  });
}

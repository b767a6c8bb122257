/*
 * Builds form fields that the tables' own field lists place in their groups. Each function ties
 * one stored property to an input id, a default and its bounds in millimetres. The fields are made
 * from the item as it stands, so they have to be built again once the item changes.
 */
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { decorField, type FormField, measureField } from "../../fields/formField";
import { lowestRail, type TableFields, uncheckedTableGeometry } from "./chipboardTableGeometry";
import { tableDecor, topDecor } from "./tableBoards";

/** Fields that all three tables have, each under its own label or with its own bounds. */

type Table = ProjectItem & TableFields;

export const topThicknessField = <Item extends Table>(
  item: Item,
  label: string,
  min = 10,
  max = 80,
): FormField<Item> => measureField(item, "eTopThickness", label, "topThickness", 25, [min, max, 1]);

export const legThicknessField = <Item extends Table>(
  item: Item,
  label: string,
  min: number,
): FormField<Item> => measureField(item, "eLegThickness", label, "legThickness", 18, [min, 50, 1]);

export const overhangFields = <Item extends Table>(item: Item): FormField<Item>[] => [
  measureField(item, "eSideOverhang", "Bočni prepust (mm)", "sideOverhang", 30, [0, 500, 1]),
  measureField(item, "eFrontOverhang", "Prednji prepust (mm)", "frontOverhang", 50, [0, 500, 1]),
];

export function rearRailField<Item extends Table>(
  item: Item,
  label = "Visina zadnjeg veznika (mm)",
): FormField<Item> {
  // The rail may be as high as the legs, so this bound moves with the item: legs of 725 mm allow a
  // rail of up to 725 mm.
  const { legHeight } = uncheckedTableGeometry(item);
  return measureField(item, "eBackWidth", label, "backWidth", 100, [lowestRail, legHeight, 1]);
}

export const tableDecorField = <Item extends Table>(item: Item, label: string): FormField<Item> =>
  decorField(item, "eCorpusMaterial", label, "corpusMaterial", tableDecor(item));

export const topDecorField = <Item extends Table>(item: Item): FormField<Item> =>
  decorField(item, "eTopMaterial", "Materijal ploče", "topMaterial", topDecor(item));

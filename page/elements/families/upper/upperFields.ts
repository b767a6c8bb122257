/*
 * Builds the form of a wall unit, with separate front fields for doors and for flaps. The model's
 * ending picks the branch; within flaps, the chosen lift system decides which further fields
 * appear. The values set here are read by liftFittingLines, and the shelf clearance by the
 * carcass.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import {
  cabinetForm,
  doorFields,
  frontStyleField,
  openingTypeField,
  shelfTypeField,
} from "../../fields/cabinetFields";
import {
  choiceField,
  countField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  measureField,
} from "../../fields/formField";
import { isGola } from "../../units/baseUnit";

/** Wall units with doors or flaps. */
export function upperUnitFields(item: CabinetItem): FieldGroups<CabinetItem> {
  if (item.model?.endsWith("FLAP")) {
    return cabinetForm(item, { fronts: [...flapFields(item), shelfTypeField(item)] });
  }
  // A handle-less unit is offered neither the door fields nor the way of opening.
  return cabinetForm(item, {
    fronts: isGola(item)
      ? [shelfTypeField(item)]
      : [...doorFields(item, 2), shelfTypeField(item), openingTypeField(item)],
  });
}

function flapFields(item: CabinetItem): FormField<CabinetItem>[] {
  // The clearance is asked for with HF alone, since only there do the carcass shelves get
  // shallower for the arms.
  return [
    countField(item, "eShelfCount", "Broj pomičnih polica", "shelfCount", 2, 20),
    ...(item.liftSystem ? weightFields(item) : []),
    frontStyleField(item),
    // The long arms of AVENTOS HF need a high unit.
    liftSystemField(item, item.height > 500 || item.liftSystem === "HF"),
    ...(item.liftSystem === "HF"
      ? [
          measureField(
            item,
            "eHfArmClearance",
            "Smanjenje dubine police (mm)",
            "hfArmClearance",
            60,
            [0, 150, 1],
          ),
        ]
      : []),
  ];
}

/** They decide which fitting holds the flap; without a weight it is estimated. */
function weightFields(item: CabinetItem): FormField<CabinetItem>[] {
  // A weight of 0 means not given: the front is then estimated from its size and the handle left
  // out.
  const weight = (
    id: string,
    label: string,
    key: "frontWeightKg" | "handleWeightKg",
    heaviest: number,
  ) =>
    measureField(item, id, label, key, 0, [0, heaviest, 0.01], {
      refusal: "Upiši ispravnu težinu u kilogramima.",
    });
  return [
    weight("eFrontWeightKg", "Težina jedne fronte (kg)", "frontWeightKg", 50),
    weight("eHandleWeightKg", "Težina ručke (kg)", "handleWeightKg", 5),
    choiceField(
      item,
      "eHkxsSides",
      "HK-XS mehanizmi",
      "hkxsSides",
      [
        [2, "Obostrano"],
        [1, "Jednostrano"],
      ],
      2,
    ),
  ];
}

export function liftSystemField(item: CabinetItem, offersHf: boolean): FormField<CabinetItem> {
  const systems: FieldOption[] = [
    ["HKS", "Blum HK-S"],
    ["HK", "Blum HK top"],
    ["XS", "Blum XS"],
  ];
  // Above 500 mm flapLayout makes two flaps, which HF can fold together. The caller also passes
  // true for a unit already on HF, so its current choice stays in the list after it is lowered.
  if (offersHf) systems.push(["HF", "Blum AVENTOS HF"]);
  // The fallback has to agree with the one in liftFittingLines, or the form would show another
  // system than the one listed.
  return choiceField(item, "eLiftSystem", "Okov otklopnih vrata", "liftSystem", systems, "HKS");
}

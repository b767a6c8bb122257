/*
 * Builds the settings form of the sliding doors from the item and its current plan. The plan
 * limits the leaf counts and gives the decors that are passed with the two material fields. When
 * there is no plan, the form shrinks to one note with the reason.
 */
import { errorText } from "../../../shell/errorText";
import type { ElementContext } from "../../elementFamily";
import {
  choiceField,
  decorField,
  type FieldGroups,
  type FieldOption,
} from "../../fields/formField";
import { planSlidingDoors, type SlidingDoorPlan, slidingDoorProfiles } from "./planSlidingDoors";
import { slidingColors } from "./slidingColors";
import type { SlidingDoorsItem } from "./slidingDoorsItem";

const dampers: readonly FieldOption[] = [
  [0, "Bez ublaživača"],
  [25, "25 kg"],
  [50, "50 kg"],
];

/**
 * The id is what the item stores, the name is what the user reads.
 */
const optionsOf = (entries: readonly { id: string; name: string }[]) =>
  entries.map(({ id, name }): FieldOption => [id, name]);

export function slidingDoorsFields(
  item: SlidingDoorsItem,
  { project }: ElementContext,
): FieldGroups<SlidingDoorsItem> {
  // An error can only be fixed by changing the wardrobes.
  const errorNote = (value: string): FieldGroups<SlidingDoorsItem> => [
    [{ id: "eSlidingError", label: "", kind: "note", value, span: 12 }],
  ];
  if (item.slidingError) return errorNote(item.slidingError);
  let plan: SlidingDoorPlan;
  // Planning can still throw for an item without a stored error. The message becomes a note, so
  // the form opens anyway.
  try {
    plan = planSlidingDoors(item, project);
  } catch (error) {
    return errorNote(errorText(error));
  }
  // Only counts that suit the run are offered, such as 2 and 4 for four wardrobes of 600.
  const counts = plan.choices.map((count): FieldOption => [count, String(count)]);
  // A copy, so that the form shows the count in use without storing it as the user's choice on the
  // item.
  const planned: SlidingDoorsItem = { ...item, slidingDoorCount: plan.leaves.length };
  return [
    [
      choiceField(planned, "eSlidingCount", "Broj vratnica", "slidingDoorCount", counts, 0),
      choiceField(
        item,
        "eSlidingProfile",
        "Profilna ručka",
        "slidingProfile",
        optionsOf(slidingDoorProfiles),
        "cosmo",
      ),
      choiceField(
        item,
        "eSlidingColor",
        "Boja profila",
        "slidingColor",
        optionsOf(slidingColors),
        "alu",
      ),
      choiceField(item, "eSlidingSoftClose", "Ublaživač Cosmo", "slidingSoftClose", dampers, 0),
    ],
    [
      decorField(
        item,
        "eCorpusMaterial",
        "Materijal DBS-a i stropa",
        "corpusMaterial",
        plan.corpusDecor,
      ),
      decorField(item, "eFrontMaterial", "Materijal vratnica", "frontMaterial", plan.frontDecor),
    ],
  ];
}

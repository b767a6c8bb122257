/*
 * Maps the names of palette entries to actions that change the project in place, such as laying a
 * worktop, adding a side panel or fitting a rod. projectKind looks the entry up, and its apply
 * returns the element to select. Entries meant for one element find it by the project's selected
 * id. Where that element doesn't suit, they throw a message for the user before changing it.
 */
import { isChest } from "../elements/families/chest/chestItem";
import { layChestPanel } from "../elements/families/chest/layChestPanel";
import {
  addDoubleBottom,
  addPlinth,
  addWorktop,
  doublePlinthWarning,
} from "../elements/families/runs/addRuns";
import { addSlidingDoors } from "../elements/families/sliding/addSlidingDoors";
import { isRoomCorner } from "../elements/units/cornerUnits";
import { noCornerDbs } from "../elements/units/decorativeSidePanels";
import { hasRoomForAccessory } from "../hardware/wardrobeRod";
import type { CabinetItem, ProjectItem, ProjectRecord } from "../shell/project/projectRecord";
import { addSidePanel, requireDoorRoom } from "./sidePanelRoom";

/** Palette entries that change existing elements, or add an element that a project has only once. */
interface ProjectKind {
  /**
   * Returns the element to select. Throws when there is nothing to change; the message is shown to
   * the user.
   */
  apply(project: ProjectRecord, newId: () => string): ProjectItem;
  /** The element's form opens at once. */
  opensForm?: boolean;
  /** A sentence for the message line about the changed project; "" for none. */
  warning?(project: ProjectRecord): string;
}

const isWardrobe = (model: string) => model.startsWith("WARDROBE");
const isDoorUnit = (model: string) => model === "DOOR";

const projectKinds: Readonly<Record<string, ProjectKind>> = {
  worktop38: { apply: (project, newId) => addWorktop(project, 38, newId) },
  worktop20: { apply: (project, newId) => addWorktop(project, 20, newId) },
  doubleBottom: { apply: addDoubleBottom },
  kitchenPlinth: { apply: addPlinth, warning: doublePlinthWarning },
  slidingDoors: {
    // The check for room goes in as a callback because it needs the plan that addSlidingDoors
    // works out. By throwing, it stops the doors from being added.
    apply: (project, newId) =>
      addSlidingDoors(project, newId, (plan) => requireDoorRoom(plan, project)),
    opensForm: true,
  },
  accessoryDbs: {
    apply(project) {
      // Any model will do here, but the selected item must still be a cabinet.
      const item = selectedCabinet(project, () => true);
      if (!item) throw new Error("Prvo označi element kojem dodaješ DBS.");
      // addSidePanel doesn't look for room corners itself, so they must be refused before the
      // call.
      if (isRoomCorner(item)) throw new Error(noCornerDbs);
      // A unit that already has a side panel is left as it is, so choosing the entry twice adds
      // one panel.
      addSidePanel(item, project);
      return item;
    },
  },
  chestTop: { apply: (project, newId) => layChestPanel(project, "top", newId) },
  chestBottom: { apply: (project, newId) => layChestPanel(project, "bottom", newId) },
  chestDbs: {
    apply(project) {
      const { items, selected } = project;
      // Filtering by isChest first treats a selected element of another kind like no selection:
      // both end in the same message.
      const chest = items.filter(isChest).find(({ id }) => id === selected);
      if (!chest) throw new Error("Odaberi komodu kojoj dodaješ DBS.");
      addSidePanel(chest, project);
      return chest;
    },
  },
  accessoryBasket: { apply: (project) => fitPullOut(project, "basket") },
  accessoryColumn: { apply: (project) => fitPullOut(project, "column") },
  accessoryRod: { apply: (project) => fitWardrobe(project, "rod") },
  accessoryLift: { apply: (project) => fitWardrobe(project, "lift") },
};

export function projectKind(kind: string): ProjectKind | null {
  // A plain lookup would also find names that objects inherit, such as "toString"; hasOwn gives
  // null for them.
  return Object.hasOwn(projectKinds, kind) ? projectKinds[kind] : null;
}

function selectedCabinet({ items, selected }: ProjectRecord, fits: (model: string) => boolean) {
  const item = items.find(({ id }) => id === selected);
  // A cabinet without a model counts as "D3L". It can therefore get a side panel, but no basket,
  // column, rod or lift, since "D3L" is neither "DOOR" nor a wardrobe.
  return item?.type === "cabinet" && fits(item.model ?? "D3L") ? item : null;
}

function fitPullOut(project: ProjectRecord, accessory: "basket" | "column"): CabinetItem {
  const item = selectedCabinet(project, isDoorUnit);
  if (!item) throw new Error("Prvo označi kuhinjski element s vratima.");
  item.accessory = accessory;
  // The pull-out leaves the unit with a single door, whatever count it had. A unit without a front
  // gets a solid one; another front style stays.
  item.doorCount = 1;
  if (item.frontStyle === "none") item.frontStyle = "solid";
  return item;
}

function fitWardrobe(project: ProjectRecord, accessory: "rod" | "lift"): CabinetItem {
  const item = selectedCabinet(project, isWardrobe);
  if (!item) throw new Error("Prvo označi ormar.");
  // This is checked before anything is written, so a refused wardrobe keeps the accessory it had.
  if (!hasRoomForAccessory(item.model)) {
    throw new Error("Ladice ne ostavljaju mjesta za garderobni štap ili lift.");
  }
  item.accessory = accessory;
  return item;
}

import type { Group } from "three";
import { errorText } from "../../shell/errorText";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { showHint, showHintAfterAction } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";
import type { ElementContext } from "../elementFamily";
import { familyOf } from "../families";
import { finishBuild, releaseResources } from "./buildResources";
import { type BuiltModel, currentModel } from "./currentModel";
import { editableParts, type PartMesh } from "./editableParts";
import { elementContext } from "./elementContext";
import { listPickableMeshes } from "./pickable";
import { settleItems } from "./settleItems";

type Step = () => void;
const stepsBefore: Step[] = [];
const stepsAfter: Step[] = [];

/**
 * Callbacks around every rebuild, in the order of their registration: before it, tools release the
 * models; after it, selection, open doors and guides are shown, on new and kept models alike.
 */
export function onBeforeRebuild(step: Step): void {
  stepsBefore.push(step);
}

export function onAfterRebuild(step: Step): void {
  stepsAfter.push(step);
}

/** More lights slow every frame and can break the shaders; further LED strips only glow. */
const maxLedLights = 8;

let models = new Map<string, BuiltModel>();
let hidden: { item: ProjectItem; reason: string }[] = [];
let isWaiting = false;

/** Brings the models up to date with the project, now. Those that would come out the same are kept. */
export function rebuildScene(): void {
  isWaiting = false;
  for (const step of stepsBefore) step();
  settleItems();
  const context = elementContext();
  const { itemRootGroup, currentProject } = workspace;
  const previous = models;
  hidden = [];
  models = currentModels(context, previous);
  const shownBefore = new Set(itemRootGroup.children);
  itemRootGroup.clear();
  for (const { model } of models.values()) itemRootGroup.add(model);
  workspace.pickableMeshes = listPickableMeshes(itemRootGroup, (model) => shownBefore.has(model));
  for (const { model } of previous.values()) if (!model.parent) releaseResources(model);
  finishBuild();

  const ids = new Set(currentProject.items.map(({ id }) => String(id)));
  for (const id of workspace.openItemIds) if (!ids.has(id)) workspace.openItemIds.delete(id);
  for (const step of stepsAfter) step();
}

/** Rebuilds once in the next frame, however often it is called. */
export function requestRebuild(): void {
  if (isWaiting) return;
  isWaiting = true;
  requestAnimationFrame(runWaitingRebuild);
}

/** Call this before measuring models right after a change. */
export function runWaitingRebuild(): void {
  if (isWaiting) rebuildScene();
}

export const elementModelOf = (itemId: string): Group | null => models.get(itemId)?.model ?? null;

/** The parts of an item that Fx can change, read from its model. */
export function listEditableParts(item: ProjectItem): PartMesh[] {
  const model = elementModelOf(item.id);
  return model ? editableParts(item, model) : [];
}

/** The items that the last rebuild could not build. */
export const hiddenItems = (): Readonly<typeof hidden> => hidden;

export const hiddenItemMessage = ({ name }: ProjectItem): string =>
  `Element „${name || "bez naziva"}” nije prikazan; ostali elementi ostaju dostupni.`;

/** An element that cannot be built hides only itself. */
function currentModels(context: ElementContext, previous: typeof models): typeof models {
  const current = new Map<string, BuiltModel>();
  let freeLights = maxLedLights;
  for (const item of context.project.items) {
    const reason = familyOf(item)?.whyNotShown?.(item);
    if (reason) {
      hidden.push({ item, reason });
      showHintAfterAction(reason);
      continue;
    }
    try {
      const built = currentModel(item, context, { previous: previous.get(item.id), freeLights });
      current.set(item.id, built);
      freeLights -= built.ledLights;
    } catch (error) {
      console.error("Element nije prikazan:", item.name || item.id, error);
      hidden.push({ item, reason: errorText(error) });
      showHint(hiddenItemMessage(item));
    }
  }
  return current;
}

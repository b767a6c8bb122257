import { Box3, Group, MathUtils, Vector3 } from "three";
import { errorText } from "../../shell/errorText";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";
import type { ElementContext } from "../elementFamily";
import { elementFamilies, familyOf } from "../families";
import { migrateWorktopOverrideKeys } from "../parts/groupTemplates";
import { elementPartSlots } from "../parts/partTagging";
import { addLedProfileMeshes } from "./addLedProfileMeshes";
import { attachFrontHardware } from "./attachFrontHardware";
import { finishBuild, startBuild } from "./buildResources";
import { editableParts, type PartMesh } from "./editableParts";
import { elementContext } from "./elementContext";
import { addFrontInteractionSurface, registerPickableMeshes } from "./pickable";
import { renderDrawing, resetLedLights } from "./renderDrawing";

type Step = () => void;
const stepsBefore: Step[] = [];
const stepsAfter: Step[] = [];

/**
 * What other views do around every rebuild, in the order in which the start adds it: before it, tools
 * let go of the old models; after it, selection, open doors and guides are shown on the new ones.
 */
export function onBeforeRebuild(step: Step): void {
  stepsBefore.push(step);
}

export function onAfterRebuild(step: Step): void {
  stepsAfter.push(step);
}

const models = new Map<string, Group>();
let hidden: { item: ProjectItem; reason: string }[] = [];
let isWaiting = false;

/** Builds the model of every item anew, now. The project stays the only truth; models keep nothing. */
export function rebuildScene(): void {
  isWaiting = false;
  for (const step of stepsBefore) step();
  const context = elementContext();
  const { itemRootGroup, currentProject } = workspace;
  for (const family of elementFamilies) family.beforeRebuild?.(context);

  itemRootGroup.clear();
  workspace.pickableMeshes = [];
  models.clear();
  hidden = [];
  startBuild();
  resetLedLights();
  for (const item of currentProject.items) buildItem(item, context);
  finishBuild();

  const ids = new Set(currentProject.items.map(({ id }) => String(id)));
  for (const id of workspace.openItemIds) if (!ids.has(id)) workspace.openItemIds.delete(id);
  for (const step of stepsAfter) step();
}

/** Rebuilds once in the next frame, however often it is asked. */
export function requestRebuild(): void {
  if (isWaiting) return;
  isWaiting = true;
  requestAnimationFrame(runWaitingRebuild);
}

/** For whoever measures models right after a change. */
export function runWaitingRebuild(): void {
  if (isWaiting) rebuildScene();
}

export const elementModelOf = (itemId: string): Group | null => models.get(itemId) ?? null;

/** The parts of an item that Fx can change, as they stand in the room. */
export function listEditableParts(item: ProjectItem): PartMesh[] {
  const model = elementModelOf(item.id);
  return model ? editableParts(item, model) : [];
}

/** The items that the last rebuild could not build. */
export const hiddenItems = (): Readonly<typeof hidden> => hidden;

export const hiddenItemMessage = ({ name }: ProjectItem): string =>
  `Element „${name || "bez naziva"}” nije prikazan; ostali elementi ostaju dostupni.`;

/** An element that cannot be built hides only itself. */
function buildItem(item: ProjectItem, context: ElementContext): void {
  const reason = familyOf(item)?.whyNotShown?.(item);
  if (reason) {
    hidden.push({ item, reason });
    showHint(reason);
    return;
  }
  try {
    const model = buildModel(item, context);
    // Models that load meanwhile arrive later and find their place through the root group.
    workspace.itemRootGroup.add(model);
    models.set(item.id, model);
    registerPickableMeshes(model, item.id);
    addFrontInteractionSurface(item, model);
    attachFrontHardware(item, model);
    tilt(item, model);
    flip(item, model);
    addLedProfileMeshes(item, model);
  } catch (error) {
    console.error("Element nije prikazan:", item.name || item.id, error);
    hidden.push({ item, reason: errorText(error) });
    showHint(hiddenItemMessage(item));
  }
}

/** The body of an item that is not in the project yet, as it will stand in the room. */
export const buildElementModel = (item: ProjectItem): Group => buildModel(item, elementContext());

function buildModel(item: ProjectItem, context: ElementContext): Group {
  const family = familyOf(item);
  if (!family) throw new Error("Za ovu vrstu elementa program nema model.");
  migrateWorktopOverrideKeys(item);
  const drawing = family.panels(item, context);
  const slots = elementPartSlots(item, family, context);

  const model = new Group();
  model.userData.itemId = item.id;
  if (!drawing.inRoom) {
    model.position.set(item.x ?? 0, (item.y ?? 0) + (drawing.lift ?? 0), item.z ?? 0);
    model.rotation.y = MathUtils.degToRad(item.rotation ?? 0);
  }
  renderDrawing(model, item, drawing, slots);
  return model;
}

function tilt({ rotationX = 0, rotation = 0, rotationZ = 0 }: ProjectItem, model: Group): void {
  if (rotationX === 0 && rotationZ === 0) return;
  const [x, y, z] = [rotationX, rotation, rotationZ].map(MathUtils.degToRad);
  model.rotation.set(x, y, z, "XYZ");
}

/** Mirrors an element where it stands. */
function flip(item: ProjectItem, model: Group): void {
  const { flipX, flipY, flipZ } = item;
  if (!flipX && !flipY && !flipZ) return;
  const before = new Box3().setFromObject(model);
  model.scale.set(flipX ? -1 : 1, flipY ? -1 : 1, flipZ ? -1 : 1);
  if (before.isEmpty()) {
    // Its models are still loading; a mirrored one would hang below the floor.
    const thickness = "thickness" in item ? Number(item.thickness) : 0;
    if (flipY) model.position.y += item.height || thickness || 0;
    return;
  }
  const after = new Box3().setFromObject(model);
  model.position.add(before.getCenter(new Vector3())).sub(after.getCenter(new Vector3()));
}

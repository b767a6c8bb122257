import type { Object3D } from "three";
import { topBehindDoors } from "../../elements/families/wardrobe/stackedUnits";
import { holdResources } from "../../elements/view/buildResources";
import { elementModelOf } from "../../elements/view/rebuildScene";
import { withFrontsShut } from "../../elements/view/withFrontsShut";
import { cloneRecord } from "../../shell/cloneRecord";
import { isSameRecord } from "../../shell/isSameRecord";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { usesCorpusB } from "../cncItem";
import { entryOf } from "../measures";
import type { PartBox } from "../partBox";
import type { CncMarker } from "../preview/cncMarker";
import { liftFittingStatus } from "../preview/liftFittingHoles";
import { liftSystemOf } from "../preview/liftFittings";
import { previewMarkers, tableMarkers } from "../preview/previewMarkers";
import { drawMarkers } from "./drawMarkers";
import { readPartBoxes, toFrameOf } from "./readCncModel";

/** The marker groups in each model, with the inputs that they were made from. */
const previews = new WeakMap<Object3D, { inputs: unknown; groups: Object3D[] }>();

export function buildAllCncPreviews(): void {
  for (const item of workspace.currentProject.items) buildCncPreview(item);
}

/** Brings an element's markers up to date. A model whose item hasn't changed keeps those it has. */
export function buildCncPreview(item: ProjectItem): void {
  const model = elementModelOf(item.id);
  if (!model) return;
  if (!workspace.cncViewEnabled || usesCorpusB(item)) {
    clearCncPreviewMarkers(item.id);
    return;
  }
  const topUnit = item.type === "cabinet" ? topBehindDoors(item, workspace.currentProject) : null;
  const topModel = topUnit && elementModelOf(topUnit.id);
  const inputs = [item, topModel?.id];
  if (isSameRecord(previews.get(model)?.inputs, inputs)) return;
  clearCncPreviewMarkers(item.id);
  const groups = withFrontsShut(topModel ? [model, topModel] : [model], () => {
    const meshes = readPartBoxes(model);
    const topBoxes = topModel ? [...readPartBoxes(topModel, model).keys()] : [];
    const markers =
      item.type === "chipboardTable"
        ? tableMarkers(item)
        : previewMarkers(item, [...meshes.keys()], topBoxes);
    return holdResources(model, () => attachMarkers(markers, model, meshes));
  });
  previews.set(model, { inputs: cloneRecord(inputs), groups });
  const liftSystem = liftSystemOf(item);
  if (liftSystem) model.userData.liftCncStatus = liftFittingStatus(liftSystem);
}

/** The markers' geometries belong to the build cache, which frees them after their model. */
export function clearCncPreviewMarkers(itemId: string): void {
  const model = elementModelOf(itemId);
  if (!model) return;
  for (const group of previews.get(model)?.groups ?? []) group.removeFromParent();
  previews.delete(model);
  delete model.userData.cncPreviewCount;
  delete model.userData.liftCncStatus;
}

/** One group for the carcass and one for each part that carries markers with it. */
function attachMarkers(
  markers: readonly CncMarker[],
  model: Object3D,
  meshes: ReadonlyMap<PartBox, Object3D>,
): Object3D[] {
  const byCarrier = new Map<PartBox | undefined, CncMarker[]>();
  for (const marker of markers) entryOf(byCarrier, marker.attachedTo, () => []).push(marker);

  model.userData.cncPreviewCount = byCarrier.get(undefined)?.length ?? 0;
  return [...byCarrier].map(([part, carried]) => {
    const group = drawMarkers(carried);
    const carrier = (part && meshes.get(part)) ?? model;
    group.userData[part ? "cncDoorMarker" : "cncDebugMarkers"] = true;
    // Marker positions are in the element's frame, whichever part carries them.
    group.applyMatrix4(toFrameOf(carrier, model));
    carrier.add(group);
    return group;
  });
}
